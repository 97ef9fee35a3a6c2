/*
 * Passes what touch buttons, the stick and the look areas report into the shared input records.
 * The setters subscribe to a control, and its handler rewrites one field of the last record and
 * publishes it while the section is active. Jump and attack go through SharedButton, which merges
 * the real button with a state set by code, and rotation adds up its tracks.
 */
#include "game/input/touch/InputListeneerMobile.h"

using engine::Vector2;

void SharedButton::Set(ButtonUICustom& button, Change change) {
    _button = button;
    _change = std::move(change);
    _changed = button.OnChabgeEvent.Subscribe([this](const InputButton& state) { Tell(state); });
}

void SharedButton::Override(const InputButton& state) {
    _override = state;
    // Told at once with the button's present state, so an override need not wait for the button to
    // change. Without a button an empty state stands in.
    Tell(_button ? _button->InputButton() : InputButton{});
}

void MotionSection::SetMovingJoystick(Joystick& joystick) {
    _joystick = joystick.OnChange.Subscribe([this](const Vector2& offset) { Update(&InputMotion::move, offset); });
}

void MotionSection::SetJumpButton(ButtonUICustom& button) {
    _jump.Set(button, [this](const InputButton& state) { Update(&InputMotion::jump, state); });
}

void MotionSection::SetCrouchButton(ButtonUICustom& button) {
    _crouch = button.OnChabgeEvent.Subscribe([this](const InputButton& s) { Update(&InputMotion::crouch, s); });
}

void RotationSection::SetRotationTouchPad(TouchPad& pad) {
    // Replaces the whole list, so look tracks have to be added after this call.
    _tracks = {pad};
    // Only the pad's event leads to a report. The other tracks' offsets are read at that moment,
    // so they reach the record only while the pad reports.
    _moved = pad.OnChange.Subscribe([this](const Vector2&) { Report(); });
    _started = pad.OnStart.Subscribe([this] { Update(&InputRotation::isActiveRotationMobile, true); });
}

void RotationSection::Report() {
    Vector2 moved(0);
    bool isTouched = false;
    for (const auto& track : _tracks) {
        if (!track) continue;
        moved += track->Offset();
        isTouched |= track->IsFollowing();
    }
    // The axes swap and y changes sign: a movement of (3, 2) becomes a rotate of (-2, 3), before
    // the additional rotation.
    UpdateInput({.rotate = Vector2(-moved.y, moved.x) + _additionalRotation,
                 .lobbyCameraRotation = true,
                 .isActiveRotationMobile = isTouched});
}

void RotationSection::SetAdditionalRotate(const Vector2& offset) {
    const Vector2 before = std::exchange(_additionalRotation, {-offset.y, offset.x});
    // The old offset is taken out and the new one put in, without waiting for the pad: a rotate of
    // (5, 5) with (1, 0) before and (2, 0) now becomes (6, 5).
    Update(&InputRotation::rotate, InputListeneer::InputRotation().rotate - before + _additionalRotation);
}

void WeaponSection::SetAtackButton(ButtonUICustom& button) {
    _attack.Set(button, [this](const InputButton& state) { Update(&InputWeapons::attack, state); });
}

void WeaponSection::SetAltActionButton(ButtonUICustom& button) {
    _altAction = button.OnChabgeEvent.Subscribe([this](const InputButton& s) { Update(&InputWeapons::altAction, s); });
}

void WeaponSection::SetRechargeButton(ButtonUICustom& button) {
    // This field takes just the held state, without the press and release flags.
    _recharge =
        button.OnChabgeEvent.Subscribe([this](const InputButton& s) { Update(&InputWeapons::recharge, s.pressed); });
}

InputListeneerMobile* InputListeneerMobile::Expect() {
    // A null instance fails the cast too and ends in the same error.
    if (auto* input = dynamic_cast<InputListeneerMobile*>(Instance())) return input;
    engine::Log::Error(
        "Attempt to activate InputControlShooter for the Mobile platform failed because the current InputListeneer is "
        "configured for PC.");
    return nullptr;
}

void InputListeneerMobile::SwitchActiveInput(PlayerInputType type, bool enabled) {
    switch (type) {
        case PlayerInputType::Movement: Motion.SetActive(enabled); break;
        case PlayerInputType::Rotation: Rotation.SetActive(enabled); break;
        case PlayerInputType::Weapons: Weapon.SetActive(enabled); break;
        // Environment has no section here, so only the base class deals with it.
        case PlayerInputType::Environment: break;
    }
    InputListeneer::SwitchActiveInput(type, enabled);
}
