/*
 * Breaks links to the fake node or refuses their hello, and checks what the connection does next:
 * try at once, wait, renew the token or end. Losses take effect on the next Tick, after which
 * NextAttempt tells the pause. A token reaches the node in the hello of a new link or as
 * session.token on a live one, and the epoch in FakeAuth separates a new login from a renewal.
 */
#include "tests/game/net/realtime/NodeFixture.h"

namespace Project::Net::Realtime {
namespace {

using Api::SessionEndReason;
using Api::TokenRenewal;

/// What follows the loss of a link or a refused hello.
struct RealtimeReconnectTest : NodeFixture {
    /// Seconds until the next attempt; 0 while one is running, empty when none is scheduled.
    std::optional<double> NextAttempt() const { return node->wire->isOver ? connection->NextAttemptIn() : 0; }
};

TEST_F(RealtimeReconnectTest, BacksOffFurtherWithEachFailure) {
    node->answers["session.hello"] = {Refusal("unavailable")};
    connection->Start();
    // The pause doubles from 1 to 16 s and then stays at the limit of 30 s. The 0.2 s before each
    // check are for opening the link and receiving the refusal.
    for (double pause : {1, 2, 4, 8, 16, 30, 30}) {
        Run(0.2);
        EXPECT_NEAR(NextAttempt().value_or(0), pause, 1e-6);
        Run(pause);
    }
    // A retry asked for by the player also starts the row over: the next pause is 1 s, not 30.
    connection->RetryNow();
    Run(0.2);
    EXPECT_NEAR(NextAttempt().value_or(0), 1, 1e-6);
}

TEST_F(RealtimeReconnectTest, TheNodeSaysByItsCloseWhatComesNext) {
    // A next of 0 means a new attempt at once; empty means that none is scheduled.
    struct Case {
        int code;
        std::string_view reason;  ///< announced beforehand, or empty
        std::optional<double> next;
        RealtimeEndReason end = RealtimeEndReason::None;
    };
    constexpr auto Replaced = RealtimeEndReason::SessionReplaced, Update = RealtimeEndReason::UpdateRequired;
    // An announced reason outweighs the code: 1013 alone waits 1 s, but 30 s after "maintenance"
    // and 0 after "token_expired". An unknown reason changes nothing, so 4006 keeps its own
    // meaning.
    for (auto& [code, reason, next, end] : {
             Case{1000, "", 0},
             Case{1006, "", 0},
             Case{1012, "", 1},
             Case{1013, "", 1},
             Case{4001, "", 0},
             Case{4002, "", {}, Replaced},
             Case{4003, "", {}, Update},
             Case{4004, "", 0},
             Case{4005, "", 1},
             Case{4006, "", {}},
             Case{4007, "", 0},
             Case{4008, "", 1},
             Case{4006, "unheard_of", {}},
             Case{4006, "server_restart", 1},
             Case{1013, "maintenance", 30},
             Case{1013, "token_expired", 0},
             Case{1013, "session_replaced", {}, Replaced},
             Case{1013, "protocol_unsupported", {}, Update},
             Case{1013, "connection_replaced", {}},
             Case{1013, "hello_timeout", 0},
         }) {
        SCOPED_TRACE(fmt::format("{} {}", code, reason));
        // Clears the end reason that the previous case may have left in auth; with it Start would
        // close at once.
        auth->LogIn("t");
        connection->Start();
        Run(20);
        ASSERT_TRUE(connection->IsOnline());
        reason.empty() ? node->Close(code) : node->Close(reason, code);
        // A single Tick without moving the clock, so the pause is still whole when it is compared.
        connection->Tick();
        EXPECT_EQ(NextAttempt().has_value(), next.has_value());
        EXPECT_NEAR(NextAttempt().value_or(0), next.value_or(0), 1e-6);
        EXPECT_EQ(connection->EndReason(), end);
        EXPECT_EQ(auth->endReason.has_value(), end != RealtimeEndReason::None);
        // Being replaced by another copy is the one state with neither a next attempt nor an end
        // reason: the login is still good.
        EXPECT_EQ(connection->ReplacedByAnotherCopy(), !next && end == RealtimeEndReason::None);
        connection->Stop();
    }
}

TEST_F(RealtimeReconnectTest, ARefusedHelloSaysItToo) {
    struct Case {
        Json answer;
        std::optional<double> next;
        RealtimeEndReason end = RealtimeEndReason::None;
    };
    // The node's own pause replaces the default: 7000 ms turn 30 s into 7. It is capped at 300 s,
    // as 999'000 shows, and a 0 gives the usual 1 s. Token errors give 0 because FakeAuth renews
    // at once.
    for (auto& [answer, next, end] : {
             Case{Refusal("token_missing"), 0},
             Case{Refusal("relogin_required"), 0},
             Case{Refusal("bad_request"), 1},
             Case{Refusal("maintenance"), 30},
             Case{Refusal("maintenance", 7000), 7},
             Case{Refusal("unavailable", 120'000), 120},
             Case{Refusal("unavailable", 999'000), 300},
             Case{Refusal("unavailable", 0), 1},
             Case{Refusal("session_replaced"), {}, RealtimeEndReason::SessionReplaced},
             Case{Refusal("update_required"), {}, RealtimeEndReason::UpdateRequired},
             Case{Refusal("protocol_unsupported"), {}, RealtimeEndReason::UpdateRequired},
         }) {
        SCOPED_TRACE(answer.dump());
        auth->LogIn("t");
        node->answers["session.hello"] = {answer};
        connection->Start();
        Run(0.2);
        EXPECT_EQ(NextAttempt().has_value(), next.has_value());
        EXPECT_NEAR(NextAttempt().value_or(0), next.value_or(0), 0.01);
        EXPECT_EQ(connection->EndReason(), end);
        connection->Stop();
    }
}

TEST_F(RealtimeReconnectTest, LinksThatAreLostAtOnceAreNotReplacedAtOnceForever) {
    GoOnline();
    // Two quick losses are forgiven, then the pauses grow although each link got online, because
    // none lasted a full second or much longer.
    for (double pause : {0, 0, 1, 2, 4}) {
        node->Close(1006);
        connection->Tick();
        EXPECT_NEAR(*NextAttempt(), pause, 1e-6);
        Run(pause + 1);
        ASSERT_TRUE(connection->IsOnline());
    }
    node->Close(1012);
    connection->Tick();
    // Code 1012 would mean 1 s on a steady link, but here it adds to the earlier losses.
    EXPECT_NEAR(*NextAttempt(), 16, 1e-6);
    // The pause takes 16 s of this, so the link then stays up for almost as long. That clears the
    // count, and the next loss is answered at once.
    Run(32);
    node->Close(1006);
    connection->Tick();
    EXPECT_EQ(NextAttempt(), 0);
}

TEST_F(RealtimeReconnectTest, ThePlayerCannotCutShortAPauseThatTheNodeAskedFor) {
    node->answers["session.hello"] = {Refusal("rate_limited", 60'000), Refusal("unavailable")};
    connection->Start();
    Run(10);
    connection->RetryNow();
    // The refusal came about 0.2 s after the start, so 9.8 of its 60 s have passed. RetryNow has
    // not shortened the rest.
    EXPECT_NEAR(*NextAttempt(), 50.2, 0.1);
    Run(50.4);
    EXPECT_EQ(node->urls.size(), 2u);
    EXPECT_NEAR(*NextAttempt(), 1, 0.2);
}

TEST_F(RealtimeReconnectTest, ADiagnosisCorrectsThePause) {
    std::vector<std::optional<ConnectivityState>> told;
    auto changed = connection->DiagnosisChanged.Subscribe(
        [&](auto& diagnosis) { told.push_back(diagnosis ? std::optional(diagnosis->state) : std::nullopt); });
    node->answers["session.hello"] = {Refusal("unavailable")};
    connection->Start();
    Run(0.5);
    // The refusal arrived at 0.2 s and the clock stands at 0.5.
    double failedAt = clock->now - 0.3;
    diagnostics->Answer(ConnectivityState::Maintenance);
    // The longer pause counts from the failure, not from the moment the diagnosis arrived.
    EXPECT_NEAR(clock->now + *NextAttempt(), failedAt + 30, 1e-6);
    Run(30);
    EXPECT_EQ(diagnostics->asked, 2);
    diagnostics->Answer(ConnectivityState::NoInternet);
    // A diagnosis can set a shorter pause too: without internet the next attempt is about 3 s
    // away, not 30.
    EXPECT_NEAR(*NextAttempt(), 3, 0.5);

    auto late = diagnostics->answer;
    node->answers["session.hello"] = {Refusal("unavailable"), {{"body", Json::object()}}};
    Run(3);
    late = diagnostics->answer;
    Run(3.5);
    EXPECT_TRUE(connection->IsOnline());
    // Completing a source kept from before the link came up must add nothing: the last entry in
    // told is the empty one that cleared the diagnosis.
    late.TrySetResult(ConnectivityDiagnosis{});
    EXPECT_THAT(told,
                testing::ElementsAre(ConnectivityState::Maintenance, ConnectivityState::NoInternet, std::nullopt));
}

TEST_F(RealtimeReconnectTest, ThePlayerTakesTheSessionBackFromAnotherCopy) {
    GoOnline();
    EXPECT_FALSE(connection->TakeBackFromAnotherCopy());
    node->Close(4006);
    Run(100);
    // Neither the player's retry nor a resumed app may reconnect here, or two copies would keep
    // throwing each other out.
    connection->RetryNow();
    connection->OnResumed();
    Run(100);
    EXPECT_EQ(node->urls.size(), 1u);
    EXPECT_FALSE(connection->AvailableForActions());
    EXPECT_TRUE(connection->TakeBackFromAnotherCopy());
    // The first call has already claimed the session, so there is nothing left to take back.
    EXPECT_FALSE(connection->TakeBackFromAnotherCopy());
    Run(0.3);
    EXPECT_TRUE(connection->IsOnline());
}

TEST_F(RealtimeReconnectTest, AVerdictOnAnEarlierLoginDoesNotEndTheNewOne) {
    node->answers["session.hello"] = {nullptr};
    connection->Start();
    Run(0.3);
    // The hello with "t1" is still unanswered when the epoch changes. The 4002 that follows would
    // normally end the session, but it concerns the old login.
    auth->LogIn("t2");
    node->Close(4002);
    node->answers["session.hello"] = {{{"body", Json::object()}}};
    Run(0.3);
    EXPECT_TRUE(connection->IsOnline());
    EXPECT_EQ(node->Last("session.hello")["body"]["token"], "t2");
}

// The access token

TEST_F(RealtimeReconnectTest, HandsARenewedTokenToTheLiveLink) {
    GoOnline();
    node->answers["session.token"] = {nullptr};
    auth->Renew("t2");
    Run(25);
    // An unanswered token is sent three times in all. After that the connection gives up on it but
    // keeps the link, as the unchanged counts 10 s later show.
    EXPECT_EQ(node->Count("session.token"), 3u);
    EXPECT_EQ(node->Last("session.token")["body"]["token"], "t2");
    Run(10);
    EXPECT_EQ(node->Count("session.token"), 3u);
    EXPECT_EQ(node->urls.size(), 1u);

    // A refusal that names the end of the session counts here as it does for a hello: it closes
    // the connection and is reported to auth.
    node->answers["session.token"] = {Refusal("session_replaced")};
    auth->Renew("t3");
    Run(0.2);
    EXPECT_EQ(auth->endReason, SessionEndReason::Replaced);
    EXPECT_EQ(connection->EndReason(), RealtimeEndReason::SessionReplaced);
}

TEST_F(RealtimeReconnectTest, ATokenRenewedDuringTheHelloFollowsIt) {
    node->answers["session.hello"] = {nullptr};
    connection->Start();
    Run(0.2);
    auth->Renew("t2");
    Run(1);
    // The new token waits until the hello is accepted; the node does not know the session before
    // that.
    EXPECT_EQ(node->Count("session.token"), 0u);
    // The scripted reply was null, so the test answers by hand. The hello was the first message
    // and has the id 1.
    node->Push(R"({"type":"session.hello","replyTo":1,"body":{}})");
    Run(0.2);
    EXPECT_EQ(node->Last("session.token")["body"]["token"], "t2");
}

TEST_F(RealtimeReconnectTest, ANewLoginReplacesTheLink) {
    GoOnline();
    auth->LogIn("t2");
    Run(0.3);
    EXPECT_TRUE(connection->IsOnline());
    EXPECT_EQ(node->Last("session.hello")["body"]["token"], "t2");
    // The hello of the new link already carried "t2", so it is not sent a second time.
    EXPECT_EQ(node->Count("session.token"), 0u);
}

TEST_F(RealtimeReconnectTest, RenewsARejectedTokenAtOnceButNotWithoutEnd) {
    node->answers["session.hello"] = {Refusal("token_expired")};
    connection->Start();
    Run(0.9);
    // The first two refusals lead to a renewal and a new attempt at once. The third also renews
    // but has to wait, which keeps a node that rejects each token from causing an endless rush.
    EXPECT_EQ(node->urls.size(), 3u);
    EXPECT_EQ(auth->refreshes, 3);
    EXPECT_TRUE(NextAttempt());
    Run(1);
    EXPECT_EQ(node->urls.size(), 4u);

    // From here a refresh hangs, and while it does no attempt is scheduled: RetryNow and a minute
    // of waiting leave the count at 5.
    auth->renewal.reset();
    Run(3);
    connection->RetryNow();
    Run(60);
    EXPECT_EQ(node->urls.size(), 5u);
    EXPECT_FALSE(NextAttempt());
    // A failed renewal without an end reason is not final, so the attempts go on.
    auth->slowRenewal.TrySetResult(TokenRenewal::Failed);
    EXPECT_TRUE(NextAttempt());
}

TEST_F(RealtimeReconnectTest, EndsWithTheLoginSession) {
    node->answers["session.hello"] = {Refusal("token_expired")};
    auth->renewal.reset();
    connection->Start();
    Run(0.3);
    // Set without raising Ended, so the connection has to look at the reason itself when the
    // renewal fails.
    auth->endReason = SessionEndReason::Invalid;
    auth->slowRenewal.TrySetResult(TokenRenewal::Failed);
    EXPECT_EQ(connection->EndReason(), RealtimeEndReason::SessionInvalid);

    // The reason is still there, so Start closes again without opening a second link.
    connection->Start();
    Run(0.2);
    EXPECT_EQ(connection->Status(), RealtimeStatus::Closed);
    EXPECT_EQ(node->urls.size(), 1u);
}

}  // namespace
}  // namespace Project::Net::Realtime
