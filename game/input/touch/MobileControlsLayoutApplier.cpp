/*
 * Places the touch buttons, the stick and the two drag zones by the active control layout, on
 * phones only. OnStart captures the stick's measures, subscribes to layout changes and applies the
 * layout; later a new layout or panel size applies it again. Apply stores the panel size that the
 * placing methods then work from.
 */
#include "game/input/touch/MobileControlsLayoutApplier.h"

#include "engine/device/DeviceProfile.h"
#include "engine/ui/CanvasGroup.h"
#include "game/input/layouts/ControlLayoutGeometry.h"
#include "game/input/layouts/MobileControlsLayoutService.h"
#include "game/input/touch/ButtonJoystick.h"

using namespace engine;

void MobileControlsLayoutApplier::OnStart() {
    if (!DeviceProfile::Current().IsPhone()) return;
    _isStarted = true;
    // Has to come before the first Apply, which overwrites both measures; later scales would
    // otherwise build on scaled values.
    CaptureBase();
    MobileControlsLayoutService::Changed().Subscribe(*this, [this] { Apply(); });
    Apply();
}

void MobileControlsLayoutApplier::OnLateUpdate() {
    if (_isStarted && !Same(_panel->Size(), _appliedPanelSize)) Apply();
}

void MobileControlsLayoutApplier::CaptureBase() {
    _baseIndicatorSize = _joystick->Indicator()->Size();
    _baseScreenFraction = _joystick->ScreenFraction();
}

void MobileControlsLayoutApplier::Apply() {
    // Stored before the check, so an empty panel is tried again only when its size changes, not
    // every frame.
    _appliedPanelSize = _panel->Size();
    if (_appliedPanelSize.x <= 0 || _appliedPanelSize.y <= 0) return;
    const ControlLayout layout = MobileControlsLayoutService::Active();
    for (const Binding& binding : _buttons) {
        // A control that the layout does not list keeps its present place.
        if (const auto* item = layout.Find(binding.Id)) ApplyButton(*binding.Button, *item);
    }
    if (const auto* item = layout.Find(ControlId::Move)) ApplyJoystick(*item);
}

void MobileControlsLayoutApplier::ApplyButton(ButtonUICustom& button, const ControlLayoutItem& item) {
    const Vector2 panel = _appliedPanelSize, anchor{item.anchorX, item.anchorY};
    const Vector2 size(ControlLayoutGeometry::BaseSize(item.id) * item.scale);
    const Vector2 center = ControlLayoutGeometry::Center(item, panel, size, {{0, 0}, panel});
    // The position counts from the anchor: in a panel 1000 wide, a centre at x 900 with anchor 1
    // gives 900 - 1000 = -100.
    Rectangle::Of(button.Object())
        .SetPlace({.anchorMin = anchor, .anchorMax = anchor, .position = center - panel * anchor, .sizeDelta = size});
    if (auto joystick = Ref(button).As<ButtonJoystick>()) joystick->SetTravelScale(item.scale);
    button.Object().GetOrAdd<CanvasGroup>().alpha = item.hidden ? 0 : 1;
    // An unchanged mode returns early in SetToggleMode, so applying the layout again does not
    // release a crouch.
    if (item.id == ControlId::Crouch) button.SetToggleMode(!item.hold);
}

void MobileControlsLayoutApplier::ApplyJoystick(const ControlLayoutItem& item) {
    const Vector2 panel = _appliedPanelSize;
    const Vector2 size = _baseIndicatorSize * item.scale;
    const Vector2 center = ControlLayoutGeometry::Center(item, panel, size, {{0, 0}, panel});
    // The stick gets the half that holds its centre and the view gets the other; a centre exactly
    // in the middle counts as right.
    const bool isLeft = center.x < panel.x / 2;

    const auto half = [](bool left) {
        return left ? Placement::Part({0, 0}, {0.5f, 1}, {0, 0, ZoneInset, 0})
                    : Placement::Part({0.5f, 0}, {1, 1}, {ZoneInset, 0, 0, 0});
    };
    _joystickZone->SetPlace(half(isLeft));
    if (_rotationZone) _rotationZone->SetPlace(half(!isLeft));

    // Turns a panel position into one counted from the zone's corner: in a panel 1000 wide the
    // right zone begins at 500 + 20 = 520, so a centre at 700 becomes 180.
    const Vector2 corner(isLeft ? 0 : panel.x / 2 + ZoneInset, 0);
    _joystick->Indicator()->SetPlace(
        {.anchorMin = {0, 0}, .anchorMax = {0, 0}, .position = center - corner, .sizeDelta = size});
    // The drag needed for full speed grows with the drawn size of the stick.
    _joystick->ApplyLayout(item.scale * _baseScreenFraction, item.hidden);
}
