// The weapons that the local player carries in a match: makes them from a loadout, keeps one of them in the hands,
// feeds it the input and relays what it does.
#pragma once

#include "game/base/terms/WeaponId.h"
#include "game/weapons/core/WeaponOwner.h"

class CrosshairSwitcher;
class WeaponModel;
class WeaponModelController;
class WeaponSway;

class WeaponsController : public engine::Component {
public:
    struct WeaponContainer {
        WeaponId id;
        engine::Ref<WeaponOwner> weapon;  ///< none when it could not be made
    };

    // Set by the scene
    engine::Ref<CrosshairSwitcher> _cosshairSwitcher;  ///< the scene's own when none is set
    engine::Ref<WeaponSway> _weaponSway;
    engine::Ref<WeaponAudio> _weaponAudio;
    /// At the eyes: in third person, shots are checked for obstacles from here.
    engine::Ref<engine::SceneObject> _weaponsContainer;
    engine::Ref<WeaponModelController> _weaponModelController;

    /// Once: follows the weapon bar from here on.
    void Init();
    /// Fists are added when the loadout lacks them. The weapon bar then draws the first weapon.
    void SetNewWeapons(const std::vector<WeaponId>& ids);
    /// When the view changes.
    void SetWeaponModelController(engine::Ref<WeaponModelController> controller);

    /// With the added fists, which come last.
    const std::vector<WeaponContainer>& Weapons() const { return _weaponSet; }
    /// Without them.
    int WeaponSlotCount() const { return _weaponSlotCount; }
    engine::Ref<WeaponOwner> CurrentWeapon() const;
    /// The fists stand in for a utility weapon that is used up.
    void SwitchWeaponToIndex(int slot);

    void UpdateInput(const InputWeapons& input);
    void SetSpreadMultiplier(float multiplier);
    void SetActiveInfiniteAmmo(bool enabled);

    void HideWeapon();
    void ShowWeapon();
    void OnPlayerDie();
    void OnPlayerRevive();
    /// Refills every weapon, as at a respawn.
    void ResetWeapons();
    void Reset() { ResetWeapons(); }

    engine::Event<bool> OnRunPermissionChanged;
    engine::Event<> OnStartRechargeEvent;
    engine::Event<float> OnChangeZoomEvent;
    engine::Event<int> OnChangeWeaponEvent;  ///< with the slot
    /// Raised when the whole loadout has been replaced.
    engine::Event<const std::vector<WeaponContainer>&> OnChangeWeaponSetEvent;
    /// Weapon, attack id, attack index, vectors.
    engine::Event<WeaponKey, int, uint32_t, const std::vector<engine::Vector3>&> OnAttackEvent;
    engine::Event<engine::Ref<WeaponOwner>> OnChangeCurrentWeaponEvent;
    engine::Event<const Weapon::OutputWeaponInfo&> OnChangeWeaponInfoEvent;

    void OnLateUpdate() override;

private:
    /// A utility weapon is switched away from once it has attacked and is ready again with nothing left.
    enum class UtilitySwitch { None, Attacked, Due };

    void ClearWeapons();
    std::vector<WeaponId> EnsureFists(std::vector<WeaponId> ids);
    engine::Ref<WeaponOwner> CreateWeapon(const WeaponId& id);
    engine::Ref<WeaponModel> CreateModel(const WeaponId& id, WeaponOwner& weapon);
    void UpdateWeaponsPanel();

    int ResolveWeaponIndex(int slot) const;
    int FindAvailableWeaponIndex() const;
    void EnableWeapon();
    void DisableWeapon();
    void ShowCrosshair();
    engine::Ref<CrosshairSwitcher> Crosshairs() const;

    void WeaponChangeZoom(float scale, float time);
    void OnWeaponAttack(WeaponKey key, int attackId, uint32_t attackIndex, const std::vector<engine::Vector3>& vectors);
    void OnWeaponStateChanged(WeaponState state);

    std::vector<WeaponContainer> _weaponSet;
    int _weaponSlotCount = 0;
    int _currWeapIndex = 0;
    int _selectedWeaponIndex = 0;  ///< differs from the current one while the fists stand in
    int _fistsIndex = -1;
    InputWeapons _input;  ///< for the next weapon too, since only changes are reported
    bool _isHiding = false;
    bool _isPlayerDead = false;
    bool _isInfiniteAmmo = false;
    UtilitySwitch _utilitySwitch = UtilitySwitch::None;
    std::vector<engine::Subscription> _relays;  ///< of the current weapon
};
