// Open while a round of a duel waits to start: the moment to change weapons.
#pragma once

#include "engine/ui/controls/PushButton.h"
#include "game/ui/Window.h"

class WaitingStartRoundWindowTeam : public UI::Window {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _buttonChangeWeapon;

    bool HasRequiredReferences() const { return bool(_buttonChangeWeapon); }
    void ChangeWeapon();

    ControlState State() const override { return ControlState::DontMove; }
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _keys.End(); }

private:
    engine::Subscription _keys;
};
