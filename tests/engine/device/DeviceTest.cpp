#include "engine/device/Android.h"
#include "engine/device/Browser.h"
#include "engine/device/DeviceProfile.h"
#include "engine/device/Installation.h"
#include "engine/device/Restart.h"
#include "engine/device/RunRecord.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Signals.h"
#include "engine/storage/Files.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

#include <unistd.h>

#include <csignal>
#include <cstdlib>

namespace engine {

class DeviceTest : public testing::Test {
protected:
    // Built before the frames and destroyed after them, so the folder is there for as long as they
    // are.
    test::TemporaryData data;
    test::Frames frames;
};

TEST_F(DeviceTest, IsAPhoneThatKnowsItsMachine) {
    auto& device = DeviceProfile::Current();
    EXPECT_TRUE(device.IsPhone());
    EXPECT_EQ(device.deviceId.size(), 32);
    EXPECT_EQ(device.deviceId, Installation::DeviceId());
    EXPECT_GT(device.memoryMegabytes, 0);
    EXPECT_GT(device.processorCount, 0);
    EXPECT_NE(device.language, "");
    device.reachability = Reachability::MobileData;
    EXPECT_EQ(device.GetReachability(), Reachability::MobileData);
}

TEST_F(DeviceTest, TheInstallStampLastsAsLongAsItsFile) {
    auto first = Android::FirstInstallTime();
    // Moves the clock by a minute. The stamp stays the same while its file exists; once that is
    // removed, the next call makes a new one from the current time, 60 s later.
    frames.Skip(60);
    EXPECT_EQ(Android::FirstInstallTime(), first);
    std::filesystem::remove(DataFolder() / "install_stamp");
    EXPECT_EQ(Android::FirstInstallTime(), first + std::chrono::seconds(60));
}

TEST_F(DeviceTest, TheNextRunLearnsHowThisOneEnded) {
    EXPECT_TRUE(Android::ExitRecords(5).empty());
    RunRecord::Begin();
    EXPECT_TRUE(Android::ExitRecords(5).empty());

    // Plays the start of another run: Begin turns what the last run left behind into a record, and
    // the newest record comes first. Without records it gives (0, 0).
    auto next = [] {
        RunRecord::Begin();
        auto records = Android::ExitRecords(5);
        return records.empty() ? std::pair(0, 0) : std::pair(records[0].reason, records[0].importance);
    };
    // A run that didn't quit gets reason 2, one that did gets 1. The importance is 400 if it was
    // paused at the end, otherwise 100; the pause isn't carried over into the run after it.
    EXPECT_EQ(next(), std::pair(2, 100));
    AppEvents::Pause(true);
    EXPECT_EQ(next(), std::pair(2, 400));
    FrameLoop::Quit();
    EXPECT_EQ(next(), std::pair(1, 100));
}

TEST_F(DeviceTest, AndroidAnswersWhatItIsTold) {
    // The property debug.app.bridge is read from the variable APP_BRIDGE; a property without a
    // variable is an empty text.
    setenv("APP_BRIDGE", "1", 1);
    EXPECT_EQ(Android::SystemProperty("debug.app.bridge"), "1");
    EXPECT_EQ(Android::SystemProperty("debug.app.other"), "");
    EXPECT_FALSE(Android::HasLaunchExtra("bridge"));
    Android::Answers().launchExtras = {"bridge"};
    EXPECT_TRUE(Android::HasLaunchExtra("bridge"));
    // With a failure set, calls to the system throw instead of answering.
    Android::Answers().failure = "no service";
    EXPECT_THROW(Android::ThermalStatus(), std::runtime_error);
    EXPECT_THROW(Android::RunOnUiThread([] {}), std::runtime_error);
}

TEST_F(DeviceTest, GoesToTheBackAndReturnsWhenCalled) {
    std::vector<std::string> events;
    AppEvents::Paused().SubscribeForever([&](bool paused) { events.push_back(paused ? "paused" : "resumed"); });
    AppEvents::FocusChanged().SubscribeForever([&](bool focused) { events.push_back(focused ? "focus" : "no focus"); });
    // Focus goes before the pause and comes back after the resume; the events arrive while the
    // frames run.
    EXPECT_TRUE(Android::MoveTaskToBack());
    frames.Run(2);
    EXPECT_THAT(events, testing::ElementsAre("no focus", "paused"));
    // Has to come before the signal: by default SIGUSR1 ends the process.
    Android::ListenForCallToFront();
    std::raise(SIGUSR1);
    frames.Run(2);
    EXPECT_THAT(events, testing::ElementsAre("no focus", "paused", "resumed", "focus"));

    // An ad ends meanwhile.
    events.clear();
    // The cover takes the focus first, so the move to the back only adds the pause. Lifting the
    // cover while the app is in the back must not bring the focus back; that waits for the resume.
    AppEvents::Cover(true);
    EXPECT_TRUE(Android::MoveTaskToBack());
    frames.Run(2);
    AppEvents::Cover(false);
    EXPECT_FALSE(AppEvents::IsFocused());
    std::raise(SIGUSR1);
    frames.Run(2);
    EXPECT_THAT(events, testing::ElementsAre("no focus", "paused", "resumed", "focus"));
}

TEST_F(DeviceTest, TheBrowserOpensOnlyWebPages) {
    std::string opened;
    Browser::UseOpener([&](const std::string& address) { opened = address; });
    Browser::Open("https://example.com/store?id=app");
    EXPECT_EQ(opened, "https://example.com/store?id=app");
    for (const char* address : {"", "--help", "file:///bin/sh", "javascript:alert(1)"}) {
        EXPECT_THROW(Browser::Open(address), std::invalid_argument) << address;
    }
    Browser::UseOpener(nullptr);
    // With no opener set and neither display variable there is nowhere to show a page. That is a
    // runtime_error, unlike an address that is refused.
    unsetenv("DISPLAY");
    unsetenv("WAYLAND_DISPLAY");
    EXPECT_THROW(Browser::Open("https://example.com/"), std::runtime_error);
}

TEST(Signals, AClosedPipeDoesNotEndTheProgram) {
    // By default, writing to a pipe that has no reader raises SIGPIPE, which ends the process.
    // After this call the write just returns -1.
    QuitOnSignals();
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    close(ends[0]);
    EXPECT_EQ(write(ends[1], "x", 1), -1);
}

// The restarted process runs this same test; only there can it pass.
TEST(Restart, StartsTheProgramAgainInItsPlace) {
    // The process id goes through the environment into the restarted program. Finding the same id
    // there shows that the process was replaced and not started a second time beside the old one.
    std::string self = std::to_string(getpid());
    if (const char* before = std::getenv("HALVEX_TEST_RESTARTED")) {
        EXPECT_EQ(before, self);
        return;
    }
    setenv("HALVEX_TEST_RESTARTED", self.c_str(), 1);
    RestartApp();
    EXPECT_TRUE(FrameLoop::IsQuitting());
    // If no restart takes place, the process ends with 1 and the test counts as failed.
    std::exit(1);
}

}  // namespace engine
