/*
 * Checks which connection problem the player sees, when it appears and what the buttons do. The
 * node connection, API failures, the session, the save storage and the loading screen report to
 * one status object, which offers a single window at a time; the badge watches the connection by
 * itself and shows earlier. The tests move time to just before and just after a limit, so changed
 * delays in the policy will break them.
 */
#include "game/app/connection/ConnectionBadgePresenter.h"
#include "tests/game/app/flow/AppFlowFixture.h"

namespace Project::App {
namespace {

using Net::Realtime::ConnectivityDiagnosis;
using Net::Realtime::ConnectivityState;

struct ConnectionStatusTest : AppFlowFixture {
    // The callbacks count their calls, so a test can tell a retry of the connection from a retry
    // of saving.
    ConnectionStatusTest() {
        status->AttachNode(connection);
        status->Configure(
            [this] {
                ++retries;
                connection->RetryNow();
            },
            [this] { ++savingRetries; });
    }
    void Tick() override {
        // The flow ticks first, so the badge judges the connection as it is after this step.
        AppFlowFixture::Tick();
        badge.Tick();
    }
    std::string Window() const { return status->Window() ? status->Window()->ToString() : "none"; }

    ConnectionBadgePresenter badge{connection, ConnectionPolicy::Default(), clock, [this] { connection->RetryNow(); }};
    int retries = 0, savingRetries = 0;
};

// The badge comes between 2.8 and 3.2 s after the drop, the window between 19.8 and 20.4 s.
TEST_F(ConnectionStatusTest, TellsOfALostNodeMoreAndMoreClearlyUntilItIsBack) {
    GoToLobby();
    Forget();
    node->isReachable = false;
    connection->SimulateNetworkDrop();
    Run(2.8);
    EXPECT_FALSE(badge.Visible());
    Run(0.4);
    EXPECT_TRUE(badge.Visible());
    Run(16.6);
    EXPECT_EQ(Window(), "none");
    Run(0.6);
    EXPECT_EQ(Window(), "ServerUnavailable");

    const size_t attempts = node->urls.size();
    node->isReachable = true;
    EXPECT_TRUE(status->Retry());
    // A second press right after the first is refused, so the node sees at most one more attempt.
    EXPECT_FALSE(status->Retry());
    Run(0.5);
    EXPECT_EQ(retries, 1);
    EXPECT_LE(node->urls.size(), attempts + 1);
    Run(10);
    EXPECT_EQ(Window(), "none");
    EXPECT_FALSE(badge.Visible());
    ASSERT_EQ(analytics->notes.size(), 2u);
    EXPECT_THAT(analytics->notes[1], testing::EndsWith("by retry_button"));
}

TEST_F(ConnectionStatusTest, TakesTheLinkBackFromAnotherCopyOfTheGame) {
    GoToLobby();
    node->Close("connection_replaced", 4006);
    Run(4);
    EXPECT_EQ(Window(), "OpenedElsewhere");
    EXPECT_EQ(badge.Reason(), ConnectionBadgeReason::OtherCopy);
    status->PlayHere();
    Run(1);
    EXPECT_EQ(Window(), "none");
    EXPECT_TRUE(connection->IsOnline());
}

// A session problem covers an API failure, and that covers stopped saving.
TEST_F(ConnectionStatusTest, ShowsTheMostImportantProblemOnly) {
    status->ShowSavingStopped("payload_too_large", "");
    EXPECT_EQ(Window(), "SavingStopped (payload_too_large)");
    status->SetStage(AppStage::Match, false);
    EXPECT_EQ(Window(), "none") << "not during a match";
    status->SetStage(AppStage::AfterMatch, false);
    EXPECT_EQ(Window(), "SavingStopped (payload_too_large)");

    // Without a diagnosis the failure waits about 8 s before it takes the window: not yet at 7.9,
    // but at 8.1. With a diagnosis it shows at once.
    status->ReportApiFailure({}, "timeout", "");
    Run(7.9);
    EXPECT_EQ(Window(), "SavingStopped (payload_too_large)");
    Run(0.2);
    EXPECT_EQ(Window(), "ServerUnavailable (timeout)");
    status->ReportApiFailure(ConnectivityDiagnosis{.state = ConnectivityState::NoInternet}, "", "");
    EXPECT_EQ(Window(), "NoInternet");
    status->ShowSession(Net::Api::SessionEndReason::UpdateRequired);
    EXPECT_EQ(Window(), "SessionReplaced (update_required)");
    status->ClearSession();
    status->ClearApi();
    EXPECT_EQ(Window(), "none");
}

// Waiting errors share one window, which shows the latest code not cancelled. PlayHere and Close
// do not answer it; one Retry completes both waiting tasks and leaves the connection alone.
TEST_F(ConnectionStatusTest, LetsThePlayerAnswer) {
    engine::CancellationSource impatient;
    auto first = status->ShowErrorAsync({.code = ""});
    auto second = status->ShowErrorAsync({.code = "timeout"});
    auto third = status->ShowErrorAsync({.code = "timeout"}, impatient.Token());
    impatient.Cancel();
    EXPECT_TRUE(third.IsCancelled());
    status->PlayHere();
    status->Close();
    EXPECT_EQ(Window(), "SomethingWrong (timeout)");
    status->Retry();
    EXPECT_TRUE(first.Succeeded());
    EXPECT_TRUE(second.Succeeded());
    EXPECT_EQ(retries, 0);

    // Keeps the next Retry well apart from the last one, as a press that follows too closely is
    // refused.
    Run(3.1);
    status->ShowSavingStopped("schema_too_old", "");
    status->Retry();
    EXPECT_EQ(savingRetries, 1);
    status->Close();
    status->ShowSavingStopped("schema_too_old", "");
    EXPECT_EQ(Window(), "none") << "the player knows";
}

TEST_F(ConnectionStatusTest, ALoadThatStandsStillIsReportedOnce) {
    loading->Show(SplashStage::Connection, LoadStage::Auth);
    Run(39);
    // Progress starts the wait anew: 78 s have passed at the first check, but only 39 since the
    // last progress. At 99 s the stall shows, and it is noted once however long it lasts.
    loading->Progress();
    Run(39);
    EXPECT_EQ(Window(), "none");
    Run(60);
    EXPECT_EQ(Window(), "LoadingStalled");
    EXPECT_EQ(std::ranges::count_if(analytics->notes, [](auto& note) { return note.starts_with("stuck"); }), 1);
    loading->SetStep(LoadStage::Profile);
    EXPECT_EQ(Window(), "none");

    loading->Hide();
    loading->OnRoomSceneLoading();
    EXPECT_EQ(loading->Stage(), SplashStage::MapLoad);
    loading->OnRoomSceneLoaded();
    EXPECT_FALSE(loading->Visible());
}

}  // namespace
}  // namespace Project::App
