// The performance probe, the trim-memory log and the restarter.
#include "engine/device/Android.h"
#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "game/analytics/probes/PerfProbe.h"
#include "game/diagnostics/AndroidAppRestarter.h"
#include "game/diagnostics/TrimMemoryLog.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;

struct RunningApp : testing::Test {
    // Counts lines, not occurrences: a line that holds the text twice counts once.
    int Count(std::string_view text) const {
        return int(std::ranges::count_if(log.lines,
                                         [&](const LogLine& line) { return line.message.find(text) != text.npos; }));
    }

    test::TemporaryData data;
    test::Frames frames;
    test::LogRecorder log;
};

TEST_F(RunningApp, ThePerformanceLineTellsWhatFramesTook) {
    DeviceProfile::Current().isBatchMode = true;
    // In batch mode Install must add no system, so the first phase keeps its number of systems.
    const size_t systems = FrameLoop::Phases().front().systems.size();
    PerfProbe::Install();
    EXPECT_EQ(FrameLoop::Phases().front().systems.size(), systems);

    DeviceProfile::Current().isBatchMode = false;
    Android::Answers().apiLevel = 28;
    PerfProbe::Install();
    // Each frame lasts 16 ms plus the 4 ms of this system, 20 ms in all. That gives 50 fps, with
    // 4.0 ms for the main thread.
    FrameLoop::Add("LateUpdate", {"Work", [this] { frames.Skip(0.004); }});
    frames.Run(100, 0.016);
    // The frame of 1.5 s is reported apart as a gap, so the worst frame in both lines remains 20
    // ms.
    frames.Run(1, 1.5);
    frames.Run(400, 0.016);
    EXPECT_EQ(Count("| fps 50 худший 20мс >50мс 0/"), 2);
    EXPECT_EQ(Count("провалов≥1с 1 (до 1.5с)"), 1);
    EXPECT_EQ(Count("мс: главный 4.0 "), 2);
    EXPECT_EQ(Count("[Perf] настройки"), 1);
    EXPECT_EQ(Count("тепловой статус недоступен: API 28"), 1);
}

TEST_F(RunningApp, ARepeatedRequestForMemoryIsLoggedEveryHalfMinute) {
    TrimMemoryLog::Register();
    // Level 20 is logged at 0 s, but its repeat at 10 s is not. Level 40 comes in between, so the
    // next 20 is logged again at once, and the last one at 41 s because 31 s have passed. That
    // makes three.
    for (const auto& [level, secondsAfter] : {std::pair{20, 10}, {20, 0}, {40, 0}, {20, 31}, {20, 0}}) {
        Android::TrimMemory().Raise(level);
        frames.Skip(secondsAfter);
    }
    EXPECT_EQ(Count("уровень 20 UI_HIDDEN"), 3);
    EXPECT_EQ(Count("уровень 40"), 1);

    // Moving the task to the back also raises level 20; without these 31 s it would be dropped as
    // a repeat.
    frames.Skip(31);
    Android::MoveTaskToBack();
    frames.Run(1);
    EXPECT_EQ(Count("уровень 20 UI_HIDDEN"), 4);
}

TEST_F(RunningApp, RestartsOneAtATimeAndAgainAfterAFailure) {
    std::vector<bool> newProcesses;
    Android::Answers().relaunch = [&](const std::string&, bool isNewProcess) { newProcesses.push_back(isNewProcess); };
    Android::Answers().hasLaunchIntent = false;
    // The request is accepted and carried out in a later frame, so a second one is refused
    // meanwhile. Without a launch intent it fails, never reaches relaunch, and leaves the way free
    // for the next.
    EXPECT_TRUE(AndroidAppRestarter::RestartSoft());
    EXPECT_FALSE(AndroidAppRestarter::RestartSoft());
    frames.Run(1);
    Android::Answers().hasLaunchIntent = true;
    for (auto restart : {AndroidAppRestarter::RestartSoft, AndroidAppRestarter::RestartHard}) {
        EXPECT_TRUE(restart());
        frames.Run(1);
    }
    EXPECT_FALSE(AndroidAppRestarter::RestartSoft());
    // The soft restart asks for no new process and the hard one does. The failed attempt left no
    // entry.
    EXPECT_THAT(newProcesses, testing::ElementsAre(false, true));
}

}  // namespace
