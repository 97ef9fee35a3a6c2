// Two strangers meet, with every program real and by their buttons alone: chat, friends, party, names, leaderboard.
#include "engine/storage/Files.h"
#include "tests/system/support/MatchSystemTest.h"

#include <gmock/gmock.h>

#include <csignal>

namespace engine::test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class SocialSystemTest : public MatchSystemTest {
protected:
    // The settings are written before the servers start. A short match lets the tests below reach
    // its final screen and go on to a second one.
    SocialSystemTest() { StartServers({{"DeathmatchConfig", {{"dethmatchTime", 30}, {"immortalDelayMS", 500}}}}); }

    // The field may belong to a window that is still opening, so it is waited for first. The text
    // is only entered here, not submitted.
    static void Type(Player& player, const std::string& field, const std::string& text) {
        player.client.Call("wait", {{"for", "ui"}, {"path", field}, {"timeout", 50}});
        player.client.Call("ui.type", {{"path", field}, {"value", text}});
    }

    // What still stands in the input of the open chat. The tests use it to tell that a message was
    // refused, since its text is then found here. Without an open chat at(0) throws.
    static std::string Draft(Player& player) {
        return player.client.Call("ui.list", {{"under", "Chat/Input/Message"}})["items"].at(0)["value"];
    }

    /// Into the open chat.
    static void Say(Player& player, const std::string& text) {
        Type(player, "Chat/Input/Message", text);
        player.ClickObject("Chat/Input/Send");
    }

    // The tab is given by its full element name, such as "Social.Requests". The window stays open,
    // and CloseFriends is needed before buttons outside it are used.
    static void OpenFriends(Player& player, const std::string& tab) {
        player.ClickObject("Buttons/Social.Friends");
        player.ClickObject("Tabs/" + tab);
    }

    static void CloseFriends(Player& player) { player.ClickObject("Friends Window/Panel/Close"); }

    // Compares whole texts, so a longer text that merely contains this one doesn't prolong the
    // wait. It also succeeds at once if the text has not appeared yet, so the caller must have
    // seen its effect before.
    static void WaitForNoText(Player& player, const std::string& text, const std::string& under) {
        player.WaitUntil("the end of " + text, [&] { return !std::ranges::count(player.Texts(under), text); });
    }

    /// The leader's list of the lobby is open.
    static void Recruit(Player& leader, Player& member) {
        // The slot is not chosen by name, which suffices with two players in the lobby. Waiting
        // for both names makes sure that both clients know of the party before the test goes on.
        leader.ClickObject("Invite Slot/Social.Invite");
        member.ClickObject("Social.Accept");
        member.WaitForText(leader.name, "Party Bar");
        leader.WaitForText(member.name, "Party Bar");
    }
};

TEST_F(SocialSystemTest, StrangersTalkAndBecomeFriends) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    ann.WaitForText("Better together", "Announcements");
    ann.ClickObject("Open Chat");
    Say(ann, "hello 😀");
    ben.WaitForText("hello 😀", "Chat/Lines");
    Say(ann, "too soon");
    EXPECT_EQ(Draft(ann), "too soon") << "the global chat takes a message every ten seconds";
    ann.ClickObject("Chat/Tabs/Close");

    OpenFriends(ann, "Social.Requests");
    ann.ClickObject("People/Social.Find");
    // An unknown name is refused, while Ben's is found in spite of the spaces around it. Each
    // answer is closed with Ok before the next name is typed.
    for (const auto& [name, answer] : {std::pair<std::string, std::string>{"Nobody1", "no player with this name"},
                                       {" " + ben.name + " ", "Friend request sent"}}) {
        Type(ann, "Player Name", name);
        ann.ClickObject("Social.Find.Send");
        ann.WaitForText(answer);
        ann.ClickObject("Menu.Ok");
    }
    ann.ClickObject("Find Friend/Panel/Close");
    OpenFriends(ben, "Social.Requests");
    ben.ClickObject("Accept Friend");
    ben.ClickObject("Tabs/Social.Friends");
    ann.ClickObject("Tabs/Social.Friends");
    // Ben's state appears in Ann's list only after his acceptance has reached her.
    ann.WaitForText("In the lobby", "Social.Friends/Rows");

    ann.ClickObject("Write");
    Say(ann, "psst");
    ben.ClickObject("Write");  // this chat exists already
    ben.WaitForText("psst", "Chat/Lines");
    // Checked only after "psst" has arrived, so the lines are those of the private chat. The
    // greeting from the global chat must not be among them.
    EXPECT_THAT(ben.Texts("Chat/Lines"), Not(Contains(HasSubstr("hello"))));
    Say(ben, "what?");
    ann.WaitForText("what?", "Chat/Lines");

    ann.client.Call("net.block", {{"target", "node"}});
    // The client needs some time to notice the cut, so each pass sends the message again until any
    // notice appears.
    ann.WaitUntil("word of the lost node", [&] {
        Say(ann, "still there?");
        return !ann.Texts("Messages").empty();
    });
    EXPECT_EQ(Draft(ann), "still there?");
    // The connection must be back before the next part, where a message fails because Ben is
    // offline and not because Ann is cut off.
    ann.client.Call("net.block", {{"target", "node"}, {"on", 0}});

    // Ben's end is not waited for here, as "Offline" in Ann's list tells of it. He can't be used
    // after this.
    ben.client.Signal(SIGTERM);
    ann.ClickObject("Chat/Tabs/Close");
    OpenFriends(ann, "Social.Friends");
    ann.WaitForText("Offline", "Social.Friends/Rows");
    CloseFriends(ann);
    ann.ClickObject("Open Chat");
    Say(ann, "gone?");
    ann.WaitForText("The message was not sent", "Chat/Lines");
    // Polled, because the text may return to the input a little later than the notice appears
    // among the lines.
    ann.WaitUntil("the refused message", [&] { return Draft(ann) == "gone?"; });
    ann.ClickObject("Chat/Tabs/Close");
    OpenFriends(ann, "Social.Friends");
    ann.ClickObject("Remove Friend");
    ann.WaitForText("No friends yet");
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(SocialSystemTest, APartyFormsAndFallsApart) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    OpenFriends(ann, "Social.Lobby");
    ann.ClickObject("Invite Slot/Social.Invite");
    ben.WaitForText(ann.name, "Invitation");
    ben.ClickObject("Social.Decline");
    // The closing tag stands between the name and the word, so a plain "name declined" would not
    // be found.
    ann.WaitForText(ben.name + "</noparse> declined");  // the bridge tells texts with their tags

    Recruit(ann, ben);
    ben.ClickObject("Open Chat");
    ben.Click("Group");
    Say(ben, "ready");
    ann.WaitForText("ready", "Chat/Lines");
    ann.Click("Kick");
    ben.WaitForText("The leader removed you");
    // The tab of the group has to go along with the membership. Ben clicked it earlier, so its
    // absence can't be mistaken for a tab that has yet to appear.
    WaitForNoText(ben, "Group", "Chat/Tabs");
    ben.ClickObject("Chat/Tabs/Close");

    // The second way into a party: by an id, which is read from Ben's client, instead of the list
    // in the lobby.
    ann.ClickObject("Party/Social.Invite.ById");
    Type(ann, "Player Id", ben.Read("/player/id"));
    ann.ClickObject("Buttons/Social.Invite");
    ben.ClickObject("Social.Accept");
    ann.WaitForText(ben.name, "Party Bar");
    ben.ClickObject("Leave Party");
    WaitForNoText(ann, ben.name, "Party Bar");
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(SocialSystemTest, APartyPlaysTogetherAndFollowsItsLeader) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    const auto room = [](Player& player) { return player.Read("/net/gameServer/room/roomId"); };
    OpenFriends(ben, "Social.Lobby");
    Recruit(ben, ann);
    CloseFriends(ben);
    ann.ClickObject("Lobby.Play");
    // An ordinary click is refused on a button that can't be pressed. Forced, it shows that a
    // member is referred to the leader instead of starting a match.
    ann.client.Call("ui.click", {{"path", "Lobby.Deathmatch"}, {"force", 1}});
    ann.WaitForText("leader", "Messages");

    // Only the leader starts. Ann can confirm her loadout below because the party has brought her
    // along.
    ben.Play("Deathmatch");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    const Json firstRoom = room(ben);
    EXPECT_EQ(room(ann), firstRoom);
    // Being in the same room is not enough: Ann must have come with the leader and not have joined
    // a running match.
    EXPECT_THAT(*ReadFile(ann.client.log), Not(HasSubstr("joining it late")));
    ben.StandBefore(ann);
    ben.ShootDown(ann);
    ben.ClickObject("Open Chat");
    // Submitted by key, unlike in Say, which clicks the button to send.
    ben.client.Call("ui.type", {{"path", "Chat/Input/Message"}, {"value", "sorry"}, {"submit", 1}});
    ann.WaitForText("sorry", "Chat/Lines");
    EXPECT_THAT(ben.Texts("Chat/Input"), IsEmpty()) << "a message sent by key closes it in a match";

    // Into the next match by the timer, and from that to the lobby by the leader's button.
    ben.WaitForText("+160", "Final Screen");
    ann.WaitForText("Leave the group", "Results.ToLobby");
    ben.WaitForText("Next match in: 5");  // a leader who takes half a minute is not waited for
    // With the leader frozen, no decision of his can arrive, so the member is sure to show the
    // wait for him.
    ben.client.Signal(SIGSTOP);           // or the leader decides in the moment in which the member begins to wait
    ann.WaitForText("leader", "Party Wait");
    ben.client.Signal(SIGCONT);
    // Between two rooms the id may be no string. That would differ from the first room too and end
    // the wait too early.
    ann.WaitUntil("the next match", [&] { return room(ann).is_string() && room(ann) != firstRoom; });
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    EXPECT_EQ(room(ann), room(ben));
    ben.ClickObject("Results.ToLobby");
    for (Player* player : {&ann, &ben}) player->WaitForLobby();
    ann.WaitForText(ben.name, "Party Bar");

    ann.ClickObject("Social.Leaderboard");
    ann.WaitForText(ben.name, "Leaderboard/Panel");
    EXPECT_GT(ben.Read("/player/rating"), 0);
    // The first line has exactly three texts, in any order: the place, the name and the rating,
    // which must equal the one that Ben's own client shows.
    EXPECT_THAT(ann.Texts("Line[0]"), testing::UnorderedElementsAre("1", ben.name, ToText(ben.Read("/player/rating"))));
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(SocialSystemTest, AGuestFollowsIntoTheMatchThatTheHostHasStartedAlone) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    const auto room = [](Player& player) { return player.Read("/net/gameServer/room/roomId"); };
    OpenFriends(ann, "Social.Lobby");
    ann.ClickObject("Invite Slot/Social.Invite");
    CloseFriends(ann);
    ann.Play("Deathmatch");
    // Ann is already on her way into a match when Ben accepts, so the invitation has to take him
    // there and not just into her party.
    ben.ClickObject("Social.Accept");
    for (Player* player : {&ann, &ben}) player->ConfirmLoadout();
    const Json firstRoom = room(ann);
    EXPECT_EQ(room(ben), firstRoom);

    ann.WaitForText("Play again", "Final Screen");
    ann.ClickObject("Results.PlayAgain");
    // Ann alone has asked for another match. Ben clicks nothing and must still arrive in the same
    // new room.
    for (Player* player : {&ann, &ben}) {
        player->WaitUntil("the next match", [&] { return room(*player).is_string() && room(*player) != firstRoom; });
        player->ConfirmLoadout();
    }
    EXPECT_EQ(room(ann), room(ben));

    ben.ClickObject("Main Screen/Menu");
    ben.ClickObject("Hud.Leave");
    ben.WaitForText("leave your group", "Exit Question");
    // Closing the question keeps Ben in the match, so that it can be asked again once the party is
    // gone.
    ben.ClickObject("Exit Question/Panel/Close");
    ann.LeaveMatch();
    // The question depends on the party. Opened before word of its end has arrived, it could still
    // speak of the group.
    ben.WaitFor("/net/party", nullptr);
    ben.ClickObject("Main Screen/Menu");
    ben.ClickObject("Hud.Leave");
    ben.WaitForText("you lose rating.", "Exit Question");
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

TEST_F(SocialSystemTest, ANameIsRefusedSuggestedChangedAndSeen) {
    Player &ann = Enter("ann"), &ben = Enter("ben");
    // Ben keeps the list of the lobby open, so that the new name can be seen to reach another
    // client.
    OpenFriends(ben, "Social.Lobby");
    ann.ClickObject("Change Name");
    // "ab" is one short of three characters. Ann's own name gets an answer different from that for
    // a name which somebody else has.
    const std::pair<std::string, std::string> cases[] = {
        {"ab", "At least 3 characters, 1 more"}, {"a b", "Not allowed: space"}, {"ab!", "«!»"},
        {ann.name, "your name already"},         {ben.name, "is taken"},
    };
    for (const auto& [name, status] : cases) {
        Type(ann, "New Name", name);
        ann.WaitForText(status, "Input/Status");
        // Tried only after the status has appeared, when the name has been judged. Call throws
        // because the bridge refuses the click.
        EXPECT_THROW(ann.client.Call("ui.click", {{"path", "ChangeName.Save"}}), std::runtime_error) << name;
    }
    ann.ClickObject("Suggestion[0]");
    ann.ClickObject("ChangeName.Save");
    ann.WaitForText("last change");
    // The suggestion isn't known beforehand, so the name is taken from the question that confirms
    // it and compared with every later place.
    const std::string name = ann.Texts("Confirmation/Name").at(0);
    ann.ClickObject("Confirm Name");
    ann.ClickObject("Done/Menu.Ok");

    EXPECT_THAT(ann.Texts("Main Screen/Player"), ElementsAre(name));
    EXPECT_THAT(ann.Texts("Party Bar/Members/Alone"), ElementsAre(name));
    ben.WaitForText(name, "Social.Lobby/Rows");
    EXPECT_THROW(ann.client.Call("ui.click", {{"path", "Change Name"}}), std::runtime_error) << "no change is left";
    EXPECT_THAT(ErrorLines(), IsEmpty());
}

}  // namespace engine::test
