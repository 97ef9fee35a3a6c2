/*
 * Checks that PresenceService mirrors one lobby's members and the online count from the events and
 * snapshots of a fake node. Subscriptions write each signal to a list of strings, which here is
 * never emptied, so the later expectations repeat the whole history. The lobby's content comes
 * first; joins and departures only count after it and for the same room.
 */
#include "game/net/services/PresenceService.h"

#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct PresenceServiceTest : ServiceFixture {
    PresenceServiceTest() {
        subscriptions.push_back(presence.LobbyReplaced.Subscribe([this] { events.push_back("replaced"); }));
        subscriptions.push_back(
            presence.MemberUpdated.Subscribe([this](auto& member) { events.push_back(member.name); }));
        subscriptions.push_back(
            presence.MemberLeft.Subscribe([this](int64_t id) { events.push_back(fmt::format("{} left", id)); }));
        subscriptions.push_back(
            presence.OnlineChanged.Subscribe([this](int count) { events.push_back(fmt::format("{} online", count)); }));
    }
    void HearMember(std::string_view room, int64_t id, std::string_view name) {
        Hear("presence.lobbyMember", {{"roomId", room}, {"member", {{"playerId", id}, {"name", name}}}});
    }
    // Puts a space after each name, so an empty lobby gives an empty string.
    std::string Names() const {
        std::string names;
        for (auto& member : presence.LobbyMembers()) names += member.name + " ";
        return names;
    }

    PresenceService presence{connection};
    std::vector<std::string> events;
    std::vector<engine::Subscription> subscriptions;
};

TEST_F(PresenceServiceTest, MirrorsTheLobbyInTheOrderOfJoining) {
    GoOnline();
    // Until a lobby has been received there is nothing to change, so both events are ignored.
    HearMember("r", 1, "too early");
    Hear("presence.lobbyLeft", {{"playerId", 1}});
    EXPECT_THAT(events, IsEmpty());

    // The null entry is skipped. Player 1 is listed twice and keeps the first place with the later
    // name, which gives "Anna Bob ".
    Hear("presence.lobby", {{"roomId", "r"},
                            {"members",
                             {{{"playerId", 1}, {"name", "Ann"}},
                              nullptr,
                              {{"playerId", 2}, {"name", "Bob"}},
                              {{"playerId", 1}, {"name", "Anna"}}}}});
    EXPECT_EQ(Names(), "Anna Bob ");
    // The same member counts for room "r" and not for another room. A second departure of player 1
    // is silent, and coming back puts the player at the end.
    HearMember("other", 3, "Cid");
    HearMember("r", 3, "Cid");
    Hear("presence.lobbyLeft", {{"roomId", "r"}, {"playerId", 1}});
    Hear("presence.lobbyLeft", {{"roomId", "r"}, {"playerId", 1}});
    HearMember("r", 1, "Ann");
    EXPECT_EQ(Names(), "Bob Cid Ann ");
    EXPECT_EQ(presence.Find(3)->name, "Cid");
    EXPECT_THAT(events, ElementsAre("replaced", "Cid", "1 left", "Ann"));

    // Still being in room "r" keeps the members without a new signal. The count of 9 comes twice
    // but is told once.
    Reconnect({{"location", {{"kind", "lobby"}, {"roomId", "r"}}}, {"online", {{"count", 9}}}});
    Hear("presence.online", {{"count", 9}});
    EXPECT_EQ(Names(), "Bob Cid Ann ");
    // The same room id does not keep the lobby when the kind is a match. The two reconnects
    // together raise a single "replaced", since an empty lobby need not be emptied again.
    Reconnect({{"location", {{"kind", "match"}, {"roomId", "r"}}}});
    Reconnect();
    EXPECT_EQ(Names(), "");
    EXPECT_THAT(events, ElementsAre("replaced", "Cid", "1 left", "Ann", "9 online", "replaced"));
}

}  // namespace
}  // namespace Project::Net::Services
