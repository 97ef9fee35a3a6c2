// Input from the controls on a touch screen. The panels of a scene hand their controls over to the sections.
#pragma once

#include "game/input/InputListeneer.h"
#include "game/input/touch/ButtonUICustom.h"
#include "game/input/touch/Joystick.h"
#include "game/input/touch/TouchPad.h"

/// One record, and the controls that fill it. While it is off the record stays empty.
template <class Record, const Record& (*last)(), void (*publish)(const Record&)>
class TouchSection {
public:
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) {
        if (!active) UpdateInput({});
        _isActive = active;
    }
    void UpdateInput(const Record& input) {
        if (_isActive) publish(input);
    }

protected:
    /// What other controls have filled in stays.
    template <class T>
    void Update(T Record::* field, const T& value) {
        Record input = last();
        input.*field = value;
        UpdateInput(input);
    }

private:
    bool _isActive = false;
};

/// A button that code can press too, beside the player.
class SharedButton {
public:
    using Change = std::function<void(const InputButton&)>;

    void Set(ButtonUICustom& button, Change change);
    void Override(const InputButton& state);

private:
    void Tell(const InputButton& state) { _change(InputButton::Max(state, _override)); }

    engine::Ref<ButtonUICustom> _button;
    engine::Subscription _changed;
    Change _change = [](const InputButton&) {};
    InputButton _override;
};

class MotionSection : public TouchSection<InputMotion, &InputListeneer::InputMotion, &InputListeneer::SetInputMotion> {
public:
    void SetMovingJoystick(Joystick& joystick);
    void SetJumpButton(ButtonUICustom& button);
    void SetCrouchButton(ButtonUICustom& button);
    void SetJumpOverrideInputButton(const InputButton& state) { _jump.Override(state); }

private:
    engine::Subscription _joystick;
    SharedButton _jump;
    engine::Subscription _crouch;
};

class RotationSection
    : public TouchSection<InputRotation, &InputListeneer::InputRotation, &InputListeneer::SetInputRotation> {
public:
    void SetRotationTouchPad(TouchPad& pad);
    /// Its finger turns the view too, together with the one on the touch pad.
    void AddLookTrack(LookTrack& track) { _tracks.emplace_back(track); }
    /// An offset for every move of the touch pad from now on.
    void SetAdditionalRotate(const engine::Vector2& offset);

private:
    void Report();

    std::vector<engine::Ref<LookTrack>> _tracks;  ///< the touch pad is the first
    engine::Vector2 _additionalRotation{0};
    engine::Subscription _moved;
    engine::Subscription _started;
};

class WeaponSection
    : public TouchSection<InputWeapons, &InputListeneer::InputWeapons, &InputListeneer::SetInputWeapons> {
public:
    void SetAtackButton(ButtonUICustom& button);
    void SetAltActionButton(ButtonUICustom& button);
    void SetRechargeButton(ButtonUICustom& button);
    void SetAtackOverrideInputButton(const InputButton& state) { _attack.Override(state); }

private:
    SharedButton _attack;
    engine::Subscription _altAction;
    engine::Subscription _recharge;
};

class InputListeneerMobile : public InputListeneer {
public:
    /// The source of the process; null, with an error in the log, when that is another kind.
    static InputListeneerMobile* Expect();

    MotionSection Motion;
    RotationSection Rotation;
    WeaponSection Weapon;

    void SwitchActiveInput(PlayerInputType type, bool enabled) override;
};
