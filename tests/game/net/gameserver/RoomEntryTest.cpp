// From an entry goal to a room, with every failure on the way.
#include "game/net/gameserver/RoomEntryFlow.h"
#include "tests/game/net/gameserver/Fakes.h"

namespace Project::Net::GameServer {

using namespace Contracts;
using testing::ElementsAre;

// Without jitter the waits are the same in every run and can be compared exactly.
App::ConnectionPolicy Exact() {
    App::ConnectionPolicy policy;
    policy.retryJitter = 0;
    return policy;
}

TEST(RoomEntryPolicy, DecidesByAimAndCode) {
    const RoomEntryPolicy policy(Exact());
    const RoomEntryGoal lobby = RoomEntryGoal::Lobby(LobbySeatSource::Startup),
                        match = RoomEntryGoal::Play(GameMode::Duel, PlaySource::ModeButton),
                        party = RoomEntryGoal::PartyMatch("m"), rejoin = RoomEntryGoal::Rejoin("m", 0);
    // One code for one goal, with the decision for each of the two ways to fail. Both are asked as
    // the first failure at time 0, so a wait is the shortest one for that case.
    struct Case {
        const RoomEntryGoal& goal;
        const char* code;
        const char* refused;  ///< the node gave no seat
        const char* failed;   ///< the seat could not be entered
    };
    // The same code can lead to different decisions. For a lobby, room_full waits 1000 ms when the
    // node refuses a seat, but asks again at once when the room itself was full. For a match,
    // room_locked leads to MatchEnterFailed, and for a party to PartyInMatch.
    const Case cases[]{
        {lobby, "version_mismatch", "UpdateRequired (version_mismatch)", "UpdateRequired (version_mismatch)"},
        {match, "session_replaced", "SessionEnded (session_replaced)", "SessionEnded (session_replaced)"},
        {lobby, "ticket_invalid", "seat.lobby {SeatFailed} in 1000 ms, problem", "ShowError (ticket_invalid)"},
        {lobby, "room_full", "seat.lobby {SeatFailed} in 1000 ms, problem", "seat.lobby {SeatFailed} in 0 ms"},
        {match, "in_party", "lobby (None)", "seat.play {Duel, ModeButton} in 1000 ms"},
        {match, "room_locked", "lobby (MatchEnterFailed)", "lobby (MatchEnterFailed)"},
        {party, "room_locked", "lobby (PartyInMatch)", "lobby (PartyInMatch)"},
        {party, "room_full", "lobby (PartyInMatch)", "seat.rejoin {m} in 1000 ms"},
        {rejoin, "match_over", "lobby (MatchOver)", "seat.rejoin {m} in 1000 ms"},
        {rejoin, "room_gone", "lobby (RejoinFailed)", "lobby (MatchOver)"},
        {rejoin, "kicked", "lobby (RejoinFailed)", "lobby (RejoinFailed)"},
    };
    for (const Case& test : cases) {
        const EnterFailure failure{SeatFailReason::Rejected, test.code};
        EXPECT_EQ(policy.AfterSeatRefused(test.goal, test.code, 1, 0).ToString(), test.refused) << test.code;
        EXPECT_EQ(policy.AfterEnterFailure(test.goal, failure, 1, 0).ToString(), test.failed) << test.code;
    }

    auto after = [](const char* code) {
        const GameServerDisconnect disconnect{.code = code};
        return RoomEntryPolicy::AfterDisconnect(&disconnect).ToString();
    };
    EXPECT_EQ(after("replaced"), "Ignore (replaced)");
    EXPECT_EQ(after("server_shutdown"), "lobby (None)");
    EXPECT_EQ(after("client_liveness_timeout"), "Recover (client_liveness_timeout)");
    // Without any details of the disconnect, the answer is to recover.
    EXPECT_EQ(RoomEntryPolicy::AfterDisconnect(nullptr).ToString(), "Recover");
}

TEST(RoomEntryPolicy, WaitsLongerEachTime) {
    const RoomEntryPolicy policy(Exact());
    // Plays failures one after another and collects the waits in between. Each wait is added to
    // the time handed to the policy, so limits that depend on the elapsed time take effect too. It
    // stops at the first decision that asks for no further seat.
    auto delays = [&](const RoomEntryGoal& goal, int failures) {
        std::vector<int> seconds;
        double now = 0;
        for (int failed = 1; failed <= failures; ++failed) {
            const RoomEntryDecision decision = policy.AfterEnterFailure(goal, {}, failed, now);
            if (decision.action != RoomEntryAction::RequestSeat) break;
            seconds.push_back(int(decision.delay));
            now += decision.delay;
        }
        return seconds;
    };
    // The first retry for a lobby is immediate, then the wait doubles from 1 second up to 30 and
    // the retries go on.
    EXPECT_THAT(delays(RoomEntryGoal::LobbyBySeat(), 9), ElementsAre(0, 1, 2, 4, 8, 16, 30, 30, 30));
    // The third failure in a row gives the match up.
    EXPECT_THAT(delays(RoomEntryGoal::Play(GameMode::Duel, PlaySource::ModeButton), 9), ElementsAre(1, 2));
    // Restoring a polygon ends with the first failure, without any retry.
    EXPECT_THAT(delays(RoomEntryGoal::Play(GameMode::Polygon, PlaySource::PolygonRestore), 9), ElementsAre());
    // The waits stop growing at 16. Eight of them add up to 1 + 2 + 4 + 8 + 4 * 16 = 79 seconds,
    // and the ninth failure, at that time, no longer leads to a retry.
    EXPECT_THAT(delays(RoomEntryGoal::Rejoin("m", 0), 9), ElementsAre(1, 2, 4, 8, 16, 16, 16, 16))
        << "as long as the match can be rejoined";
}

// The fixture is both the source of seats and the way into a room, so one log shows requests,
// entries and reports in the order in which the flow makes them.
class FlowTest : public testing::Test, public IRoomEnterer, public ISeatProvider {
protected:
    engine::Task<EnterResult> EnterAsync(SeatOffer offer, engine::CancellationToken) override {
        log.push_back("enter " + offer.SeatId());
        // Counts down with each entry: with 3, three entries fail and the fourth succeeds. At 0 or
        // below every entry succeeds.
        if (failures-- <= 0) co_return EnterResult::Entered(offer, 1, RouteKind::Udp, 5);
        co_return EnterResult::Failed(offer, {.reason = SeatFailReason::ConnectTimeout});
    }
    engine::Task<SeatRequestResult> RequestSeatAsync(SeatRequest request, engine::CancellationToken token) override {
        log.push_back(request.ToString());
        // A refusal is answered before the wait, so it comes at once even while hasSeats is false.
        if (!refusal.empty()) co_return SeatRequestResult::Refused(refusal);
        // The limit is so long that it never ends the wait in a test. Only a seat or the flow's
        // own token does.
        co_await scheduler->WaitUntil([this] { return hasSeats; }, 1e9, token);
        co_return SeatRequestResult::Assigned(Offer({}));
    }
    void ReportFailed(const SeatOffer&, const EnterFailure&) override { log.push_back("report"); }

    void Run(double seconds) {
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05) {
            frames.Skip(0.05);
            scheduler->Tick();
        }
    }

    engine::test::Frames frames;
    std::vector<std::string> log;
    int failures = 0;
    bool hasSeats = true;
    std::string refusal;
    std::shared_ptr<Services::TickScheduler> scheduler =
        std::make_shared<Services::TickScheduler>(std::make_shared<Realtime::AppRealtimeClock>());
    // An empty owner: the pointers made from it point to the fixture without owning it, so the
    // flow never deletes it. It must be declared before flow, whose initializer uses it.
    const std::shared_ptr<void> noOwner;
    std::shared_ptr<RoomEntryFlow> flow = std::make_shared<RoomEntryFlow>(std::shared_ptr<IRoomEnterer>(noOwner, this),
                                                                          std::shared_ptr<ISeatProvider>(noOwner, this),
                                                                          RoomEntryPolicy(Exact()), scheduler);
};

TEST_F(FlowTest, AsksForSeatsUntilOneWorks) {
    failures = 3;
    auto run = flow->RunAsync(RoomEntryGoal::Lobby(LobbySeatSource::Startup));
    // All of this happens without a frame, since the first retry for a lobby waits 0 seconds. The
    // second failure is the first one followed by a real wait.
    EXPECT_THAT(
        log, ElementsAre("seat.lobby {Startup}", "enter s", "report", "seat.lobby {SeatFailed}", "enter s", "report"));
    ASSERT_TRUE(flow->Problem()) << "the player is told from the second failure on";
    EXPECT_EQ(flow->Problem()->nextAttemptIn, 1);
    // Just past the wait of 1 second, so the third entry fails and the next wait is 2.
    Run(1.1);
    EXPECT_EQ(flow->Problem()->nextAttemptIn, 2);
    // Cuts the wait of 2 seconds short. The fourth entry succeeds, which leaves three failed
    // seats.
    flow->RetryNow();
    ASSERT_TRUE(run.IsDone());
    EXPECT_EQ(run.Result().kind, RoomEntryOutcomeKind::Entered);
    EXPECT_EQ(run.Result().failedSeats, 3);
    EXPECT_FALSE(flow->Problem());
}

TEST_F(FlowTest, BeginsAnewWhenThePlayerWantsARetry) {
    failures = 99;
    // The goal comes with its own seat, so the first entry uses that one and no request precedes
    // it.
    auto entry = flow->RunAsync(RoomEntryGoal::LobbyBySeat(), Offer({}));
    // The waits of 0, 1, 2, 4 and 8 seconds end at 15. The sixth failure then starts a wait of 16,
    // which is still running at 20.
    Run(20);
    EXPECT_EQ(flow->Problem()->nextAttemptIn, 16);
    flow->RetryNow();
    // The count starts again: continued, the next failure would have led to a wait of 30.
    EXPECT_EQ(flow->Problem()->nextAttemptIn, 1);
    failures = 0;
    Run(1.5);
    EXPECT_TRUE(entry.IsDone());
}

TEST_F(FlowTest, GivesMatchesUp) {
    failures = 99;
    auto match = flow->RunAsync(RoomEntryGoal::Play(GameMode::Duel, PlaySource::ModeButton));
    // Three failures with waits of 1 and 2 seconds are over after 3.
    Run(4);
    ASSERT_TRUE(match.IsDone());
    // The two spaces surround an empty code, as the fake's failure has only a reason.
    EXPECT_EQ(match.Result().ToString(), "GoToLobby MatchEnterFailed  after 3 failed seats");

    hasSeats = false;
    auto slow = flow->RunAsync(RoomEntryGoal::Play(GameMode::Duel, PlaySource::ModeButton));
    auto rejoin = flow->RunAsync(RoomEntryGoal::Rejoin("m", scheduler->Now()));
    // No seat ever comes. The match gives up after 25 seconds without a failed seat, while the
    // rejoin, started at the same time, goes on for up to 65 seconds more.
    Run(25.1);
    ASSERT_TRUE(slow.IsDone());
    EXPECT_EQ(slow.Result().ToString(), "GoToLobby MatchEnterFailed timeout after 0 failed seats");
    EXPECT_FALSE(rejoin.IsDone());
    Run(65);
    ASSERT_TRUE(rejoin.IsDone());
    EXPECT_EQ(rejoin.Result().notice, LobbyNotice::RejoinFailed);
    // The abandoned requests must not leave their almost endless waits in the scheduler.
    EXPECT_EQ(scheduler->Pending(), 0);

    refusal = "update_required";
    EXPECT_EQ(flow->RunAsync(RoomEntryGoal::Rejoin("m", scheduler->Now())).Result().kind,
              RoomEntryOutcomeKind::UpdateRequired);
}

TEST_F(FlowTest, CanBeCancelled) {
    hasSeats = false;
    engine::CancellationSource source;
    auto run = flow->RunAsync(RoomEntryGoal::Lobby(LobbySeatSource::Startup), {}, source.Token());
    source.Cancel();
    // The token reaches the pending seat request, so the run ends without another frame.
    ASSERT_TRUE(run.IsDone());
    EXPECT_EQ(run.Result().kind, RoomEntryOutcomeKind::Cancelled);
    // This goal needs an offer. Without one the task itself fails, instead of ending with an
    // outcome.
    EXPECT_TRUE(flow->RunAsync(RoomEntryGoal::LobbyBySeat()).Failed()) << "there is no seat to begin with";
}

}  // namespace Project::Net::GameServer
