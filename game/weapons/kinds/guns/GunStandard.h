// Hit-scan guns that fire one bullet with each shot.
#pragma once

#include "game/weapons/kinds/guns/Gun.h"

namespace WeaponSpace {

/// Fires for as long as the button is held.
class GunStandard : public Gun {
public:
    void OnUpdate() override { ReadInput(_input.attack.pressed); }

protected:
    void Init(GunData& data) override;
    void ReadInput(bool isTriggerPulled);
    virtual void Shoot() { ShootOnce(); }
};

/// Fires with each press, as fast as the player can press.
class P226 : public GunStandard {
public:
    void OnUpdate() override;
};

/// Fires a burst with each press.
class M16 : public GunStandard {
public:
    void OnUpdate() override { ReadInput(_input.attack.pressDown); }

private:
    void Shoot() override;
    engine::Task<> ShootingProcess(engine::CancellationToken token);
};

/// Single shots while aiming; from the hip, a held button fans the hammer.
class Revolver : public GunStandard {
public:
    void UpdateInput(const InputWeapons& input) override;
    void OnUpdate() override;

    engine::Event<> OnShotStandatrt;  ///< after an aimed shot
    engine::Event<> OnShotHeavyFire;  ///< after each fanned shot

private:
    void Shoot() override;
    void ShootHeavyFire();
    engine::Task<> HeavyFire(engine::CancellationToken token);
    void OnEndHeavyFire();

    bool _isClicked = false;  ///< since the last fanned shot
};

}  // namespace WeaponSpace
