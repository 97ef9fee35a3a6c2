/*
 * Drives the covers that hide the game while it loads and reads back what their labels and objects
 * show. The fixture builds a persistent LoadScreen with its icon and labels and registers a text
 * table in which the English text equals the key, so a label tells which key was looked up. Stage
 * texts appear only once StartSdk has run, so tests that read texts start it first. Stages and
 * scene loads go in through static calls, and their effect is read from the one screen after the
 * frames have been run.
 */
#include "game/loading/LoadScreen.h"

#include "engine/assets/Assets.h"
#include "engine/scene/Scenes.h"
#include "game/base/inhouse/DontDestroy.h"
#include "game/loading/LoadScreenManager.h"
#include "game/loading/LoadingText.h"
#include "game/loading/Splashscreen.h"
#include "game/localisation/LocalizationManager.h"
#include "game/sdk/LocalisationManager.h"
#include "tests/game/support/SdkLayer.h"

namespace {

using namespace engine;
using enum LoadStage;

class Loading : public testing::Test {
protected:
    Loading() {
        Assets::Register<Tessaro::LocalisationDataSO>("Localisation/Texts", {}, [] {
            Tessaro::LocalisationDataSO table;
            for (const char* key : {"Loading", "Connection", "LoadScreen.Stage.Auth", "LoadScreen.Stage.Profile",
                                    "LoadScreen.Stage.Content", "LoadScreen.Stage.Prepare"}) {
                table.LocalisationList.push_back({.Key = key, .RussianText = "ru", .EnglishText = key});
            }
            return std::make_shared<Tessaro::LocalisationDataSO>(table);
        });
        // DontDestroy puts this object among the persistent roots, and the next line takes the
        // last of them to be it. Creating another persistent object in between would attach the
        // screen to the wrong root.
        SceneObject::Create("Screen").Add<DontDestroy>();
        auto root = Scenes::Persistent().Roots().back();
        auto child = [&](const char* name) -> SceneObject& { return SceneObject::Create(name, root); };
        screen = root->Add<LoadScreen>([&](LoadScreen& screen) {
            screen._rotateIcon = child("Icon").Add<Rotate>();
            screen._mainText = child("Text").Add<Label>();
            screen._stageText = child("Stage").Add<Label>();
        });
    }

    void StartSdk() { ASSERT_TRUE(test::StartSdkLayer(frames)); }

    // Cuts the 17 characters of the common prefix; sizeof also counts the closing zero, hence the
    // - 1. "LoadScreen.Stage.Auth" gives "Auth", and min keeps substr from throwing when the label
    // is still empty.
    std::string Stage() const {
        const std::string& text = screen->_stageText->Text();
        return text.substr(std::min(text.size(), sizeof("LoadScreen.Stage.") - 1));
    }

    test::Frames frames;
    test::LogRecorder log;
    Ref<LoadScreen> screen;
};

TEST_F(Loading, EachStageStaysForASecondAndOnlyTheLatestFewAreShown) {
    LoadScreen::SetStage(Auth);
    frames.Run(10);
    EXPECT_EQ(Stage(), "") << "there are no texts yet";
    StartSdk();
    frames.Run(1);
    EXPECT_EQ(Stage(), "Auth");

    // Auth is already on show when these arrive in one go. Sdk has no row in the table and is not
    // among the stages expected below.
    for (LoadStage stage : {Auth, Sdk, Sdk, Profile, Content, Prepare}) LoadScreen::SetStage(stage);
    for (const char* stage : {"Auth", "Profile", "Content", "Prepare", "Prepare"}) {
        EXPECT_EQ(Stage(), stage);
        // Ten frames of 0.1001 s make 1.001 s, just past the second that a stage stays. The last
        // stage is expected twice because it remains when nothing follows it.
        frames.Run(10, 0.1001);
    }

    LoadScreen::Hide();
    // Stages set while the screen is hidden do not queue for their second: one frame after Show
    // the later one is there.
    LoadScreen::SetStage(Auth);
    LoadScreen::SetStage(Profile);
    LoadScreen::Show();
    frames.Run(1);
    EXPECT_EQ(Stage(), "Profile");
    EXPECT_EQ(screen->_mainText->Text(), "Loading");
    LocalizationManager::SetLanguage(Language::Russian);
    EXPECT_EQ(screen->_mainText->Text(), "ru");
}

TEST_F(Loading, TheNextSceneUncoversTheGame) {
    Scenes::Register("Next", [] { SceneObject::Create("Thing"); });
    EXPECT_TRUE(LoadScreenManager::LoadScene("Next"));
    EXPECT_FALSE(LoadScreenManager::LoadScene("Next"));
    EXPECT_TRUE(log.Contains("another load operation is already in progress"));
    EXPECT_TRUE(frames.RunUntil([] { return Scenes::ByName("Next") != nullptr; }, 5));
    EXPECT_FALSE(screen->Object().IsActive());

    log.lines.clear();
    // An unknown scene is accepted at first and fails while the frames run. The last LoadScene
    // succeeds only if that failure has ended the operation.
    EXPECT_TRUE(LoadScreenManager::LoadScene("Nowhere"));
    frames.Run(5);
    EXPECT_TRUE(log.Contains("Error Init:"));
    EXPECT_TRUE(LoadScreenManager::LoadScene("Next"));
}

TEST_F(Loading, TheSplashCoversOnlyWhatItBegan) {
    StartSdk();
    SceneObject& canvas = SceneObject::CreateInactive("Canvas");
    SceneObject::Create("Splash").Add<Splashscreen>([&](Splashscreen& splash) { splash._canvas = canvas; });
    Splashscreen::Waiting(SplashStage::Startup);
    EXPECT_FALSE(canvas.IsActive());
    Splashscreen::Hide();
    EXPECT_TRUE(screen->Object().IsActive()) << "the start shows and hides that itself";

    Splashscreen::Waiting(SplashStage::Connection);
    EXPECT_TRUE(canvas.IsActive());
    EXPECT_EQ(screen->_mainText->Text(), "Connection");
    Splashscreen::Hide();
    EXPECT_FALSE(canvas.IsActive());
    EXPECT_FALSE(screen->Object().IsActive());
}

TEST_F(Loading, TextsHaveRunningDots) {
    StartSdk();
    Label& label = SceneObject::Create("Text").Add<Label>();
    label.Object().Add<LoadingText>([](LoadingText& text) { text._keyLocalisation = "Loading"; });
    // Each pass lasts 1.001 s and adds a dot; the fifth text shows the return from three dots to
    // none.
    for (const char* text : {"Loading", "Loading.", "Loading..", "Loading...", "Loading"}) {
        EXPECT_EQ(label.Text(), text);
        frames.Run(10, 0.1001);
    }
}

}  // namespace
