// The built-in layouts of the touch controls, on the screens where they are used.
#include "content/hud/MatchHud.h"
#include "content/menus/LobbyMenus.h"
#include "content/scenes/MainCamera.h"
#include "content/scenes/MatchBasics.h"
#include "content/ui/TouchControls.h"
#include "engine/text/EnumNames.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/MobileControlsLayoutApplier.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/menus/controls/LayoutEditorStage.h"
#include "game/menus/controls/MobileControlsLayoutEditorWindow.h"
#include "game/social/party/PartyLists.h"
#include "tests/game/support/Stage.h"
#include "tests/support/WidgetProblems.h"

namespace engine::test {
namespace {

using Layouts = MobileControlsLayoutService;
using Project::Contracts::PartyState;

// Goes through each pair of screen and layout twice, with auto-shooting off and on. With three
// layouts that would be 4 * 3 * 2 = 24 checks.
struct TouchLayouts : testing::Test {
    /// On every shape of screen, the last one with round corners or a notch on both sides.
    void ForEach(const std::function<void()>& check) {
        for (const auto& [size, safe] : {std::pair<Vector2, Area>{{2400, 1080}, {}},
                                         {{1280, 720}, {}},
                                         {{1024, 768}, {}},
                                         {{2400, 1080}, {{100, 0}, {2300, 1080}}}}) {
            Screen::Set(size, safe);
            for (const std::string& id : Layouts::GetAllIds()) {
                Layouts::Select(id);
                for (const bool autoShooting : {false, true}) {
                    SCOPED_TRACE(fmt::format("{}{}, {} wide", id, autoShooting ? " with auto-shooting" : "", size.x));
                    Layouts::SaveBuiltInAutoCombat(id, {autoShooting, true});
                    // The size, the layout and the setting have just changed, so frames must pass
                    // before the check measures anything.
                    stage.frames.Run(2);
                    check();
                }
            }
        }
    }

    // Expects a scene with touch controls to be loaded already, and its other widgets to be
    // showing, since those are what could cover a button.
    void ExpectFreeControls() {
        const auto& applier = *Scenes::FindFirst<MobileControlsLayoutApplier>(true);
        applier._panel->Object().SetActive(true);
        ForEach([&] {
            // A loop of its own, because a button switched on later could cover one that was
            // checked before it. It is repeated in each check, after the frames in which the game
            // may have hidden buttons again.
            for (const auto& [id, button] : applier._buttons)
                button->Object().SetActive(true);  // as with a gun in hand
            for (const auto& [id, button] : applier._buttons) EXPECT_EQ(PressProblem(button->Object()), "");
        });
    }

    Stage stage{DeviceKind::Phone};
};

TEST_F(TouchLayouts, LeaveRoomForTheLobby) {
    stage.Load([] {
        Content::AddMainCamera();
        SceneObject::Create("Controls").Add<LobbyStateController>();
        Content::AddLobbyUi(Content::AddSceneUi());
        Content::AddLobbyTouchControls();
    });
    PartyState party;
    // Eight members fill the party list, so that it takes up its room on the screen while the
    // buttons are checked.
    for (int64_t id = 1; id <= 8; ++id) party.members.push_back({.playerId = id});
    Scenes::FindFirst<GlobalLobbyUI>()->Show(party, true);
    ExpectFreeControls();
}

TEST_F(TouchLayouts, LeaveRoomForTheMatch) {
    for (const auto& addHud :
         {+[] { Content::AddDeathmatchHud(SceneObject::Create("Room").Add<MonoRoomDeathmatch>()); },
          +[] { Content::AddDuelHud(SceneObject::Create("Room").Add<MonoRoom1x1>()); }}) {
        stage.Load([addHud] {
            Content::AddMatchBasics();
            addHud();
        });
        // The panel belongs to the scene just loaded, so it can be filled only now.
        SwitchWeaponsPanel::Instance()->SetNewWeapons({4, {{WeaponKey::SCAR, "Standard"}, {}}});
        ExpectFreeControls();
    }
}

TEST_F(TouchLayouts, HaveNamesThatCanBeReadInTheEditor) {
    stage.Load([] {
        SceneObject::Create("Controls").Add<LobbyStateController>();
        Content::AddSceneUi();
    });
    const auto editor = Scenes::FindFirst<MobileControlsLayoutEditorWindow>(true);
    ForEach([&] {
        // Opened anew for each screen and layout, so that the names are measured as the editor
        // shows them there.
        editor->Open();
        stage.frames.Run(1);
        std::vector<Area> names;
        for (const auto& control : MembersOf<ControlId>()) {
            // Corners 0 and 2 lie opposite each other and so span the whole label.
            const auto corners = editor->_stage->View(ControlId(control.value))._labelText->Rect().WorldCorners();
            const Area name{Vector2(corners[0]), Vector2(corners[2])};
            // Each name is compared with those before it, which covers every pair once: five names
            // take ten comparisons.
            for (const Area& other : names) EXPECT_TRUE(name.Cut(other).IsEmpty()) << control.name;
            names.push_back(name);
        }
        editor->Close();
    });
}

}  // namespace
}  // namespace engine::test
