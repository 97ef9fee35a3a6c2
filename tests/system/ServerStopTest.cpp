// A game server that its operator stops in mid-match.
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstring>

namespace engine::test {

// The parameter is the signal that stops the server, so the test runs once for each value listed
// below.
class ServerStopTest : public MatchSystemTest, public testing::WithParamInterface<int> {};
// The signal's short name, such as TERM for SIGTERM, becomes the name of the test case.
INSTANTIATE_TEST_SUITE_P(, ServerStopTest, testing::Values(SIGINT, SIGTERM, SIGHUP),
                         [](const auto& signal) { return std::string(sigabbrev_np(signal.param)); });

TEST_P(ServerStopTest, HandsInTheMatchAndSendsThePlayersToAnother) {
    Configure("GameSettings.json", {{"DeathmatchConfig", {{"dethmatchTime", 300}, {"immortalDelayMS", 500}}}});
    StartBackend();
    Process& server = StartServer();
    Player &ann = Enter("ann"), &ben = Enter("ben");
    ann.Play("Deathmatch");
    ben.Play("Deathmatch");
    ann.ConfirmLoadout();
    ben.ConfirmLoadout();
    ann.StandBefore(ben);
    ann.ShootDown(ben);
    ann.WaitFor("/match/me/kills", 1);
    // Started after the kill, so the match is certain to run on the first server and the players
    // still have somewhere to go.
    Process& other = StartServer("other");

    server.Signal(GetParam());
    for (Player* player : {&ann, &ben}) {
        player->client.WaitForLog("server_shutdown", 5);
        player->WaitFor("/place", "lobby", 10);
    }
    EXPECT_EQ(server.WaitForEnd(), 0);
    // The match was set to 300 seconds and is cut short, yet Ann's one kill must still earn her
    // the rating.
    ann.WaitFor("/player/rating", 10, 5);
    // Read by a new process, so the rating was saved and not just shown.
    EXPECT_EQ(Restart(ann).Read("/player/rating"), 10);

    other.Signal(GetParam());
    EXPECT_EQ(other.WaitForEnd(), 0);
    EXPECT_THAT(ErrorLines(), testing::IsEmpty());
}

}  // namespace engine::test
