/*
 * Follows party invitations from the node's messages to what the player sees. The fixture goes
 * online as player 1 and feeds messages to a real PartyService, whose state then decides two
 * things: which invite button a player gets, and which invitation the pop-up shows. The pop-up
 * tests depend on order, since invitations queue up and each step starts from what the last one
 * left.
 */
#include "game/social/party/Invitations.h"

#include "content/social/PartyPanels.h"
#include "game/net/services/PartyService.h"
#include "game/social/SocialUi.h"
#include "tests/game/net/services/ServiceFixture.h"
#include "tests/game/support/NewPlayer.h"
#include "tests/support/Finger.h"
#include "tests/support/TemporaryData.h"

namespace Project::Net::Services {
namespace {

using Contracts::FriendCompat;

struct InvitationsTest : ServiceFixture {
    InvitationsTest() {
        // This answer has to be in place before GoOnline, since the greeting is where the service
        // learns that the player's own id is 1.
        node->answers["session.hello"] = {Reply({{"you", {{"playerId", 1}}}})};
        GoOnline();
    }

    // The sender's name doubles as the invitation's id, so a test can close "Ann" by id and
    // recognise her by the text shown. The default of five minutes keeps an invitation from
    // expiring by accident.
    void HearOfInvitation(const char* from, int expiresInMs = 300'000) {
        Hear("party.invited",
             {{"inviteId", from}, {"from", {{"playerId", 2}, {"name", from}}}, {"expiresInMs", expiresInMs}});
    }

    engine::test::Frames frames;
    const std::shared_ptr<PartyService> party = std::make_shared<PartyService>(requests);
};

TEST_F(InvitationsTest, OnlyWhoCanComeIsOffered) {
    using enum InviteButtonState;
    const Json members = {{{"playerId", 1}}, {{"playerId", 2}}};
    const Json invites = {{{"inviteId", "i"}, {"playerId", 3}, {"expiresInMs", 30000}}};
    // Two members and one open invitation already add up to maxSize 3, yet player 4 is still
    // Available in the first case: open invitations take no seat.
    Json state = {{"partyId", "p"},     {"rev", 1},           {"leaderId", 1},
                  {"members", members}, {"invites", invites}, {"maxSize", 3}};
    Hear("party.updated", {{"party", state}});

    const struct {
        int64_t id;
        bool inLobby, inParty;
        FriendCompat compat;
        InviteButtonState state;
    } cases[] = {
        {4, true, false, FriendCompat::Unknown, Available},   {1, true, false, FriendCompat::Ok, Hidden},
        {2, true, false, FriendCompat::Ok, Hidden},           {3, false, true, FriendCompat::Ok, Pending},
        {4, false, false, FriendCompat::Ok, Hidden},          {4, true, true, FriendCompat::Ok, Hidden},
        {4, true, false, FriendCompat::OtherVersion, Hidden},
    };
    // The other cases each have one reason to differ: 1 is the player, 2 is a member, 3 has been
    // invited, and 4 is in turn out of the lobby, in another party or on another version.
    for (const auto& one : cases) {
        EXPECT_EQ(SocialUi::InviteState(party.get(), one.id, one.inLobby, one.inParty, one.compat), one.state)
            << "case " << &one - cases;
    }

    state.update({{"rev", 2}, {"maxSize", 2}});
    Hear("party.updated", {{"party", state}});
    EXPECT_EQ(SocialUi::InviteState(party.get(), 4, true, false, FriendCompat::Ok), Hidden) << "the party is full";
}

// Full-width digits and the ideographic space count like their ASCII forms, even mixed in one
// number. A single letter makes the whole input no id, rather than 12.
TEST(SocialUi, ReadsIdsAsInputMethodsWriteThem) {
    EXPECT_EQ(SocialUi::ParseId("\u3000１2３ "), 123);
    EXPECT_EQ(SocialUi::ParseId("１２a"), std::nullopt);
}

TEST_F(InvitationsTest, ComeOneAtATimeAndALostAcceptanceIsOfferedAgain) {
    engine::test::TemporaryData data;
    StartAsNewPlayer();
    engine::SceneObject& popUps = Content::AddSocialPopUps();
    // The pop-up has to read the very service that Hear feeds, so the fixture's own is put in.
    popUps.Get<PartyInviteUI>()->_party = party;
    PartyInvitePopUp& popUp = *popUps.Get<PartyInvitePopUp>();
    frames.Run(1);
    const auto shown = [&] {
        frames.Run(20);
        return popUp._nameText->IsActiveAndEnabled() ? popUp._nameText->Text() : "";
    };

    for (const char* from : {"Ann", "Ben", "Cat"}) HearOfInvitation(from);
    EXPECT_EQ(shown(), "Ann");
    Hear("party.inviteClosed", {{"inviteId", "Ann"}, {"reason", "party_gone"}});
    EXPECT_EQ(shown(), "Ben");

    // The one reply is for Ben's decline. The acceptance of Cat's invitation gets none, so it
    // vanishes at first and is offered again once the wait is over.
    node->answers["party.respond"] = {Json()};
    for (int i = 0; i < 2; ++i) engine::test::Finger(frames).Tap(popUp._buttonDecline->Object());
    EXPECT_EQ(shown(), "Cat") << "a double tap declines one";
    popUp.Accept();
    EXPECT_EQ(shown(), "");
    Run(60);
    EXPECT_EQ(shown(), "Cat");

    // Both arrive while Cat is still on screen. Eve's bar is expected to be as full as Dan's was,
    // although his turn came first, so an invitation's time runs from when it is shown and not
    // from when it arrived.
    HearOfInvitation("Dan", 2000);
    HearOfInvitation("Eve", 2000);
    popUp.Decline();
    for (const char* from : {"Dan", "Eve"}) {
        EXPECT_EQ(shown(), from);
        EXPECT_NEAR(popUp._timerImage->fillAmount, 0.75, 0.15);
        // One long frame of 1.7 s, on top of the frames that shown() runs, uses up the 2 s.
        frames.Run(1, 1.7);
    }
    EXPECT_EQ(shown(), "") << "both have expired";
}

}  // namespace
}  // namespace Project::Net::Services
