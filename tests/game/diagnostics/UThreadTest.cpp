/*
 * Checks that posted work runs at once on the calling thread before Init, and waits for the main
 * thread's next frame after it. A null action may be posted too.
 */
#include "game/diagnostics/UThread.h"

#include "tests/support/Frames.h"

#include <thread>

namespace {

TEST(UThreadTest, HandsWorkToTheMainThread) {
    engine::test::Frames frames;
    std::thread::id ranOn;
    const auto post = [&] { UThread::Post([&] { ranOn = std::this_thread::get_id(); }); };
    UThread::Post(nullptr);
    std::thread early(post);
    const auto worker = early.get_id();
    early.join();
    EXPECT_EQ(ranOn, worker);

    UThread::Init();
    std::thread(post).join();
    EXPECT_EQ(ranOn, worker);
    frames.Run(1);
    EXPECT_EQ(ranOn, std::this_thread::get_id());
}

}  // namespace
