/*
 * Enters each developer scene by name and tries its tools the way a developer would, with taps,
 * keys and mouse moves. The fixture loads a scene, steps frames at 0.02 seconds each and looks up
 * components by type or by object name. Input is queued first and takes effect as frames run, so
 * waits between steps are part of what is tested. Several tests end by requiring an error-free
 * log, which also catches faults that no widget shows.
 */
#include "content/testing/DeveloperScenes.h"

#include "engine/net/NetworkManager.h"
#include "engine/net/transport/SocketTransport.h"
#include "engine/render/cameras/Camera.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/WidgetKit.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/camera/OverrideAudioListener.h"
#include "game/character/death/PlayerDeath.h"
#include "game/character/health/HealthBar.h"
#include "game/sdk/console/SdkConsole.h"
#include "game/sdk/console/TextSwitcher.h"
#include "game/testing/qa/QAPanel.h"
#include "game/testing/tools/FreeCameraController.h"
#include "game/testing/tools/PlayerTools.h"
#include "game/testing/tools/TempQuorvaneStart.h"
#include "game/testing/tools/TestRatingCalc.h"
#include "game/ui/StandardWindows.h"
#include "game/ui/widgets/FakeProgress.h"
#include "game/ui/widgets/HitBlink.h"
#include "game/ui/widgets/ScreenFlashes.h"
#include "game/ui/widgets/SwitchingPanel.h"
#include "game/ui/widgets/ToggleButton.h"
#include "game/weapons/views/projectiles/ProjectileMove.h"
#include "game/weapons/views/projectiles/RayViews.h"
#include "game/world/training/Mannequin.h"
#include "tests/game/support/Stage.h"
#include "tests/support/Finger.h"
#include "tests/support/OwnNetwork.h"

using namespace engine;
using namespace testing;

namespace {

struct DeveloperScenes : Test {
    // Loading spans several frames. Asking for the result afterwards brings a failed load to light
    // here, and the two extra frames let the new scene start.
    void Enter(const char* name) {
        Content::DeveloperScenes::Register();
        const auto loaded = Scenes::Load(name)->done.Task();
        stage.frames.RunUntil([&] { return loaded.IsDone(); });
        loaded.Result();
        stage.frames.Run(2);
    }
    // Takes the first button whose object has this name; the name is not the caption. If none is
    // found, only this helper stops.
    void Click(const std::string& name, int times = 1) {
        const auto buttons = Scenes::FindAll<PushButton>();
        const auto button = std::ranges::find(buttons, name, [](auto& each) { return each->Object().name; });
        ASSERT_NE(button, buttons.end()) << name;
        for (int i = 0; i < times; ++i) test::Finger(stage.frames).Tap((*button)->Object());
    }
    // Only queues the event and steps no frame, so several keys can go down together.
    void Hold(Button key, bool isDown = true) { DeviceFeed::Push(ButtonEvent{key, isDown}); }
    void Hit(Button key) {
        Hold(key);
        Hold(key, false);
        stage.frames.Run(2);
    }
    // One second is 50 frames.
    void Run(double seconds) { stage.frames.Run(int(seconds / 0.02)); }
    // The scene must contain a T, since the result is used without a check. With several, the
    // first found is returned.
    template <class T>
    static T& The() {
        return *Scenes::FindFirst<T>();
    }

    test::Stage stage;
    test::LogRecorder log;
};

TEST_F(DeveloperScenes, TheQaPanelShowsItsStateAndALogThatStartsOver) {
    Preferences::SetText("age_group", "age_18");
    Run(20);  // until the start has nothing more to log
    Enter("QA");
    const Label &state = *The<QAConsoleUI>().stateText, &lines = *The<QALog>().logText;
    Click("Show rewarded");
    // The panel refreshes its texts at intervals, so the test waits a little over a second before
    // reading them.
    Run(1.1);
    EXPECT_EQ(state.Text(), "Interstitial ready: False\nRewarded ready: False\nAge group: age_18");
    // The dots in the pattern stand for the digits of the time and for brackets. The end anchor
    // requires the missing service to be the last thing logged.
    EXPECT_THAT(lines.Text(), ContainsRegex("LOG. Try Show Rewarded\n..:..:.. .LOG. AdMobService == null\n$"));
    Click("Reset age group");
    Run(1.1);
    EXPECT_THAT(state.Text(), EndsWith("(not selected)"));

    // With room for three lines, the older text gives way to a marker, and of the two new messages
    // only the latter remains.
    The<QALog>().maxLines = 3;
    Log::Info("one too many");
    Log::Warning("next");
    Run(1.1);
    EXPECT_THAT(lines.Text(), MatchesRegex(".trimmed.\n..:..:.. .WRN. next\n"));
}

TEST_F(DeveloperScenes, TheSdkConsoleOpensByFourQuickTapsAndFilters) {
    Enter("QA");
    auto& console = The<Tessaro::ConsoleViewer>();
    // Three taps, a pause of 3.1 seconds and three more make six, but no four in quick succession.
    // The next single tap is the fourth of the second series and opens the panel.
    Click("Sdk Log", 3);
    Run(3.1);
    Click("Sdk Log", 3);
    EXPECT_FALSE(console._logPanel->IsActive());
    Click("Sdk Log");
    // A tap on Close right after opening is ignored, which keeps fast tapping from shutting the
    // panel at once. The same tap works after 1.1 seconds.
    Click("Close");
    EXPECT_TRUE(console._logPanel->IsActive());

    Log::Warning("older");
    Log::Error("newer");
    // Newest first, with a colour for each level. Turning errors off removes the red line and
    // brings the warning to the top.
    EXPECT_THAT(console._logText->Text(), StartsWith("<color=#CD0303>newer</color>\r\n<color=#FFD800>older</color>"));
    console._error->SetIsOn(false);
    EXPECT_THAT(console._logText->Text(), StartsWith("<color=#FFD800>older"));
    Run(1.1);
    Click("Close");
    EXPECT_FALSE(console._logPanel->IsActive());
}

TEST_F(DeveloperScenes, TheRatingBenchFollowsItsResultsAndTheCheatPays) {
    Enter("Checks");
    auto& bench = The<TestRatingCalc>();
    // From equal ratings of 3 the winner gains 10 and stands at 13, while the loser drops by 1 to
    // 2.
    bench._ratingA = bench._ratingB = 3;
    Click("Rating: A wins");
    EXPECT_TRUE(log.Contains(
        "Deathmatch Рейтинг игрока <color=green><b>А</b></color> изменится на <color=green><b>10 (3 -> 13)"));
    EXPECT_EQ(bench._ratingA, 13);
    EXPECT_EQ(bench._ratingB, 2);
    Hit(Button::K);
    EXPECT_GE(DataBase::PlayerData().progress.resource.GetAmmount(ResourceType::Gem), 1'000'000);
}

TEST_F(DeveloperScenes, TheLauncherTakesOnlyAWholeAddressAndServesOnIt) {
    test::EnterOwnNetwork();
    const auto folder = DataFolder();
    // The settings folder is created next to the client's data folder, not inside it, and that is
    // where the launcher finds the file.
    SetDataFolder(folder / "client");
    std::filesystem::create_directory(folder / "QuorvaneFiles");
    Enter("Network");
    const SocketTransport& transport = *The<TempQuorvaneStart>()._transport;
    // The four files have a port above 65535, no port, no address, and broken JSON. Each must
    // leave the previous address and port whole and log one error.
    for (const char* wrong : {R"({"ADDRESS":"x","PORT":70000})", R"({"ADDRESS":"x"})", R"({"PORT":1})", "{"}) {
        WriteFile(folder / "QuorvaneFiles/settings.json", wrong);
        Click("Read the address");
        EXPECT_EQ(transport.settings.address + std::to_string(transport.settings.port), "127.0.0.17777") << wrong;
    }
    EXPECT_THAT(log.Errors(), SizeIs(4));
    WriteFile(folder / "QuorvaneFiles/settings.json", R"({"ADDRESS":"localhost","PORT":4321})");
    Click("Read the address");
    Click("Start server");
    // Stopping the client must leave the running server alone.
    Click("Stop client");
    EXPECT_TRUE(NetworkManager::Instance()->IsServer());
    EXPECT_EQ(transport.UdpPort(), 4321);
}

TEST_F(DeveloperScenes, TheBodyIsKnockedBackAndTheProbeSeesThePlace) {
    Enter("Body");
    // Gives the body a second to settle, so the distance measured later comes from the knock and
    // not from the landing.
    Run(1);
    const Vector3 start = The<OwnerShooterController>().Object().Position();
    Hit(Button::V);
    Run(0.3);
    EXPECT_GT(Distance(The<OwnerShooterController>().Object().Position(), start), 0.5f);
    EXPECT_TRUE(The<RayCasterTest>().Target());
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(DeveloperScenes, TheWidgetsOfTheGalleryAnswer) {
    Enter("Widgets");
    // Searches every kind of selectable control, not just push buttons. The name must exist, as
    // the result is not checked.
    const auto control = [](const char* name) -> SceneObject& {
        const auto all = Scenes::FindAll<Selectable>();
        return (*std::ranges::find(all, name, [](auto& each) { return each->Object().name; }))->Object();
    };
    test::Finger finger(stage.frames);

    // The tap lands in the middle of the bar, hence a value near one half.
    finger.Tap(control("Health"));
    EXPECT_NEAR(The<HealthBar>()._bar->Percent(), 0.5f, 0.05f);
    finger.Tap(control("Unlock"));
    EXPECT_EQ(The<ToggleButton>()._image->sprite, The<ToggleButton>()._spriteOn);
    finger.Tap(control("Slide In"));
    Run(1);
    EXPECT_EQ(The<SlidePanel>()._switchingPanel->SwitchingProgress(), 1);
    EXPECT_THAT(The<FakeProgress>()._bar->Value(), AllOf(Gt(0), Lt(20)));

    Click("Covered");
    EXPECT_EQ(control("Covered").Parent()->GetInChildren<Label>()->Text(), "1");

    Click("Inform");
    // Held by reference, so that the check after closing looks at the same pop-up.
    const engine::Ref<UI::PopUpInfo> popUp = The<UI::PopUpInfo>();
    EXPECT_TRUE(popUp->IsActive());
    Click("Menu.Ok");
    EXPECT_FALSE(popUp->IsActive());
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(DeveloperScenes, TheGadgetsOfTheYardWork) {
    Enter("Gadgets");
    OwnerController& body = The<OwnerController>();
    // Sets the body down at x, just above the ground, and runs ten frames so that whatever is
    // there can react.
    const auto goTo = [&](float x) {
        body.ForceSetPosition({x, 0.05f, 0}, 0, 0);
        Run(0.2);
    };
    Hit(Button::T);
    EXPECT_GT(The<Flash>()._background->color.a, 0.5f);

    goTo(4);
    EXPECT_TRUE(OverrideAudioListener::ActiveListener()) << "the plate switches the fountain on";
    goTo(0);
    EXPECT_FALSE(OverrideAudioListener::ActiveListener());

    ASSERT_TRUE(stage.frames.RunUntil([] { return bool(Scenes::FindFirst<BulletToGroundView>()); }));
    // The references turn false once their objects are destroyed, which shows that the shots are
    // gone and not merely stopped.
    const engine::Ref<Component> shots[] = {The<ProjectileMove>(), The<BulletToGroundView>()};
    Run(3);
    for (const auto& shot : shots) EXPECT_FALSE(shot) << "it ends at the wall";
    EXPECT_LT(Distance(The<MoveToTarget>().Object().Position(), The<MoveToTarget>()._target->Position()), 0.5f);

    // Fetched before the death, to check that the same renderer goes dark.
    const engine::Ref<Renderer> statue = The<Mannequin>().Object().Find("Statue")->Get<Renderer>();
    EXPECT_THAT(The<Mannequin>()._hitBlink->Renderers(), Contains(statue));
    The<Mannequin>().VitalSigns().Die();
    EXPECT_FALSE(statue->IsEnabled());

    // One second at this spot costs exactly 10 points of health.
    goTo(20);
    Run(1);
    EXPECT_EQ(body.PlayerHealth().Health(), body.PlayerHealth().MaxHealth() - 10);
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(DeveloperScenes, TheFreeCameraFliesWithinItsLimits) {
    Enter("FreeCamera");
    SceneObject& eye = Camera::Main()->Object();
    // Both keys stay down from here on. Two seconds bring the camera up to full speed, and the
    // next second then covers 8 units even though two directions are combined.
    Hold(Button::W);
    Hold(Button::E);
    Run(2);
    const Vector3 before = eye.Position();
    Run(1);
    EXPECT_NEAR(Distance(eye.Position(), before), 8, 0.2);
    // Scrolling far beyond the range brings the top speed down to its lower bound, checked at the
    // end as 0.1.
    DeviceFeed::Push(ScrollEvent{{0, -50}});

    // Pushes the view one way for 100 frames, far enough to meet the limit, and returns the pitch.
    // Angles run from 0 to 360, so -89 reads as 271.
    const auto look = [&](float way) {
        for (int frame = 0; frame < 100; ++frame) {
            DeviceFeed::Push(MouseEvent{{0, 0}, {0, way}});
            stage.frames.Run(1);
        }
        return eye.EulerAngles().x;
    };
    EXPECT_NEAR(look(-100), 89, 0.1);
    Hit(Button::Escape);
    // After Escape the mouse no longer turns the view, so the pitch stays at 89. A click takes the
    // mouse back.
    EXPECT_NEAR(look(100), 89, 0.1);
    Hit(Button::MouseLeft);
    EXPECT_NEAR(look(100), 360 - 89, 0.1);
    EXPECT_EQ(The<FreeCameraController>()._maxSpeed, 0.1f);
}

TEST_F(DeveloperScenes, TextsAndCanvasesGoForPictures) {
    Enter("FreeCamera");
    Label& hint = *Scenes::Loaded()[0]->Roots().back()->GetInChildren<Label>();
    Hit(Button::T);
    EXPECT_FALSE(hint.IsEnabled());
    Hit(Button::T);
    EXPECT_TRUE(hint.IsEnabled());

    The<Tessaro::TextSwitcher>().IsSwitchWithSymbols = true;
    hint.SetText("Счёт: 12, go!");
    Hit(Button::R);
    // Letters go in both alphabets, while digits, spaces and punctuation stay. The second press
    // brings the saved text back.
    EXPECT_EQ(hint.Text(), ": 12, !");
    Hit(Button::R);
    EXPECT_EQ(hint.Text(), "Счёт: 12, go!");
    Hit(Button::L);
    // Checks the canvas that holds the hint, since this key switches canvases and not labels.
    EXPECT_FALSE(Canvas::Of(hint.Object())->IsEnabled());
}

}  // namespace
