/*
 * Drives a Session through login, token renewal, silent login, session end and name changes
 * against scripted HTTP answers. The fixture fills the answers for each path, subscribes to the
 * session's four signals and notes them in one list, so that tests can check their order as well
 * as their content. Calls return tasks, which Finish brings to their result. Most tests log in
 * first, because renewal, silent login and name calls build on an existing session.
 */
#include "game/net/api/Session.h"

#include "game/net/realtime/AppRealtimeClock.h"
#include "tests/game/net/api/ApiFixture.h"

namespace Project::Net::Api {
namespace {

using engine::Json;
using engine::Task;

// The defaults describe a usable login whose token lasts one hour. Tests pass player 0 or an empty
// token to get a 200 that the session must not accept, and -1 for a token that does not fall due.
ApiHttpResponse Login(std::string token, int64_t playerId = 42, int64_t expiresInMs = 3'600'000) {
    return {200, Json{{"token", token},
                      {"expiresInMs", expiresInMs},
                      {"sessionId", "s"},
                      {"player", {{"playerId", playerId}, {"name", "Ann"}, {"created", true}}}}
                     .dump()};
}
ApiHttpResponse NewToken(std::string token) { return {200, Json{{"token", token}, {"expiresInMs", 3'600'000}}.dump()}; }

// Tests change the script by assigning to logins and refreshes, which refer to the server's own
// lists. Once a list is down to its last answer, that answer is repeated, so three logins are
// enough for a test that logs in more often.
struct SessionTest : ApiFixture {
    SessionTest() {
        logins = {Login("t1"), Login("t2"), Login("t3")};
        refreshes = {NewToken("r1"), NewToken("r2")};
        loggedIn = session->LoggedIn.Subscribe(
            [this](auto& result) { events.push_back(result.silent ? "silent login" : "login"); });
        tokenChanged = session->TokenChanged.Subscribe([this](auto& token) { events.push_back(token); });
        identityChanged =
            session->IdentityChanged.Subscribe([this](auto& identity) { events.push_back(identity.name); });
        ended = session->Ended.Subscribe([this](auto reason) { events.push_back(engine::EnumName(reason)); });
    }
    // Runs after every test here: neither the platform user id nor a token may reach the log. The
    // check is by substring, so an unrelated message that contains "t1" or "r1" would fail as
    // well.
    ~SessionTest() override {
        for (auto& line : log.lines) {
            EXPECT_THAT(line.message, testing::Not(testing::AnyOf(testing::HasSubstr("secret"),
                                                                  testing::HasSubstr("t1"), testing::HasSubstr("r1"))));
        }
    }

    LoginResult LogIn() { return Finish(session->LoginAsync({"secret"})); }
    // Compares the end of the URL, so a request with a query string is not counted under its path.
    size_t Count(std::string_view path) const {
        return std::ranges::count_if(server.requests, [&](auto& request) { return request.url.ends_with(path); });
    }

    std::vector<ApiHttpResponse>& logins = server.answers["/v1/auth/login"];
    std::vector<ApiHttpResponse>& refreshes = server.answers["/v1/auth/refresh"];
    std::shared_ptr<Session> session = std::make_shared<Session>(
        api,
        LoginEnvironment{Contracts::ReleasePlatform::Android, "1.2", [] { return "key"; }, [] { return "install"; }},
        std::make_shared<Realtime::AppRealtimeClock>());
    std::vector<std::string> events;
    // Declared after events, so the subscriptions are destroyed before the list their handlers
    // append to.
    engine::Subscription loggedIn, tokenChanged, identityChanged, ended;
};

TEST_F(SessionTest, LogsThePlayerIn) {
    EXPECT_EQ(session->PlayerIdText(), "");
    LoginResult result = LogIn();
    EXPECT_TRUE(result.IsOk());
    EXPECT_TRUE(result.created);
    EXPECT_EQ(result.identity->playerId, 42);
    EXPECT_EQ(session->PlayerIdText(), "42");
    EXPECT_TRUE(session->IsLoggedIn());
    // Token and identity are announced before the login itself, so a LoggedIn handler finds both
    // in place.
    EXPECT_THAT(events, testing::ElementsAre("t1", "Ann", "login"));

    Json sent = Json::parse(server.requests[0].body);
    EXPECT_NE(sent["loginId"], "");
    // The loginId differs from login to login. It is checked for presence and then removed, so the
    // rest can be compared as exact text.
    sent.erase("loginId");
    EXPECT_EQ(
        sent.dump(),
        R"({"platform":"android","platformUserId":"secret","appVersion":"1.2","compatKey":"key","installId":"install"})");
    EXPECT_EQ(server.Header(0, "Authorization"), "none");
    EXPECT_THROW(session->LoginAsync({" "}).Result(), std::invalid_argument);
}

TEST_F(SessionTest, RepeatsALoginThatTellsNothing) {
    // Four answers that settle nothing: a temporary refusal, player 0, an empty token and a body
    // that is not JSON. Each leads to another attempt, and the fifth succeeds.
    logins = {Refusal("unavailable"), Login("t1", 0), Login(""), {200, "<html>"}, Login("t1")};
    LoginResult result = LogIn();
    EXPECT_TRUE(result.IsOk());
    EXPECT_EQ(result.attempts, 5);
    EXPECT_NEAR(Pause(1), 1, 0.2);
    EXPECT_NEAR(Pause(2), 2, 0.2);
    // The whole body is equal, loginId included, so that id is made once for a login and not for
    // each attempt.
    EXPECT_EQ(server.requests[0].body, server.requests[4].body);
}

TEST_F(SessionTest, ARefusedLoginIsAResult) {
    logins = {Refusal("bad_request")};
    EXPECT_EQ(LogIn().outcome, LoginOutcome::Refused);
    EXPECT_TRUE(log.Contains("[Session] Login refused: Refused bad_request http=400"));
    // A plain refusal raises no signal, while update_required below also ends the session and is
    // announced.
    EXPECT_THAT(events, testing::IsEmpty());
    logins = {Refusal("update_required")};
    EXPECT_EQ(LogIn().outcome, LoginOutcome::UpdateRequired);
    EXPECT_THAT(events, testing::ElementsAre("UpdateRequired"));
}

TEST_F(SessionTest, RenewsItsTokenBeforeItExpires) {
    LogIn();
    // Of the token's 60 minutes 7 are left here, and 5 after the next skip, so renewal falls due
    // somewhere between the two.
    frames.Skip(53 * 60);
    EXPECT_FALSE(session->IsRefreshDue());
    frames.Skip(2 * 60);
    EXPECT_TRUE(session->IsRefreshDue());
    // Both calls start before either has finished, and the second must join the first: only one
    // refresh request is counted.
    auto first = session->RefreshIfDueAsync(), second = session->RefreshIfDueAsync();
    Finish(first);
    Finish(second);
    EXPECT_EQ(session->Token(), "r1");
    EXPECT_EQ(Count("refresh"), 1u);
    // Request 0 was the login. The refresh still goes out under the old token.
    EXPECT_EQ(server.Header(1, "Authorization"), "Bearer t1");
    EXPECT_FALSE(session->IsRefreshDue());

    logins = {Login("t1", 42, -1)};
    LogIn();
    frames.Skip(1e9);
    EXPECT_FALSE(session->IsRefreshDue());
}

TEST_F(SessionTest, KnowsWhatAFailedRenewalMeans) {
    struct Case {
        ApiHttpResponse answer;
        TokenRenewal renewal;
        std::optional<SessionEndReason> end;
    };
    for (auto& [answer, renewal, end] : {
             Case{{}, TokenRenewal::NoResponse, {}},
             Case{{200, "{}"}, TokenRenewal::NoResponse, {}},
             Case{Refusal("unavailable"), TokenRenewal::NoResponse, {}},
             Case{Refusal("forbidden"), TokenRenewal::Failed, {}},
             Case{Refusal("relogin_required"), TokenRenewal::SessionChanged, {}},
             Case{Refusal("session_replaced"), TokenRenewal::Failed, SessionEndReason::Replaced},
             Case{Refusal("update_required"), TokenRenewal::Failed, SessionEndReason::UpdateRequired},
             Case{Refusal("token_invalid"), TokenRenewal::Failed, SessionEndReason::Invalid},
         }) {
        // A fresh login for each case, since some of them end the session. It must also clear the
        // previous end reason, or Replaced would still stand in the update_required case.
        LogIn();
        refreshes = {answer};
        EXPECT_EQ(Finish(session->RefreshAsync()), renewal) << answer.body;
        EXPECT_EQ(session->EndReason(), end) << answer.body;
    }
    // The last case left the session ended, so a refresh fails, yet RenewAsync with 0 still
    // answers SessionChanged.
    EXPECT_EQ(Finish(session->RefreshAsync()), TokenRenewal::Failed);
    EXPECT_EQ(Finish(session->RenewAsync(0)), TokenRenewal::SessionChanged);
}

TEST_F(SessionTest, CallsWithAnExpiredTokenShareOneRenewal) {
    LogIn();
    // Each call uses up one token_expired. After the shared renewal both are sent again and get
    // the 200, which is repeated as the last answer.
    server.answers["/v1/leaderboard"] = {Refusal("token_expired"), Refusal("token_expired"), {200, "{}"}};
    ApiCall call{.endpoint = Contracts::ApiEndpoints::Leaderboard};
    auto first = api->SendAsync<Contracts::LeaderboardResponse>(call);
    auto second = api->SendAsync<Contracts::LeaderboardResponse>(call);
    EXPECT_TRUE(Finish(first).IsOk());
    EXPECT_TRUE(Finish(second).IsOk());
    EXPECT_EQ(Count("refresh"), 1u);
}

TEST_F(SessionTest, AnExplicitLoginTakesOverFromASilentOne) {
    LogIn();
    events.clear();
    // The delay keeps the silent login under way when the explicit one starts. The silent one
    // takes t2 and the explicit one t3, and t2 must never show up in the events.
    server.latency = 10;
    auto relogin = session->ReloginAsync(session->Epoch());
    auto login = session->LoginAsync({"secret"});
    EXPECT_FALSE(Finish(relogin));
    EXPECT_TRUE(log.Contains("[Session] Silent login dropped"));
    EXPECT_TRUE(Finish(login).IsOk());
    EXPECT_THAT(events, testing::ElementsAre("t3", "Ann", "login"));

    EXPECT_TRUE(Finish(session->ReloginAsync(session->Epoch())));
    EXPECT_EQ(events.back(), "silent login");
}

TEST_F(SessionTest, EndsOnceAndOnlyAnExplicitLoginGoesOn) {
    LogIn();
    server.latency = 1;
    auto relogin = session->ReloginAsync(session->Epoch());
    session->ReportEnded(SessionEndReason::Replaced);
    // The first reason stands. The second report changes neither EndReason nor the events.
    session->ReportEnded(SessionEndReason::Invalid);
    EXPECT_EQ(session->EndReason(), SessionEndReason::Replaced);
    EXPECT_EQ(events.back(), "Replaced");
    EXPECT_FALSE(Finish(relogin));
    // Even with the current epoch a silent login is turned down once the session has ended.
    EXPECT_FALSE(Finish(session->ReloginAsync(session->Epoch())));
    EXPECT_FALSE(session->IsLoggedIn());
    EXPECT_TRUE(LogIn().IsOk());
    EXPECT_TRUE(session->IsLoggedIn());
}

TEST_F(SessionTest, ChecksNames) {
    LogIn();
    struct Case {
        ApiHttpResponse answer;
        NameAvailability availability;
        Contracts::NameProblem reason;
    };
    // An empty object counts as not available with no known reason, hence Invalid. A refused
    // request says nothing about the name, hence Unknown.
    for (auto& [answer, availability, reason] : {
             Case{{200, R"({"available":true})"}, NameAvailability::Free, Contracts::NameProblem::Unknown},
             Case{{200, R"({"reason":"taken"})"}, NameAvailability::Taken, Contracts::NameProblem::Taken},
             Case{{200, R"({"reason":"bad_word"})"}, NameAvailability::Invalid, Contracts::NameProblem::BadWord},
             Case{{200, "{}"}, NameAvailability::Invalid, Contracts::NameProblem::Unknown},
             Case{Refusal("forbidden"), NameAvailability::Unknown, Contracts::NameProblem::Unknown},
         }) {
        server.answers["/v1/names/check"] = {answer};
        auto result = Finish(session->CheckNameAsync("Zoë B"));
        EXPECT_EQ(result.availability, availability) << answer.body;
        EXPECT_EQ(result.reason, reason) << answer.body;
    }
    // The ë goes out as its two UTF-8 bytes C3 AB, and the space as %20, not as a plus sign.
    EXPECT_EQ(server.requests.back().url, "http://api/v1/names/check?name=Zo%C3%AB%20B");
}

TEST_F(SessionTest, ChangesTheName) {
    LogIn();
    struct Case {
        ApiHttpResponse answer;
        NameChangeOutcome outcome;
        Contracts::NameProblem rule;
    };
    auto& answers = server.answers["/v1/me/name"];
    for (auto& [answer, outcome, rule] : {
             Case{Refusal("name_invalid", {}, {{"rule", "length"}}), NameChangeOutcome::Invalid,
                  Contracts::NameProblem::Length},
             Case{Refusal("name_taken"), NameChangeOutcome::Taken, Contracts::NameProblem::Taken},
             Case{Refusal("rate_limited", 9000), NameChangeOutcome::RateLimited, Contracts::NameProblem::Unknown},
             Case{Refusal("forbidden"), NameChangeOutcome::Failed, Contracts::NameProblem::Unknown},
             Case{{}, NameChangeOutcome::NoResponse, Contracts::NameProblem::Unknown},
         }) {
        answers = {answer};
        auto result = Finish(session->ChangeNameAsync("Bob"));
        EXPECT_EQ(result.outcome, outcome) << answer.body;
        EXPECT_EQ(result.rule, rule) << answer.body;
    }
    // None of the failures above may touch the stored name.
    EXPECT_EQ(session->Identity()->name, "Ann");

    // The answer carries no name, so the new one is taken from the request. The token in it
    // replaces the current one.
    answers = {{200, R"({"token":"n1","expiresInMs":1000})"}};
    EXPECT_EQ(Finish(session->ChangeNameAsync("Bob")).outcome, NameChangeOutcome::Changed);
    EXPECT_EQ(session->Identity()->name, "Bob");
    EXPECT_EQ(session->Token(), "n1");
    session->ApplyRating(1200.5);
    EXPECT_EQ(session->Identity()->rating, 1200.5);
    EXPECT_EQ(session->Identity()->name, "Bob");
}

}  // namespace
}  // namespace Project::Net::Api
