/*
 * Checks when a request to the node is repeated, after what pause, and when its failure is handed
 * to the caller. Send issues one party.kick with the options of a player action, a background task
 * or an unlimited caller, and Sent counts how often it reached the node. The scripted answers are
 * used up in order, and the last one repeats. Failures are returned as results; a cancelled
 * lifetime token cancels the task instead.
 */
#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using Contracts::PartyKickRequest;
using Realtime::RealtimeFailure;

struct NodeRequesterTest : ServiceFixture {
    // Refers to the node's own table, so assigning to it changes what the node replies next.
    std::vector<Json>& answers = node->answers["party.kick"];
    auto Send(NodeCallOptions options = NodeCallOptions::PlayerAction()) {
        return requests->SendAsync(PartyKickRequest{7}, std::move(options), lifetime.Token());
    }
    size_t Sent() const { return node->Count("party.kick"); }
};

TEST_F(NodeRequesterTest, RetriesWhatMayPassAsPatientlyAsItsCallerIs) {
    GoOnline();
    struct Case {
        Json answer;
        double playerAction, background, unlimited;  ///< seconds until it was sent again; 0: not at all
    };
    constexpr double Never = 0;
    // A pause set by the node is kept if the caller is patient enough: 8 s is too long for a
    // player action, and 600 s is cut to 300 for the unlimited caller. Silence costs 11 s, the 10
    // s timeout plus a pause of 1 s.
    for (auto& [answer, playerAction, background, unlimited] : {
             Case{Refusal("unavailable"), 1, 1, 1},
             Case{Refusal("rate_limited", 2000), 2, 2, 2},
             Case{Refusal("rate_limited", 8000), Never, 8, 8},
             Case{Refusal("rate_limited", 600'000), Never, Never, 300},
             Case{Refusal("maintenance"), Never, 30, 30},
             Case{Refusal("internal"), 1, 1, 1},
             Case{Refusal("not_found"), Never, Never, Never},
             Case{Refusal("token_invalid"), Never, Never, Never},
             Case{{{"error", Json::object()}}, Never, Never, Never},
             Case{{{"body", 7}}, 1, 1, 1},
             Case{nullptr, 11, 11, 11},
         }) {
        const std::pair<NodeCallOptions, double> callers[] = {
            {NodeCallOptions::PlayerAction(), playerAction},
            {NodeCallOptions::Background(), background},
            {NodeCallOptions::Unlimited(), unlimited},
        };
        for (auto& [options, pause] : callers) {
            SCOPED_TRACE(fmt::format("{} {}", answer.dump(), options.maxAttempts));
            answers = {answer, Reply()};
            const size_t before = Sent();
            auto result = Send(options);
            if (pause == Never) {
                Run(0.2);
                EXPECT_FALSE(result.Result().IsOk());
                continue;
            }
            // Brackets the pause: for 8 s there is still one message at 7.9 s and a second by 8.4
            // s.
            Run(pause - 0.1);
            EXPECT_EQ(Sent() - before, 1u);
            Run(0.5);
            EXPECT_EQ(Sent() - before, 2u);
            EXPECT_TRUE(result.Result().IsOk());
        }
    }
}

TEST_F(NodeRequesterTest, GivesUpInTheEnd) {
    GoOnline();
    answers = {Refusal("unavailable")};
    // A player action gets three attempts with pauses of 1 s and 2 s, so the last refusal comes
    // after 3 s, within the 4 allowed here.
    EXPECT_EQ(Finish(Send(), 4).Code(), "unavailable");
    EXPECT_EQ(Sent(), 3u);
    EXPECT_TRUE(log.Contains("[NodeRequester] party.kick: Refused unavailable, retry 3 in 2000 ms"));

    answers = {Reply(7), Refusal("internal"), Reply(7)};
    // Even the unlimited caller stops at the second malformed answer, although a refusal came
    // between the two.
    EXPECT_EQ(Finish(Send(NodeCallOptions::Unlimited()), 4).failure, RealtimeFailure::Malformed);
    EXPECT_EQ(Sent(), 6u);
}

TEST_F(NodeRequesterTest, WaitsForTheLinkIfAskedTo) {
    EXPECT_EQ(Send().Result().Code(), "unavailable");
    auto background = Send(NodeCallOptions::Background());
    // A background call waits 30 s for a link, while the player action above fails at once.
    Run(30.1);
    EXPECT_EQ(background.Result().failure, RealtimeFailure::NotConnected);
    EXPECT_EQ(Sent(), 0u);

    answers = {nullptr, Reply()};
    auto patient = Send(NodeCallOptions::Unlimited());
    GoOnline();
    Run(1);
    EXPECT_EQ(Sent(), 1u);
    // The first message is still unanswered when the link drops; it is sent again on the next link
    // and gets the second answer.
    connection->SimulateNetworkDrop();
    Run(1.5);
    EXPECT_TRUE(patient.Result().IsOk());

    answers = {nullptr};
    auto stopped = Send(NodeCallOptions::Unlimited());
    connection->Stop();
    // Stop is final: the open request is not repeated, and a new one does not wait for a link,
    // however patient its caller.
    EXPECT_EQ(stopped.Result().failure, RealtimeFailure::Disconnected);
    EXPECT_EQ(Finish(Send(NodeCallOptions::Unlimited())).failure, RealtimeFailure::NotConnected);
}

TEST_F(NodeRequesterTest, ThePlayerCanCutShortItsPausesButNotTheNodes) {
    GoOnline();
    answers = {Refusal("unavailable"), Refusal("unavailable"), Refusal("unavailable"), Refusal("unavailable", 9000),
               Reply()};
    auto result = Send(NodeCallOptions::Unlimited());
    // Sent at 0, 1 and 3 s; the next pause is under way when WakeDelays ends it.
    Run(3.5);
    EXPECT_EQ(Sent(), 3u);
    scheduler->WakeDelays();
    EXPECT_EQ(Sent(), 4u);
    Run(1);
    // The fourth refusal asked for 9 s, and waking must not shorten that: still four messages
    // after 8.5 s, the fifth by 9.5 s.
    scheduler->WakeDelays();
    Run(7.5);
    EXPECT_EQ(Sent(), 4u);
    Run(1);
    EXPECT_TRUE(result.Result().IsOk());
}

TEST_F(NodeRequesterTest, OnlyCancellingThrows) {
    GoOnline();
    answers = {nullptr};
    auto options = NodeCallOptions::Background();
    int asked = 0;
    options.beforeSend = [&](auto) {
        ++asked;
        return engine::Task<>();
    };
    auto waiting = Send(options);
    lifetime.Cancel();
    EXPECT_TRUE(waiting.IsCancelled());
    EXPECT_TRUE(Send().IsCancelled());
    // The hook ran once, before the one message of the first call; the second call uses options
    // without it.
    EXPECT_EQ(asked, 1);
}

}  // namespace
}  // namespace Project::Net::Services
