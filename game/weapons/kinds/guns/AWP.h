// The sniper rifle: piercing shots, exact while aiming. Each shot ends the aim.
#pragma once

#include "game/weapons/kinds/guns/Gun.h"

namespace WeaponSpace {

class AWP : public Gun {
public:
    /// A shot ends the aim, so the automatic attack waits until the scope is open.
    bool CanAutoAttack() const override;
    void OnUpdate() override;

private:
    void Init(GunData& data) override;
    void Shoot();
    engine::Task<> AfterAttackAwpProcess(engine::CancellationToken token);
};

}  // namespace WeaponSpace
