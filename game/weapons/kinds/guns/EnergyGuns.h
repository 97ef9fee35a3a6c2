// Hit-scan guns without spread, whose shots explode or bounce.
#pragma once

#include "game/weapons/kinds/guns/Gun.h"

namespace WeaponSpace {

class Exogun : public Gun {
public:
    void OnUpdate() override;

private:
    void Init(GunData& data) override;
    void MakeAttack() override;
    void OnCreateBullet(Bullet& bullet) override;
};

/// A laser. It has no magazine, so it is no Gun.
class EnergyRifle : public WeaponOwner {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void OnUpdate() override;

private:
    void Shoot();
};

}  // namespace WeaponSpace
