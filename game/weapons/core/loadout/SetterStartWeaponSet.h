// Has the player choose a loadout before playing, and again after a respawn with empty hands.
#pragma once

#include "game/input/ControlStateRequest.h"
#include "game/weapons/core/WeaponSet.h"

class OwnerShooterController;

enum class WeaponSetType {
    All = 0,
    Save = 1,  ///< what the player owns
    Customizable = 2,
};

class SetterStartWeaponSet : public engine::Component {
public:
    // Set by the scene
    bool _infiniteAmmo = false;
    WeaponSetType _type = WeaponSetType::All;
    WeaponSet _customizeSet;

    /// The player can neither move nor turn until the choice is made.
    void ShowWeaponSelector();

    void OnStart() override { FollowPlayer().Forget(); }
    void OnDestroy() override;

private:
    engine::Task<> FollowPlayer();
    engine::Task<> OpenWhenLoaded();
    bool TryOpen();
    WeaponSet OfferedSet() const;
    void OnWeaponSelectorStop();

    bool _ifOpen = false;  ///< or about to
    ControlStateRequest _controls;
    engine::Ref<OwnerShooterController> _ownerController;
    engine::Subscription _selectionEnded;
};
