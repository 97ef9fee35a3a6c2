/*
 * Sends plain HTTP requests to a running backend and checks the status, the error code and, where
 * the wording matters, the exact text of the answer. Most tests log a player in first and pass the
 * resulting user to Get or Put, which add its token to the request. Time is moved on with
 * frames.Skip, in seconds, so that tokens and limits run out without a wait. Restart brings the
 * backend up again with the current settings, so a changed setting has to be written before it.
 * Admin commands put players or the whole service into states that requests alone would not reach.
 */
#include "engine/storage/Files.h"
#include "tests/backend/support/BackendTest.h"

namespace Project::Backend {

using engine::Json;

namespace {

// The data is pasted in as text and not parsed, so a test decides every byte of it and can also
// pass something that is no object. Save(7, "{}") gives
// {"saveId":7,"document":{"schemaVersion":4,"data":{}}}; the doubled braces in the pattern are
// fmt's way to write single ones.
std::string Save(int64_t saveId, const std::string& data, int schemaVersion = 4) {
    return fmt::format(R"({{"saveId":{},"document":{{"schemaVersion":{},"data":{}}}}})", saveId, schemaVersion, data);
}

}  // namespace

class ApiTest : public BackendTest {
protected:
    Answer Get(const User& user, const std::string& path) { return Send("GET", path, "", {}, user.token); }
    // An empty requestId does not mark requests as repeats of one another: tests send several
    // different saves without an id and get a fresh answer to each.
    Answer Put(const User& user, const std::string& body, const std::string& requestId = "") {
        return Send("PUT", "/v1/save", body, {{"X-Request-Id", requestId}}, user.token);
    }
};

TEST_F(ApiTest, ServesAConfigurationThatAnAppCanStartWith) {
    auto document = [&](const std::string& name) {
        return Send("GET", "/Kordel_Config/Prodaction_1.9.0A/" + name).body;
    };
    const Json player = document("PlayerSettings.json");
    // The addresses carry the port of the backend under test, so an app that reads this document
    // comes back to the same server for both its API and its node.
    EXPECT_EQ(player["API_URL"], fmt::format("http://127.0.0.1:{}", backend->Port()));
    EXPECT_EQ(player["NODE_URL"], fmt::format("ws://127.0.0.1:{}/node", backend->Port()));
    const Json game = document("GameSettings.json");
    for (const char* member : {"RatingCalculatorDeathmatch", "RatingCalculator1x1", "RatingCalculatorV1x1",
                               "Room1x1Config", "DeathmatchConfig", "RatingConfigs"}) {
        EXPECT_TRUE(game.contains(member)) << member;
    }
    for (const char* name : {"RoomSettings.json", "LaunchConfig.json", "WeaponBalance.json"}) {
        EXPECT_TRUE(document(name).is_object()) << name;
    }
    // The document's name decides here: a name the backend doesn't know is a 404.
    EXPECT_EQ(Send("GET", "/Kordel_Config/DevA/Other.json").status, 404);
    EXPECT_EQ(Send("GET", "/v1/region").body["country_code"], "US");
}

TEST_F(ApiTest, KeepsSavesToTheLetterAndOverARestart) {
    User user = LogIn("ann");
    // A player without a save gets a normal answer with saveId 0 and no document member, not an
    // error.
    EXPECT_EQ(Get(user, "/v1/save").text, R"({"saveId":0,"hasData":false,"rating":0.0})");

    // Odd spacing, 1.50, 1e3, an escaped letter and the key "b" twice: parsing and writing this
    // out again would change it, so the comparison after the restart shows that the text itself is
    // kept.
    const std::string data = R"({ "b":1.50, "a" : [ "Ё\u0041", 1e3 ],"b":2 })";
    EXPECT_EQ(Put(user, Save(7, data)).text, R"({"saveId":7})");
    Restart();
    EXPECT_EQ(Get(user, "/v1/save?schema=4&minSchema=2").text,
              R"({"saveId":7,"hasData":true,"rating":0.0,"document":{"schemaVersion":4,"data":)" + data + "}}");

    EXPECT_EQ(Put(user, Save(7, data)).text, R"({"saveId":7})") << "a repeat is not stale";
    // The id is compared before the sameness of the data can help: 6 is below the stored 7, so
    // even identical data is stale. Under the stored id 7 itself, only the same data passes, and
    // "{}" is refused in the loop below.
    EXPECT_EQ(Put(user, Save(6, data)).Error(), "stale_save");
    for (int64_t stale : {7, 6}) {
        const Answer refused = Put(user, Save(stale, "{}"));
        EXPECT_EQ(refused.status, 409);
        EXPECT_EQ(refused.Error(), "stale_save");
        EXPECT_EQ(refused.body["error"]["details"]["storedSaveId"], 7);
    }
    // Ids need not be consecutive, only higher: 100 may follow 7.
    EXPECT_EQ(Put(user, Save(100, "{}")).status, 200);
    // The stored document has schema 4. A reader that knows up to 3 finds it too new, and one that
    // needs at least 5 finds it too old.
    EXPECT_EQ(Get(user, "/v1/save?schema=3&minSchema=2").Error(), "schema_too_new");
    EXPECT_EQ(Get(user, "/v1/save?schema=9&minSchema=5").Error(), "schema_too_old");
    // A higher id is not enough: 101 is above 100, but schema 3 may not replace the stored schema
    // 4.
    EXPECT_EQ(Put(user, Save(101, "{}", 3)).Error(), "schema_too_new");
}

// A network can make 200 accounts at once and then gets one more for every ten seconds that pass.
// Logging in to an existing account does not use up any of this.
TEST_F(ApiTest, MakesOnlySoManyAccountsForOneNetwork) {
    int last = 0;
    const auto join = [&](const std::string& forwardedFor, const std::string& platformUserId = "") {
        // The counter runs on across all the networks below, so each join without a name asks for
        // a new account. The name "1" therefore exists from the very first join on.
        const std::string user = platformUserId.empty() ? std::to_string(++last) : platformUserId;
        return Send("POST", "/v1/auth/login", Json{{"platformUserId", user}}.dump(),
                    {{"X-Forwarded-For", forwardedFor}});
    };
    // Each row holds an address, a second one that shares its allowance and a third that doesn't.
    // In a forwarded list the last entry counts, not 10.0.0.1. For IPv6 the first 56 bits count: a
    // fourth group of 0 and one of ff fall together, while 100 is apart. IPv4 addresses written as
    // IPv6 still count one by one, or .8 and .9 would share.
    for (auto& [network, neighbour, other] : {std::tuple{"203.0.113.9", "10.0.0.1, 203.0.113.9", "203.0.113.8"},
                                              {"2001:db8::1", "2001:db8:0:ff:ffff::2", "2001:db8:0:100::1"},
                                              {"::ffff:203.0.113.9", "::ffff:203.0.113.9", "::ffff:203.0.113.8"}}) {
        for (int i = 0; i < 200; ++i) ASSERT_EQ(join(network).status, 200) << network;
        EXPECT_EQ(join(neighbour).Error(), "rate_limited") << network;
        EXPECT_EQ(join(neighbour, "1").status, 200) << "who has an account comes in";
        EXPECT_EQ(join(other).status, 200) << network;
        // Ten seconds bring back exactly one account: the next join succeeds and the one after it
        // is refused again.
        frames.Skip(10);
        EXPECT_EQ(join(neighbour).status, 200) << network;
        EXPECT_EQ(join(neighbour).Error(), "rate_limited") << network;
    }
    // More than 200 new accounts pass here, because Login is given no forwarded address and such
    // logins do not fall under the limit.
    for (int i = 0; i < 210; ++i) ASSERT_EQ(Login("at home " + std::to_string(i)).status, 200);
}

// 170 saves of about 60,000 bytes write some 10.2 million bytes, more than the bound of 8 MiB
// (8,388,608). SQLite's write-ahead log can stay below it only if its space is used again while
// the saves go on.
TEST_F(ApiTest, KeepsTheDatabasesLogShort) {
    User user = LogIn("ann");
    const std::string progress = R"({"a":")" + std::string(60'000, 'a') + R"("})";
    for (int save = 1; save <= 170; ++save) EXPECT_EQ(Put(user, Save(save, progress)).status, 200);
    EXPECT_LT(std::filesystem::file_size(data.path / "backend.sqlite-wal"), 8 << 20);
}

TEST_F(ApiTest, HandsOutTheAddressOfAProxyInFront) {
    // The slash at the end is dropped before paths are added, and https turns into wss for the
    // node. Without this setting the addresses name the backend's own port.
    settings.url = "https://game.example/";
    Restart();
    const Json player = Send("GET", "/Kordel_Config/Any/PlayerSettings.json").body;
    EXPECT_EQ(player["API_URL"], "https://game.example");
    EXPECT_EQ(player["NODE_URL"], "wss://game.example/node");
}

TEST_F(ApiTest, AnswersARepeatedRequestAgainWithoutDoingItAgain) {
    User user = LogIn("ann");
    EXPECT_EQ(Put(user, Save(1, "{}"), "r1").text, R"({"saveId":1})");
    EXPECT_EQ(Put(user, Save(2, "{}"), "r2").text, R"({"saveId":2})");
    // Done anew, this would be a stale save, since 1 is below the stored 2. The first answer is
    // given again instead, and the stored save stays at 2, as the next line checks.
    EXPECT_EQ(Put(user, Save(1, "{}"), "r1").text, R"({"saveId":1})");
    EXPECT_EQ(Get(user, "/v1/save").body["saveId"], 2);
    // The same request id from another player is a different request.
    EXPECT_EQ(Put(LogIn("bob"), Save(1, "[]"), "r1").Error(), "bad_request");

    // A login is recognised by the loginId in its body, not by the request id, which differs
    // between the two. The second answer therefore still says that the player was created.
    const std::string login = R"({"platform":"android","platformUserId":"carl","loginId":"l1"})";
    const Answer first = Send("POST", "/v1/auth/login", login, {{"X-Request-Id", "a"}});
    const Answer second = Send("POST", "/v1/auth/login", login, {{"X-Request-Id", "b"}});
    EXPECT_EQ(first.body["player"]["created"], true);
    EXPECT_EQ(first.text, second.text);
}

TEST_F(ApiTest, RenewsTokensAndRefusesBadOnes) {
    User user = LogIn("ann");
    auto load = [&](const std::string& token) { return Send("GET", "/v1/save", "", {}, token); };
    auto renew = [&](const std::string& token) { return Send("POST", "/v1/auth/refresh", "", {}, token); };
    EXPECT_EQ(load("").Error(), "token_missing");
    std::string forged = user.token;
    forged[0] = '9';
    // Each token is spoilt in another way: a changed first character, far too short, a dot in
    // front, a digit too many. Renewal must refuse them like any other request, or it would turn a
    // bad token into a good one.
    for (const std::string& token : {forged, std::string("x"), "." + user.token, user.token + "0"}) {
        EXPECT_EQ(load(token).Error(), "token_invalid") << token;
        EXPECT_EQ(renew(token).Error(), "token_invalid") << token;
    }

    // One second past an hour the token no longer opens anything, but it can still be exchanged
    // for a new one.
    frames.Skip(3601);
    EXPECT_EQ(load(user.token).Error(), "token_expired");
    const Answer renewed = renew(user.token);
    EXPECT_EQ(load(renewed.body["token"]).status, 200);

    Admin(fmt::format("players/{}/expire-token", user.id));
    EXPECT_EQ(load(renewed.body["token"]).Error(), "token_expired");
    EXPECT_EQ(load(renew(renewed.body["token"]).body["token"]).status, 200);

    // An ended session differs from an expired token: renewal is refused too, and only a new login
    // helps.
    Admin(fmt::format("players/{}/end-session", user.id));
    EXPECT_EQ(load(renewed.body["token"]).Error(), "relogin_required");
    EXPECT_EQ(renew(renewed.body["token"]).Error(), "relogin_required");
    user = LogIn("ann");
    EXPECT_EQ(load(user.token).status, 200);
    // After the new login the old token gets another error than before it, session_replaced in
    // place of relogin_required.
    EXPECT_EQ(load(renewed.body["token"]).Error(), "session_replaced") << "it may have leaked";
    // After 40 days the session itself has run out, so the token can't be renewed as it could
    // after an hour.
    frames.Skip(40 * 24 * 3600.0);
    EXPECT_EQ(renew(user.token).Error(), "relogin_required");
}

// A session belongs to one installation. A second login from "phone" leaves the first token valid,
// while a login from "tablet" ends both phone tokens, for requests and for renewal.
TEST_F(ApiTest, GivesTheSessionToTheCopyThatLogsInLast) {
    const std::string phone = Login("ann", "phone").body["token"];
    const std::string again = Login("ann", "phone").body["token"];
    EXPECT_EQ(Send("GET", "/v1/save", "", {}, phone).status, 200);
    const std::string tablet = Login("ann", "tablet").body["token"];
    for (const std::string& old : {phone, again}) {
        EXPECT_EQ(Send("GET", "/v1/save", "", {}, old).Error(), "session_replaced");
        EXPECT_EQ(Send("POST", "/v1/auth/refresh", "", {}, old).Error(), "session_replaced");
    }
    EXPECT_EQ(Send("GET", "/v1/save", "", {}, tablet).status, 200);
}

TEST_F(ApiTest, KeepsEverybodyOutDuringMaintenanceAndOldAppsAlways) {
    User user = LogIn("ann");
    Admin("maintenance", {{"enabled", true}, {"message", {{"en", "Back soon"}}}, {"untilAt", 5}});
    const Answer refused = Get(user, "/v1/save");
    EXPECT_EQ(refused.status, 503);
    // The message and the end time reach the player as the admin command set them.
    EXPECT_EQ(refused.body["error"]["details"], Json::parse(R"({"message":{"en":"Back soon"},"untilAt":5})"));
    EXPECT_EQ(Login("ann").Error(), "maintenance");
    // Health has to answer during maintenance, because it is where an app learns that maintenance
    // is on.
    const Answer health = Send("GET", "/health");
    EXPECT_EQ(health.status, 200);
    EXPECT_EQ(health.body["maintenance"]["enabled"], true);
    // Without a body the command switches maintenance off again.
    Admin("maintenance");
    EXPECT_EQ(Get(user, "/v1/save").status, 200);

    // Versions are compared number by number: as text, 1.9.9 would come after 1.10.0 and be let
    // in.
    Admin("version", {{"minVersion", "1.10.0"}});
    EXPECT_EQ(Get(user, "/v1/save").status, 426);
    EXPECT_EQ(Login("ann", "", "1.9.9").body["error"]["details"]["minVersion"], "1.10.0");
    EXPECT_EQ(Login("ann", "", "1.10.0").status, 200);
    // The same path that Admin uses is closed to a request that brings no admin key.
    EXPECT_EQ(Send("POST", "/admin/version", "{}").Error(), "forbidden");
}

TEST_F(ApiTest, NamesPlayersOnlyOnceAndFindsThem) {
    User ann = LogIn("ann"), bob = LogIn("bob");
    EXPECT_NE(ann.name, bob.name);
    auto rename = [&](const std::string& name) {
        return Send("POST", "/v1/me/name", Json{{"name", name}}.dump(), {}, ann.token);
    };
    // Two characters are too few and thirteen too many. The escaped name is two Cyrillic letters,
    // and its reason is the charset although "ab", just as short, fails on length. Taken names are
    // compared without regard to case.
    for (auto& [name, reason] : {std::pair<std::string, std::string>{"ab", "length"},
                                 {"abcdefghijklm", "length"},
                                 {"a%20b", "charset"},
                                 {"%D0%81%D0%81", "charset"},
                                 {"Badword", "bad_word"},
                                 {bob.name, "taken"},
                                 {"pLAYER2", "taken"}}) {
        EXPECT_EQ(Get(ann, "/v1/names/check?name=" + name).body["reason"], reason) << name;
    }
    EXPECT_EQ(Get(ann, "/v1/names/check?name=Anna").text, R"({"available":true})");
    EXPECT_EQ(rename("x").body["error"]["details"]["rule"], "length");
    EXPECT_EQ(rename(bob.name).Error(), "name_taken");

    const Answer renamed = rename("Anna");
    EXPECT_EQ(renamed.body["name"], "Anna");
    // A rename answers with a new token, and the old one goes on working: the later renames still
    // send ann.token.
    EXPECT_EQ(Send("GET", "/v1/save", "", {}, renamed.body["token"]).status, 200);
    EXPECT_EQ(Get(bob, "/v1/players?name=anna").body["players"][0]["playerId"], ann.id);
    // The search matches whole names, without regard to case: "anna" finds Anna, but "ann" finds
    // nobody.
    EXPECT_EQ(Get(bob, "/v1/players?name=ann").text, R"({"players":[]})");
    EXPECT_EQ(Get(bob, fmt::format("/v1/players/{}", ann.id)).body["name"], "Anna");
    // A game server has no player token; its key in the header takes the token's place.
    const auto askAsServer = [&](const std::string& key) {
        return Send("GET", fmt::format("/v1/players/{}", ann.id), "", {{"X-Server-Key", key}});
    };
    EXPECT_EQ(askAsServer(settings.keys.gameServers).body["name"], "Anna");
    EXPECT_EQ(askAsServer("wrong").Error(), "gs_auth_failed");
    EXPECT_EQ(Get(bob, "/v1/players/99").Error(), "player_not_found");
    EXPECT_EQ(Get(bob, "/v1/players/x").Error(), "bad_request");

    // Going back to Anna works, so a name given up is free again. These two make three changes
    // with the one above, and the fourth is refused.
    for (const char* name : {"Annie", "Anna"}) EXPECT_EQ(rename(name).status, 200);
    EXPECT_EQ(rename("Annika").Error(), "rate_limited") << "the whole lobby is told of each";
}

TEST_F(ApiTest, AppliesTheResultsOfAMatchOnce) {
    User ann = LogIn("ann"), bob = LogIn("bob");
    // One unknown player must not spoil the match for the others: 99 gets a status of its own, and
    // the two real players still get their results.
    const Json results = {{"matchId", "m1"},
                          {"players",
                           {{{"playerId", ann.id}, {"ratingDelta", 12.5}},
                            {{"playerId", bob.id}, {"ratingDelta", -3}},
                            {{"playerId", 99}, {"ratingDelta", 1}}}}};
    auto post = [&](const std::string& key) {
        return Send("POST", "/v1/gs/matches/m1/results", results.dump(), {{"X-Server-Key", key}});
    };
    EXPECT_EQ(post("wrong").Error(), "gs_auth_failed");
    // The ids 1 and 2 follow from the order of the logins. The rating can't fall below zero: bob
    // starts at 0, loses 3 and stays at 0.
    EXPECT_EQ(post(settings.keys.gameServers).text,
              R"({"results":[{"playerId":1,"status":"applied","rating":12.5},)"
              R"({"playerId":2,"status":"applied","rating":0.0},{"playerId":99,"status":"player_not_found"}]})");
    // The match id marks the repeat. Ann's rating stays at 12.5, as the leaderboard shows below,
    // and does not become 25.
    EXPECT_EQ(post(settings.keys.gameServers).body["results"][0]["status"], "duplicate");

    const Json board = Get(bob, "/v1/leaderboard").body;
    EXPECT_EQ(board["top"][0]["playerId"], ann.id);
    EXPECT_EQ(board["top"][0]["rating"], 12.5);
    EXPECT_EQ(board["me"]["rank"], 2);
    EXPECT_EQ(Get(LogIn("carl"), "/v1/leaderboard").body["me"]["rank"], 3) << "behind who had that rating before";
    EXPECT_EQ(Get(ann, "/v1/save").body["rating"], 12.5);
}

TEST_F(ApiTest, RefusesWhatIsNoRequestAndGoesOn) {
    User user = LogIn("ann");
    // A hundred objects inside one another are valid JSON but too deep for the backend.
    std::string deep = "{}";
    for (int i = 0; i < 100; ++i) deep = R"({"a":)" + deep + "}";
    // Besides broken JSON, this covers wrong types and values out of range: ids must be above zero
    // and 4294967296 (2 to the power of 32) is too large, a schema of 0 is refused, and the data
    // must be an object.
    for (const std::string& body :
         {std::string(), std::string("{"), std::string("[]"), std::string("null"), std::string("\xff"),
          std::string(R"({"saveId":"1"})"), std::string(R"({"saveId":1,"document":5})"), Save(1, "[]"), Save(1, "null"),
          Save(1, R"("text")"), Save(0, "{}"), Save(-1, "{}"), Save(4294967296, "{}"), Save(1, "{}", 0),
          Save(1, deep)}) {
        const Answer refused = Put(user, body);
        EXPECT_EQ(refused.status, 400) << body.substr(0, 50);
        EXPECT_EQ(refused.Error(), "bad_request") << body.substr(0, 50);
    }
    for (const char* body : {"", "{}", R"({"platformUserId":" "})", R"({"platformUserId":5})"}) {
        EXPECT_EQ(Send("POST", "/v1/auth/login", body).Error(), "bad_request") << body;
    }
    // Two limits apply: 3 MiB is too much for a request as a whole, while the data of a save is
    // already too large at 65,538 bytes. The saves of 60,008 bytes in the log test pass.
    EXPECT_EQ(Put(user, std::string(3 << 20, ' ')).status, 413);
    EXPECT_EQ(Put(user, Save(1, '{' + std::string(64 << 10, ' ') + '}')).Error(), "payload_too_large");
    // None of the refused saves has left anything behind, and the same user is still served.
    EXPECT_EQ(Get(user, "/v1/save").body["hasData"], false);
}

TEST_F(ApiTest, RemembersTheDevicesOfTesters) {
    auto tell = [&](bool tester) {
        return Send("POST", "/testlogs/api/tester", Json{{"device_id", "d"}, {"tester", tester}}.dump()).text;
    };
    auto count = [&] { return Send("GET", "/testlogs/api/testers").body["testers"].size(); };
    EXPECT_EQ(tell(true), R"({"tester":true})");
    // Telling it twice is harmless: the device is listed once.
    EXPECT_EQ(tell(true), R"({"tester":true})");
    EXPECT_EQ(count(), 1u);
    EXPECT_EQ(tell(false), R"({"tester":false})");
    EXPECT_EQ(Send("GET", "/testlogs/api/testers").text, R"({"testers":[]})");
    EXPECT_EQ(Send("POST", "/v1/events", "{}").status, 200);
}

TEST_F(ApiTest, KeepsTheLogsOfTestersInsideTheirFolder) {
    const auto append = [&](const std::string& query, const char* text) {
        return Send("POST", "/testlogs/api/append?" + query, text).status;
    };
    // The offset is the place in the file where the text belongs: "one\n" has four bytes, so the
    // next piece starts at 4. Sending the first piece again changes nothing, which lets an app
    // repeat an append whose answer it missed.
    EXPECT_EQ(append("device=d&run=r&offset=0", "one\n"), 200);
    EXPECT_EQ(append("device=d&run=r&offset=4", "two\n"), 200);
    EXPECT_EQ(append("device=d&run=r&offset=0", "one\n"), 200);
    // Names that would lead out of the folder are refused, also when the slash is written as %2F.
    // The offset must be present, not negative and not as large as 40,000,000.
    for (const char* query :
         {"device=..&run=r&offset=0", "device=%2Ftmp&run=r&offset=0", "device=d&run=..%2Fr&offset=0", "device=d&run=r",
          "device=d&run=r&offset=-1", "device=d&run=r&offset=40000000"}) {
        EXPECT_EQ(append(query, "bad\n"), 400) << query;
    }
    EXPECT_EQ(engine::ReadFile(data.path / "testlogs/d/r.log"), "one\ntwo\n");
}

}  // namespace Project::Backend
