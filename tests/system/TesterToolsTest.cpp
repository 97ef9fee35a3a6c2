/*
 * Drives clients in two scenes for testers by bridge commands and reads most results from their
 * log. First a device is put on the list of testers, its preferences are wiped, and the window
 * must open without a password once the backend has answered. Then the self checks are started by
 * their buttons and their summaries are awaited.
 */
#include "tests/system/support/SystemTest.h"

#include <csignal>

namespace engine::test {

TEST_F(SystemTest, AListedDeviceOpensTheQaWindowWithoutItsPassword) {
    Process& backend = StartBackend();
    Client& client = StartClient("client", {"--scene", "QA"});
    // Looks through the log from its first entry, so a line that was written before the call is
    // found too.
    const auto waitFor = [](Client& game, const char* line) {
        game.Call("wait", {{"for", "log"}, {"grep", line}, {"since", 1}, {"timeout", 50}});
    };
    waitFor(client, "QA Log started");
    EXPECT_EQ(client.Call("testwindow.open", {{"gesture", 1}})["window"], "Password");
    waitFor(client, "Список тестовых устройств: устройства нет в списке");
    client.Call("tester.on");
    waitFor(client, "Список тестовых устройств: устройство в списке");
    client.Signal(SIGTERM);
    client.WaitForEnd();

    // Removed only after the client has ended, as a running one might write the file again. What
    // remains is the entry made by "tester.on".
    std::filesystem::remove(folder / "client/preferences.json");
    Client& wiped = StartClient("client", {"--scene", "QA"});
    waitFor(wiped, "QA Log started");
    backend.Signal(SIGSTOP);  // or its answer may take the prompt away before it is seen
    EXPECT_EQ(wiped.Call("testwindow.open", {{"gesture", 1}})["window"], "Password");
    backend.Signal(SIGCONT);
    waitFor(wiped, "Устройство стало тестовым (список");
    EXPECT_TRUE(PollUntil([&] { return wiped.Call("tester.state")["window"] == "Open"; })) << "a frame later";
    EXPECT_EQ(wiped.Call("state")["windows"].back(), "TestWindow (IMGUI, закрыть: testwindow.close)");
}

TEST_F(SystemTest, BothSelfChecksPassInTheGame) {
    StartBackend();
    Client& client = StartClient("client", {"--scene", "Checks"});
    client.Call("wait", {{"for", "log"}, {"grep", "QA Log started"}, {"since", 1}, {"timeout", 50}});
    client.Signal(SIGUSR1);  // a resume without a preceding pause
    for (const auto& [button, summary] :
         {std::pair{"Check profiles", "passed: 63, failed: 0"}, {"Check nicknames", "passed: 15, failed: 0"}}) {
        client.Call("ui.click", {{"text", button}});
        client.Call("wait", {{"for", "log"}, {"grep", summary}, {"since", 1}});
    }
    EXPECT_EQ(ErrorLines(), std::vector<std::string>{});
}

}  // namespace engine::test
