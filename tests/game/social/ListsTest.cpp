/*
 * Checks the order and content of the social lists: friends and requests, party members and
 * leaderboard lines. The friend tests change a map of cards, hand the whole map to
 * FriendListManager::Show and read the rows back from the scene, so they cover sorting and display
 * together. The party test does the same through PartyMenuUI, while the leaderboard test calls the
 * composing functions directly and needs no scene.
 */
#include "content/social/FriendsWindow.h"
#include "game/social/Leaderboard.h"
#include "game/social/friends/FriendLists.h"
#include "game/social/party/PartyLists.h"
#include "tests/game/support/HudTest.h"

#include <gmock/gmock.h>

namespace engine::test {
namespace {

using namespace Project::Contracts;
using testing::ElementsAre;

class SocialListsTest : public HudTest {
protected:
    SocialListsTest() {
        Load([&](SceneObject&) { lists = Content::AddFriendsWindow(); });
        lists->_friendsWindow->Open();
        frames.Run(2);
    }

    // Replaces one card and shows the whole map again, as the list compares the new state with the
    // one before. Earlier players stay in the map, also those whose relation has become None.
    void Put(int64_t id, FriendRelation relation, PresenceStatus status, bool online = true) {
        cards[id] = {id, relation, std::to_string(id), 0, FriendPresence{status, {}, false}, FriendCompat::Ok, {}};
        lists->Show(cards, online);
        frames.Run(1);
    }

    /// The players' names, which are their ids, from the top.
    static std::string Order(const SceneObject& container) {
        std::string order;
        for (const auto& row : container.GetAllInChildren<PlayerElementUI>(true)) {
            // Only the first character of the name is kept, once markup is parsed away, so ids in
            // a test that uses this must have a single digit.
            order += char(RichText::Parse(row->_playerNameText->Text(), true).characters.at(0).code);
        }
        return order;
    }

    Ref<FriendListManager> lists;
    std::map<int64_t, FriendCard> cards;
};

TEST_F(SocialListsTest, WhoComesOnlineRisesAndNewRequestsStandOnTop) {
    using FriendRelation::Friend, FriendRelation::Incoming, FriendRelation::None;
    using enum PresenceStatus;
    // The steps build on each other. Player 3 comes online and goes above 1, giving "312"; 1
    // entering a match moves nobody; 2 coming online takes the top, "231", and falls back to the
    // end when offline again. Request 4 stands above the older 5, and once accepted it moves to
    // the top of the friends.
    const struct {
        int64_t id;
        FriendRelation relation;
        PresenceStatus status;
        const char *friends, *incoming;
    } steps[] = {
        {1, Friend, Lobby, "1", ""},      {2, Friend, Offline, "12", ""},    {3, Friend, Online, "312", ""},
        {1, Friend, InMatch, "312", ""},  {2, Friend, Lobby, "231", ""},     {2, Friend, Offline, "312", ""},
        {5, Incoming, Lobby, "312", "5"}, {4, Incoming, Lobby, "312", "45"}, {4, Friend, Lobby, "4312", "5"},
        {5, None, Lobby, "4312", ""},
    };
    for (const auto& step : steps) {
        Put(step.id, step.relation, step.status);
        EXPECT_EQ(Order(*lists->_friendElements.container), step.friends);
        EXPECT_EQ(Order(*lists->_incomingElements.container), step.incoming);
        // The mark for new requests is lit exactly while the incoming list has a row; the first
        // character of an empty string is 0.
        EXPECT_EQ(lists->_hasIncomingRequestIndicators.front()->IsActive(), *step.incoming != 0);
    }

    EXPECT_TRUE(Widget("Write") && Widget("Remove Friend"));
    // The relation stays Friend here and only the connection is gone, so it is the missing node
    // that takes the buttons away.
    Put(1, Friend, Lobby, false);
    EXPECT_FALSE(Widget("Write") || Widget("Remove Friend")) << "without the node";
}

TEST_F(SocialListsTest, ADoubleTapReachesOnlyOneRow) {
    Put(1, FriendRelation::Friend, PresenceStatus::Lobby);
    Put(2, FriendRelation::Friend, PresenceStatus::Lobby);
    // Player 2 came last and stands on top, so this is the place of that row's button.
    const Vector2 place = Finger::CenterOf(*Widget("Remove Friend"));
    Finger(frames).Tap(place);
    // With player 2 gone, player 1's row slides up under the finger. The counter is attached only
    // now, so it sits on player 1's button.
    Put(2, FriendRelation::None, PresenceStatus::Lobby);
    int taps = 0;
    Widget("Remove Friend")->Get<PushButton>()->clicked.SubscribeForever([&] { ++taps; });
    Finger(frames).Tap(place);
    EXPECT_EQ(taps, 0) << "the row has moved there";
    // After this pause a tap counts as a new one and the same spot works again.
    Wait(0.4);
    Finger(frames).Tap(place);
    EXPECT_EQ(taps, 1);
}

TEST_F(SocialListsTest, AFullListDrawsOnlyTheRowsNearItsView) {
    // Adds up the vertices of everything the canvas draws, so rows that are laid out but not drawn
    // cost nothing here.
    const auto verticesWith = [&](int64_t friends) {
        for (int64_t id = 1; id <= friends; ++id) cards[id] = {id, FriendRelation::Friend, "Ann", 0, {}, {}, {}};
        lists->Show(cards, true);
        frames.Run(1);
        size_t vertices = 0;
        for (const DrawList* list : Canvas::Draw()) vertices += list->vertices.size();
        return vertices;
    };
    const size_t few = verticesWith(3), some = verticesWith(20);
    EXPECT_LT(few, some);
    // Twenty rows already fill the view. Ten times as many friends may add at most a tenth to the
    // drawing, where drawing every row would multiply it.
    EXPECT_LT(verticesWith(200), some * 11 / 10);
}

TEST_F(SocialListsTest, TheLeaderStandsFirstAndAloneMayKick) {
    const auto panel = Scenes::FindFirst<PartyMenuUI>();
    PartyState party;
    party.leaderId = 2;
    // Ann is listed first although Ben leads, so the order of the rows can't simply be that of the
    // members.
    party.members = {{1, "Ann", {}, PartyMemberState::Failed, {}, {}}, {2, "Ben", {}, {}, {}, {}}};
    const auto rowsFor = [&](int64_t selfId) {
        panel->Show(party, selfId, true);
        std::vector<std::string> rows;
        for (const auto& row : panel->Object().GetAllInChildren<YouPartyElementUI>()) {
            // A row reads as the name, a "?" if the player isn't ready, and the button's text or
            // "-" if it can't be used. Ann's Failed state gives "Ann?", and Ben sees "Kick" beside
            // her while she gets "-" beside him.
            rows.push_back(fmt::format("{}{} {}", row->_nameText->Text(),
                                       row->_readyIndicatorTrueGO->IsActive() ? "" : "?",
                                       row->_exitButton->CanBeUsed() ? row->_exitText->Text() : "-"));
        }
        return rows;
    };
    EXPECT_THAT(rowsFor(2), ElementsAre("Ben Leave", "Ann? Kick"));
    EXPECT_THAT(rowsFor(1), ElementsAre("Ben -", "Ann? Leave"));
}

// The board has eight lines. A player ranked below them takes the last one, so rank 15 gives 1 to
// 7 and then 15, while rank 8 fits without a change. A shorter board isn't filled up.
TEST(Leaderboard, AlwaysHoldsThePlayersOwnLine) {
    using Quorvane::Leaderboard::LeaderboardManager;
    const struct {
        int entries;
        std::optional<int> me;
        const char* ranks;
    } cases[] = {{20, 15, "1 2 3 4 5 6 7 15"},
                 {20, 3, "1 2 3 4 5 6 7 8"},
                 {20, 8, "1 2 3 4 5 6 7 8"},
                 {20, {}, "1 2 3 4 5 6 7 8"},
                 {3, {}, "1 2 3"}};
    for (const auto& one : cases) {
        LeaderboardResponse response;
        for (int rank = 1; rank <= one.entries; ++rank) response.top.push_back({rank, rank, "", 0});
        // Ranks start at 1 and the list at 0. A case's own rank must therefore not exceed its
        // number of entries.
        if (one.me) response.me = response.top[*one.me - 1];
        std::string ranks;
        for (const auto& line : LeaderboardManager::Compose(response))
            ranks += (ranks.empty() ? "" : " ") + line.number;
        EXPECT_EQ(ranks, one.ranks);
    }
    // Ratings are cut, not rounded, so 1234.9 shows as 1234, and -0.5 becomes "0" without a minus
    // sign.
    EXPECT_EQ(LeaderboardManager::Line({1, 1, "", 1234.9}).rating, "1234");
    EXPECT_EQ(LeaderboardManager::Line({1, 1, "", -0.5}).rating, "0");
}

}  // namespace
}  // namespace engine::test
