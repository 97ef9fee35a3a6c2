// The panels of a match leave room for the crosshair and for every built-in arrangement of the touch controls.
#include "content/hud/MatchHud.h"
#include "content/scenes/MatchBasics.h"
#include "game/hud/kills/KillFeed.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/hud/loadout/WeaponInfoPanel.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/MobileControlsLayoutApplier.h"
#include "game/match/scenes/MonoRoom1x1.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"
#include "game/match/scenes/MonoRoomPreShooter.h"
#include "tests/game/support/Stage.h"

namespace engine::test {
namespace {

using Layouts = MobileControlsLayoutService;

struct Circle {
    std::string name;
    Vector2 center;
    float radius;
};

// Sorts two opposite corners on each axis, so that a widget mirrored by its scale still has its
// minimum below its maximum.
Area AreaOf(const SceneObject& widget) {
    const auto corners = widget.Get<Rectangle>()->WorldCorners();
    return {glm::min(corners[0], corners[2]), glm::max(corners[0], corners[2])};
}

std::vector<Circle> ToKeepClear() {
    // The crosshair's circle grows with the height of the screen: at 1080 its radius is 86.4, at
    // 768 it is 61.44. The list is built anew for each check because layouts and screen sizes move
    // the circles.
    std::vector<Circle> circles{{"the crosshair", Screen::Size() / 2.f, 0.08f * Screen::Size().y}};
    const auto add = [&](const SceneObject& control) {
        const Area area = AreaOf(control);
        // Half the width serves as the radius, so the control's height plays no part.
        circles.push_back({control.name, (area.min + area.max) / 2.f, area.Width() / 2});
    };
    const SceneObject& panel = Scenes::FindFirst<MobileControlsLayoutApplier>(true)->_panel->Object();
    for (const char* name : {"Move Zone/Resting Stick", "Attack", "Alt Action", "Jump", "Crouch", "Recharge"}) {
        // The result is dereferenced at once, so each name must exist below the panel.
        add(*panel.Find(name));
    }
    return circles;
}

void ExpectClear(const std::vector<Ref<Graphic>>& graphics) {
    for (const Circle& circle : ToKeepClear()) {
        for (const auto& graphic : graphics) {
            const Area area = AreaOf(graphic->Object());
            // Clamping the centre gives the nearest point of the rectangle. For an area from (0,
            // 0) to (100, 50) and a centre at (130, 90) that is (100, 50), which is 50 away: a
            // radius of 50 passes, 60 fails. A centre inside the area gives 0.
            const float distance = Length(glm::clamp(circle.center, area.min, area.max) - circle.center);
            EXPECT_GE(distance, circle.radius) << graphic->Object().name << " covers " << circle.name;
        }
    }
}

template <class Room>
Room& AddRoom() {
    return SceneObject::Create("Room").Add<Room>();
}

TEST(HudLayout, KeepsClearOfTheCrosshairAndTheTouchControls) {
    Stage stage(DeviceKind::Phone);
    // Kept as functions, since a room and its HUD have to be created inside the scene being
    // loaded.
    const std::function<Content::MatchHud()> builders[] = {
        [] { return Content::AddDeathmatchHud(AddRoom<MonoRoomDeathmatch>()); },
        [] { return Content::AddDuelHud(AddRoom<MonoRoom1x1>()); },
        [] { return Content::AddWaitingRoomHud(AddRoom<MonoRoomPreShooter>()); },
    };
    for (const auto& build : builders) {
        Ref<SceneObject> panels;
        stage.Load([] {});
        stage.Load([&] {
            Content::AddMatchBasics();
            panels = build().panels;
        });
        Scenes::FindFirst<MobileControlsLayoutApplier>(true)->_panel->Object().SetActive(true);
        // Four equal weapons fill four slots, so the panel is measured at that size and with its
        // ammunition display showing.
        SwitchWeaponsPanel::Instance()->SetNewWeapons({4, {{WeaponKey::SCAR, "Standard"}, {}}});
        SwitchWeaponsPanel::Instance()->_infoPanel->SetActive(true);
        auto graphics = panels->GetAllInChildren<Graphic>();
        if (const auto feed = Scenes::FindFirst<KillFeed>()) {
            // Messages come into being when they are sent, so the feed's graphics are gathered
            // after this. A HUD may have no feed.
            for (int i = 0; i < 6; ++i) feed->Send({1, 2, WeaponKey::SCAR, DamageType::Crit});
            std::ranges::copy(feed->Object().GetAllInChildren<Graphic>(), std::back_inserter(graphics));
        }

        // Three sizes with auto shooting off and on make six checks of a layout for one HUD.
        for (const Vector2 size : {Vector2(1920, 1080), Vector2(2400, 1080), Vector2(1024, 768)}) {
            Screen::Set(size);
            for (const std::string& layout : Layouts::GetAllIds()) {
                for (const bool autoShooting : {false, true}) {
                    SCOPED_TRACE(fmt::format("{}, auto {}, {} wide", layout, autoShooting, size.x));
                    Layouts::Select(layout);
                    Layouts::SaveBuiltInAutoCombat(layout, {autoShooting, true});
                    // Lets the new size and layout reach the rectangles before they are measured.
                    stage.frames.Run(2);
                    ExpectClear(graphics);
                }
            }
        }
    }
}

}  // namespace
}  // namespace engine::test
