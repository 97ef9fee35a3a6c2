#include "content/ui/TouchControls.h"

#include "content/pictures/Icons.h"
#include "content/style/Style.h"
#include "engine/ui/Canvas.h"
#include "game/character/controls/MobileInputControl.h"
#include "game/input/touch/MobileControlsLayoutApplier.h"

using namespace engine;

namespace {

const WidgetKit& ui = Style::Widgets();

constexpr float stickSize = 210;
constexpr Color ring = Color::White.WithAlpha(0.45f);
constexpr Color inside = Color::Black.WithAlpha(0.28f);
constexpr PlateLook round{.radius = 1000};

/// Visible, but doesn't block touches.
Picture& AddDisc(SceneObject& parent, const char* name, const Color& color, const Placement& place,
                 const PlateLook& look = round) {
    Picture& disc = ui.Panel(parent, name, place);
    disc.color = color;
    disc.plate = look;
    disc.catchesPointers = false;
    return disc;
}

PlateLook Ring(float width) { return {.radius = 1000, .frameWidth = width, .frameColor = ring}; }

SceneObject& AddZone(SceneObject& panel, const char* name) {
    Picture& zone = ui.Panel(panel, name, Placement::Fill());
    zone.color = Color::Clear;
    zone.plate = {};
    return zone.Object();
}

Joystick& AddStick(SceneObject& panel) {
    SceneObject& zone = AddZone(panel, "Move Zone");
    Picture& resting = AddDisc(zone, "Resting Stick", inside, Placement::Sized(stickSize, stickSize), Ring(4));
    AddDisc(resting.Object(), "Knob", Color::White.WithAlpha(0.6f), Placement::Part({0.3f, 0.3f}, {0.7f, 0.7f}));

    SceneObject& trail = Rectangle::Create("Trail", &zone).Object();
    return zone.Add<Joystick>([&](Joystick& stick) {
        stick._joystickIndicator = resting.Rect();
        stick._offsetIndicator = trail.Add<OffsetIndicator>([&](OffsetIndicator& indicator) {
            for (int i = 0; i < 12; ++i) {
                indicator._points.push_back(AddDisc(trail, "Dot", Color::White, Placement::Sized(16, 16)));
            }
        });
        trail.SetActive(false);
    });
}

TouchPad& AddPad(SceneObject& panel) {
    SceneObject& zone = AddZone(panel, "Look Zone");
    SceneObject& pointer = AddDisc(zone, "Finger", Color::Clear, Placement::Sized(110, 110), Ring(3)).Object();
    pointer.SetActive(false);
    return zone.Add<TouchPad>([&](TouchPad& pad) { pad._pointer = pointer; });
}

ControllButton& AddButton(SceneObject& panel, const char* name, Icon icon) {
    Picture& hole = ui.Panel(panel, name, Placement::Sized(150, 150));
    hole.color = inside;
    hole.plate = Ring(4);
    SceneObject& object = hole.Object();
    Picture& travel = AddDisc(object, "Travel", Color::Clear, Placement::Fill(-34), Ring(2));
    travel.Object().SetActive(false);
    Picture& sign = AddDisc(object, "Icon", Color::White, Placement::Part({0.24f, 0.24f}, {0.76f, 0.76f}));
    sign.sprite = SpriteOf(icon);
    return object.Add<ControllButton>([&](ControllButton& button) {
        button._presedColor = Style::Selected.WithAlpha(0.55f);
        button._moveIcon = sign.Rect();
        button._bgIcon = travel.Object();
        button._maxOffset = 34;
        button._imageHole = hole;
        button._imageIcon = button._imageIconPressed = sign;
    });
}

/// What lobby and match have in common.
template <class Control>
SceneObject& AddPanel(MobileControlsLayoutApplier& layout, Control& control) {
    SceneObject& panel = Rectangle::Create("Panel", &control.Object(), Placement::Fill()).Object();
    control._panel = panel;
    control._rotationTouchPad = AddPad(panel);
    control._motionJoystick = AddStick(panel);
    control._jumpButton = AddButton(panel, "Jump", Icon::Jump);
    control._crouchButton = AddButton(panel, "Crouch", Icon::Crouch);

    layout._panel = Rectangle::Of(panel);
    layout._joystick = control._motionJoystick;
    layout._joystickZone = Rectangle::Of(control._motionJoystick->Object());
    layout._rotationZone = Rectangle::Of(control._rotationTouchPad->Object());
    layout._buttons = {{ControlId::Jump, control._jumpButton}, {ControlId::Crouch, control._crouchButton}};
    return panel;
}

}  // namespace

void Content::AddLobbyTouchControls() {
    SceneObject& canvas = ui.Screen("Touch Controls", Style::Hud).Object();
    auto& layout = canvas.Add<MobileControlsLayoutApplier>();
    canvas.Add<MobileInputControlLobby>([&](auto& control) { AddPanel(layout, control); });
}

MobileInputControlShooter& Content::AddMatchTouchControls() {
    SceneObject& canvas = ui.Screen("Touch Controls", Style::Hud).Object();
    auto& layout = canvas.Add<MobileControlsLayoutApplier>();
    return canvas.Add<MobileInputControlShooter>([&](MobileInputControlShooter& control) {
        SceneObject& panel = AddPanel(layout, control);
        control._attackButton = AddButton(panel, "Attack", Icon::Attack);
        control._altActionButton = AddButton(panel, "Alt Action", Icon::Aim);
        control._rechargeButton = AddButton(panel, "Recharge", Icon::Reload);
        layout._buttons.insert(layout._buttons.end(), {{ControlId::Attack, control._attackButton},
                                                       {ControlId::AltAction, control._altActionButton},
                                                       {ControlId::Recharge, control._rechargeButton}});
    });
}
