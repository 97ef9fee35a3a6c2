/*
 * Builds the touch controls for lobby and match on a canvas of their own: a zone for looking, a
 * stick for moving, and round buttons, together under one panel. AddPanel makes what both have in
 * common and enters the pieces twice, in the input control and in the layout applier, where
 * buttons are listed under their ControlId. The match then adds its three further buttons to both.
 * A button entered in just one of them would be missing from the input or from the layout.
 */
#include "content/ui/TouchControls.h"

#include "content/pictures/Icons.h"
#include "content/ui/MenuParts.h"
#include "engine/ui/Canvas.h"
#include "game/character/controls/MobileInputControl.h"
#include "game/input/layouts/ControlLayoutGeometry.h"
#include "game/input/touch/MobileControlsLayoutApplier.h"

using namespace engine;
using Content::AddArea;
using Content::AddBlocker;
using Content::AddPlate;
using Content::AddSign;

namespace {

constexpr Color ring = Color::White.WithAlpha(0.8f);
constexpr Color inside = Color::Black.WithAlpha(0.28f);

// Describes the outline alone; the fill colour is a separate argument of AddPlate.
PlateLook Ring(float width) { return {.radius = Style::Round, .frameWidth = width, .frameColor = ring}; }

Joystick& AddStick(SceneObject& panel) {
    // The zone is invisible but takes touches over its whole area, so the thumb need not hit the
    // drawn stick.
    SceneObject& zone = AddBlocker(panel, "Move Zone", Color::Clear).Object();
    // Taken from the layout's geometry, so that the stick drawn here and the one the layout
    // reckons with have the same size.
    const Vector2 size(ControlLayoutGeometry::BaseSize(ControlId::Move));
    Picture& resting = AddPlate(zone, "Resting Stick", Placement::Sized(size.x, size.y), inside, Ring(4));
    AddSign(resting.Object(), Icon::Move, Placement::Part({0.13f, 0.13f}, {0.87f, 0.87f}));

    SceneObject& trail = AddArea(zone, "Trail");
    return zone.Add<Joystick>([&](Joystick& stick) {
        stick._joystickIndicator = resting.Rect();
        stick._screenFraction = 0.08f;  // about the ring's radius
        stick._offsetIndicator = trail.Add<OffsetIndicator>([&](OffsetIndicator& indicator) {
            // Large enough to be seen beside a thumb.
            for (int i = 0; i < 6; ++i) {
                Picture& dot =
                    AddPlate(trail, "Dot", Placement::Sized(44, 44), Color::White,
                             {.radius = Style::Round, .frameWidth = 5, .frameColor = Color::Black.WithAlpha(0.5f)});
                // The points are listed in the order in which they are made, six in all.
                indicator._points.push_back(dot);
            }
            indicator._maxDistance = 36;
            indicator._minAlpha = 0.4f;
        });
        // Switched off after the indicator is set up; the trail starts hidden.
        trail.SetActive(false);
    });
}

TouchPad& AddPad(SceneObject& panel) {
    SceneObject& zone = AddBlocker(panel, "Look Zone", Color::Clear).Object();
    SceneObject& pointer = AddPlate(zone, "Finger", Placement::Sized(110, 110), Color::Clear, Ring(3)).Object();
    // The ring that marks the finger starts hidden, and the pad gets it to show.
    pointer.SetActive(false);
    return zone.Add<TouchPad>([&](TouchPad& pad) { pad._pointer = pointer; });
}

// Stacks three pictures: the plate that takes the touch, a wider ring for the travel, and the icon
// on top. The component sits on the plate's object, so that object has to catch pointers.
ControllButton& AddTouchButton(SceneObject& panel, const char* name, Icon icon) {
    Picture& hole = AddPlate(panel, name, Placement::Sized(150, 150), inside, Ring(4));
    hole.catchesPointers = true;
    SceneObject& object = hole.Object();
    // A negative inset makes the ring larger than its parent: 34 more on each side turn 150 into
    // 218. It has to agree with the _maxOffset of 34 below, or the ring would show a different
    // travel.
    Picture& travel = AddPlate(object, "Travel", Placement::Fill(-34), Color::Clear, Ring(2));
    travel.Object().SetActive(false);
    // The icon covers the middle 60 percent, 90 of the 150.
    Picture& sign = AddPlate(object, "Icon", Placement::Part({0.2f, 0.2f}, {0.8f, 0.8f}), Color::White, Style::Round);
    sign.sprite = SpriteOf(icon);
    return object.Add<ControllButton>([&](ControllButton& button) {
        button._presedColor = Style::Selected.WithAlpha(0.55f);
        button._moveIcon = sign.Rect();
        button._bgIcon = travel.Object();
        button._maxOffset = 34;
        button._imageHole = hole;
        // One picture serves as the icon in both states, pressed or not.
        button._imageIcon = button._imageIconPressed = sign;
    });
}

/// What lobby and match have in common.
template <class Control>
SceneObject& AddPanel(MobileControlsLayoutApplier& layout, Control& control) {
    SceneObject& panel = AddArea(control.Object(), "Panel", Placement::Fill());
    control._panel = panel;
    // The pad is made first, so that the stick and the buttons lie above it and get the touches
    // where they overlap.
    control._rotationTouchPad = AddPad(panel);
    control._motionJoystick = AddStick(panel);
    control._jumpButton = AddTouchButton(panel, "Jump", Icon::Jump);
    control._crouchButton = AddTouchButton(panel, "Crouch", Icon::Crouch);

    layout._panel = Rectangle::Of(panel);
    layout._joystick = control._motionJoystick;
    // The Joystick component sits on the zone, so its object is the zone; the same holds for the
    // pad.
    layout._joystickZone = Rectangle::Of(control._motionJoystick->Object());
    layout._rotationZone = Rectangle::Of(control._rotationTouchPad->Object());
    // This assigns the list and drops what was in it, so further buttons have to be added after
    // AddPanel has returned.
    layout._buttons = {{ControlId::Jump, control._jumpButton}, {ControlId::Crouch, control._crouchButton}};
    return panel;
}

}  // namespace

void Content::AddLobbyTouchControls() {
    SceneObject& canvas = ui.Screen("Touch Controls", Style::Hud).Object();
    // Added before the control, whose callback fills it.
    auto& layout = canvas.Add<MobileControlsLayoutApplier>();
    canvas.Add<MobileInputControlLobby>([&](auto& control) { AddPanel(layout, control); });
}

MobileInputControlShooter& Content::AddMatchTouchControls() {
    SceneObject& canvas = ui.Screen("Touch Controls", Style::Hud).Object();
    auto& layout = canvas.Add<MobileControlsLayoutApplier>();
    return canvas.Add<MobileInputControlShooter>([&](MobileInputControlShooter& control) {
        SceneObject& panel = AddPanel(layout, control);
        control._attackButton = AddTouchButton(panel, "Attack", Icon::Attack);
        control._altActionButton = AddTouchButton(panel, "Alt Action", Icon::Aim);
        // The loop reaches into both buttons, so it has to follow their creation. The recharge
        // button is made later and gets no LookTrack.
        for (const auto& button : {control._attackButton, control._altActionButton}) {
            button->_lookTrack = button->Object().Add<LookTrack>();
        }
        control._rechargeButton = AddTouchButton(panel, "Recharge", Icon::Reload);
        // Appended behind jump and crouch, which makes five entries.
        layout._buttons.insert(layout._buttons.end(), {{ControlId::Attack, control._attackButton},
                                                       {ControlId::AltAction, control._altActionButton},
                                                       {ControlId::Recharge, control._rechargeButton}});
    });
}
