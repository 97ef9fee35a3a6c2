/*
 * Checks the short texts that pass by the player: how notices queue up until they can be shown,
 * and how party and friends events become sentences or analytics. Events are raised directly on
 * the services, SocialPresenter turns them into notices, and Toasts flushes the queue into the
 * label and collects what appears there.
 */
#include "content/ui/Toast.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/app/connection/SocialPresenter.h"
#include "game/localisation/LocalizationManager.h"
#include "game/ui/Notification.h"
#include "tests/game/net/services/ServiceFixture.h"
#include "tests/game/support/AnalyticsObserver.h"
#include "tests/game/support/Stage.h"
#include "tests/support/ShownText.h"

namespace Project::App {
namespace {

using namespace Net::Services;
using testing::ElementsAre;
using testing::IsEmpty;

struct NoticesTest : ServiceFixture {
    /// The toasts that pass by until none is left, as the player reads them.
    std::vector<std::string> Toasts() {
        engine::Label& label = *engine::Scenes::FindFirst<Notification>()->_text;
        std::vector<std::string> toasts;
        // Thirty frames of 0.1 s give the queue 3 s to run empty. The label is cleared after
        // reading, so a toast that stays up for several frames is not collected twice.
        for (int frame = 0; frame < 30; ++frame) {
            NoticeQueue::Flush();
            if (!label.Text().empty()) toasts.push_back(engine::test::ShownText(label));
            label.SetText("");
            stage.frames.Run(1, 0.1);
        }
        return toasts;
    }

    engine::test::Stage stage;
};

// Seven notices are sent and four survive, so 1 to 3 are dropped. Neither the missing toast nor
// the load screen loses the rest: the flushes in between leave them in the queue.
TEST_F(NoticesTest, TheNewestFourWaitForAToastAndForTheLoadScreenToGo) {
    for (int minutes = 1; minutes <= 6; ++minutes) NoticeQueue::Send([=] { return std::to_string(minutes); });
    LoadingScreenPresenter& loading = *ClientApp::InstallAppLayer()->loading;
    loading.Show(SplashStage::Connection, LoadStage::Node);
    stage.Load(Content::AddToast);
    NoticeQueue::Send(AppNotice::RestartSoon, 7);
    EXPECT_THAT(Toasts(), IsEmpty());

    // The language changes after the notice was sent, and the text still comes out in German: a
    // notice is put into words when it is shown.
    LocalizationManager::SetLanguage(Language::German);
    loading.Hide();
    EXPECT_THAT(Toasts(), ElementsAre("4", "5", "6", "Der Server startet in 7 Min. neu"));
}

struct SocialPresenterTest : NoticesTest {
    // The toast has to be on the stage before anything is shown, and the hello makes the player
    // number 1, which the party test below relies on.
    SocialPresenterTest() {
        stage.Load(Content::AddToast);
        node->answers["session.hello"] = {Reply({{"you", {{"playerId", 1}}}})};
        GoOnline();
    }

    const std::shared_ptr<PartyService> party = std::make_shared<PartyService>(requests);
    const std::shared_ptr<FriendsService> friends = std::make_shared<FriendsService>(requests);
    SocialPresenter presenter{party, friends};
};

TEST_F(SocialPresenterTest, PutsRefusalsIntoWords) {
    const char* other = "That can't be done right now, or it is done already.";
    // Three refusals give two toasts: the last two codes share the general sentence, and a repeat
    // in a row is shown once.
    for (const char* code : {"target_offline", "party_full", "no_such_code"}) party->InviteRefused.Raise(2, code);
    EXPECT_THAT(Toasts(), ElementsAre("This player is offline", other));

    // The same code party_full has its own sentence here, because it is now the player who wanted
    // to join.
    for (const char* code : {"party_full", "conflict"}) party->AcceptRefused.Raise("i", code);
    EXPECT_THAT(Toasts(), ElementsAre("The group is full", "Could not join the group"));

    using enum Net::Realtime::RealtimeFailure;
    // The code counts only when the server refused. With no response the general sentence is used,
    // even though a code is given.
    for (const auto failure : {Refused, NoResponse})
        friends->ActionFailed.Raise({.failure = failure, .code = "friends_limit"});
    EXPECT_THAT(Toasts(), ElementsAre("The friends list is full", other));
}

// The name keeps its tag and its placeholder as plain characters and loses just the line break. A
// missing name becomes "?". Left gives no toast, and Disbanded and PartyLost together give one.
TEST_F(SocialPresenterTest, ShowsPartyNoticesWithNamesAsPlainText) {
    using enum PartyNoticeKind;
    const PartyNotice notices[] = {
        {InviteDeclined, 2, "<size=400>\n{T0}"}, {Left}, {MemberFailed, 2}, {Disbanded}, {PartyLost}};
    for (const PartyNotice& notice : notices) party->NoticeRaised.Raise(notice);
    EXPECT_THAT(Toasts(), ElementsAre("<size=400>{T0} declined the invitation", "? could not enter the match",
                                      "You are no longer in the group"));
}

TEST_F(SocialPresenterTest, ReportsRequestsAndJoiningAnotherPlayersParty) {
    engine::test::AnalyticsObserver seen;
    for (const auto action : {FriendAction::Accept, FriendAction::Request}) {
        friends->ActionCompleted.Raise({.action = action, .code = ""});
    }
    EXPECT_THAT(seen.TakeNames(), ElementsAre("lobby_friend_request"));

    // Joins a party and leaves it again with an empty update, so the next call starts without one.
    // A party led by player 1 is the player's own and is not reported as joined.
    const auto join = [&](int64_t leader) {
        Hear("party.updated", {{"party", {{"partyId", "p"}, {"rev", 1}, {"leaderId", leader}}}});
        Hear("party.updated", Json::object());
        return seen.TakeNames();
    };
    EXPECT_THAT(join(1), IsEmpty());
    EXPECT_THAT(join(2), ElementsAre("lobby_party_joined"));
}

}  // namespace
}  // namespace Project::App
