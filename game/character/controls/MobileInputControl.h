// The panels with the controls of a touch screen, one in each scene in which the player moves. With keyboard and mouse
// they remove themselves.
#pragma once

#include "game/input/InputListeneer.h"
#include "game/input/touch/ButtonJoystick.h"
#include "game/input/touch/Joystick.h"
#include "game/input/touch/TouchPad.h"

class InputListeneerMobile;
class PlayerComponents;
class WeaponOwner;
struct WeaponData;

class MobileInputControlLobby : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _panel;  ///< seen while the player lives and may move
    engine::Ref<Joystick> _motionJoystick;
    engine::Ref<TouchPad> _rotationTouchPad;
    engine::Ref<ControllButton> _jumpButton;
    engine::Ref<ControllButton> _crouchButton;

    void OnStart() override;

protected:
    virtual void HandOver(InputListeneerMobile& input);
    virtual void Follow(PlayerComponents& player);
    /// Lets everything go.
    virtual void Reset();
    void ShowPanel(bool isAlive);

private:
    engine::Task<> FollowPlayers();

    bool _mayMove = false;
    bool _isAlive = true;
    engine::Subscription _switched;
};

/// Shows the buttons that the weapon in hand needs.
class MobileInputControlShooter : public MobileInputControlLobby {
public:
    // Set by the scene
    engine::Ref<ControllButton> _attackButton;
    engine::Ref<ControllButton> _altActionButton;
    engine::Ref<ControllButton> _rechargeButton;

    void OnStart() override;
    void OnDestroy() override;

private:
    void HandOver(InputListeneerMobile& input) override;
    void Follow(PlayerComponents& player) override;
    void Reset() override;
    void ReleaseWeapon();
    void ChangeWeapon(engine::Ref<WeaponOwner> weapon);
    void UpdateButtonsView();

    std::shared_ptr<WeaponData> _weaponData;  ///< of the weapon in hand
};
