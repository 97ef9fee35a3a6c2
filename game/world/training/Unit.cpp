/*
 * Takes hits from the HitBoxesOwner into the vital signs and, on death, registers a kill and
 * withdraws the unit as an auto combat target. Reset undoes this, and since OnStart calls it too,
 * a unit begins in the same state in which it revives.
 */
#include "game/world/training/Unit.h"

#include "engine/Engine.h"
#include "engine/render/ParticleSystem.h"
#include "game/input/AutoCombatTarget.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/KillManager.h"

using namespace engine;

void Unit::OnCreate() {
    _hitBoxesOwner = Object().Get<HitBoxesOwner>();
    _hitBoxesOwner->OnAttackedEvent.Subscribe(*this, [this](const AttackResult& attack) { BeAttacked(attack); });
    _vitalSigns.OnDie.Subscribe(*this, [this] { OnDie(); });
    if (_autoCombatTarget) _autoCombatTarget->SetActive(true);
}

void Unit::BeAttacked(const AttackResult& attack) {
    // Kept before the damage is dealt, as OnDie reads the weapon and damage type from it.
    _lastAttack = attack;
    _vitalSigns.TakeDamage(attack.damage);
}

void Unit::OnDie() {
    if (_autoCombatTarget) _autoCombatTarget->SetActive(false);
    KillManager::RegisterKill(_name, _lastAttack.weaponKey, _lastAttack.damageType);
}

void Unit::Reset() {
    _vitalSigns.Reset();
    if (_autoCombatTarget) _autoCombatTarget->SetActive(true);
}

void Target::SetActive(bool enabled) {
    _model->SetActive(enabled);
    _hitBoxesOwner->SetActiveHitboxes(enabled);
    _hitBoxesOwner->SetActive(enabled);
}

void Target::OnDie() {
    Unit::OnDie();
    SetActive(false);
    _destructionVFX->Play();
    if (_isResetAfterDie) RespawnLater().Forget();
}

Task<> Target::RespawnLater() {
    // Tied to the target's lifetime, so Respawn isn't run on a destroyed one.
    co_await Delay(_resetDelay, LifetimeToken());
    Respawn();
}

void Target::Reset() {
    Unit::Reset();
    SetActive(true);
}
