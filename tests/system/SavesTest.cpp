// What a player has earned outlives killed programs and lost networks.
#include "engine/storage/Files.h"
#include "tests/support/SmallDisk.h"
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>

namespace engine::test {

class SavesSystemTest : public MatchSystemTest {
protected:
    // The app dies without a chance to save, so whatever the new one shows was stored before.
    // Callers go on with the player returned here, as the old client is dead.
    Player& KillAndRestart(Player& player) {
        player.client.Signal(SIGKILL);
        return Restart(player);
    }
    static int Coins(Player& player) { return player.Read("/player/obolin"); }
};

TEST_F(SavesSystemTest, CoinsEarnedWithoutTheBackendOutliveAKilledApp) {
    StartServers();
    Player& player = Enter("player");
    const int before = Coins(player);
    player.client.Call("net.block", {{"target", "all"}});
    // Two grants, so that a second save that replaces or loses the first is noticed: from 500 the
    // result must be 620, not 600 or 520.
    for (const int amount : {100, 20}) player.client.Call("player.grant", {{"type", "Obolin"}, {"amount", amount}});
    Player& again = KillAndRestart(player);
    EXPECT_EQ(Coins(again), before + 120);

    // The server has them now, so they come also without this device's files.
    again.client.WaitForLog("it is sent again");
    EXPECT_EQ(Coins(Restart(again)), before + 120);
}

TEST_F(SavesSystemTest, CoinsEarnedOfflineOutliveAVisitToAnotherHost) {
    remoteConfig["new_player_bonus_duration_hours"] = 48;  // or all new players' saves would be alike
    StartServers();
    Player& player = Enter("player");
    const Json id = player.Read("/player/id");
    const int before = Coins(player);
    player.client.Call("net.block", {{"target", "all"}});
    player.client.Call("player.grant", {{"type", "Obolin"}, {"amount", 100}});
    player.client.Signal(SIGKILL);
    // The process must be gone before another client may use the same data folder.
    player.client.WaitForEnd();

    // Keeps the home address for the way back and empties the current one before the second host
    // is started.
    const std::string home = std::exchange(backendUrl, "");
    backendUrl = Start("host", "halvex-backend").WaitForLog(R"(listening on (http://\S+))");
    Start("host-server", "halvex-server", {"--keys", folder / "host/keys.json"}).WaitForLog("registered with the node");
    // The same data folder, and so the same player, now meets a host that has never seen it.
    Player visitor(StartClient("player"));
    EXPECT_EQ(visitor.Read("/player/id"), id);
    visitor.client.Call("player.grant", {{"type", "Obolin"}, {"amount", 7}});
    Player& again = Restart(visitor);
    // The visited host must count its own 7 and not the 100 owed at home. From 500 that is 507
    // here and, back home, 600 without the 7.
    EXPECT_EQ(Coins(again), before + 7);

    backendUrl = home;
    EXPECT_EQ(Coins(Restart(again)), before + 100);
}

TEST_F(SavesSystemTest, CoinsEarnedOfflineOutliveASignInElsewhere) {
    StartServers();
    Player& player = Enter("player");
    const int before = Coins(player);
    // Copied before the coins are earned, so the other device has the account but knows nothing of
    // the 100.
    copy(folder / "player", folder / "other", std::filesystem::copy_options::recursive);
    const auto preferences = folder / "other/preferences.json";
    Json values = ParseJson(ReadFile(preferences).value());
    values.erase("InstanceId");  // or it would pass for the same device
    WriteFile(preferences, ToText(values));
    player.client.Call("net.block", {{"target", "all"}});
    player.client.Call("player.grant", {{"type", "Obolin"}, {"amount", 100}});
    Player other(StartClient("other"));
    // The old balance shows that the 100 have not reached the backend yet.
    EXPECT_EQ(Coins(other), before);

    player.client.Call("net.block", {{"target", "all"}, {"on", 0}});
    player.client.WaitForLog(R"(window SessionReplaced)");
    // Taking the session back must bring the unsent coins along, although the other device has
    // signed in since.
    player.ClickObject("Play Here");
    player.client.WaitForLog("it is sent again");
    player.WaitFor("/player/obolin", before + 100);
}

TEST_F(SavesSystemTest, CoinsEarnedWhileTheHostsDiskIsFullAreSavedOnceThereIsRoom) {
    create_directory(folder / "backend");
    // The small disk takes the place of the backend's folder, so it has to be there before the
    // backend starts. Where it cannot be mounted, the test is skipped.
    const SmallDisk disk(folder / "backend", 1024 * 1024);
    if (!disk.IsMounted()) GTEST_SKIP();
    StartServers();
    Player& player = Enter("player");
    const int before = Coins(player);
    // Filled only after the player has entered, so that the first save still finds room.
    disk.Fill();
    for (const int amount : {100, 20}) player.client.Call("player.grant", {{"type", "Obolin"}, {"amount", amount}});
    player.client.WaitForLog("left undelivered");
    // Both grants fail to be stored, yet the full disk must be reported in a single line and not
    // once for each attempt.
    EXPECT_THAT(ErrorLines(),
                testing::Contains(testing::HasSubstr("backend.sqlite: No space left on device")).Times(1));

    disk.MakeRoom();
    Player& again = Restart(player);
    EXPECT_EQ(Coins(again), before + 120);
    EXPECT_THAT(ReadFile(folder / "player.log"),
                testing::Optional(testing::Not(testing::HasSubstr("it is sent again"))))
        << "it had arrived before";
}

TEST_F(SavesSystemTest, ACrashOnTheRangeLeadsBackThere) {
    StartServers();
    Player& player = Enter("player");
    player.Play("Range");
    player.client.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});
    player.client.Signal(SIGKILL);
    player.client.WaitForEnd();
    Client& again = StartClient("player");
    // How the last run ended decides where the next one starts: killed by a signal on the range,
    // it goes back there.
    again.WaitForLog(R"(\[Restart\] прошлый запуск: signaled .* возвращаем в полигон)");
    again.WaitForLog(R"(\[AppFlow\] -> Match)");
    again.Signal(SIGTERM);
    again.WaitForEnd();
    // This time the app ended by itself, though it was on the range as well, so the next start
    // leads to the lobby.
    StartClient("player").WaitForLog(R"(\[Restart\] прошлый запуск: exit_self .* ведём в лобби)");
}

TEST_F(SavesSystemTest, APlayerComesBackFromACopyOfTheGameWithWhatWasEarnedThere) {
    StartServers();
    Player& first = Enter("first");
    const int before = Coins(first);
    first.Play("Deathmatch");
    first.client.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});

    // The InstanceId is copied too, so the copy passes for the same device; that is why the first
    // client shows OpenedElsewhere and not SessionReplaced.
    copy(folder / "first", folder / "copy", std::filesystem::copy_options::recursive);
    Client& copy = StartClient("copy");
    copy.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});
    first.client.WaitForLog(R"(window OpenedElsewhere)");
    copy.Call("player.grant", {{"type", "Obolin"}, {"amount", 100}});
    copy.Signal(SIGTERM);
    // The copy has ended in order before the first client takes over, so its coins have had their
    // chance to be saved.
    copy.WaitForEnd();

    first.ClickObject("Play Here");
    first.WaitFor("/player/obolin", before + 100);
}

TEST_F(SavesSystemTest, AClientThatComesBeforeItsHostWaitsForIt) {
    // Started once and stopped again, so that the client has an address to ask but nobody answers
    // there.
    Process& backend = StartBackend();
    backend.Signal(SIGTERM);
    backend.WaitForEnd();
    Client& client = StartClient();
    // A first start has no stored configuration to fall back on, so the client must show this
    // window and go on trying.
    client.WaitForLog(R"(window SomethingWrong \(config_empty\))", 60);
    StartBackend();
    client.WaitForLog("Progress is loaded", 60);
}

TEST_F(SavesSystemTest, ADataFolderBelongsToOneClient) {
    StartBackend();
    Client& first = StartClient();
    first.WaitForLog("halvex runs");
    EXPECT_EQ(StartClient().WaitForEnd(), 1);
    // A killed client cannot tidy up after itself, so its claim on the folder must end with the
    // process or the next start would be refused.
    first.Signal(SIGKILL);
    first.WaitForEnd();
    StartClient().WaitForLog("halvex runs");
}

}  // namespace engine::test
