/*
 * Checks what a player's link to "/node" gets back: the snapshot that answers a hello, error
 * codes, and the reason and number with which a link closes. A test logs a user in, then either
 * says hello on a link it opened itself or lets Connect do so, and sends messages by type. Time
 * moves through frames, whose Skip counts in seconds, so deadlines pass without real waiting.
 */
#include "tests/backend/support/BackendTest.h"

namespace Project::Backend {

using engine::Json;

class NodeTest : public BackendTest {
protected:
    /// The node's response to a hello: the error code, and how the link was closed.
    std::string Refused(Json hello) {
        // Each call opens its own link, because a refused hello ends the one it came on.
        auto node = Open("/node");
        const std::string code = node->Refusal("session.hello", hello);
        return code + ", " + node->End();
    }
    // Takes the hello by value, so the caller's copy stays intact for the next variation. A
    // nullptr value leaves the member present as JSON null.
    static Json With(Json hello, const char* member, const Json& value) {
        hello[member] = value;
        return hello;
    }
};

TEST_F(NodeTest, AnswersAHelloWithTheStateOfThePlayer) {
    const User ann = LogIn("ann");
    auto node = Open("/node");
    const Json snapshot = node->Ask("session.hello", Hello(ann.token))["body"];
    EXPECT_EQ(snapshot["you"], Json::parse(R"({"playerId":1,"name":"Player1","rating":0.0})"));
    EXPECT_EQ(snapshot["location"]["kind"], "none");
    EXPECT_EQ(snapshot["online"]["count"], 1);
    EXPECT_EQ(snapshot["limits"], Json::parse(R"({"partyMaxSize":8,"chatMaxLength":200,"inviteTtlMs":30000})"));
    EXPECT_EQ(snapshot["friends"]["items"], Json::array());
    // Members without a value must be left out: contains would be true for one sent as null.
    for (const char* missing : {"seat", "party", "notice"}) EXPECT_FALSE(snapshot.contains(missing)) << missing;

    const Json& target = snapshot["regionPing"]["targets"][0];
    EXPECT_EQ(target["url"], fmt::format("http://127.0.0.1:{}/health", backend->Port()));
    // The nested braces build an array with one object: "results": [{"region": ..., "ok": true}].
    const Json report = node->Ask("region.report", {{"results", {{{"region", target["region"]}, {"ok", true}}}}});
    EXPECT_EQ(report["body"]["region"]["id"], target["region"]);
    EXPECT_EQ(node->Ask("session.ping")["body"], Json::object());
}

TEST_F(NodeTest, RefusesAHelloAndSaysWhy) {
    const User ann = LogIn("ann");
    const Json hello = Hello(ann.token);
    EXPECT_EQ(Refused(With(hello, "token", "forged")), "token_invalid, token_invalid 4001");
    // The reply and the close may differ: the code names the missing token, the close gives the
    // general reason.
    EXPECT_EQ(Refused(With(hello, "token", nullptr)), "token_missing, token_invalid 4001");
    EXPECT_EQ(Refused(With(hello, "protocol", 2)), "protocol_unsupported, protocol_unsupported 4003");
    // A string is a malformed hello, closed with 4005, while the number 2 above is a well-formed
    // but unsupported protocol, closed with 4003.
    EXPECT_EQ(Refused(With(hello, "protocol", "1")), "bad_request, protocol_error 4005");
    Admin("version", {{"minVersion", "2.0.0"}});
    EXPECT_EQ(Refused(hello), "update_required, update_required 4003");
    Admin("version", {{"minVersion", ""}});
    Admin("maintenance", {{"enabled", true}});
    EXPECT_EQ(Refused(hello), "maintenance, maintenance 1013");
    // Maintenance has to end first, or it would hide the refusal tested next.
    Admin("maintenance");
    // The new login replaces the session whose token hello still carries.
    Login("ann", "another copy");
    EXPECT_EQ(Refused(hello), "session_replaced, session_replaced 4002");
}

TEST_F(NodeTest, EndsLinksThatDoNotBeginWithAHello) {
    auto silent = Open("/node"), rude = Open("/node");
    EXPECT_EQ(rude->Refusal("session.ping"), "unknown_type");
    EXPECT_EQ(rude->End(), "protocol_error 4005");
    // Only now does time move, so the first link closes for its silence alone.
    frames.Skip(11);
    EXPECT_EQ(silent->End(), "hello_timeout 4004");
}

TEST_F(NodeTest, SurvivesWhateverIsSent) {
    User ann = Connect("ann");
    EXPECT_EQ(ann.node->Refusal("seat.unheard"), "unknown_type");
    EXPECT_EQ(ann.node->Refusal("gs.hello"), "unknown_type");
    EXPECT_EQ(ann.node->Refusal("party.invite", {{"playerId", "x"}}), "bad_request");
    EXPECT_EQ(ann.node->Refusal("party.invite", Json::array()), "bad_request");
    EXPECT_EQ(ann.node->Refusal("seat.play", {{"mode", "unheard"}}), "mode_unavailable");

    // A malformed envelope gets a reply if it has a request id.
    ann.node->SendText(R"({"type":"session.ping","id":77,"error":5})");
    // The reply repeats the request's id as replyTo, even though the error member is malformed.
    EXPECT_EQ(ann.node->Next("session.ping")["replyTo"], 77);
    // A reply without a request.
    ann.node->SendText(R"({"type":"session.ping","replyTo":5,"body":{}})");
    ann.node->SendText(R"({"type":"presence.online","body":{"count":5}})");
    EXPECT_EQ(ann.node->Refusal("session.ping"), "");
    User bob = Connect("bob");
    // The bound of 200 ends the loop if no limit applies. The 101st ping is refused, so taken
    // stops at 100.
    int taken = 0;
    while (taken < 200 && bob.node->Refusal("session.ping") != "rate_limited") ++taken;
    EXPECT_EQ(taken, 100);

    // Parentheses matter: braces would make a string of two characters, with the codes 100 and
    // '['.
    std::string deep(100, '[');
    // The size case is 32 * 1024 + 1 = 32769 bytes, and \xff\xfe is not valid UTF-8. Their
    // expected ends start with a space because those closes give a number without a reason.
    for (auto& [text, end] : {std::pair<std::string, std::string>{R"({"type":"session.pi)", "protocol_error 4005"},
                              {"", "protocol_error 4005"},
                              {deep, "protocol_error 4005"},
                              // The unread rest of a longer one could reset the connection before the code arrives.
                              {std::string((32 << 10) + 1, ' '), " 1009"},
                              {"\xff\xfe", " 1007"}}) {
        User user = Connect("ann");
        user.node->SendText(text);
        EXPECT_EQ(user.node->End(), end);
    }
}

TEST_F(NodeTest, KeepsOneLinkForEachPlayer) {
    User phone = Connect("ann");
    auto second = Open("/node");
    EXPECT_EQ(second->Refusal("session.hello", Hello(phone.token)), "");
    EXPECT_EQ(phone.node->End(), "connection_replaced 4006");
    // A new login ends the session itself, hence 4002, whereas a second link with the same token
    // gave 4006.
    EXPECT_EQ(Login("ann", "tablet").status, 200);
    EXPECT_EQ(second->End(), "session_replaced 4002");
}

TEST_F(NodeTest, TakesRenewedTokens) {
    User ann = Connect("ann");
    const User bob = LogIn("bob");
    const std::string renewed = Send("POST", "/v1/auth/refresh", "", {}, ann.token).body["token"];
    EXPECT_EQ(ann.node->Ask("session.token", {{"token", renewed}})["body"]["name"], ann.name);
    // Bob's token is genuine, but a link cannot change to another player.
    EXPECT_EQ(ann.node->Refusal("session.token", {{"token", bob.token}}), "token_invalid");
    EXPECT_EQ(ann.node->Refusal("session.token", {{"token", "x"}}), "token_invalid");
    EXPECT_EQ(ann.node->Refusal("session.ping"), "");
}

TEST_F(NodeTest, DoesWhatItIsTold) {
    User ann = Connect("ann");
    const Json notice = Json::parse(R"({"kind":"restart_soon","text":{"en":"Soon"},"atInMs":60000})");
    Admin("notice", notice);
    EXPECT_EQ(ann.node->Next("session.notice")["body"], notice);
    auto player = [&](const char* command) { return fmt::format("players/{}/{}", ann.id, command); };
    Admin(player("close"), {{"reason", "server_restart"}});
    EXPECT_EQ(ann.node->End(), "server_restart 1012");

    // 20 of the notice's 60 seconds pass before ann returns, so about 40,000 ms must be left.
    frames.Skip(20);
    ann.node = Open("/node");
    Json late = ann.node->Ask("session.hello", Hello(ann.token))["body"]["notice"];
    EXPECT_NEAR(late["atInMs"], 40'000, 5'000) << "what is left";
    // Putting the original time back lets one comparison cover the rest of the notice.
    late["atInMs"] = notice["atInMs"];
    EXPECT_EQ(late, notice);
    Admin(player("expire-token"));
    EXPECT_EQ(ann.node->End(), "token_expired 4001");
    EXPECT_EQ(Refused(Hello(ann.token)), "token_expired, token_expired 4001");

    // Connects from scratch, since the old token has just been refused as expired.
    ann = Connect("ann");
    Admin("maintenance", {{"enabled", true}});
    EXPECT_EQ(ann.node->End(), "maintenance 1013");
}

}  // namespace Project::Backend
