/*
 * Checks the friends service as a local mirror of the node's list. Its signals are turned into
 * short strings in one shared events list, so a test can compare both what was raised and in which
 * order. Lists and single cards come in through Hear, while player actions go out and apply the
 * relation from their reply without waiting for an event. TakeEvents empties the list, so each
 * comparison covers just the steps since the previous one.
 */
#include "game/net/services/FriendsService.h"

#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using Contracts::FriendCard;
using Contracts::FriendRelation;
using testing::ElementsAre;
using testing::IsEmpty;

Json Card(int64_t id, std::string_view relation, std::string_view name = "") {
    return {{"playerId", id}, {"relation", relation}, {"name", name}};
}

struct FriendsServiceTest : ServiceFixture {
    FriendsServiceTest() {
        auto text = [](const FriendCard* card) { return card ? engine::EnumName(card->relation) : "-"; };
        // Captures text by copy, because the handler outlives this constructor. A missing card
        // comes as a null pointer, on the before side when it is added and on the after side when
        // it is removed, so the id is taken from whichever is there.
        subscriptions.push_back(friends->CardChanged.Subscribe([=, this](auto* before, auto* after) {
            events.push_back(fmt::format("{} {}>{}", (before ? before : after)->playerId, text(before), text(after)));
        }));
        subscriptions.push_back(friends->IncomingReceived.Subscribe([this](auto&) { events.push_back("incoming"); }));
        subscriptions.push_back(friends->Changed.Subscribe([this] { events.push_back("changed"); }));
        subscriptions.push_back(
            friends->ActionCompleted.Subscribe([this](auto& result) { events.push_back(result.ToString()); }));
        subscriptions.push_back(
            friends->ActionFailed.Subscribe([this](auto& result) { events.push_back(result.ToString()); }));
        GoOnline();
        // Drops whatever going online has raised, so that tests start with an empty list.
        events.clear();
    }
    std::vector<std::string> TakeEvents() { return std::exchange(events, {}); }

    std::shared_ptr<FriendsService> friends = std::make_shared<FriendsService>(requests);
    std::vector<std::string> events;
    // Declared after events and therefore destroyed before it, as the handlers write to that list.
    std::vector<engine::Subscription> subscriptions;
};

TEST_F(FriendsServiceTest, MirrorsTheList) {
    EXPECT_FALSE(friends->IsLoaded());
    Hear("friends.list",
         {{"items", {Card(1, "friend", "Ann"), Card(2, "outgoing"), Card(3, "none"), nullptr}}, {"max", 50}});
    // The card with relation "none" and the null entry are skipped, and the whole list ends in one
    // "changed".
    EXPECT_THAT(TakeEvents(), ElementsAre("1 ->Friend", "2 ->Outgoing", "changed"));
    EXPECT_TRUE(friends->IsLoaded());
    EXPECT_EQ(friends->Max(), 50);
    EXPECT_EQ(friends->Of(FriendRelation::Friend).at(0).name, "Ann");

    Hear("friends.changed", {{"card", Card(2, "incoming")}});
    EXPECT_THAT(TakeEvents(), ElementsAre("2 Outgoing>Incoming", "incoming", "changed"));
    Hear("friends.changed", {{"card", Card(2, "incoming")}});
    // A repeated card is reported again, but "incoming" is raised only when the relation becomes
    // Incoming.
    EXPECT_THAT(TakeEvents(), ElementsAre("2 Incoming>Incoming", "changed"));
    Hear("friends.changed", {{"card", Card(9, "none")}});
    Hear("friends.changed", Json::object());
    EXPECT_THAT(TakeEvents(), IsEmpty());
    // An unknown relation counts as none, so the card is removed.
    Hear("friends.changed", {{"card", Card(2, "no_such_relation")}});
    EXPECT_THAT(TakeEvents(), ElementsAre("2 Incoming>-", "changed"));

    Hear("friends.list", {{"items", {Card(4, "incoming")}}});
    // A new list replaces the old one: card 1 is missing from it and goes first, then card 4 is
    // added. An incoming card from a list does not raise "incoming".
    EXPECT_THAT(TakeEvents(), ElementsAre("1 Friend>-", "4 ->Incoming", "changed"));
    // This list has no "max", so the value falls back to 200 instead of keeping 50.
    EXPECT_EQ(friends->Max(), 200);
    Reconnect();
    // The cards stay readable after a reconnect, though the list no longer counts as loaded.
    EXPECT_FALSE(friends->IsLoaded());
    EXPECT_EQ(friends->RelationOf(4), FriendRelation::Incoming);
}

TEST_F(FriendsServiceTest, ActionsShowAtOnce) {
    Hear("friends.list", {{"items", {Card(1, "incoming", "Ann")}}});
    TakeEvents();
    node->answers["friends.accept"] = {Reply({{"relation", "friend"}})};
    EXPECT_TRUE(Finish(friends->AcceptAsync(1)).IsOk());
    EXPECT_THAT(TakeEvents(), ElementsAre("1 Incoming>Friend", "changed", "Accept 1: Friend"));
    // The reply holds just a relation, so the name must survive from the old card.
    EXPECT_EQ(friends->Find(1)->name, "Ann");

    node->answers["friends.request"] = {Reply({{"relation", "outgoing"}})};
    Finish(friends->RequestAsync(2));
    EXPECT_THAT(TakeEvents(), ElementsAre("Request 2: Outgoing"));
    // With no card to update, the reply does not create one; it is up to the node to send it.
    EXPECT_EQ(friends->Find(2), nullptr);

    node->answers["friends.remove"] = {Reply({{"relation", "none"}})};
    Finish(friends->RemoveAsync(1));
    EXPECT_THAT(TakeEvents(), ElementsAre("1 Friend>-", "changed", "Remove 1: None"));

    node->answers["friends.decline"] = {Refusal("no_request")};
    Finish(friends->DeclineAsync(3));
    // A failed action raises "changed" too, although no card is different.
    EXPECT_THAT(TakeEvents(), ElementsAre("Decline 3: Refused no_request", "changed"));

    auto cancelled = friends->CancelAsync(1, lifetime.Token());
    lifetime.Cancel();
    EXPECT_EQ(cancelled.Result().failure, Realtime::RealtimeFailure::Cancelled);
    // Cancelling is not reported as a failed action; only "changed" follows.
    EXPECT_THAT(TakeEvents(), ElementsAre("changed"));
    // Thrown by the call itself, not stored in the task, which is discarded here.
    EXPECT_THROW((void)friends->FindByNameAsync("Ann"), std::logic_error);
}

}  // namespace
}  // namespace Project::Net::Services
