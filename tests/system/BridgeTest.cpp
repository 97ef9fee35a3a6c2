/*
 * Drives a real client over its bridge and checks that it answers in normal running, while the
 * main thread is frozen, and around a stay in the background. Each test starts a client of its
 * own. The time since the last frame, read from ping, tells a game that stands still from one that
 * runs.
 */
#include "tests/system/support/SystemTest.h"

#include <future>

namespace engine::test {

TEST_F(SystemTest, AnAgentSeesAndHearsTheGame) {
    Client& client = StartClient();
    const Json ping = client.Call("ping");
    EXPECT_EQ(ping["startedBy"], "флаг debug.halvex.bridge");
    EXPECT_EQ(client.Call("state")["app"]["screen"], "1280x720");
    EXPECT_EQ(client.Call("ping")["run"], ping["run"]);

    const Json before = client.Call("net.block", {{"target", "node"}})["cursor"];
    const Json heard = client.Call("log.tail", {{"since", before["log"]}, {"run", before["run"]}, {"count", 1}});
    EXPECT_EQ(heard["entries"][0]["type"], "Warning");

    const std::string picture = client.Download("screenshot", {{"scale", 0.25}});
    EXPECT_TRUE(picture.starts_with("\xFF\xD8\xFF"));
}

TEST_F(SystemTest, TheBridgeAnswersWhileTheGameHangs) {
    Client& client = StartClient();
    client.Call("ping");
    // This call returns when the freeze is over, so it gets its own thread and leaves the test
    // free to ping meanwhile.
    auto freeze = std::async(std::launch::async, [&] { return client.Call("app.freeze", {{"sec", 2}}); });
    client.Call("wait", {{"for", "log"}, {"grep", "главный поток остановлен"}, {"since", 1}});
    double silence = 0;
    while (silence < 1) silence = client.Call("ping")["secondsSinceLastFrame"];
    EXPECT_EQ(freeze.get()["frozen"], 2);
    while (silence >= 1) silence = client.Call("ping")["secondsSinceLastFrame"];
}

TEST_F(SystemTest, TheGameStandsStillInTheBackground) {
    Client& client = StartClient();
    client.Call("app.background");
    double silence = 0;
    while (silence < 1) silence = client.Call("ping")["secondsSinceLastFrame"];
    // Wakes the game again. Below, SIGTERM must end it even from the background.
    client.Signal(SIGUSR1);
    client.Call("state");
    EXPECT_EQ(client.Call("ping")["paused"], false);
    client.Call("app.background");
    client.Signal(SIGTERM);
    client.WaitForEnd();
}

}  // namespace engine::test
