/*
 * Checks how saves are turned into HTTP requests and how answers are turned back into storage
 * outcomes. Each helper scripts one answer for the save path, runs the call to its end and returns
 * the response, after which a test can also look at the recorded request. Bodies are compared as
 * exact text, because the player's data has to pass through unchanged in both directions. The
 * player lookups at the end share the same fake server and session.
 */
#include "game/profile/saving/SaveDatabaseApi.h"

#include "game/net/api/PlayersApi.h"
#include "tests/game/net/api/ApiFixture.h"

namespace Project::Net::Api {
namespace {

// A session that has not ended and is not due for a refresh, but whose renewal and relogin both
// fail. A refusal because of the token therefore can't be cured by getting a new one.
struct LoggedIn final : IApiAuthority {
    std::string token = "t";
    const std::string& Token() const override { return token; }
    int Epoch() const override { return 1; }
    std::optional<SessionEndReason> EndReason() const override { return {}; }
    bool IsRefreshDue() const override { return false; }
    engine::Task<TokenRenewal> RenewAsync(int) override {
        return engine::Task<TokenRenewal>::FromResult(TokenRenewal::Failed);
    }
    engine::Task<bool> ReloginAsync(int) override { return engine::Task<bool>::FromResult(false); }
    void ReportEnded(SessionEndReason) override {}
};

struct SaveDatabaseApiTest : ApiFixture {
    // The api gets a pointer to a member of this fixture, so the session has to exist for as long
    // as requests run.
    SaveDatabaseApiTest() { api->UseAuthority(&session); }

    StorageLoadResponse Load(ApiHttpResponse answer) {
        // Replaces the answers left for this path, so several calls in one test don't get each
        // other's.
        server.answers["/v1/save"] = {std::move(answer)};
        return Finish(saves->LoadAsync("", {}));
    }
    StorageSaveResponse Save(ApiHttpResponse answer, std::string document = R"({"schemaVersion":4,"data":{}})") {
        server.answers["/v1/save"] = {std::move(answer)};
        // Saves go out under number 5 here; the expected bodies and numbers below depend on it.
        return Finish(saves->SaveAsync("", 5, std::move(document), {}));
    }

    LoggedIn session;
    std::shared_ptr<SaveDatabaseApi> saves = std::make_shared<SaveDatabaseApi>(api);
};

TEST_F(SaveDatabaseApiTest, HandsTheStoredDataOnToTheLetter) {
    // The data must keep its spaces, the 1.50 and the order of b and a, which parsing and writing
    // it again could change. The rating moves into the document, cut from 1234.9 to 1234, while
    // LastLoadedRating keeps the fraction.
    auto save = Load({200, R"({"saveId":7,"hasData":true,"rating":1234.9,
        "document":{"schemaVersion":3,"data":{ "b": 1.50, "a":[ ] }}})"});
    EXPECT_EQ(save.outcome, StorageOutcome::Ok);
    EXPECT_TRUE(save.hasData);
    EXPECT_EQ(save.saveId, 7);
    EXPECT_EQ(save.documentJson, R"({"schemaVersion":3,"rating":1234,"data":{ "b": 1.50, "a":[ ] }})");
    EXPECT_EQ(server.requests[0].url, "http://api/v1/save?schema=4&minSchema=2");
    EXPECT_EQ(saves->LastLoadedRating(), 1234.9);
    EXPECT_EQ(saves->LastLoadedSchemaVersion(), 3);
    EXPECT_EQ(saves->LastLoadRequestId(), server.Header(0, "X-Request-Id"));

    // A rating that doesn't fit into 32 bits is held at the lowest value.
    auto extreme = Load({200, R"({"hasData":true,"rating":-1e12,"document":{"data":{}}})"});
    EXPECT_THAT(extreme.documentJson, testing::HasSubstr(R"("rating":-2147483648,)"));
}

TEST_F(SaveDatabaseApiTest, LoadsOnlyWhatMakesSense) {
    struct Case {
        ApiHttpResponse answer;
        StorageOutcome outcome;
    };
    for (auto& [answer, outcome] : {
             // 4294967296 is 2 to the power of 32. Cut to 32 bits it would become 0, which is a
             // valid number, as the fourth case shows.
             Case{{200, R"({"saveId":4294967296})"}, StorageOutcome::MalformedResponse},
             Case{{200, R"({"hasData":true})"}, StorageOutcome::MalformedResponse},
             Case{{200, R"({"hasData":true,"document":{"data":[1]}})"}, StorageOutcome::MalformedResponse},
             Case{{200, R"({"saveId":0,"hasData":false})"}, StorageOutcome::Ok},
             Case{Refusal("schema_too_new"), StorageOutcome::SchemaTooNew},
         }) {
        auto save = Load(answer);
        EXPECT_EQ(save.outcome, outcome) << answer.body;
        // Stays false even where the answer said true, so a bad document is not taken for a stored
        // one.
        EXPECT_FALSE(save.hasData);
    }
    // The last load was refused, so there is no schema version to report.
    EXPECT_EQ(saves->LastLoadedSchemaVersion(), std::nullopt);
}

TEST_F(SaveDatabaseApiTest, WritesTheDataAsItIs) {
    // The rating is left out of the request, while the version and the data go over as they are.
    auto save = Save({200, R"({"saveId":6})"}, R"({"schemaVersion":4,"rating":3,"data":{ "a": 1.50 }})");
    EXPECT_EQ(save.outcome, StorageOutcome::Ok);
    EXPECT_EQ(save.saveId, 6);
    EXPECT_EQ(server.requests[0].method, "PUT");
    EXPECT_EQ(server.requests[0].body, R"({"saveId":5,"document":{"schemaVersion":4,"data":{ "a": 1.50 }}})");
    // A 0 in the answer is not taken over; the number that was sent stands.
    EXPECT_EQ(Save({200, R"({"saveId":0})"}).saveId, 5);

    // None of these contains a data object. They are turned down before a request is made, so the
    // count below stays at the two saves above.
    for (std::string document : {"", "{", "{}", R"({"data":"text"})"}) {
        EXPECT_EQ(Save({200, "{}"}, document).outcome, StorageOutcome::ValidationError) << document;
    }
    EXPECT_EQ(server.requests.size(), 2u);
}

TEST_F(SaveDatabaseApiTest, TellsWhatARefusalMeans) {
    // Codes that look alike can differ in meaning: an expired token is a transport error, a
    // missing one an invalid session.
    for (auto& [code, outcome] : std::map<std::string, StorageOutcome>{
             {"schema_too_old", StorageOutcome::SchemaTooOld},
             {"payload_too_large", StorageOutcome::PayloadTooLarge},
             {"relogin_required", StorageOutcome::UserNotFound},
             {"token_expired", StorageOutcome::TransportError},
             {"session_replaced", StorageOutcome::SessionReplaced},
             {"update_required", StorageOutcome::UpdateRequired},
             {"token_missing", StorageOutcome::SessionInvalid},
             {"internal", StorageOutcome::TransportError},
             {"forbidden", StorageOutcome::ValidationError},
         }) {
        EXPECT_EQ(Save(Refusal(code)).outcome, outcome) << code;
    }
    // An empty response counts as a failed transport, but a page that isn't JSON counts as a
    // malformed answer.
    EXPECT_EQ(Save({}).outcome, StorageOutcome::TransportError);
    EXPECT_EQ(Save({200, "<html>"}).outcome, StorageOutcome::MalformedResponse);
    // The stored number is handed on only when it makes sense: 41 is, -1 is dropped. Without it
    // the outcome is still StaleSave.
    EXPECT_EQ(Save(Refusal("stale_save", {}, {{"storedSaveId", 41}})).storedSaveId, 41);
    EXPECT_EQ(Save(Refusal("stale_save", {}, {{"storedSaveId", -1}})).storedSaveId, std::nullopt);
    EXPECT_EQ(Save(Refusal("stale_save")).outcome, StorageOutcome::StaleSave);
}

TEST_F(SaveDatabaseApiTest, PlayersAreFoundByNameAndNumber) {
    PlayersApi players(api);
    server.answers["/v1/players"] = {{200, R"({"players":[{"playerId":7,"name":"A&B","rating":1.5}]})"}};
    server.answers["/v1/players/7"] = {{200, R"({"playerId":7})"}};
    server.answers["/v1/leaderboard"] = {{200, R"({"top":[{"rank":1}],"me":{"rank":9}})"}};
    EXPECT_EQ(Finish(players.FindByNameAsync("A&B")).value.players.at(0).name, "A&B");
    // Left as it is, the & would end the name and begin another parameter.
    EXPECT_EQ(server.requests.back().url, "http://api/v1/players?name=A%26B");
    EXPECT_EQ(Finish(players.GetAsync(7)).value.playerId, 7);
    EXPECT_EQ(Finish(players.LeaderboardAsync()).value.me->rank, 9);
}

}  // namespace
}  // namespace Project::Net::Api
