/*
 * Checks how the watchdog reports a main thread that stays in one system of the frame, and how the
 * stall probe measures gaps between its ticks. The stall tests need no second thread and no
 * waiting: the stalled system itself polls the watch with an invented time, so forty seconds pass
 * at once.
 */
#include "game/diagnostics/MainThreadStallWatchdog.h"

#include "engine/frame/FrameLoop.h"
#include "game/diagnostics/MainLoopStallProbe.h"
#include "tests/support/Frames.h"

#include <pthread.h>

using namespace testing;

namespace {

/// Runs the watchdog's polls while the main thread is stuck in one of the frame's systems.
struct StallTest : Test {
    StallTest() {
        // The reports name the thread, and the expected texts below look for this name.
        pthread_setname_np(pthread_self(), "halvex");
        MainThreadStallWatchdog::InsertMarkers();
        frames.Run(1);
    }

    void PollFor(double seconds) {
        for (const auto end = now + int64_t(seconds * 1000); now < end;) watch.Poll(now += watch.PollIntervalMs);
    }
    // The system stalls in its first frame only; isOver makes it return at once afterwards. Its
    // first poll shows the watch the new phase before any time passes. The half second of polls
    // after the frame lets the watch notice that the thread moved on, so a stall of 40 s is
    // reported as 40.5 s.
    void StallIn(const char* phase, const std::function<void()>& stall) {
        engine::FrameLoop::Add(phase, {"Stall", [this, stall, isOver = false]() mutable {
                                           if (std::exchange(isOver, true)) return;
                                           watch.Poll(now);
                                           stall();
                                       }});
        // The new system needs markers of its own before the frame runs, so that a report can name
        // it, as in Update.Stall.
        MainThreadStallWatchdog::InsertMarkers();
        frames.Run(1);
        PollFor(0.5);
    }
    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        for (const auto& line : log.lines) lines.push_back(line.message);
        return lines;
    }

    engine::test::Frames frames;
    engine::test::LogRecorder log;
    int64_t now = MainThreadStallWatchdog::Now();
    MainThreadStallWatchdog::Watch watch{now};
};

TEST_F(StallTest, TellsInWhichSystemTheMainThreadStands) {
    StallIn("Update", [this] { PollFor(40); });
    // The first report comes after 5 s and the next ones 15 s apart, at 20 s and 35 s; the stall
    // ends before 50 s.
    EXPECT_THAT(
        Lines(),
        ElementsAre(AllOf(StartsWith("[MainThreadStall] главный поток стоит 5.0 с в фазе Update.Stall; возвратов "
                                     "из фона в этой сессии не было; halvex "),
                          ContainsRegex("halvex [RSD] CPU \\+0мс; halvex:gdrv0 \\? RSS [1-9][0-9]*МБ, своб ")),
                    StartsWith("[MainThreadStall] главный поток всё ещё стоит 20.0 с в фазе Update.Stall; halvex "),
                    StartsWith("[MainThreadStall] главный поток всё ещё стоит 35.0 с в фазе Update.Stall; halvex "),
                    "[MainThreadStall] главный поток пошёл дальше через 40.5 с, стоял в фазе Update.Stall"));
}

TEST_F(StallTest, IsSilentWhileTheAppOrTheWholeProcessSleeps) {
    StallIn("Send", [this] {
        MainThreadStallWatchdog::ReportPause(true);
        PollFor(60);
        MainThreadStallWatchdog::ReportPause(false);
        // The reported pause does not count, and 4.5 s stay below the limit of 5 s. The hour that
        // then passes between two polls must not count as a stall either.
        PollFor(4.5);
        now += 3'600'000;  // a debugger suspends all threads
        watch.Poll(now);
    });
    EXPECT_THAT(Lines(), IsEmpty());

    // These two frames and the one in StallIn make the 3 frames since the return that the report
    // mentions.
    frames.Run(2);
    StallIn("Receive", [this] { PollFor(5); });
    EXPECT_THAT(Lines(),
                Contains(ContainsRegex("в фазе Receive.Stall; остановка через .* с и 3 кадров после возврата")));
}

TEST(MainLoopStallProbeTest, MeasuresTheLastLongGap) {
    engine::test::Frames frames;
    EXPECT_EQ(MainLoopStallProbe::LastStallMs(), 0);
    MainLoopStallProbe::Tick();
    // A gap of 0.9 s is too short to count, so there is still no stall to date and the answer is
    // -1.
    frames.Skip(0.9);
    MainLoopStallProbe::Tick();
    EXPECT_EQ(MainLoopStallProbe::LastStallMsAgo(), -1);
    // An open gap counts before the next tick ends it: 2000 ms now, 3000 ms after one more second.
    frames.Skip(2);
    EXPECT_EQ(MainLoopStallProbe::LastStallMs(), 2000);
    EXPECT_EQ(MainLoopStallProbe::LastStallMsAgo(), 0);
    frames.Skip(1);
    MainLoopStallProbe::Tick();
    frames.Skip(0.5);
    EXPECT_EQ(MainLoopStallProbe::LastStallMs(), 3000);
    EXPECT_EQ(MainLoopStallProbe::LastStallMsAgo(), 500);
}

}  // namespace
