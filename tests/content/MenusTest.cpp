/*
 * Taps through the real menus with a simulated finger and checks where the player gets, what is
 * saved, what is heard and whether the texts fit. The fixture builds a scene of controls and menus
 * on top of the SDK layer and fresh player data. Controls are found by the names of their objects,
 * so renaming one breaks the tests that press it. Each tap by name is followed by frames in which
 * the menus can react, and a test has to close what it opened before it presses "Menu" again.
 */
#include "content/Content.h"
#include "content/sounds/MenuSounds.h"
#include "content/ui/SceneUi.h"
#include "engine/device/DeviceProfile.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/text/EnumNames.h"
#include "engine/ui/events/EventSystem.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/localisation/LocalizationManager.h"
#include "game/localisation/ProjectSdkLocalization.h"
#include "game/profile/DataBase.h"
#include "game/profile/SaveLoadData.h"
#include "game/ui/MainScreen.h"
#include "game/ui/UiController.h"
#include "tests/game/support/SdkLayer.h"
#include "tests/support/Finger.h"
#include "tests/support/TemporaryData.h"
#include "tests/support/WidgetProblems.h"

namespace {

using namespace engine;

class Menus : public testing::Test {
protected:
    Menus() {
        Content::Register();
        DeviceProfile::Current().kind = DeviceKind::Pc;
        SceneObject::Create("Events").Add<EventSystem>();
        test::StartSdkLayer(frames);
        // Begins with default data, so settings changed by one test don't reach the next. It has
        // to be there before the scene with the settings is loaded.
        DataBase::SetPlayerData(std::make_unique<PlayerData>());
        ProjectSdkLocalization::Initialize();
        // Registering only keeps this function; Load makes the scene from it.
        Scenes::Register("Menus", [] {
            SceneObject::Create("Controls").Add<LobbyStateController>();
            Content::AddSceneUi().AddMenuEntry("Leave", Icon::Close, [] { ++left; });
        });
        Scenes::Load("Menus");
        frames.Run(20);
    }

    // Considers selectable controls only and gives the first of that name. Throwing ends the test
    // at the missing control, where a null would fail later.
    static SceneObject& Find(const std::string& name) {
        for (const auto& control : Scenes::FindAll<Selectable>()) {
            if (control->Object().name == name) return control->Object();
        }
        throw std::runtime_error("There is no " + name);
    }
    void Press(const std::string& name) {
        finger.Tap(Find(name));
        frames.Run(20);
    }

    test::TemporaryData data;
    test::Frames frames;
    test::Finger finger{frames};
    // Static, as the menu entry's function captures nothing. It isn't set back between tests, so
    // the expected 1 holds while a single test presses "Leave".
    static inline int left = 0;
};

TEST_F(Menus, LeadThePlayerToTheSettingsAndBack) {
    const UI::Window& menu = *UiController::Instance()->MainScreen()->_mainMenuWindow;
    Press("Menu");
    EXPECT_TRUE(menu.IsActive());
    Press("Menu.Settings");
    EXPECT_FALSE(menu.IsActive());
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::DontMoveAndRotate);
    Press("Settings.ToggleCrouch");
    EXPECT_TRUE(DataBase::PlayerData().settings.controlSettings.isToggleCrouch);
    Press("Close");
    EXPECT_EQ(GameStateController::Instance()->State(), ControlState::Free);

    Press("Menu");
    // Lands inside the menu but on no entry, so nothing may close. The tap near the right edge is
    // outside and must close it.
    finger.Tap({100, 300});
    EXPECT_TRUE(menu.IsActive()) << "between the entries";
    finger.Tap({Screen::Width() - 100, 300});
    EXPECT_FALSE(menu.IsActive());
    frames.Run(20);
    Press("Menu");
    Press("Leave");
    EXPECT_EQ(left, 1);
}

TEST_F(Menus, KeepEachToggleOfTheSettingsForTheNextStart) {
    // Opens the settings, hands each toggle of the three pages to act, and closes them again. Both
    // rounds therefore meet the same toggles in the same way.
    const auto forEachToggle = [&](const std::function<void(Toggle&)>& act) {
        Press("Menu");
        Press("Menu.Settings");
        for (const char* page : {"Settings.Controls", "Settings.Sound", "Settings.Graphics"}) {
            Press(page);
            for (const auto& toggle : Find("Close").Parent()->GetAllInChildren<Toggle>()) {
                if (!toggle->Group()) act(*toggle);  // the view is chosen anew after each start
            }
        }
        Press("Close");
    };
    std::map<std::string, bool> chosen;
    forEachToggle([&](Toggle& toggle) {
        toggle.SetIsOn(!toggle.IsOn());
        // Read back from the toggle after the flip, so this is what it really shows.
        chosen[toggle.Object().name] = toggle.IsOn();
    });
    // Without this the test would pass if no toggle were found at all.
    EXPECT_FALSE(chosen.empty());
    // Stands in for a new start: the settings in memory give way to the loaded ones, so the second
    // round sees only what was saved.
    DataBase::PlayerData().settings = SaveLoadData::LoadSettings();
    forEachToggle(
        [&](Toggle& toggle) { EXPECT_EQ(toggle.IsOn(), chosen.at(toggle.Object().name)) << toggle.Object().name; });
}

TEST_F(Menus, CanBeHeard) {
    auto& sounds = Content::AddMenuSounds(SceneObject::Create("Sounds"));
    sounds.Init();
    const auto heard = [&](const char* pressed) {
        // The pause lets earlier sounds end, since a name is given only when a single clip is
        // sounding.
        frames.Run(50);
        finger.Tap(Find(pressed));
        const auto clips = sounds._audio->Sounding();
        return clips.size() == 1 ? clips[0]->name : "";
    };
    // The order is a path through the menus: each control is reachable only because of the presses
    // before it.
    for (auto [pressed, sound] : {std::pair("Menu", "Popup"),
                                  {"Menu.Settings", "Click"},
                                  {"Settings.Sound", "Choose"},
                                  {"Settings.Volume.Music", "Choose"},
                                  {"Plus", "Click"},
                                  {"Close", "Decline"}}) {
        EXPECT_EQ(heard(pressed), sound) << pressed;
    }
}

TEST_F(Menus, HaveRoomForEveryLanguage) {
    for (const auto& language : MembersOf<Language>()) {
        LocalizationManager::SetLanguage(Language(language.value));
        // The menu is opened and closed anew for each language and size, so both are in place
        // before it appears.
        for (Vector2 size : {Vector2(2400, 1080), Vector2(1280, 720), Vector2(1024, 768)}) {
            SCOPED_TRACE(fmt::format("{} {}", language.name, size.x));
            Screen::Set(size);
            frames.Run(1);
            Press("Menu");
            // Makes sure that the menu has really changed its language; otherwise the checks of
            // room would measure the same texts each time.
            EXPECT_EQ(Find("Menu.Settings").GetInChildren<Label>()->Text(),
                      LocalizationManager::GetText("Menu.Settings"));
            EXPECT_THAT(test::WidgetProblems(UiController::Instance()->MainScreen()->_mainMenuWindow->Object()),
                        testing::IsEmpty());
            Press("Menu.Settings");
            for (const char* page : {"Settings.Graphics", "Settings.Sound", "Settings.Controls"}) {
                Press(page);
                EXPECT_THAT(test::WidgetProblems(*Find("Close").Parent()), testing::IsEmpty());
            }
            // Returns to the state in which the next round can press "Menu".
            Press("Close");
        }
    }
}

}  // namespace
