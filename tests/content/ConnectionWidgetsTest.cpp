/*
 * Brings the connection window and badge into one state after another and checks that their
 * widgets fit in six languages on three screens. The window is driven through the presenter of the
 * app layer, while the badge is switched on and filled by hand. The fixture registers the content
 * and starts the SDK layer before a test spawns its view, and frames must run before a change can
 * be checked.
 */
#include "content/ui/ConnectionWidgets.h"

#include "content/Content.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/ConnectionBadgeView.h"
#include "game/app/connection/ConnectionProblemView.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "tests/game/support/SdkLayer.h"
#include "tests/support/TemporaryData.h"
#include "tests/support/WidgetProblems.h"

using namespace engine;
using namespace Project::App;
using Project::Net::Api::SessionEndReason;
using Project::Net::Realtime::ConnectivityDiagnosis;
using Project::Net::Realtime::ConnectivityState;

namespace {

constexpr Language Languages[] = {Language::Russian, Language::English, Language::German,
                                  Language::Spanish, Language::Turkish, Language::Japanese};
constexpr Vector2 Screens[] = {{2400, 1080}, {1280, 720}, {1024, 768}};

// Stands outside the fixture, which would start a working SDK layer. Here the SDK gets
// BuildType::None, and the window must still open and have a title.
TEST(ProblemWindow, IsShownAlsoAfterTheSdkLayerFailedToStart) {
    test::TemporaryData data;
    test::Frames frames;
    Content::Register();
    SceneObject::Create("Sdk").Add<Tessaro::TessaroInit>([](auto& sdk) { sdk.BuildType = Tessaro::BuildType::None; });
    ClientApp::InstallAppLayer()->status->ShowStall([] {}, false);
    frames.Run(2);
    const auto view = Scenes::FindFirst<ConnectionProblemView>();
    EXPECT_TRUE(view->_root->IsActive());
    EXPECT_NE(view->_title->Text(), "");
}

struct ConnectionWidgetsTest : testing::Test {
    ConnectionWidgetsTest() {
        Content::Register();
        engine::test::StartSdkLayer(frames);
    }

    /// Checks the layout in every language and on every screen.
    void Check(const std::string& name, const SceneObject& root) {
        // Makes 18 layouts, six languages by three screens, and goes on after a failure. It leaves
        // the last language and the smallest screen set for whatever the test does next.
        for (Language language : Languages) {
            LocalizationManager::SetLanguage(language);
            for (const Vector2& size : Screens) {
                Screen::Set(size);
                // Widgets are measured only after these frames, as the new language and size have
                // to reach the layout first.
                frames.Run(2);
                EXPECT_THAT(test::WidgetProblems(root), testing::IsEmpty()) << name << EnumName(language) << size.x;
            }
        }
    }

    // Declared before the frames, so it is also destroyed after them. Both exist by the time the
    // constructor's body runs.
    test::TemporaryData data;
    test::Frames frames;
};

TEST_F(ConnectionWidgetsTest, TheProblemWindowHasRoomForEveryProblem) {
    const auto app = ClientApp::InstallAppLayer();
    ConnectionStatusPresenter& status = *app->status;
    frames.Run(1);
    const auto view = Scenes::FindFirst<ConnectionProblemView>();
    ASSERT_TRUE(view);
    EXPECT_FALSE(view->_root->IsActive());

    // The maintenance part is optional, so emplace has to create it before its end can be set.
    ConnectivityDiagnosis maintenance{.state = ConnectivityState::Maintenance};
    maintenance.maintenance.emplace().untilAt = 1'800'000'000'000;
    // Each entry raises one problem through the presenter, and its name only labels failures. The
    // two asynchronous ones are started and forgotten, since nobody here answers the window.
    const std::pair<const char*, std::function<void()>> problems[] = {
        {"stalled", [&] { status.ShowStall([] {}, true); }},
        {"saving", [&] { status.ShowSavingStopped("payload_too_large", ""); }},
        {"error", [&] { status.ShowErrorAsync({.code = "internal"}).Forget(); }},
        {"server",
         [&] {
             status.ReportApiFailure(ConnectivityDiagnosis{.state = ConnectivityState::ServerUnavailable}, "", "");
         }},
        {"maintenance", [&] { status.ReportApiFailure(maintenance, "", ""); }},
        {"internet",
         [&] { status.ReportApiFailure(ConnectivityDiagnosis{.state = ConnectivityState::NoInternet}, "", ""); }},
        {"elsewhere", [&] { status.WaitPlayHereAsync().Forget(); }},
        {"session", [&] { status.ShowSession(SessionEndReason::Invalid); }},
        {"replaced", [&] { status.ShowSession(SessionEndReason::Replaced); }},
    };
    // The status line is checked before any problem is raised, while only loading and a retried
    // entry have been reported.
    status.SetLoadingVisible(true);
    status.SetEntryRetrying(1, 2);
    status.Tick();
    Check("status line", view->Object());
    EXPECT_TRUE(view->_root->IsActive());
    for (const auto& [name, show] : problems) {
        // Drops the API failure reported by the entry before, so that "internet" isn't shown with
        // "maintenance" still in force.
        status.ClearApi();
        show();
        frames.Skip(30);  // some get their window only after a while
        // Called by hand after the skipped frames, so that the presenter takes in the time that
        // has passed. The frame after it lets the view follow.
        status.Tick();
        frames.Run(1);
        EXPECT_TRUE(view->_root->IsActive()) << name;
        Check(name, view->Object());
    }
}

TEST_F(ConnectionWidgetsTest, TheBadgeHasRoomForEveryReason) {
    ConnectionBadgeView::Spawn();
    const auto view = Scenes::FindFirst<ConnectionBadgeView>();
    ASSERT_TRUE(view);
    EXPECT_FALSE(view->_badge->IsActive());
    // No real problem stands behind the badge, so it and its details are switched on directly.
    view->_badge->SetActive(true);
    view->_details->SetActive(true);
    for (const char* reason :
         {"Badge.NoInternet", "Badge.ServerUnavailable", "Badge.Maintenance", "Problem.OpenedElsewhere.Title"}) {
        // The prefix completes the key, as in Connection.Badge.Maintenance. One reason borrows the
        // title of a problem window, so that text must fit the badge as well.
        LocalizedTextBinding::SetText(view->_reasonText, std::string("Connection.") + reason);
        LocalizedTextBinding::SetText(view->_statusText, "Connection.Badge.UntilRetryIn", "23:59", 30);
        LocalizedTextBinding::SetText(view->_retryLabel, "Connection.Problem.Retry");
        Check(std::string("badge ") + reason, view->Object());
    }
}

}  // namespace
