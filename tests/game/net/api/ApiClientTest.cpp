/*
 * Sends calls through the API client to a scripted server and checks when it repeats, pauses,
 * renews the token or gives up. A test sets the answers, starts a call and lets frames run, and
 * then reads the result beside the requests and their times. The session is a fake whose login
 * number lets the client notice that an answer belongs to an earlier login. Pauses are exact
 * enough to compare because the fixture fixes the random part.
 */
#include "tests/game/net/api/ApiFixture.h"

namespace Project::Net::Api {
namespace {

using Contracts::ApiEndpoints;
using engine::Task;

// Stands in for the player's session: a test sets how a renewal ends and how long it takes, and
// reads back how many were begun.
struct TestSession final : IApiAuthority {
    const std::string& Token() const override { return token; }
    int Epoch() const override { return epoch; }
    std::optional<SessionEndReason> EndReason() const override { return endReason; }
    bool IsRefreshDue() const override { return isRefreshDue; }
    Task<TokenRenewal> RenewAsync(int) override {
        // Counted before the wait, so a renewal that is still running is included.
        ++renewals;
        co_await engine::DelayReal(latency);
        isRefreshDue = false;
        // A plain renewal changes the token and keeps the epoch, whereas a changed session is a
        // new login and raises it.
        if (renewal == TokenRenewal::Renewed) token = "new";
        if (renewal == TokenRenewal::SessionChanged) LogIn();
        co_return renewal;
    }
    Task<bool> ReloginAsync(int) override {
        LogIn();
        return Task<bool>::FromResult(true);
    }
    void ReportEnded(SessionEndReason reason) override { endReason = reason; }
    // The epoch and the token change together, so the second login has the token "login2" and a
    // header shows which login sent it.
    void LogIn() {
        ++epoch;
        token = "login" + std::to_string(epoch);
    }

    std::string token = "old";
    int epoch = 1;
    std::optional<SessionEndReason> endReason;
    bool isRefreshDue = false;
    TokenRenewal renewal = TokenRenewal::Renewed;
    double latency = 0;
    int renewals = 0;
};

struct ApiClientTest : ApiFixture {
    ApiClientTest() { api->UseAuthority(&session); }

    using Result = ApiResult<Contracts::SaveWriteResponse>;
    // Leaves the call running so that a test can act in the middle of it; Call below waits for its
    // end.
    Task<Result> Start(ApiCall call = {.endpoint = ApiEndpoints::WriteSave}) {
        return api->SendAsync<Contracts::SaveWriteResponse>(std::move(call));
    }
    Result Call(ApiCall call = {.endpoint = ApiEndpoints::WriteSave}) { return Finish(Start(std::move(call))); }

    TestSession session;
    // Refers to the server's own script for this path. Assigning to it replaces the script, and
    // the server takes answers off its front.
    std::vector<ApiHttpResponse>& answers = server.answers["/v1/save"];
    const ApiHttpResponse good{200, R"({"saveId":7})"};
};

TEST_F(ApiClientTest, SendsTheSameCallUntilItIsAnswered) {
    // An empty answer stands for no response. That and a 502 that isn't JSON are both worth
    // another attempt.
    answers = {{}, {502, "<html>"}, good};
    Result result = Call({.endpoint = ApiEndpoints::WriteSave, .path = "v1/save?a=b", .body = "{}"});
    EXPECT_TRUE(result.IsOk());
    EXPECT_EQ(result.value.saveId, 7);
    EXPECT_EQ(result.ToString(), "ok (attempts 3)");
    ASSERT_EQ(server.requests.size(), 3u);
    for (size_t i = 0; i < 3; ++i) {
        EXPECT_EQ(server.requests[i].method, "PUT");
        // The base address ends in two slashes and the path has none in front, yet exactly one
        // must come between them.
        EXPECT_EQ(server.requests[i].url, "http://api/v1/save?a=b");
        // Repeats carry the same id, and a new call, further down, gets another.
        EXPECT_EQ(server.Header(i, "X-Request-Id"), result.requestId);
        EXPECT_EQ(server.Header(i, "Authorization"), "Bearer old");
        EXPECT_EQ(server.Header(i, "Content-Type"), "application/json; charset=utf-8");
    }
    // The pauses follow the default schedule of 1, 2, 4 and so on.
    EXPECT_NEAR(Pause(0), 1, 0.2);
    EXPECT_NEAR(Pause(1), 2, 0.2);
    EXPECT_NE(Call().requestId, result.requestId);
    // The fourth request had no body and so names no content type.
    EXPECT_EQ(server.Header(3, "Content-Type"), "none");
}

TEST_F(ApiClientTest, EndsWhereAnotherAttemptWouldNotHelp) {
    struct Case {
        std::vector<ApiHttpResponse> answers;
        int maxAttempts;
        ApiFailure failure;
        std::string code;
        int attempts;
    };
    // The server repeats its last answer, so one refusal is enough for several attempts. With a
    // limit of 3, "unavailable" uses all three but "internal" stops after two. An answer of 200
    // that can't be read is not repeated, because the server has already accepted the request.
    for (auto& [sent, maxAttempts, failure, code, attempts] : {
             Case{{Refusal("forbidden")}, 3, ApiFailure::Refused, "forbidden", 1},
             Case{{{418, "{}"}}, 3, ApiFailure::Refused, "bad_request", 1},
             Case{{Refusal("unavailable")}, 3, ApiFailure::Refused, "unavailable", 3},
             Case{{Refusal("internal")}, 3, ApiFailure::Refused, "internal", 2},
             Case{{Refusal("internal"), Refusal("internal"), good}, -1, ApiFailure::None, "", 3},
             Case{{{}}, 2, ApiFailure::NoResponse, "timeout", 2},
             Case{{{200, " "}}, 3, ApiFailure::Malformed, "internal", 1},
             Case{{{200, "null"}}, 3, ApiFailure::Malformed, "internal", 1},
             Case{{{200, "<html>"}}, 3, ApiFailure::Malformed, "internal", 1},
         }) {
        answers = sent;
        Result result = Call({.endpoint = ApiEndpoints::WriteSave, .maxAttempts = maxAttempts});
        EXPECT_EQ(result.failure, failure) << result.ToString();
        EXPECT_EQ(result.code, code);
        EXPECT_EQ(result.attempts, attempts) << result.ToString();
        EXPECT_EQ(result.httpStatus, sent.back().status);
    }
}

TEST_F(ApiClientTest, PausesAsTheServerAsksButNotForEver) {
    // The server asks for 600 seconds and gets 300, the longest pause allowed. The 6 seconds after
    // it are kept although the schedule has only 2.
    answers = {Refusal("unavailable", 10 * 60 * 1000), Refusal("unavailable", 6000), good};
    auto call = Start();
    frames.Run(10);
    api->RetryNow();  // doesn't shorten a wait that the server asked for
    Finish(call);
    EXPECT_NEAR(Pause(0), 300, 0.2);
    EXPECT_NEAR(Pause(1), 6, 0.2);

    answers = {Refusal("unavailable", 6000), good};
    // The server wants 6 seconds but the caller allows 5, so the call ends at once instead of
    // trying too early.
    Result hurried = Call({.endpoint = ApiEndpoints::WriteSave, .maxPause = 5});
    EXPECT_EQ(hurried.ToString(), fmt::format("Refused unavailable http=503 attempts=1 request={}", hurried.requestId));
}

TEST_F(ApiClientTest, RetriesAtOnceWhenAskedTo) {
    answers = {{}, {}, {}, {}, good};
    auto call = Start({.endpoint = ApiEndpoints::WriteSave, .maxAttempts = ApiCall::UnlimitedAttempts});
    // The third request is followed by a pause of 4 seconds, and RetryNow falls into it. The next
    // pause is then 1 second again, where the schedule would have come to 8.
    frames.RunUntil([&] { return server.requests.size() == 3; }, 10, 0.05);
    frames.Run(2);
    api->RetryNow();
    frames.Run(2);
    EXPECT_EQ(server.requests.size(), 4u);
    Finish(call);
    EXPECT_NEAR(Pause(3), 1, 0.2);  // the retry schedule was reset
}

TEST_F(ApiClientTest, LimitsPausesWhileThereIsNoInternet) {
    // The limit applies only after an attempt without a response: the first pause falls from 1 to
    // 0.5, but the refusal proves the server was reached, so its pause stays 2.
    api->NoResponsePauseLimit = [] { return 0.5; };
    answers = {{}, Refusal("unavailable"), good};
    Call();
    EXPECT_NEAR(Pause(0), 0.5, 0.2);
    EXPECT_NEAR(Pause(1), 2, 0.2);
}

TEST_F(ApiClientTest, ReportsFailuresAndMaintenance) {
    std::vector<std::string> reports;
    auto failed = api->AttemptFailed.Subscribe([&](const ApiAttemptFailure& failure) {
        reports.push_back(
            fmt::format("{} {} {} {}", failure.endpoint, failure.code, failure.httpStatus, failure.attempt));
        // A handler that throws must break neither the call nor the report to the other event.
        throw std::runtime_error("broken handler");
    });
    auto maintenance = api->MaintenanceReported.Subscribe([&](const Contracts::MaintenanceDetails& details) {
        reports.push_back(std::to_string(details.untilAt.value_or(0)));
    });
    // A time that isn't a number is dropped, but the maintenance is still reported, here as 0.
    // Without a wait named by the server, maintenance pauses for 30 seconds and not for the
    // schedule's 1.
    answers = {Refusal("maintenance", {}, {{"untilAt", 5}}), Refusal("maintenance", {}, {{"untilAt", "soon"}}), good};
    EXPECT_TRUE(Call().IsOk());
    EXPECT_THAT(reports, testing::ElementsAre("put-save maintenance 503 1", "5", "put-save maintenance 503 2", "0"));
    EXPECT_NEAR(Pause(0), 30, 0.2);
}

TEST_F(ApiClientTest, RenewsAnExpiredTokenOnce) {
    answers = {Refusal("token_expired"), good};
    EXPECT_TRUE(Call().IsOk());
    EXPECT_EQ(server.Header(1, "Authorization"), "Bearer new");
    EXPECT_EQ(server.Header(1, "X-Request-Id"), server.Header(0, "X-Request-Id"));

    // The token is refused again after its renewal, so the call ends there instead of renewing
    // without end. Two calls make two renewals.
    answers = {Refusal("token_expired")};
    EXPECT_TRUE(Call().Is("token_expired"));
    EXPECT_EQ(session.renewals, 2);

    session.isRefreshDue = true;
    answers = {good};
    session.token = "old";
    Call();
    EXPECT_EQ(session.token, "new");
    // Two requests from each of the first two calls and one from the last, which renewed its token
    // first and so wasn't refused.
    EXPECT_EQ(server.requests.size(), 5u);
    EXPECT_EQ(server.Header(4, "Authorization"), "Bearer new");  // renewed before it was sent
}

TEST_F(ApiClientTest, APlayerDoesNotWaitLongForAToken) {
    session.latency = 60;
    answers = {Refusal("token_expired"), good};
    double start = engine::Time::Real();
    Result result = Call({.endpoint = ApiEndpoints::WriteSave, .maxPause = 5});
    // The server did answer, but the call ended while waiting for the token, so it reports a
    // timeout with no status.
    EXPECT_EQ(result.failure, ApiFailure::NoResponse);
    EXPECT_EQ(result.code, "timeout");
    EXPECT_EQ(result.httpStatus, 0);
    EXPECT_NEAR(engine::Time::Real() - start, 15, 0.3);
    // These 50 seconds and the 15 before them go past the renewal's 60.
    frames.Run(50, 1);
    EXPECT_EQ(session.token, "new");  // the renewal went on

    // A renewal that is merely due doesn't hold the call back: the present token still works, so
    // the call must finish within a second.
    session.isRefreshDue = true;
    answers = {good};
    EXPECT_TRUE(Finish(Start({.endpoint = ApiEndpoints::WriteSave, .maxPause = 5}), 1).IsOk());
    // Lets a renewal begun by that call run to its end before the test is over.
    frames.Run(61, 1);
}

TEST_F(ApiClientTest, FollowsANewLoginOnlyWhereItMay) {
    struct Case {
        const char* refusal;
        bool mayFollow;
        ApiFailure failure;
        std::string code;
    };
    // The renewal now ends in a new login. A call that may follow is sent again with the new
    // token; one that may not ends as refused or, if the login changed during the renewal, as
    // SessionChanged.
    session.renewal = TokenRenewal::SessionChanged;
    for (auto& [refusal, mayFollow, failure, code] : {
             Case{"relogin_required", true, ApiFailure::None, ""},
             Case{"relogin_required", false, ApiFailure::Refused, "relogin_required"},
             Case{"token_expired", true, ApiFailure::None, ""},
             Case{"token_expired", false, ApiFailure::SessionChanged, ""},
         }) {
        answers = {Refusal(refusal), good};
        Result result = Call({.endpoint = ApiEndpoints::WriteSave, .retryAfterRelogin = mayFollow});
        EXPECT_EQ(result.failure, failure) << result.ToString();
        EXPECT_EQ(result.code, code);
        if (mayFollow) EXPECT_EQ(server.Header(server.requests.size() - 1, "Authorization"), "Bearer " + session.token);
    }
    for (bool mayFollow : {true, false}) {
        answers = {Refusal("unavailable"), good};
        auto call = Start({.endpoint = ApiEndpoints::WriteSave, .retryAfterRelogin = mayFollow});
        frames.Run(5);
        // The login changes during the pause between two attempts, so the client has to compare
        // epochs before it repeats.
        session.LogIn();
        EXPECT_EQ(Finish(call).failure, mayFollow ? ApiFailure::None : ApiFailure::SessionChanged);
    }
}

TEST_F(ApiClientTest, AnEndedSessionRefusesBeforeAnythingIsSent) {
    answers = {Refusal("session_replaced")};
    EXPECT_TRUE(Call().Is("session_replaced"));
    EXPECT_EQ(session.endReason, SessionEndReason::Replaced);
    // The session has ended, so the same refusal comes back without a request, which the count of
    // 0 attempts shows.
    Result result = Call();
    EXPECT_TRUE(result.Is("session_replaced"));
    EXPECT_EQ(result.attempts, 0);

    session.endReason.reset();
    session.token.clear();
    EXPECT_TRUE(Call().Is("token_missing"));
    api->UseAuthority(nullptr);
    EXPECT_TRUE(Call().Is("token_missing"));
    // Only the first call reached the server; the ended session and both missing tokens were
    // refused on the client.
    EXPECT_EQ(server.requests.size(), 1u);
}

TEST_F(ApiClientTest, AnAnswerToAnOldLoginDoesNotEndTheNewOne) {
    server.latency = 1;
    answers = {Refusal("session_replaced"), good};
    auto call = Start();
    frames.Run(2);
    // The request is still under way with the first login's token. Its refusal comes when the
    // second login is in force, so it must not be reported to the session, and the call is
    // repeated.
    session.LogIn();
    EXPECT_TRUE(Finish(call).IsOk());
    EXPECT_FALSE(session.endReason);
}

TEST_F(ApiClientTest, EndsWithItsCaller) {
    engine::CancellationSource caller;
    // No answers are scripted, so the call would go on retrying if the caller didn't cancel it.
    auto call = api->SendAsync<Contracts::SaveWriteResponse>({.endpoint = ApiEndpoints::WriteSave}, caller.Token());
    frames.Run(5);
    caller.Cancel();
    frames.Run(1);
    EXPECT_TRUE(call.IsCancelled());
}

}  // namespace
}  // namespace Project::Net::Api
