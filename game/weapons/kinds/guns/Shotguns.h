// Guns that fire a cone of hit-scan pellets with each cartridge.
#pragma once

#include "game/weapons/kinds/guns/Gun.h"

#include <span>

namespace WeaponSpace {

class GunShootInCircle : public Gun {
public:
    /// Spread evenly; `angle` is the cone's half-angle in degrees.
    static void GetRandomDirectionsInCone(const engine::Vector3& target, float angle, std::span<engine::Vector3> out);

protected:
    void Init(GunData& data) override;
    void MakeAttack() override;

private:
    std::vector<engine::Vector3> _attackDirections;  ///< the look direction, then the pellets
};

/// Fires with each press, also during the pause.
class SawnOff : public GunShootInCircle {
public:
    void OnUpdate() override;
};

/// Pump action: each shot ends the aim, and shells go in one by one until the player fires.
class Remington870 : public GunShootInCircle {
public:
    void OnUpdate() override;

    engine::Event<> OnStartRechargeTacticalEvent;  ///< with shells left
    engine::Event<> OnStartRechargeFirstEvent;     ///< from empty
    engine::Event<> OnStartRechargeOneEvent;       ///< before each further shell
    engine::Event<> OnEndRechargeEvent;            ///< the last phase begins

private:
    void Shoot();
    engine::Task<> RechargeProcess(engine::CancellationToken token) override;
};

}  // namespace WeaponSpace
