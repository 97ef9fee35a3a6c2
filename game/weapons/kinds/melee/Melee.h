// Close-combat weapons: the plain swing, and the blades that add an ability to it.
#pragma once

#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/data/MeleeData.h"
#include "game/weapons/kinds/melee/Ability.h"
#include "game/world/zones/PlayerSpeedChanger.h"

class AttackMeleeModule;

namespace WeaponSpace {

class Melee : public WeaponOwner {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;

protected:
    virtual void Init(MeleeData&) {}
};

/// Empty hands, which never attack.
class Fists : public Melee {};

class MeleeStandard : public Melee {
public:
    void OnUpdate() override;

protected:
    void Init(MeleeData& data) override;
    virtual void StartAttack();
    virtual void ReadAltButton() {}
    AttackMeleeModule& MeleeModule() const;

private:
    engine::Task<> AttackStandarcProcess(engine::CancellationToken token);
    void OnEndAttackStandard();
};

/// A blade with a place for an ability. By itself it has none, and swings like any other.
class Braid : public MeleeStandard, public IHaveAbility {
public:
    WeaponSpace::Ability& Ability() override { return _ability; }
    void OnDestroy() override { _ability.Dispose(); }

protected:
    WeaponSpace::Ability _ability;
};

/// Speeds up the player who holds it. Its ability is a stab that always hits a weak spot.
class Knife : public Braid {
public:
    void Show() override;
    void Hide() override;
    void OnDestroy() override;

private:
    void Init(MeleeData& data) override;
    void StartAttack() override;
    void ReadAltButton() override;
    void AltAttack();
    engine::Task<> AltActionProcess(engine::CancellationToken token);
    engine::Task<> AfterAltAttackProcess(engine::CancellationToken token);

    PlayerSpeedChanger _speedChanger;
};

/// Its ability is a dash along the view, also in the middle of a swing.
class Scythe : public Braid {
    void Init(MeleeData& data) override;
    void ReadAltButton() override;
    void Dash();
};

}  // namespace WeaponSpace
