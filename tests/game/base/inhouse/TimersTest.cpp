/*
 * Covers two timers and two awaiters by recording what they tell, frame by frame. Timer counts
 * real time down and resumes from what is left, while TimerOld counts scaled frame time up as a
 * progress from 0 to 1. Their events differ too: they do not end in the same order, nor do they
 * treat Stop alike. Watch turns the events into text, and Take hands over the steps and clears
 * them between checks.
 */
#include "game/base/inhouse/Awaiters.h"
#include "game/base/inhouse/Timer.h"
#include "game/base/inhouse/TimerOld.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;
using engine::test::Frames;
using engine::test::LogRecorder;
using testing::ElementsAre;

using Steps = std::vector<std::string>;

struct TimerTest : testing::Test {
    Frames frames;
    LogRecorder log;
    Steps steps;

    // The handlers hold the timer by reference, so it has to live as long as they can be called.
    void Watch(Timer& timer) {
        timer.OnTickEvent.SubscribeForever([&] { steps.push_back("tick " + timer.TimeString()); });
        // The text also keeps whether the timer still counts as active: Timer has ended by then,
        // TimerOld has not.
        timer.OnTimeoutEvent.SubscribeForever(
            [&] { steps.push_back(timer.IsActive() ? "timeout while active" : "timeout"); });
        timer.OnStopEvent.SubscribeForever([&] { steps.push_back("stop"); });
        timer.OnFinishedEvent.SubscribeForever([&] { steps.push_back("finished"); });
    }
    void Watch(TimerOld& timer) {
        timer.OnTickTimerEvent.SubscribeForever([&](TimerOld& t) { steps.push_back(fmt::format("{}", t.Progress)); });
        timer.OnTimeoutEvent.SubscribeForever(
            [&] { steps.push_back(timer.IsActive() ? "timeout while active" : "timeout"); });
        timer.OnStopEvent.SubscribeForever([&] { steps.push_back(timer.IsActive() ? "stop while active" : "stop"); });
    }
    Steps Take() { return std::exchange(steps, {}); }
};

TEST_F(TimerTest, CountsRealTimeDownAlsoWhileTheGameStandsStill) {
    Time::SetScale(0);
    Timer timer;
    Watch(timer);
    // Seconds are shown rounded up: 2.5, 1.5 and 0.5 read as 3, 2 and 1. The third frame stops at
    // 0 and leaves the timer active, so the timeout comes only with a later frame.
    timer.SetTime(2.5f);
    timer.Start();
    frames.Run(3, 1);
    EXPECT_THAT(Take(), ElementsAre("tick 3", "tick 2", "tick 1", "tick 0"));
    EXPECT_TRUE(timer.IsActive());
    frames.Run(3, 1);
    EXPECT_THAT(Take(), ElementsAre("timeout", "finished"));

    timer.Start();  // nothing is left: both inside the call, without a tick
    EXPECT_THAT(Take(), ElementsAre("timeout", "finished"));
}

TEST_F(TimerTest, GoesOnFromWhatIsLeft) {
    Timer timer;
    Watch(timer);
    // Stopping a timer that is not running tells nothing, as the steps below show.
    timer.Stop();
    timer.SetTime(std::chrono::seconds(3));
    timer.Start();
    frames.Run(1, 1);
    // A repeated Start ticks again with the 2 seconds left. Then 2 + 10 - 1 = 11 remain, while
    // MaxTime grows to 3 + 10 = 13.
    timer.Start();
    timer.AddTime(10);
    frames.Run(1, 1);
    EXPECT_THAT(Take(), ElementsAre("tick 3", "tick 2", "tick 2", "tick 11"));
    EXPECT_EQ(timer.MaxTime, 13);
    EXPECT_EQ(timer.TimeSpan, std::chrono::seconds(11));
    timer.Stop();
    timer.Start();
    // Dispose ends the run with finished but without stop.
    timer.Dispose();
    frames.Run(2, 1);
    EXPECT_THAT(Take(), ElementsAre("stop", "finished", "tick 11", "finished"));
}

TEST_F(TimerTest, HandlersMayStartTheNextRunFailOrEndTheTimer) {
    auto timer = std::make_unique<Timer>();
    int timeouts = 0;
    // The first timeout comes inside Start, as no time is set. The handler starts the next run
    // from within the event, and the third timeout destroys the timer while it is still telling.
    timer->OnTimeoutEvent.SubscribeForever([&] {
        if (++timeouts == 3) return timer.reset();
        timer->SetTime(1);
        timer->Start();
    });
    timer->Start();
    EXPECT_EQ(timeouts, 1);
    frames.Run(2, 1);
    EXPECT_EQ(timeouts, 2);
    EXPECT_TRUE(timer->IsActive());
    frames.Run(2, 1);
    EXPECT_FALSE(timer);
    EXPECT_TRUE(log.lines.empty());

    Timer failing;
    Watch(failing);
    // The exception does not reach the caller of Start: it is logged, the timer becomes inactive,
    // and no timeout or finish follows the tick already recorded.
    failing.OnTimerTickEvent.SubscribeForever([](Timer&) { throw std::runtime_error("no"); });
    failing.SetTime(1);
    failing.Start();
    EXPECT_FALSE(failing.IsActive());
    frames.Run(3, 1);
    EXPECT_THAT(Take(), ElementsAre("tick 1"));
    EXPECT_TRUE(log.Contains("runtime_error: no"));
}

TEST_F(TimerTest, OldTimerCountsFrameTimeUp) {
    // TimerOld counts the current frame's time already inside Start, so a frame of 0.25 has to
    // pass first. That gives 0.25 at once and 0.5, 0.75 and 1 over the next three frames.
    frames.Run(1, 0.25);
    TimerOld timer(1);
    Watch(timer);
    timer.Start();
    frames.Run(3, 0.25);
    EXPECT_THAT(Take(), ElementsAre("0.25", "0.5", "0.75", "1"));
    timer.Start();
    EXPECT_TRUE(log.Contains("Attempt to activate the timer when it is already active"));
    frames.Run(2, 0.25);
    EXPECT_THAT(Take(), ElementsAre("timeout while active", "stop"));

    timer.Start();
    // Start has already told 0.25; the two frames at scale 0 add nothing but are still told.
    Time::SetScale(0);
    frames.Run(2, 0.25);
    EXPECT_THAT(Take(), ElementsAre("0.25", "0.25", "0.25"));
}

TEST_F(TimerTest, OldTimerTellsEveryEnd) {
    frames.Run(1, 0.25);
    TimerOld timer(1);
    Watch(timer);
    // Unlike Timer, this one tells stop even when it was not running.
    timer.Stop();
    timer.Start();
    timer.Stop();
    EXPECT_EQ(timer.Progress, 0);
    EXPECT_THAT(Take(), ElementsAre("stop", "0.25", "stop"));
    // The run that was stopped notices it only in the next frame and tells stop once more.
    frames.Run(1, 0.25);
    EXPECT_THAT(Take(), ElementsAre("stop"));

    timer.Start();
    // The replaced run also ends a frame later, so its stop arrives while the new run is active.
    timer.ReStart();
    frames.Run(1, 0.25);
    EXPECT_THAT(Take(), ElementsAre("0.25", "0.25", "stop while active", "0.5"));
    timer.Dispose();
    EXPECT_THAT(Take(), ElementsAre());
    frames.Run(1, 0.25);
    EXPECT_THAT(Take(), ElementsAre("stop"));

    timer.SetDuration(0);
    timer.Start();
    EXPECT_THAT(Take(), ElementsAre("timeout while active", "stop"));
    EXPECT_EQ(timer.Progress, 1);
}

TEST_F(TimerTest, OldTimerMayBeRestartedByItsTimeout) {
    frames.Run(1, 0.25);
    TimerOld timer(0.25f);
    bool again = true;
    timer.OnTimeoutEvent.SubscribeForever([&] {
        // Only the first timeout restarts the timer. The end of the old run must not switch off
        // the new one, which the check after one frame proves.
        if (std::exchange(again, false)) timer.ReStart();
    });
    timer.Start();
    frames.Run(1, 0.25);
    EXPECT_TRUE(timer.IsActive());
    frames.Run(1, 0.25);
    EXPECT_FALSE(timer.IsActive());
}

TEST_F(TimerTest, AsyncTimerSumsFrameTimes) {
    EXPECT_TRUE(AsyncTimer::Wait(0).IsDone());
    CancellationSource source;
    // Whole frames are summed: two give 0.5, short of 0.6, and the third gives 0.75.
    auto wait = AsyncTimer::Wait(0.6f);
    auto cancelled = AsyncTimer::Wait(0.6f, source.Token());
    source.Cancel();
    // A cancelled wait is not done at once; it takes a frame to notice.
    EXPECT_FALSE(cancelled.IsDone());
    frames.Run(2, 0.25);
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_FALSE(wait.IsDone());
    frames.Run(1, 0.25);
    EXPECT_TRUE(wait.Succeeded());
}

TEST_F(TimerTest, AwaitsTheNextRaiseOfAnEvent) {
    Event<int> event;
    auto next = EventAwaiter::AwaitOnce(event);
    EXPECT_FALSE(next.IsDone());
    event.Raise(1);
    EXPECT_TRUE(next.Succeeded());
    // The awaiter unsubscribes once it has its value, so the second raise finds nobody.
    EXPECT_FALSE(event.HasSubscribers());
    event.Raise(2);

    CancellationSource source;
    auto cancelled = EventAwaiter::AwaitOnce(event, source.Token());
    source.Cancel();
    // Here cancelling acts at once, without a frame. A token cancelled beforehand leaves no
    // subscription behind either.
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_TRUE(EventAwaiter::AwaitOnce(event, source.Token()).IsCancelled());
    EXPECT_FALSE(event.HasSubscribers());
}

}  // namespace
