/*
 * Checks the waits of TickScheduler on a clock that the tests move by hand. A condition wait gives
 * true when its condition holds and false at its deadline; a delay gives false when its time is up
 * and true when it is woken early. Apart from waking, cancelling and conditions that already hold,
 * waits end only inside Tick, so moving the clock or setting the flag is not enough.
 */
#include "game/net/services/TickScheduler.h"

#include "tests/game/net/realtime/TestClock.h"
#include "tests/support/Frames.h"

namespace Project::Net::Services {
namespace {

using engine::CancellationSource;
using engine::Task;
using Realtime::TestClock;

struct TickSchedulerTest : testing::Test {
    std::shared_ptr<TestClock> clock = std::make_shared<TestClock>();
    TickScheduler scheduler{clock};
    bool flag = false;
    std::function<bool()> isFlagSet = [this] { return flag; };

    void TickAfter(double seconds) {
        clock->now += seconds;
        scheduler.Tick();
    }
};

TEST_F(TickSchedulerTest, WaitsForAConditionOrItsDeadline) {
    auto late = scheduler.WaitUntil(isFlagSet, clock->now + 1);
    auto met = scheduler.WaitUntil(isFlagSet, clock->now + 2);
    TickAfter(0.9);
    EXPECT_FALSE(late.IsDone());
    TickAfter(0.1);
    EXPECT_FALSE(late.Result());
    flag = true;
    EXPECT_FALSE(met.IsDone());
    TickAfter(0.1);
    EXPECT_TRUE(met.Result());
    // A condition that holds at once needs no tick, and a deadline long past does not matter.
    EXPECT_TRUE(scheduler.WaitUntil(isFlagSet, 0).Result());
    EXPECT_EQ(scheduler.Pending(), 0);
}

TEST_F(TickSchedulerTest, AFrozenAppLosesNoConditionWaitButItsPausesEnd) {
    auto wait = scheduler.WaitUntil(isFlagSet, clock->now + 10);
    auto pause = scheduler.Delay(5);
    // Marks the last tick before the stall, from which the lost time is counted.
    scheduler.Tick();
    clock->now += 20;
    auto young = scheduler.WaitUntil(isFlagSet, clock->now + 10);  // added during the stall: loses only 10 s
    // Say the last tick was at 0, so this one comes at 30. The first wait gets 30 s more and moves
    // from 10 to 40; the young one, added at 20, moves from 30 to 40. The pause keeps its end at 5
    // and is over.
    TickAfter(10);
    EXPECT_FALSE(pause.Result());
    for (int i = 0; i < 9; ++i) TickAfter(1.0);  // exactly a second is no stall
    EXPECT_FALSE(wait.IsDone());
    EXPECT_FALSE(young.IsDone());
    TickAfter(1.0);
    EXPECT_TRUE(wait.IsDone());
    EXPECT_TRUE(young.IsDone());
}

TEST_F(TickSchedulerTest, WakesPausesByOwner) {
    // Only the addresses matter, as marks of who owns a pause.
    int owner = 0, other = 0;
    auto mine = scheduler.Delay(5, {}, &owner);
    auto others = scheduler.Delay(5, {}, &other);
    auto nobodys = scheduler.Delay(5);
    auto condition = scheduler.WaitUntil(isFlagSet, clock->now + 5);
    scheduler.WakeDelays(&owner);
    EXPECT_TRUE(mine.Result());
    EXPECT_FALSE(others.IsDone());
    EXPECT_FALSE(nobodys.IsDone());
    // Without an owner every pause is woken, owned or not, but condition waits go on.
    scheduler.WakeDelays();
    EXPECT_TRUE(others.Result());
    EXPECT_TRUE(nobodys.Result());
    EXPECT_FALSE(condition.IsDone());
}

TEST_F(TickSchedulerTest, EndsCancelledAndFailingWaitsAlone) {
    CancellationSource source;
    auto cancelled = scheduler.Delay(1, source.Token());
    auto failing = scheduler.WaitUntil([this]() -> bool { return flag ? throw std::runtime_error("broken") : false; },
                                       clock->now + 5);
    // Even a pause with no time left waits for the next tick instead of ending at once.
    auto finished = scheduler.Delay(-1, source.Token());
    EXPECT_FALSE(finished.IsDone());
    scheduler.Tick();
    EXPECT_FALSE(finished.Result());
    // Cancelling ends the wait without a tick, and a token cancelled earlier ends a new one from
    // the start.
    source.Cancel();
    EXPECT_TRUE(cancelled.IsCancelled());
    EXPECT_TRUE(scheduler.Delay(1, source.Token()).IsCancelled());
    flag = true;
    auto other = scheduler.Delay(0.5);
    // The exception goes to the task that waits and does not leave Tick, so the pause due in the
    // same tick still ends.
    TickAfter(0.5);
    EXPECT_THROW(failing.Result(), std::runtime_error);
    EXPECT_FALSE(other.Result());
    EXPECT_EQ(scheduler.Pending(), 0);
}

TEST_F(TickSchedulerTest, LooksAtWaitsAddedMeanwhileInTheSameTick) {
    // Takes its arguments as parameters because the lambda object is gone after this statement,
    // while the coroutine still runs. It also calls Tick from within a tick, which must be
    // allowed.
    auto chain = [](TickScheduler& scheduler, bool& flag) -> Task<bool> {
        co_await scheduler.Delay(1);
        flag = true;
        scheduler.Tick();
        co_return co_await scheduler.Delay(0);
    }(scheduler, flag);
    auto before = scheduler.WaitUntil(isFlagSet, clock->now + 60);
    TickAfter(1);
    // One outer tick is enough for the pause added during it and for the wait whose flag was set
    // meanwhile.
    EXPECT_TRUE(chain.IsDone());
    EXPECT_TRUE(before.Result());
}

}  // namespace
}  // namespace Project::Net::Services
