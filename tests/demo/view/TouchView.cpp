// The match's HUD with each built-in preset of the touch controls, on three shapes of screen. Use it with --phone.
#include "content/hud/MatchHud.h"
#include "content/scenes/MatchBasics.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/MobileControlsLayoutApplier.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "tests/demo/view/Viewer.h"

namespace engine::test {

static const View touch("touch", [](Viewer& viewer) {
    using Layouts = MobileControlsLayoutService;
    viewer.stage.Load([] {
        Content::AddMatchBasics();
        Content::AddDeathmatchHud(SceneObject::Create("Room").Add<MonoRoomDeathmatch>());
    });
    SceneObject& panel = Scenes::FindFirst<MobileControlsLayoutApplier>(true)->_panel->Object();
    panel.SetActive(true);
    SwitchWeaponsPanel::Instance()->SetNewWeapons({4, {{WeaponKey::SCAR, "Standard"}, {}}});
    for (const Vector2 size : {Vector2(1280, 720), Vector2(1600, 720), Vector2(1024, 768)}) {
        Screen::Set(size);
        for (const std::string& layout : Layouts::GetAllIds()) {
            if (!viewer.Wants(layout)) continue;
            Layouts::Select(layout);
            for (const bool autoShooting : {false, true}) {
                Layouts::SaveBuiltInAutoCombat(layout, {autoShooting, true});
                viewer.stage.frames.Run(2);
                for (SceneObject* control : panel.Children()) control->SetActive(true);  // as with a gun in hand
                viewer.Save(fmt::format("{}-{}{}", size.x, layout, autoShooting ? "-auto" : ""));
            }
        }
    }
});

}  // namespace engine::test
