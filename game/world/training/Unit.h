// What is shot at in the range and the tutorial. A unit exists on this client only.
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "game/character/health/VitalSigns.h"
#include "game/weapons/core/Attack.h"

class AutoCombatTarget;
class HitBoxesOwner;
namespace engine {
class ParticleSystem;
}

class Unit : public engine::Component {
public:
    // Set by the scene. A HitBoxesOwner is on the same object.
    std::string _name;
    ::VitalSigns _vitalSigns;
    engine::Ref<AutoCombatTarget> _autoCombatTarget;  ///< may be missing
    bool _isResetAfterDie = true;
    float _resetDelay = 5;  ///< seconds

    ::VitalSigns& VitalSigns() { return _vitalSigns; }

    virtual void BeAttacked(const AttackResult& attack);
    /// Revives at full health.
    virtual void Reset();

    void OnCreate() override;
    void OnStart() override { Reset(); }

protected:
    Unit() = default;

    /// Counts as a kill of the local player.
    virtual void OnDie();

    engine::Ref<HitBoxesOwner> _hitBoxesOwner;
    AttackResult _lastAttack;
};

/// Bursts when it dies, and pops up again.
class Target : public Unit {
public:
    // Set by the scene
    engine::Ref<engine::ParticleSystem> _destructionVFX;
    engine::Ref<engine::SceneObject> _model;

    /// Toggles both visibility and hit detection.
    void SetActive(bool enabled);
    void Respawn() { Reset(); }
    void Reset() override;

private:
    void OnDie() override;
    engine::Task<> RespawnLater();
};
