/*
 * Pins down what a raise does when subscriptions change during it, how subscriptions end, and what
 * happens when a handler throws. Handlers are held by a Subscription, by an owning component or
 * for good.
 */
#include "tests/support/Frames.h"

namespace engine {
namespace {

TEST(Event, WalksTheListAsItStoodWhenTheRaiseBegan) {
    Event<int> event;
    std::vector<std::string> calls;
    Subscription second, late;
    Subscription first = event.Subscribe([&](int) {
        calls.push_back("first");
        // Ending the second handler in mid-raise doesn't keep it from this raise, and the one
        // added here waits for the next. Raise 1 calls first and second, raise 2 only late.
        second.End();
        late = event.Subscribe([&](int) { calls.push_back("late"); });
    });
    second = event.Subscribe([&](int) { calls.push_back("second"); });
    event.Raise(1);
    EXPECT_THAT(calls, testing::ElementsAre("first", "second"));
    calls.clear();
    first.End();
    event.Raise(2);
    EXPECT_THAT(calls, testing::ElementsAre("late"));
}

TEST(Event, EndsWithItsOwnerAndWithItsSubscription) {
    struct Owner : Component {};
    test::Frames frames;
    SceneObject& object = SceneObject::Create("owner");
    Event<> event;
    int calls = 0;
    event.Subscribe(object.Add<Owner>(), [&] { ++calls; });
    {
        // Ends with this block, while the handler above lasts until its owner is destroyed. The
        // first raise calls both, the last one neither.
        Subscription held = event.Subscribe([&] { ++calls; });
        event.Raise();
        EXPECT_EQ(calls, 2);
    }
    object.Destroy();
    frames.Run(1);
    event.Raise();
    EXPECT_EQ(calls, 2);
}

TEST(Event, KeepsNothingOfOwnersThatHaveGone) {
    struct Owner : Component {};
    test::Frames frames;
    Event<> event;
    auto held = std::make_shared<int>();
    for (int i = 0; i < 3; ++i) {
        SceneObject& object = SceneObject::Create("owner");
        event.Subscribe(object.Add<Owner>(), [held] {});
        object.Destroy();
        frames.Run(1);
    }
    // One count is held itself, the other the handler of the third round; the first two are gone.
    EXPECT_EQ(held.use_count(), 2);  // the last one is pruned by the next subscription
}

TEST(Event, GuardedRaisesLogAndGoOn) {
    test::LogRecorder log;
    Event<> event;
    int calls = 0;
    event.SubscribeForever([] { throw std::runtime_error("broken"); });
    event.SubscribeForever([&] { ++calls; });
    event.RaiseGuarded("Here");
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(log.Contains("Here: runtime_error: broken"));
    // A plain raise lets the exception out at the first handler, so the second isn't reached and
    // the count stays at 1.
    EXPECT_THROW(event.Raise(), std::runtime_error);
    EXPECT_EQ(calls, 1);
}

TEST(Log, AListenerThatFailsDoesNotFailWhoLogs) {
    test::Frames frames;
    Subscription broken = Log::Received().Subscribe([](const LogLine&) { throw std::runtime_error("disk full"); });
    test::LogRecorder log;
    // The exception stays inside the log: the caller doesn't see it, and the line still reaches
    // the recorder.
    EXPECT_NO_THROW(Log::Info("still here"));
    EXPECT_TRUE(log.Contains("still here"));
}

}  // namespace
}  // namespace engine
