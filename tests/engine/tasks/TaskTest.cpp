/*
 * Pins down when coroutines run, how their results, failures and cancellations travel, and which
 * clock each wait follows. A test usually starts a coroutine, completes or cancels its source by
 * hand, and looks at the outcome at once, because completion resumes the waiting code inside the
 * call. Waits on frames and delays are different: they move on when Frames runs a frame.
 * LogRecorder shows whether a failure was reported or passed in silence.
 */
#include "tests/support/Frames.h"

#include "engine/tasks/Waits.h"

namespace engine {
namespace {

using test::Frames;
using test::LogRecorder;

TEST(Task, RunsToItsFirstWaitAndAwaitersGoOnInsideTheCompletingCall) {
    std::vector<std::string> steps;
    CompletionSource<int> source;
    // The lambda captures nothing and takes what it needs as parameters, which are stored in the
    // coroutine and so outlast the lambda itself. steps is a reference and must outlive both
    // tasks.
    auto waiter = [](CompletionSource<int> source, std::vector<std::string>& steps, std::string name) -> Task<int> {
        steps.push_back(name + " waits");
        int value = co_await source.Task();
        steps.push_back(name + " goes on");
        co_return value + 1;
    };
    Task<int> first = waiter(source, steps, "first");
    Task<int> second = waiter(source, steps, "second");
    EXPECT_TRUE(source.TrySetResult(41));
    // The first result stands: the refused 5 leaves both waiters with 41 + 1 = 42.
    EXPECT_FALSE(source.TrySetResult(5));
    EXPECT_EQ(first.Result(), 42);
    EXPECT_EQ(second.Result(), 42);
    EXPECT_THAT(steps, testing::ElementsAre("first waits", "second waits", "first goes on", "second goes on"));
}

TEST(Task, FailuresNobodyLooksAtAreLoggedAndCancellationsAreSilent) {
    LogRecorder log;
    auto fail = [](std::exception_ptr error) -> Task<> {
        std::rethrow_exception(error);
        // Not reached, but it makes the lambda a coroutine, so the exception ends up in the task
        // instead of reaching the caller.
        co_return;
    };
    fail(std::make_exception_ptr(OperationCanceled())).Forget();
    EXPECT_TRUE(log.lines.empty());

    Task<> seen = fail(std::make_exception_ptr(std::runtime_error("seen")));
    // Asking for the result counts as looking at the failure, so "seen" is absent from the log
    // below.
    EXPECT_THROW(seen.Result(), std::runtime_error);
    fail(std::make_exception_ptr(std::runtime_error("lost"))).Forget();
    ASSERT_EQ(log.lines.size(), 1u);
    EXPECT_EQ(log.lines[0].message, "runtime_error: lost");
}

TEST(Task, AnAbandonedWaitReleasesWhoWaits) {
    auto guard = std::make_shared<int>();
    std::weak_ptr<int> held = guard;
    {
        CompletionSource<> source;
        // The coroutine gets a pointer, so the CompletionSource in the block remains the sole one
        // and dies at the closing brace. The guard lives in the coroutine's parameters and shows
        // when these are destroyed.
        [](CompletionSource<>* source, std::shared_ptr<int> /*guard*/) -> Task<> {
            auto task = source->Task();
            co_await task;
        }(&source, std::move(guard))
                                                                              .Forget();
        // Forget does not end the coroutine: it is suspended at its wait and still holds the
        // guard.
        EXPECT_FALSE(held.expired());
    }
    EXPECT_TRUE(held.expired());
}

TEST(Task, WhenAnyAndWhenAllKeepOrder) {
    CompletionSource<int> a, b;
    Task<size_t> any = WhenAny(a.Task(), b.Task());
    std::vector<Task<int>> both{a.Task(), b.Task()};
    Task<std::vector<int>> all = WhenAll(both);
    b.TrySetResult(2);
    // WhenAny gives the position of the task that ended first, here 1 for b, and not its value.
    EXPECT_EQ(any.Result(), 1u);
    EXPECT_FALSE(all.IsDone());
    a.TrySetResult(1);
    // Results stand in the order of the tasks passed in, although b was completed before a.
    EXPECT_THAT(all.Result(), testing::ElementsAre(1, 2));
}

TEST(Task, WaitsForAnyEnd) {
    LogRecorder log;
    // The three endings take the source by value; copies share one state, so ending the copy ends
    // the task that is being watched.
    for (auto end : std::initializer_list<void (*)(CompletionSource<int>)>{
             [](auto source) { source.TrySetResult(1); }, [](auto source) { source.TryCancel(); },
             [](auto source) { source.TrySetError(std::make_exception_ptr(std::runtime_error("lost"))); }}) {
        CompletionSource<int> source;
        Task<> ended = WhenEnded(source.Task());
        EXPECT_FALSE(ended.IsDone());
        end(source);
        // WhenEnded succeeds even if its task failed or was cancelled, and it counts as having
        // looked at the error, so nothing is logged.
        EXPECT_TRUE(ended.Succeeded());
    }
    EXPECT_TRUE(log.lines.empty());
}

TEST(Task, CancellingAWaitLeavesTheSharedTaskAlone) {
    CompletionSource<int> source;
    CancellationSource mine;
    Task<int> impatient = WithCancellation(source.Task(), mine.Token());
    // A default token is never cancelled, so this wait ends with the source alone.
    Task<int> patient = WithCancellation(source.Task(), CancellationToken());
    mine.Cancel();
    // Cancelling takes effect inside the call, without a frame; the source stays open and can
    // still be completed.
    EXPECT_TRUE(impatient.IsCancelled());
    source.TrySetResult(3);
    EXPECT_EQ(patient.Result(), 3);
}

TEST(Waits, HaveOneUpdateBetweenTwoResumptionsAndNoticeCancellationAtTheFramePoint) {
    Frames frames;
    CancellationSource source;
    int steps = 0;
    Task<> task = [](int& steps, CancellationToken token) -> Task<> {
        while (true) {
            co_await NextFrame(token);
            ++steps;
        }
    }(steps, source.Token());
    frames.Run(3);
    EXPECT_EQ(steps, 3);
    source.Cancel();
    // NextFrame notices the cancellation when the next frame comes, not inside Cancel. That frame
    // then ends the task before another step is counted.
    EXPECT_FALSE(task.IsDone());
    frames.Run(1);
    EXPECT_TRUE(task.IsCancelled());
    EXPECT_EQ(steps, 3);
}

TEST(Waits, EachDelayUsesItsOwnClock) {
    struct Case {
        const char* name;
        double scale;
        double frame;
        // Frames until one second has passed. At half speed a frame of 0.25 s counts 0.125 s,
        // which makes 8. In a stall, frames of 1 s are capped at a third in game time, which makes
        // 3, while the unscaled clock needs 1.
        int scaledFrames, unscaledFrames;
    };
    // A frame counts for no more than a third of a second of game time.
    for (Case c : {Case{"normal", 1, 0.25, 4, 4}, {"half speed", 0.5, 0.25, 8, 4}, {"stall", 1, 1, 3, 1}}) {
        SCOPED_TRACE(c.name);
        Frames frames;
        Time::SetScale(static_cast<float>(c.scale));
        int count = 0, scaled = 0, unscaled = 0, real = 0;
        auto wait = [](auto delay, int& count, int& end) -> Task<> {
            co_await delay(1.0, CancellationToken());
            end = count;
        };
        wait([](double s, CancellationToken t) { return Delay(s, t); }, count, scaled).Forget();
        wait([](double s, CancellationToken t) { return DelayUnscaled(s, t); }, count, unscaled).Forget();
        wait([](double s, CancellationToken t) { return DelayReal(s, t); }, count, real).Forget();
        while (count < 10) {
            // Counted before the frame runs, so a wait that ends inside it stores that frame's
            // number. Ten frames are enough for the longest case, 8.
            ++count;
            frames.Run(1, c.frame);
        }
        EXPECT_EQ(scaled, c.scaledFrames);
        EXPECT_EQ(unscaled, c.unscaledFrames);
        EXPECT_EQ(real, c.unscaledFrames);
    }
}

TEST(Cancellation, LinksAndCallbacksActInsideTheCall) {
    CancellationSource parent;
    CancellationSource child = CancellationSource::Linked({parent.Token(), CancellationToken()});
    int calls = 0;
    auto kept = child.Token().Register([&] { ++calls; });
    {
        // The registration ends with the object that holds it, so this callback is gone before the
        // cancellation and calls stays at 1 instead of 101.
        auto dropped = child.Token().Register([&] { calls += 100; });
    }
    parent.Cancel();
    parent.Cancel();
    EXPECT_TRUE(child.IsCancelled());
    EXPECT_EQ(calls, 1);
    // A callback registered after the cancellation runs at once, inside Register.
    auto late = child.Token().Register([&] { ++calls; });
    EXPECT_EQ(calls, 2);
}

}  // namespace
}  // namespace engine
