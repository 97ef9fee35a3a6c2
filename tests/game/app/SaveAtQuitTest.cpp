/*
 * Checks that quitting waits for unsaved data, but not without end. The fixture logs in, loads and
 * opens the storage; the tests then save and measure how long the quit takes.
 */
#include "engine/frame/FrameLoop.h"
#include "tests/game/profile/identity/SessionFixture.h"

using engine::FrameLoop;

namespace {

struct SaveAtQuit : SessionFixture {
    SaveAtQuit() {
        Finish(session->LoginAsync({"id"}));
        server.answers["/v1/save"] = {Answer({{"saveId", 0}, {"hasData", false}, {"rating", 0}})};
        Finish(storage.LoadAsync({}));
        storage.Open();
        // Set last, so the login and the load do not have to wait for it.
        server.latency = 0.3;
    }

    void Save(int coins) { storage.Save(fmt::format(R"({{"schemaVersion":4,"data":{{"coins":{}}}}})", coins)); }

    double SecondsToQuit() {
        const double start = engine::Time::Real();
        FrameLoop::Quit();
        // With nothing to wait for, the loop is quitting as soon as Quit returns, and no frame may
        // run, or the time would not be 0.
        EXPECT_TRUE(FrameLoop::IsQuitting() || frames.RunUntil(FrameLoop::IsQuitting));
        return engine::Time::Real() - start;
    }

    DatabaseSaveStorage& storage = *services->saveStorage;
};

TEST_F(SaveAtQuit, DelaysNothingWhenAllIsSaved) { EXPECT_EQ(SecondsToQuit(), 0); }

TEST_F(SaveAtQuit, DeliversTheSaveThatWaitsBehindAnother) {
    Save(1);
    Save(2);
    // Two saves, one after the other at 0.3 s, take about 0.6 s.
    EXPECT_LT(SecondsToQuit(), 1);
    EXPECT_FALSE(storage.HasUnsavedData());
    EXPECT_THAT(server.requests.back().body, testing::HasSubstr(R"("coins":2)"));
}

TEST_F(SaveAtQuit, RepeatsAHeldSave) {
    // Without an answer for the save the storage ends up holding it; the answer is put back before
    // the quit.
    const auto accepted = std::exchange(server.answers["/v1/save"], {});
    Save(1);
    ASSERT_TRUE(frames.RunUntil([&] { return storage.HasHeldSnapshot(); }));
    server.answers["/v1/save"] = accepted;
    SecondsToQuit();
    EXPECT_FALSE(storage.HasUnsavedData());
}

TEST_F(SaveAtQuit, GivesUpOnASilentServer) {
    server.latency = 100;
    Save(1);
    EXPECT_NEAR(SecondsToQuit(), 3, 0.1);
}

}  // namespace
