/*
 * Checks how the flow moves between states, mostly with scripted ones that end, fail or wait on
 * demand. A state's task yields the next state; Preempt, RestartCurrent and a scene failure are
 * wishes from outside, which take effect at the next tick. The tests therefore call Run after such
 * a wish, but not after a state that ends by itself. The last test covers the small memory of
 * tried matches.
 */
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/ErrorState.h"
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

/// A state scripted by the test.
struct TestState final : AppState {
    using Act = std::function<engine::Task<AppStatePtr>(engine::CancellationToken)>;
    TestState(std::shared_ptr<AppFlowContext> app, std::string name, Act act, AppStage stage = AppStage::Lobby)
        : AppState(std::move(app)), name(std::move(name)), act(std::move(act)), stage(stage) {}

    std::string Name() const override { return name; }
    AppStage Stage() const override { return stage; }
    engine::Task<AppStatePtr> RunAsync(engine::CancellationToken token) override { return act(token); }

    const std::string name;
    const Act act;
    const AppStage stage;
};

// Stays in the state until the flow cancels it, as nothing else ends the wait.
engine::Task<AppStatePtr> Wait(engine::CancellationToken token) {
    co_await engine::WithCancellation(engine::CompletionSource<>().Task(), token);
    co_return nullptr;
}

struct AppFlowTest : AppFlowFixture {
    AppStatePtr Make(std::string name, TestState::Act act = Wait, AppStage stage = AppStage::Lobby) {
        return std::make_shared<TestState>(context, std::move(name), std::move(act), stage);
    }
    AppStatePtr Fail(std::string name) {
        return Make(std::move(name), [](auto) -> engine::Task<AppStatePtr> {
            throw std::runtime_error("broken");
            // Never reached, but it makes the lambda a coroutine, so the exception ends up in the
            // task instead of leaving the call.
            co_return nullptr;
        });
    }
};

TEST_F(AppFlowTest, RunsOneStateAfterTheOther) {
    running =
        flow->RunAsync(Make("a", [next = Make("b")](auto) { return engine::Task<AppStatePtr>::FromResult(next); }));
    EXPECT_THAT(states, ElementsAre("a", "b"));
    // A flow that is already running refuses a second run, and "c" is never entered.
    EXPECT_THROW(flow->RunAsync(Make("c")).Result(), std::logic_error);

    flow->Dispose();
    EXPECT_TRUE(running.IsCancelled());
    EXPECT_FALSE(flow->IsRunning());
    EXPECT_EQ(flow->Current(), nullptr);
    EXPECT_FALSE(commands->Post(AppCommand::PlayHere()));
    EXPECT_THAT(states, ElementsAre("a", "b"));
}

TEST_F(AppFlowTest, IsCutShortByTheLatestWish) {
    running = flow->RunAsync(Make("a"));
    flow->Preempt(Make("b"));
    flow->Preempt(Make("c"));
    // Neither this restart nor the scene failure after it displaces the waiting wish for "c"; only
    // another Preempt does, as "c" did to "b".
    flow->RestartCurrent();
    loading->OnRoomSceneFailed();
    EXPECT_EQ(State(), "a") << "until the next frame";
    Run(0.1);
    EXPECT_THAT(states, ElementsAre("a", "c"));
    flow->RestartCurrent();
    Run(0.1);
    EXPECT_THAT(states, ElementsAre("a", "c", "c"));
}

TEST_F(AppFlowTest, FindsAWayOnWhenAStateFailsOrKnowsNone) {
    running = flow->RunAsync(Fail("broken"));
    EXPECT_EQ(State(), "Error(internal)");
    EXPECT_EQ(rejected, "");
    EXPECT_FALSE(Play(Contracts::GameMode::Duel));
    EXPECT_EQ(rejected, "error_window");
    EXPECT_TRUE(log.Contains("[AppFlow] broken failed: broken"));
    // Retry runs the failed state again rather than a fallback. It fails once more, which adds two
    // entries without a tick.
    status->Retry();
    EXPECT_THAT(states, ElementsAre("broken", "Error(internal)", "broken", "Error(internal)"));

    flow->Preempt(Make("lost", [](auto) { return engine::Task<AppStatePtr>::FromResult(nullptr); }));
    Run(0.1);
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_EQ(flow->Current()->Stage(), AppStage::Lobby);

    // The same dead end from a state of the Startup stage: the way to the lobby takes over the
    // stage of the state that knew no next one.
    flow->Preempt(Make("lost", [](auto) { return engine::Task<AppStatePtr>::FromResult(nullptr); }, AppStage::Startup));
    Run(0.1);
    EXPECT_EQ(flow->Current()->Stage(), AppStage::Startup);
}

TEST_F(AppFlowTest, LeavesARoomWhoseSceneCannotBeLoaded) {
    GoToMatch();
    loading->OnRoomSceneFailed();
    Run(0.1);
    EXPECT_EQ(State(), "Error(room_scene_load_failed)");
    status->Retry();
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_THAT(server->log, ElementsAre("leave seat_change"));
}

TEST_F(AppFlowTest, TakesAStalledPlayerOnAtTheirWish) {
    Start();
    GiveSeat("s", "match", "party_start", "polygon");
    // Set only after the first entry went through, so that just the second one hangs.
    server->isSilent = true;
    flow->Preempt(std::make_shared<EnterRoomState>(context, Net::GameServer::RoomEntryGoal::PartyMatch(""),
                                                   Net::GameServer::SeatOffer{{.seatId = "s"}}, RoomEntryOptions{}));
    // The window must open between 39 and 41 seconds of waiting.
    Run(39);
    EXPECT_FALSE(status->Window());
    Run(2);
    ASSERT_TRUE(status->Window());
    EXPECT_EQ(status->Window()->ToString(), "LoadingStalled");
    EXPECT_TRUE(status->Window()->retryLeadsToLobby);
    status->Retry();
    Run(0.1);
    EXPECT_EQ(State(), "EnterRoom(Lobby)");
    EXPECT_FALSE(status->Window());
}

TEST(TriedMatches, RemembersTheLatest) {
    TriedMatches tried;
    // Remembers 17 different ids, 0 to 16, and 0 again after each. In the end 1 is gone but 2 is
    // still there, so the repeats of 0 took no room from others.
    for (int i = 0; i < 17; ++i) {
        tried.Remember(std::to_string(i));
        tried.Remember("0");
    }
    // An empty id is not kept, so a seat without a match never counts as tried.
    tried.Remember("");
    EXPECT_TRUE(tried.Contains("16"));
    EXPECT_TRUE(tried.Contains("2"));
    EXPECT_FALSE(tried.Contains("1"));
    EXPECT_FALSE(tried.Contains(""));
}

}  // namespace
}  // namespace Project::App
