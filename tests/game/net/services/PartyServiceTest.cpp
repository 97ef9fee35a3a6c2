/*
 * Drives a PartyService through a fake node and checks which signals it raises and in what order.
 * The fixture's subscriptions turn the signals into strings in one shared list. A test pushes
 * events with Hear, scripts replies in node->answers or swaps the session snapshot with Reconnect,
 * then compares the list. TakeEvents empties it, so an expectation covers just what happened since
 * the last one. Replies must be scripted before the call that needs them, and expiry is reached by
 * letting Run pass time.
 */
#include "game/net/services/PartyService.h"

#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int64_t Me = 5;

Json Member(int64_t id, std::string_view state = "lobby") {
    return {{"playerId", id}, {"name", fmt::format("P{}", id)}, {"state", state}};
}
// The revision orders the states of one party id, so a test has to raise it for an update that
// should count.
Json Party(int rev, std::vector<Json> members, std::string_view id = "p") {
    return {{"partyId", id}, {"rev", rev}, {"leaderId", Me}, {"members", std::move(members)}};
}
// The lifetime is relative to the moment of arrival, 30 s by default; a negative one has already
// run out when it arrives.
Json Invite(std::string_view id, int64_t expiresInMs = 30'000) {
    return {{"inviteId", id}, {"from", {{"playerId", 9}}}, {"expiresInMs", expiresInMs}};
}

struct PartyServiceTest : ServiceFixture {
    PartyServiceTest() {
        auto keep = [this](engine::Subscription subscription) { subscriptions.push_back(std::move(subscription)); };
        keep(party->Changed.Subscribe([this] { events.push_back("changed"); }));
        keep(party->Joined.Subscribe([this](auto&) { events.push_back("joined"); }));
        keep(party->NoticeRaised.Subscribe([this](auto& notice) { events.push_back(notice.ToString()); }));
        keep(party->InviteReceived.Subscribe([this](auto& it) { events.push_back("received " + it.invite.inviteId); }));
        keep(party->InviteRemoved.Subscribe([this](auto& it) { events.push_back("removed " + it.invite.inviteId); }));
        keep(party->InviteSent.Subscribe([this](auto& it) { events.push_back("sent " + it.inviteId); }));
        keep(party->InviteRefused.Subscribe([this](auto, auto& code) { events.push_back("not invited: " + code); }));
        keep(party->AcceptRefused.Subscribe([this](auto&, auto& code) { events.push_back("not accepted: " + code); }));
        keep(party->InvitedMemberJoined.Subscribe(
            [this](auto& member, auto& id) { events.push_back(member.name + " came by " + id); }));
        // Scripted before GoOnline, so that the first hello already tells the player's id; what
        // going online raises is then cleared, and tests start with an empty list.
        node->answers["session.hello"] = {Reply({{"you", {{"playerId", Me}}}})};
        GoOnline();
        events.clear();
    }
    // The party ticks last, so it works with the events and finished delays of the same frame.
    void Tick() override {
        ServiceFixture::Tick();
        party->Tick();
    }
    std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }
    /// Only the player's notifications, since a reconnect changes much.
    std::vector<std::string> NoticesAfterReconnect(Json snapshot = Json::object()) {
        // Drops what came before the reconnect, so that only its own notifications are returned.
        TakeEvents();
        Reconnect(std::move(snapshot));
        std::erase(events, "changed");
        return TakeEvents();
    }

    std::shared_ptr<PartyService> party = std::make_shared<PartyService>(requests);
    std::vector<std::string> events;
    // Declared last and so destroyed first: the handlers capture this and write to events.
    std::vector<engine::Subscription> subscriptions;
};

TEST_F(PartyServiceTest, FollowsTheNewestStateOfTheParty) {
    EXPECT_FALSE(party->IsFull());
    Hear("party.updated", {{"party", Party(5, {Member(Me), Member(6)})}});
    EXPECT_THAT(TakeEvents(), ElementsAre("joined", "changed"));
    EXPECT_TRUE(party->IsLeader());
    EXPECT_EQ(party->Member(6)->name, "P6");

    // An equal and an older revision are both ignored, although they would remove member 6; even
    // the changed signal stays away.
    for (int rev : {5, 4}) Hear("party.updated", {{"party", Party(rev, {Member(Me)})}});
    EXPECT_THAT(TakeEvents(), IsEmpty());
    EXPECT_TRUE(log.Contains("[PartyService] party.updated rev 4 after 5 skipped"));

    // The player's own failure gives no notice, only that of P6. Revision 7 still shows P6 as
    // failed, but only the step into that state is told, hence one notice for two changes.
    Hear("party.updated", {{"party", Party(6, {Member(Me, "failed"), Member(6, "failed")})}});
    Hear("party.updated", {{"party", Party(7, {Member(Me), Member(6, "failed")})}});
    EXPECT_THAT(TakeEvents(), ElementsAre("MemberFailed P6", "changed", "changed"));
    // Revisions compare within one party: under the new id "q", 1 is accepted after 7. The failure
    // of P6 is told again there, while moving from party to party raises no "joined".
    Hear("party.updated", {{"party", Party(1, {Member(Me), Member(6, "failed")}, "q")}});
    EXPECT_THAT(TakeEvents(), ElementsAre("MemberFailed P6", "changed"));
}

TEST_F(PartyServiceTest, KnowsWhatThePartyDoesAndHowLargeItMayBe) {
    struct Case {
        std::string_view kind;
        std::string matchId;
        std::optional<double> decisionIn;
    };
    // Raised for each case, since a repeated revision would be skipped.
    int rev = 0;
    for (auto& [kind, matchId, decisionIn] : {
             Case{"idle", "", {}},
             Case{"starting", "m", {}},
             Case{"in_match", "m", {}},
             Case{"after_match", "", 8},
         }) {
        Json state = Party(++rev, {Member(Me)});
        // Every case sends both a match id and a decision time, so the kind alone decides which of
        // them counts: the match while starting or in a match, the decision only after it. There
        // 8000 ms become the clock's time plus 8 s.
        state["activity"] = {{"kind", kind}, {"matchId", "m"}, {"decisionInMs", 8000}};
        Hear("party.updated", {{"party", state}});
        EXPECT_EQ(party->MatchId(), matchId) << kind;
        EXPECT_EQ(party->DecisionEndsAt(), decisionIn ? std::optional(clock->now + *decisionIn) : std::nullopt) << kind;
    }
    // Without a limit from the session or the party the size is 8. A session limit of 1 makes a
    // party of one full, and the party's own maxSize of 4 then wins over that limit. The snapshot
    // also restarts the revisions, or 2 would be skipped after 4.
    EXPECT_EQ(party->MaxSize(), 8);
    Reconnect({{"party", Party(1, {Member(Me)})}, {"limits", {{"partyMaxSize", 1}}}});
    EXPECT_TRUE(party->IsFull());
    Json state = Party(2, {Member(Me)});
    state["maxSize"] = 4;
    Hear("party.updated", {{"party", state}});
    EXPECT_EQ(party->MaxSize(), 4);
}

TEST_F(PartyServiceTest, TellsWhyThePartyIsGone) {
    // An update without a party means that the player is out of it, and the reason picks the
    // notice. A lost match gives two notices; an empty or null body counts as plainly leaving.
    const std::pair<Json, std::vector<std::string>> cases[] = {
        {{{"reason", "kicked"}}, {"Kicked", "changed"}},
        {{{"reason", "disbanded"}}, {"Disbanded", "changed"}},
        {{{"reason", "disconnected"}}, {"PartyLost", "changed"}},
        {{{"reason", "incompatible"}}, {"Incompatible", "changed"}},
        {{{"reason", "match_lost"}}, {"MatchLost", "Left", "changed"}},
        {Json::object(), {"Left", "changed"}},
        {nullptr, {"Left", "changed"}},
    };
    for (auto& [event, told] : cases) {
        // Revision 1 works in each round because losing the party also forgets its revision.
        Hear("party.updated", {{"party", Party(1, {Member(Me)})}});
        TakeEvents();
        Hear("party.updated", event);
        EXPECT_EQ(TakeEvents(), told) << event;
        EXPECT_FALSE(party->IsInParty());
    }
}

TEST_F(PartyServiceTest, APartyLostWithTheLinkIsNewsUnlessItWasMeant) {
    const Json mine{{"party", Party(1, {Member(Me)})}};
    // A party that arrives with the snapshot is taken over silently, without "joined". If the next
    // snapshot lacks it, the player is told.
    EXPECT_THAT(NoticesAfterReconnect(mine), IsEmpty());
    EXPECT_THAT(NoticesAfterReconnect(), ElementsAre("PartyLost"));

    Reconnect(mine);
    // The first request uses up the null entry and the second gets the reply, so the leave is
    // still under way when the link drops and can finish after the reconnect.
    node->answers["party.leave"] = {nullptr, Reply()};
    auto leaving = party->LeaveAsync();
    EXPECT_EQ(node->Last("party.leave").dump(), R"({"type":"party.leave","id":2})");
    // The party is missing from the snapshot as before, but the player had asked to leave, so no
    // loss is told.
    EXPECT_THAT(NoticesAfterReconnect(), IsEmpty());
    Run(2);
    EXPECT_TRUE(leaving.Result().IsOk());

    Reconnect(mine);
    Reconnect(mine);
    node->answers["session.hello"] = {Reply()};
    // Logging in anew also ends the party without calling it lost; the hello for this login
    // carries no party.
    auth->LogIn("t2");
    TakeEvents();
    Run(0.3);
    EXPECT_FALSE(party->IsInParty());
    EXPECT_THAT(TakeEvents(), testing::Not(testing::Contains("PartyLost")));
}

TEST_F(PartyServiceTest, KicksWhoeverIsStillThere) {
    // Someone who has already gone needs no kick, so not_in_party counts as success. Other
    // refusals, such as not_leader, reach the caller.
    node->answers["party.kick"] = {Refusal("not_in_party"), Refusal("not_leader")};
    EXPECT_TRUE(Finish(party->KickAsync(6)).IsOk());
    EXPECT_EQ(Finish(party->KickAsync(6)).Code(), "not_leader");
}

TEST_F(PartyServiceTest, KeepsInvitationsUntilTheyExpire) {
    // A repeated id replaces the earlier invitation, removal first. "b" is announced on arrival
    // and then removed by the party's tick within the same Hear.
    Hear("party.invited", Invite("a"));
    Hear("party.invited", Invite("a"));
    Hear("party.invited", Invite("b", -1));
    EXPECT_THAT(TakeEvents(), ElementsAre("received a", "changed", "removed a", "received a", "changed", "received b",
                                          "changed", "removed b", "changed"));
    Run(20);
    EXPECT_NEAR(party->SecondsLeft(party->Invites().at(0)), 10, 0.2);
    // The snapshot renews "a" to a full 30 s without announcing it again, announces the unknown
    // "c" and drops the entry with an empty id.
    Reconnect({{"invites", {Invite("a"), Invite("c"), Invite("")}}});
    EXPECT_EQ(std::ranges::count(events, "received a"), 0);
    EXPECT_EQ(std::ranges::count(events, "received c"), 1);
    // With the 0.3 s of Reconnect this makes 29.3 s, long past the 10 s that "a" had left before.
    // Two more seconds end both invitations, with a single "changed".
    Run(29);
    EXPECT_EQ(party->Invites().size(), 2u);
    TakeEvents();
    Run(2);
    EXPECT_THAT(TakeEvents(), ElementsAre("removed a", "removed c", "changed"));

    Hear("party.invited", Invite("d"));
    Hear("party.inviteClosed", {{"inviteId", "d"}, {"reason", "party_gone"}});
    EXPECT_THAT(TakeEvents(), ElementsAre("received d", "changed", "removed d", "changed"));
}

TEST_F(PartyServiceTest, AnswersInvitations) {
    struct Case {
        Json answer;
        bool accept;
        std::vector<std::string> told;
    };
    for (auto& [answer, accept, told] : {
             // Declining removes the invitation even if the node refuses. A refused accept removes
             // it only when it has expired; a full party leaves it in place, so the player can try
             // again.
             Case{Reply(), true, {"removed a", "changed"}},
             Case{Refusal("party_full"), false, {"removed a", "changed"}},
             Case{Refusal("invite_expired"), true, {"removed a", "changed", "not accepted: invite_expired"}},
             Case{Refusal("party_full"), true, {"not accepted: party_full"}},
         }) {
        Hear("party.invited", Invite("a"));
        node->answers["party.respond"] = {answer};
        TakeEvents();
        Finish(party->RespondAsync("a", accept));
        EXPECT_EQ(TakeEvents(), told);
    }
    EXPECT_EQ(node->Last("party.respond")["body"].dump(), R"({"inviteId":"a","accept":true})");
    // The invitation kept by the last case is still there. Without a link the accept fails with no
    // code to show, and the invitation stays.
    connection->Stop();
    Run(0.1);
    TakeEvents();
    Finish(party->RespondAsync("a", true));
    EXPECT_THAT(TakeEvents(), ElementsAre("not accepted: "));
    EXPECT_EQ(party->Invites().size(), 1u);
}

TEST_F(PartyServiceTest, HearsWhatBecomesOfTheInvitationsItSent) {
    auto invite = [this](int64_t player, std::string_view id) {
        node->answers["party.invite"] = {Reply({{"inviteId", id}, {"expiresInMs", 10'000}})};
        Finish(party->InviteAsync(player, "test", fmt::format("P{}", player)));
    };
    auto close = [this](std::string_view id, std::string_view reason) {
        TakeEvents();
        Hear("party.inviteClosed", {{"inviteId", id}, {"reason", reason}});
        return TakeEvents();
    };
    invite(6, "a");
    EXPECT_THAT(TakeEvents(), ElementsAre("sent a", "changed"));
    EXPECT_TRUE(party->HasPendingInvite(6));
    // Acceptance alone gives no notice. The invitation is remembered until P6 appears among the
    // members, and then names the id that brought him.
    EXPECT_THAT(close("a", "accepted"), ElementsAre("changed"));
    Hear("party.updated", {{"party", Party(1, {Member(Me), Member(6)})}});
    EXPECT_THAT(TakeEvents(), ElementsAre("P6 came by a", "joined", "changed"));
    EXPECT_FALSE(party->HasPendingInvite(6));

    invite(7, "b");
    EXPECT_THAT(close("b", "declined"), ElementsAre("InviteDeclined P7", "changed"));
    EXPECT_THAT(close("b", "declined"), IsEmpty());
    invite(7, "c");
    // After its 10 s the invitation no longer counts as pending, yet the name is kept so that the
    // node's later "expired" can still be told as P7.
    Run(11);
    EXPECT_FALSE(party->HasPendingInvite(7));
    EXPECT_THAT(close("c", "expired"), ElementsAre("InviteExpired P7", "changed"));
    invite(7, "d");
    Run(11);
    // An invitation that ran out before a reconnect is forgotten with it, so its late closing says
    // nothing.
    Reconnect();
    EXPECT_THAT(close("d", "expired"), IsEmpty());

    Json state = Party(9, {Member(Me)});
    // Invitations listed in the party's state count as sent too, and bring the name for later
    // notices.
    state["invites"] = {{{"inviteId", "e"}, {"playerId", 8}, {"name", "P8"}}};
    Reconnect({{"party", state}});
    EXPECT_TRUE(party->HasPendingInvite(8));
    EXPECT_THAT(close("e", "declined"), ElementsAre("InviteDeclined P8", "changed"));

    node->answers["party.invite"] = {Refusal("target_offline")};
    Finish(party->InviteAsync(9, "test"));
    EXPECT_THAT(TakeEvents(), ElementsAre("not invited: target_offline", "changed"));
}

}  // namespace
}  // namespace Project::Net::Services
