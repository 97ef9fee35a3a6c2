/*
 * Checks how versions are compared, how the gate judges the configured versions, how the Android
 * updater gets the player to the store, and when the launcher offers an update. The store and the
 * browser are replaced by settable answers and a recorded address, so the updater's choice shows
 * in the flows it reports and the address it opens. Updater and launcher tests share one fixture,
 * and their steps build on each other: a changed answer holds for the calls after it.
 */
#include "game/config/AppUpdateGate.h"

#include "engine/device/Browser.h"
#include "engine/device/DeviceProfile.h"
#include "engine/sdk/AppUpdateManager.h"
#include "engine/storage/Preferences.h"
#include "game/config/AppVersion.h"
#include "game/config/JObjects.h"
#include "game/startup/update/AndroidAppUpdater.h"
#include "game/startup/update/UpdateNoticeLauncher.h"
#include "game/ui/MainScreen.h"
#include "game/ui/UiController.h"
#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

namespace {

using namespace engine;
using enum AppUpdateRequirement;
using Flows = std::vector<AppUpdateLaunchFlow>;

TEST(AppVersion, ComparesNumberByNumber) {
    for (auto [candidate, isNewer] : {std::pair{"1.2.1", true},
                                      {" 1.10 ", true},
                                      {"1.2.0.0", false},
                                      {"1.1.9", false},
                                      {"", false},
                                      {"1..3", false},
                                      {"1.2.3.4.5", false},
                                      {"1.3-beta", false},
                                      {"2.-1", false}}) {
        EXPECT_EQ(AppVersion::IsNewer(candidate, "1.2"), isNewer) << candidate;
    }
}

TEST(AppUpdateGate, JudgesByTheVersionsOfTheConfiguration) {
    struct Case {
        const char* min;
        const char* target;
        AppUpdateRequirement requirement;
        const char* wanted;
    };
    DeviceProfile::Current().appVersion = "1.2";
    // A version above the app's 1.2 counts: as the minimum, 1.3 makes the update required and is
    // itself the wanted version, not the target 1.4. The unreadable minimum 1.2-rc is passed over,
    // so the target 2.0 makes it optional.
    for (auto& [min, target, requirement, wanted] :
         {Case{"1.2.0", "", None, ""}, Case{"1.3 ", "1.4", Required, "1.3"}, Case{"1.2-rc", "2.0", Optional, "2.0"}}) {
        AppUpdateGate::Evaluate(JObjectLaunchConfig{false, min, target, " https://store "});
        EXPECT_EQ(AppUpdateGate::Requirement(), requirement) << min;
        EXPECT_EQ(AppUpdateGate::TargetVersion(), wanted) << min;
        EXPECT_EQ(AppUpdateGate::StoreUrl(), "https://store");
    }
    // Clears the optional update of the last case, so the block below can come only from the
    // server.
    AppUpdateGate::Evaluate({});
    AppUpdateGate::RequireFromServer("");
    EXPECT_TRUE(AppUpdateGate::BlocksStartup());
    EXPECT_EQ(AppUpdateGate::Source(), "server");
}

struct Updating : testing::Test {
    Updating() {
        DeviceProfile::Current().packageId = "app.id";
        Browser::UseOpener([this](const std::string& address) { opened = address; });
    }

    Flows Launch(const std::string& storeUrl = "") {
        Flows flows;
        // The callback writes to a local list, so the launch must be done before the list is
        // returned.
        auto launch = AndroidAppUpdater::Launch(storeUrl, [&](AppUpdateLaunchFlow flow) { flows.push_back(flow); });
        EXPECT_TRUE(frames.RunUntil([&] { return launch.IsDone(); }));
        return flows;
    }

    test::Frames frames;
    AppUpdateAnswers& store = AppUpdateManager::Answers();
    std::string opened;
};

TEST_F(Updating, GoesThroughTheStoresPageWhenTheStoreCannotDoIt) {
    using enum AppUpdateLaunchFlow;
    const std::string page = "https://play.google.com/store/apps/details?id=app.id";
    EXPECT_EQ(Launch(), Flows{Store});
    EXPECT_EQ(opened, page);
    EXPECT_EQ(Launch(" https://shop/ "), Flows{Store});
    EXPECT_EQ(opened, "https://shop/");
    EXPECT_EQ(Launch("file:///bin/sh"), Flows{Store});
    EXPECT_EQ(opened, page) << "an address from outside starts nothing but a browser";

    store.info.availability = UpdateAvailability::UpdateAvailable;
    EXPECT_EQ(Launch(), Flows{InApp});
    // The in-app update is reported first and fails afterwards, so the flows hold both it and the
    // store page that follows.
    store.updateErrorCode = "ErrorDownload";
    EXPECT_EQ(Launch(), (Flows{InApp, Store}));
    Browser::UseOpener([](const std::string&) { throw std::runtime_error("no browser"); });
    EXPECT_EQ(Launch(), (Flows{InApp, Failed}));
}

TEST_F(Updating, AsksTheStoreUntilItHasAnswered) {
    const auto ask = [&] {
        auto answer = AndroidAppUpdater::GetAvailability();
        EXPECT_TRUE(frames.RunUntil([&] { return answer.IsDone(); }));
        return answer.Result();
    };
    // Unknown is not kept, so the next call asks again; Available is kept, even when the store
    // later says otherwise.
    store.creationError = "no services";
    EXPECT_EQ(ask(), PlayUpdateAvailability::Unknown);
    store.creationError = "";
    store.info.availability = UpdateAvailability::UpdateAvailable;
    EXPECT_EQ(ask(), PlayUpdateAvailability::Available);
    store.info.availability = UpdateAvailability::UpdateNotAvailable;
    EXPECT_EQ(ask(), PlayUpdateAvailability::Available);
}

class Notice : public UI::Window {
    ControlState State() const override { return ControlState::Free; }
};

TEST_F(Updating, IsOfferedOnceADayWhenThePlayerIdles) {
    const test::TemporaryData data;
    DeviceProfile::Current().appVersion = "1.2";
    AppUpdateGate::Evaluate(JObjectLaunchConfig{.AndroidTargetVersion = "1.3"});
    store.info.availability = UpdateAvailability::UpdateAvailable;
    auto& window = SceneObject::CreateInactive("Notice").Add<Notice>();
    const auto launch = [&] {
        SceneObject::Create("Launcher").Add<UpdateNoticeLauncher>([&](UpdateNoticeLauncher& launcher) {
            launcher._window = window;
        });
    };

    launch();
    // 40 frames of 1 s each: the launcher gives up, and the day must not be marked as used.
    frames.Run(40, 1);
    EXPECT_FALSE(Preferences::Has(UpdateNoticeLauncher::LastShownDayKey)) << "there was no main screen in time";

    auto& screen = SceneObject::Create("Screen").Add<UI::MainScreen>();
    SceneObject::Create("Windows").Add<UiController>([&](UiController& ui) { ui._mainScreen = screen; });
    launch();
    EXPECT_TRUE(frames.RunUntil([&] { return window.IsActive(); }, 3));
    EXPECT_EQ(Preferences::GetText(UpdateNoticeLauncher::LastShownDayKey), "2026-01-01");

    window.Close();
    // Two frames of a day each move the date past the stored one, so the stored day cannot be what
    // holds the window back.
    frames.Run(2, 24 * 3600);
    launch();
    EXPECT_FALSE(frames.RunUntil([&] { return window.IsActive(); }, 3)) << "not again in this run";
}

}  // namespace
