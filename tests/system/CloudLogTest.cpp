/*
 * Follows one client's log from the device to the backend while both are killed in turn. The
 * backend dies first, so the second mark reaches just the file on the device. After both have
 * started again, that file must be delivered whole and then vanish from the device.
 */
#include "engine/storage/Files.h"
#include "tests/system/support/SystemTest.h"

#include <csignal>

namespace engine::test {

TEST_F(SystemTest, ATestersLogReachesTheBackendAfterBothHaveDied) {
    Process& backend = StartBackend();
    Client& client = StartClient();
    client.WaitForLog("Initialization is completed");
    const std::string run = client.Call("cloudlog.set", {{"on", 1}, {"name", "QA phone"}})["run"];
    const auto onDevice = folder / "client/CloudLog/qa-phone" / (run + ".log");
    const auto onBackend = folder / "backend/testlogs/qa-phone" / (run + ".log");
    EXPECT_EQ(client.Call("cloudlog.mark")["report"], "qa-phone, метка 1");
    ASSERT_TRUE(PollUntil([&] { return ReadFile(onBackend).value_or("").find("МЕТКА 1") != std::string::npos; }));

    backend.Signal(SIGKILL);
    backend.WaitForEnd();
    client.Call("cloudlog.mark");
    ASSERT_TRUE(PollUntil([&] { return ReadFile(onDevice).value_or("").find("МЕТКА 2") != std::string::npos; }));
    client.WaitForLog("сервер журналов недоступен");
    client.Signal(SIGKILL);
    client.WaitForEnd();
    create_hard_link(onDevice, folder / "kept");  // the device deletes its file once it is delivered

    StartBackend();
    StartClient();
    ASSERT_TRUE(PollUntil([&] { return !exists(onDevice); }));
    // The hard link keeps the content readable after the device has deleted its own name for it.
    // Two missing files would be equal as well, which the next check rules out.
    EXPECT_EQ(ReadFile(onBackend), ReadFile(folder / "kept"));
    EXPECT_THAT(ReadFile(onBackend).value_or(""),
                testing::AllOf(testing::HasSubstr("МЕТКА 2"), testing::HasSubstr("===== запуск закончился: ")));
}

}  // namespace engine::test
