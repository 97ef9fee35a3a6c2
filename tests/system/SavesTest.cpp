// What a player has earned outlives killed programs and lost networks.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>

namespace engine::test {

class SavesSystemTest : public MatchSystemTest {
protected:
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
    for (const int amount : {100, 20}) player.client.Call("player.grant", {{"type", "Obolin"}, {"amount", amount}});
    Player& again = KillAndRestart(player);
    EXPECT_EQ(Coins(again), before + 120);

    // The server has them now, so they come also without this device's files.
    again.client.WaitForLog("it is sent again");
    EXPECT_EQ(Coins(Restart(again)), before + 120);
}

TEST_F(SavesSystemTest, ACrashOnTheRangeLeadsBackThere) {
    StartServers();
    Player& player = Enter("player");
    player.Play("Range");
    player.client.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});
    player.client.Signal(SIGKILL);
    player.client.WaitForEnd();
    Client& again = StartClient("player");
    again.WaitForLog(R"(\[Restart\] прошлый запуск: signaled .* возвращаем в полигон)");
    again.WaitForLog(R"(\[AppFlow\] -> Match)");
    again.Signal(SIGTERM);
    again.WaitForEnd();
    StartClient("player").WaitForLog(R"(\[Restart\] прошлый запуск: exit_self .* ведём в лобби)");
}

TEST_F(SavesSystemTest, APlayerComesBackFromACopyOfTheGameWithWhatWasEarnedThere) {
    StartServers();
    Player& first = Enter("first");
    const int before = Coins(first);
    first.Play("Deathmatch");
    first.client.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});

    copy(folder / "first", folder / "copy", std::filesystem::copy_options::recursive);
    Client& copy = StartClient("copy");
    copy.Call("wait", {{"for", "flow"}, {"value", "Match"}, {"timeout", 50}});
    first.client.WaitForLog(R"(window OpenedElsewhere)");
    copy.Call("player.grant", {{"type", "Obolin"}, {"amount", 100}});
    copy.Signal(SIGTERM);
    copy.WaitForEnd();

    first.ClickObject("Play Here");
    first.WaitFor("/player/obolin", before + 100);
}

TEST_F(SavesSystemTest, AClientThatComesBeforeItsHostWaitsForIt) {
    Process& backend = StartBackend();
    backend.Signal(SIGTERM);
    backend.WaitForEnd();
    Client& client = StartClient();
    client.WaitForLog(R"(window SomethingWrong \(config_empty\))", 60);
    StartBackend();
    client.WaitForLog("Progress is loaded", 60);
}

TEST_F(SavesSystemTest, ADataFolderBelongsToOneClient) {
    StartBackend();
    Client& first = StartClient();
    first.WaitForLog("halvex runs");
    EXPECT_EQ(StartClient().WaitForEnd(), 1);
    first.Signal(SIGKILL);
    first.WaitForEnd();
    StartClient().WaitForLog("halvex runs");
}

}  // namespace engine::test
