// A new player's first minutes, with every program real.
#include "tests/system/support/Player.h"
#include "tests/system/support/SystemTest.h"

#include <gmock/gmock.h>

#include <csignal>

namespace engine::test {

using testing::ElementsAre;
using testing::IsEmpty;

// Each test starts its own servers and then one client at a time.
class TutorialSystemTest : public SystemTest {
protected:
    // Done in the constructor, before a test starts its backend, so that a new player begins in
    // the tutorial.
    TutorialSystemTest() { remoteConfig.erase("tutorial_enabled"); }

    // Uses the default client each time, so a later call continues as the same player. The client
    // before it must have ended.
    Player& Begin(const std::string& place = "tutorial") { return _players.emplace_back(StartClient(), place); }
    static void Kill(Process& process) {
        process.Signal(SIGKILL);
        process.WaitForEnd();
    }

    // Repeated names are kept, since Play tells its progress by how often a step was completed.
    static std::vector<std::string> Events(Player& player) {
        const Json answer = player.client.Call("analytics.events", {{"name", "tutorial_"}, {"source", "collector"}});
        std::vector<std::string> names;
        for (const Json& event : answer["events"]) names.push_back(event["name"]);
        return names;
    }

    /// From the start of the tutorial, until that many steps are done.
    static void Play(Player& player, int steps) {
        // Takes 0 to 4 steps, one for each move. With 0 it returns as soon as the first step is
        // shown.
        Client& client = player.client;
        const auto face = [&] { client.Download("input.face"); };  // refused while nobody is there
        const std::function<void()> moves[] = {
            [&] { client.Call("input.move", {{"y", 1}, {"sec", 0.2}}); },
            [&] {
                // The view may rest just too far beside the enemy, and would stay there.
                const Json faced = ParseJson(client.Download("input.face"));
                // Turning away makes the next pass face the enemy afresh. A refused answer has no
                // error in it, counts as 0 and leaves the view alone.
                if (faced.value("errorDegrees", 0.0) > 1.5) client.Call("input.look", {{"yaw", 10}});
            },
            [&] {
                // Download doesn't throw when the bridge refuses a command. A click or a shot that
                // comes too early is simply repeated in the next pass.
                client.Download("ui.click", {{"path", "Slots/Weapon 4"}});
                face();
                client.Download("input.press", {{"name", "Attack"}});
            },
            [&] {
                client.Download("ui.click", {{"path", "Slots/Weapon 1"}});  // the last tap may have come late
                face();
            }};
        player.WaitForText("Step 1 of 4");
        for (int step = 0; step < steps; ++step) {
            player.WaitUntil("step " + std::to_string(step + 1), [&] {
                // Looks before it acts, so a finished step gets no further move. Step 0 is done at
                // the first completed event, step 1 at the second.
                if (std::ranges::count(Events(player), "tutorial_step_completed") > step) return true;
                moves[step]();
                return false;
            });
        }
    }
    static void Skip(Player& player) {
        // Ends at the results, from where the caller chooses the lobby or a battle.
        player.ClickObject("Tutorial.Skip");
        player.ClickObject("Tutorial.Skip.Confirm");
    }

private:
    // A list, because references to earlier players must stay valid when another one is added.
    std::list<Player> _players;
};

TEST_F(TutorialSystemTest, IsPlayedAndRewardedOnce) {
    StartBackend();
    StartServer();
    Player& player = Begin();
    Play(player, 4);
    player.WaitForText("You are ready!");
    player.ClickObject("Results.ToLobby");
    player.WaitForLobby();
    const char* step = "tutorial_step_completed";
    EXPECT_THAT(Events(player), ElementsAre("tutorial_eligible", "tutorial_started", step, step, step, step,
                                            "tutorial_finished", "tutorial_exit"));

    Kill(player.client);
    Player& again = Begin("lobby");
    // The reward survives the kill and is not paid again: a second one would make 600.
    EXPECT_EQ(again.Read("/player/obolin"), 300);
    EXPECT_THAT(Events(again), IsEmpty());
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(TutorialSystemTest, BeginsAgainAfterACrashInAnyStepAndLeadsToABattle) {
    StartBackend();
    StartServer();
    // Crashes after 0, 1, 2 and 3 completed steps. Play waits for "Step 1 of 4" each time, so a
    // client that resumed at a later step would fail.
    for (int done = 0; done < 4; ++done) {
        Player& player = Begin();
        Play(player, done);
        Kill(player.client);
    }
    Player& player = Begin();
    // None of the four broken attempts may have paid anything.
    EXPECT_EQ(player.Read("/player/obolin"), 0);
    Skip(player);
    player.ClickObject("Tutorial.ToBattle");
    player.WaitFor("/place", "match");
    EXPECT_EQ(player.Read("/player/obolin"), 300);
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(TutorialSystemTest, KeepsTheRewardThroughAnOutageOfTheBackend) {
    Process& backend = StartBackend();
    StartServer();
    Player& player = Begin();
    Kill(backend);
    Skip(player);
    player.ClickObject("Results.ToLobby");
    // The lobby can't be expected without a backend, so leaving the tutorial is enough until it
    // runs again.
    player.WaitUntil("the tutorial to end", [&] { return player.Read("/place") != "tutorial"; });

    StartBackend();
    player.WaitForLobby();
    EXPECT_EQ(player.Read("/player/obolin"), 300);
    player.client.Signal(SIGTERM);
    player.client.WaitForEnd(30);
    // A newly started client must read the same sum, so the reward was not just shown by the old
    // one.
    EXPECT_EQ(Begin("lobby").Read("/player/obolin"), 300);
}

}  // namespace engine::test
