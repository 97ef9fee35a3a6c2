// A part of a local weapon's behaviour that kinds combine: aiming, spread, the geometry of an attack.
#pragma once

class WeaponOwner;

class WeaponModule {
public:
    WeaponModule() = default;
    WeaponModule(const WeaponModule&) = delete;
    virtual ~WeaponModule() = default;

    /// The weapon owns the module.
    virtual void SetOwner(WeaponOwner& weapon) { _weapon = &weapon; }
    virtual void OnWeaponShow() {}
    virtual void OnWeaponHide() {}

protected:
    WeaponOwner& Owner() const { return *_weapon; }

private:
    WeaponOwner* _weapon = nullptr;
};
