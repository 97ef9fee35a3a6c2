// The lobby with a full group and the match, with each built-in preset of the touch controls, on three shapes of
// screen.
#include "content/hud/MatchHud.h"
#include "content/menus/LobbyMenus.h"
#include "content/scenes/MainCamera.h"
#include "content/scenes/MatchBasics.h"
#include "content/ui/TouchControls.h"
#include "game/character/controls/LobbyStateController.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/MobileControlsLayoutApplier.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/social/party/PartyLists.h"
#include "tests/demo/view/Viewer.h"

namespace engine::test {
namespace {

// Draws every mix of screen size, layout and automatic shooting for the place that is loaded now.
// Only the width goes into the name, as in match-1280-ID-auto, so two sizes of equal width would
// overwrite each other's files.
void DrawEach(Viewer& viewer, const char* place) {
    using Layouts = MobileControlsLayoutService;
    SceneObject& panel = Scenes::FindFirst<MobileControlsLayoutApplier>(true)->_panel->Object();
    panel.SetActive(true);
    for (const Vector2 size : {Vector2(1280, 720), Vector2(1600, 720), Vector2(1024, 768)}) {
        Screen::Set(size);
        for (const std::string& layout : Layouts::GetAllIds()) {
            for (const bool autoShooting : {false, true}) {
                const auto name = fmt::format("{}-{}-{}{}", place, size.x, layout, autoShooting ? "-auto" : "");
                // Tested before the layout is selected, so a skipped mix costs no frames.
                if (!viewer.Wants(name)) continue;
                Layouts::Select(layout);
                Layouts::SaveBuiltInAutoCombat(layout, {autoShooting, true});
                // Lets the new size, layout and setting take effect before the controls are shown.
                viewer.stage.frames.Run(2);
                // Done after the frames and right before the picture, so that nothing run in a
                // frame can hide a control again.
                for (SceneObject* control : panel.Children()) control->SetActive(true);  // as with a gun in hand
                viewer.Save(name);
            }
        }
    }
}

// Asks for a phone itself, so it gets one even without the --phone flag.
const View touch("touch", DeviceKind::Phone, [](Viewer& viewer) {
    viewer.stage.Load([] {
        Content::AddMatchBasics();
        Content::AddDeathmatchHud(SceneObject::Create("Room").Add<MonoRoomDeathmatch>());
    });
    // One gun and one empty slot, so the panel is drawn with both.
    SwitchWeaponsPanel::Instance()->SetNewWeapons({4, {{WeaponKey::SCAR, "Standard"}, {}}});
    DrawEach(viewer, "match");

    viewer.stage.Load([] {
        Content::AddMainCamera();
        SceneObject::Create("Controls").Add<LobbyStateController>();
        Content::AddLobbyUi(Content::AddSceneUi());
        Content::AddLobbyTouchControls();
    });
    Project::Contracts::PartyState party;
    // Eight members with ids from 1 to 8 fill the group, which must be shown before the drawing
    // starts.
    for (int64_t id = 1; id <= 8; ++id) party.members.push_back({.playerId = id, .name = fmt::format("Player {}", id)});
    Scenes::FindFirst<GlobalLobbyUI>()->Show(party, true);
    DrawEach(viewer, "lobby");
});

}  // namespace
}  // namespace engine::test
