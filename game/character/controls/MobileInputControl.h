// The panels with the controls of a touch screen, one in each scene in which the player moves. With keyboard and mouse
// they go by themselves.
#pragma once

#include "game/input/InputListeneer.h"
#include "game/input/touch/ButtonJoystick.h"
#include "game/input/touch/Joystick.h"
#include "game/input/touch/TouchPad.h"

class InputListeneerMobile;

class MobileInputControlLobby : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _panel;  ///< seen while the player may move
    engine::Ref<Joystick> _motionJoystick;
    engine::Ref<TouchPad> _rotationTouchPad;
    engine::Ref<ControllButton> _jumpButton;
    engine::Ref<ControllButton> _crouchButton;

    void OnStart() override;

protected:
    virtual void HandOver(InputListeneerMobile& input);
    /// Lets everything go.
    virtual void Reset();

private:
    engine::Task<> ResetAtDeath();

    engine::Subscription _switched;
};

class MobileInputControlShooter : public MobileInputControlLobby {
public:
    // Set by the scene
    engine::Ref<ControllButton> _attackButton;
    engine::Ref<ControllButton> _altActionButton;
    engine::Ref<ControllButton> _rechargeButton;

protected:
    void HandOver(InputListeneerMobile& input) override;
    void Reset() override;
};
