/*
 * Runs friend requests, lobby presence, online counts and chat against a backend on real sockets,
 * with a few connected users per test. Ask and Refusal wait for the reply to one request, and an
 * empty refusal means success. Next waits for a pushed event and drops whatever was queued before
 * it, so the order in which a test reads events matters. Tests that enter a lobby call StartServer
 * first, because seats need the fake game server.
 */
#include "backend/Database.h"
#include "tests/backend/support/GameServer.h"

namespace Project::Backend {

using engine::Json;

class SocialTest : public RoomTest {
protected:
    static Json Id(const User& user) { return {{"playerId", user.id}}; }
    /// The relation reported by the next such event.
    static std::string Relation(User& user) { return user.node->Next("friends.changed")["body"]["card"]["relation"]; }
};

TEST_F(SocialTest, MakesFriendsOfTwoWhoWantIt) {
    User ann = Connect("ann"), bob = Connect("bob");
    // A relation is told from the side of whoever receives it: one request is "outgoing" to ann
    // and "incoming" to bob.
    EXPECT_EQ(ann.node->Ask("friends.request", Id(bob))["body"]["relation"], "outgoing");
    EXPECT_EQ(Relation(bob), "incoming");
    EXPECT_EQ(ann.node->Refusal("friends.request", Id(bob)), "request_exists");
    // Only the one who was asked can accept, so her own outgoing request doesn't count.
    EXPECT_EQ(ann.node->Refusal("friends.accept", Id(bob)), "no_request");
    // Declining clears the request, which is why ann can ask again below without "request_exists".
    EXPECT_EQ(bob.node->Ask("friends.decline", Id(ann))["body"]["relation"], "none");

    ann.node->Ask("friends.request", Id(bob));
    EXPECT_EQ(ann.node->Ask("friends.cancel", Id(bob))["body"]["relation"], "none");
    ann.node->Ask("friends.request", Id(bob));
    EXPECT_EQ(bob.node->Ask("friends.accept", Id(ann))["body"]["relation"], "friend");
    EXPECT_EQ(bob.node->Refusal("friends.request", Id(ann)), "already_friends");
    for (const char* type : {"friends.request", "friends.accept", "friends.remove"}) {
        EXPECT_EQ(ann.node->Refusal(type, Id(ann)), "self_target") << type;
        EXPECT_EQ(ann.node->Refusal(type, {{"playerId", 99}}), "player_not_found") << type;
    }

    // The friendship has to survive on disk, and so does ann's login: her old token is used again,
    // but on a new link, as the old one ended with the old backend.
    Restart();
    ann.node = Open("/node");
    const Json list = ann.node->Ask("session.hello", Hello(ann.token))["body"]["friends"];
    ASSERT_EQ(list["items"].size(), 1u);
    EXPECT_EQ(list["items"][0]["name"], bob.name);
    EXPECT_EQ(list["items"][0]["presence"]["status"], "offline");

    // The same name logs in as the same player, so ann sees her friend come online rather than a
    // stranger.
    bob = Connect("bob");
    EXPECT_EQ(ann.node->Next("friends.changed")["body"]["card"]["presence"]["status"], "online");
    EXPECT_EQ(ann.node->Ask("friends.remove", Id(bob))["body"]["relation"], "none");
    EXPECT_EQ(ann.node->Refusal("friends.remove", Id(bob)), "conflict");
}

TEST_F(SocialTest, KeepsTheListOfAPopularPlayerShort) {
    User star = Connect("star"), ann = Connect("ann"), bob = Connect("bob");
    // A second connection to the file that the running backend uses, to add rows without
    // connecting hundreds of players.
    Database database(settings.storage);
    EXPECT_EQ(ann.node->Refusal("friends.request", Id(star)), "");
    // Reading this event also takes it off the queue; otherwise the check for "none" below would
    // find it first.
    EXPECT_EQ(Relation(ann), "outgoing");
    // Adds 199 requests, 1,000 to 1,198, to that of ann, which makes 200. Bob's would be number
    // 201, so hers, the oldest, is dropped.
    for (int fan = 1'000; fan < 1'199; ++fan) database.Run("INSERT INTO friends VALUES (?, ?)", fan, star.id);
    EXPECT_EQ(bob.node->Refusal("friends.request", Id(star)), "");
    EXPECT_EQ(Relation(ann), "none") << "the oldest request makes room";
    EXPECT_EQ(star.node->Refusal("friends.request", Id(ann)), "");
    EXPECT_EQ(ann.node->Refusal("friends.accept", Id(star)), "") << "who was asked can always answer";

    EXPECT_EQ(star.node->Refusal("friends.remove", Id(ann)), "");
    // A row says that player wants wanted, and a friendship is a row in each direction. Mirroring
    // the rows that point at star turns the waiting requests into friendships, which aren't
    // dropped to make room.
    database.Run("INSERT INTO friends SELECT wanted, player FROM friends WHERE wanted = ?", star.id);
    EXPECT_EQ(ann.node->Refusal("friends.request", Id(star)), "friends_limit") << "a friend doesn't";
}

TEST_F(SocialTest, ShowsWhoIsInTheLobby) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob");
    const Json seat = EnterLobby(ann);
    EnterLobby(bob);
    // Ann entered first, so she is told of bob. The name is compared too, so that a join of
    // someone else is passed over.
    ann.node->NextWhere("presence.lobbyMember", [&](Json& joined) {
        return joined["roomId"] == seat["roomId"] && joined["member"]["name"] == bob.name;
    });
    // Bob links again while the game server still counts him as present, so the full list with
    // both members must be sent anew.
    bob.node = Open("/node");
    bob.node->Ask("session.hello", Hello(bob.token));
    EXPECT_EQ(bob.node->Next("presence.lobby")["body"]["members"].size(), 2u) << "a new link knows nothing";
    EnterLobby(bob);  // again, before the game server has noticed that he was gone
    Leave(bob, seat["roomId"]);
    EXPECT_EQ(ann.node->Next("presence.lobbyLeft")["body"]["playerId"], bob.id);
}

TEST_F(SocialTest, TellsNowAndThenHowManyAreOnline) {
    User ann = Connect("ann"), bob = Connect("bob");
    Admin(fmt::format("players/{}/close", bob.id));
    // The reply to the ping comes after what the backend sent on this link before it. Has doesn't
    // wait, so without this round trip it could miss an event still on its way.
    ann.node->Ask("session.ping");
    EXPECT_FALSE(ann.node->Has("presence.online")) << "not for each who comes or goes";
    frames.Skip(2);
    EXPECT_EQ(ann.node->Next("presence.online")["body"]["count"], 1);

    User carl = Connect("carl");  // is greeted with 2
    Admin(fmt::format("players/{}/close", ann.id));
    frames.Skip(2);
    // The count is 1, just as ann was told before, but carl was greeted with 2 and so must hear of
    // the change.
    EXPECT_EQ(carl.node->Next("presence.online")["body"]["count"], 1);
}

TEST_F(SocialTest, BoundsHowOftenAPlayerReachesOthers) {
    User ann = Connect("ann"), bob = Connect("bob");
    for (auto& [type, body] : {std::pair<std::string, Json>{"chat.send", {{"channel", "global"}, {"text", "hi"}}},
                               {"friends.request", {{"playerId", bob.id}}},
                               {"party.invite", {{"playerId", bob.id}}}}) {
        // Any answer but "rate_limited" counts as taken, so repeated friend requests and
        // invitations use up the allowance even when refused for another reason. The bound of 50
        // ends the loop if no limit ever comes.
        int taken = 0;
        while (taken < 50 && ann.node->Refusal(type, body) != "rate_limited") ++taken;
        EXPECT_THAT(taken, testing::AllOf(testing::Ge(5), testing::Le(10))) << type;
        // Waits as long as the refusal says, in seconds, and a millisecond more to be past the
        // edge: 2000 ms become 2.001 s.
        frames.Skip(ann.node->Ask(type, body)["error"]["retryAfterMs"].get<double>() / 1000 + 0.001);
        EXPECT_NE(ann.node->Refusal(type, body), "rate_limited") << type;
    }
    // Ann has used up her own allowance, not that of bob.
    EXPECT_EQ(bob.node->Refusal("chat.send", {{"channel", "global"}, {"text", "hi"}}), "");
}

TEST_F(SocialTest, LetsFriendsWriteToWhomStrangersFlood) {
    User star = Connect("star"), friendOfStar = Connect("friend");
    friendOfStar.node->Ask("friends.request", Id(star));
    star.node->Ask("friends.accept", Id(friendOfStar));
    const Json message{{"channel", "dm"}, {"to", star.id}, {"text", "hi"}};
    std::string refusal;
    // Ten strangers send at most five messages each, which the test above shows to be within one
    // sender's allowance. The refusal therefore comes from what star receives, and a friend still
    // gets through.
    for (int i = 0; i < 10 && refusal.empty(); ++i) {
        User stranger = Connect("stranger " + std::to_string(i));
        for (int sent = 0; sent < 5 && refusal.empty(); ++sent) refusal = stranger.node->Refusal("chat.send", message);
    }
    EXPECT_EQ(refusal, "rate_limited");
    EXPECT_EQ(friendOfStar.node->Refusal("chat.send", message), "");
}

TEST_F(SocialTest, DeliversChatToWhoeverItIsFor) {
    StartServer();
    User ann = Connect("ann"), bob = Connect("bob"), carl = Connect("carl");
    // Carl stays out of the lobby, so that the room's messages have someone they must not reach.
    EnterLobby(ann);
    EnterLobby(bob);
    auto say = [&](const Json& message) { return ann.node->Refusal("chat.send", message); };
    auto hears = [](User& user) { return user.node->Next("chat.message")["body"]["text"]; };

    // Blanks at the ends are cut and those within shrink to one space.
    EXPECT_EQ(say({{"channel", "global"}, {"text", " to \tall\n"}}), "");
    for (User* user : {&ann, &bob, &carl}) EXPECT_EQ(hears(*user), "to all");
    EXPECT_EQ(say({{"channel", "room"}, {"text", "here"}}), "");
    for (User* user : {&ann, &bob}) EXPECT_EQ(hears(*user), "here");
    EXPECT_EQ(say({{"channel", "dm"}, {"to", carl.id}, {"text", "psst"}}), "");
    Json own = ann.node->Next("chat.message")["body"];
    EXPECT_EQ(own["text"], "psst");
    EXPECT_EQ(own["to"], carl.id) << "it belongs to the conversation with her";
    // Next takes the oldest chat message, so a stray "here" would show up in place of this one.
    EXPECT_EQ(hears(carl), "psst") << "and nothing of the room";
    EXPECT_FALSE(bob.node->Has("chat.message"));

    std::string longest, zalgo = "a";
    // One visible letter with 10,000 combining accents: counting visible characters alone would
    // let it pass.
    for (int i = 0; i < 10'000; ++i) zalgo += "\u0301";
    // 200 emoji are 800 bytes in UTF-8 and still accepted, while one more character is too long,
    // so the limit isn't 200 bytes.
    for (int i = 0; i < 200; ++i) longest += "😀";
    EXPECT_EQ(say({{"channel", "global"}, {"text", longest}}), "");
    // A direct message without a recipient is a forbidden channel, while one to an id that no one
    // here has is merely offline.
    for (auto& [message, code] : {std::pair<Json, std::string>{{{"channel", "global"}, {"text", " \n"}}, "chat_empty"},
                                  {{{"channel", "global"}, {"text", longest + "!"}}, "chat_too_long"},
                                  {{{"channel", "global"}, {"text", zalgo}}, "chat_too_long"},
                                  {{{"channel", "party"}, {"text", "x"}}, "channel_forbidden"},
                                  {{{"channel", "dm"}, {"text", "x"}}, "channel_forbidden"},
                                  {{{"channel", "unheard"}, {"text", "x"}}, "channel_forbidden"},
                                  {{{"channel", "dm"}, {"to", 99}, {"text", "x"}}, "target_offline"}}) {
        EXPECT_EQ(say(message), code);
    }
}

}  // namespace Project::Backend
