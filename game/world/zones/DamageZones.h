// Places that hurt the local player: inside a volume, below a height, or outside a circle.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/base/terms/Damage.h"
#include "game/world/zones/TriggerZone.h"

#include <limits>

class OwnerShooterController;

/// Damages anyone inside in the next physics step, and from then on at every tick.
class PeriodicDamageSource : public engine::Component {
public:
    // Set by the scene
    Damage _damage{std::numeric_limits<float>::infinity()};
    float _timeTick = 1;                      ///< seconds
    engine::Ref<engine::AudioSource> _audio;  ///< may be missing
    AudioPlayer::AudioMultiClipsSetting _audioClips;

    void AddOvner(OwnerShooterController& owner);
    void RemoveOvner(const engine::Ref<OwnerShooterController>& owner);

    void OnPhysicsStep() override;

protected:
    PeriodicDamageSource() = default;

private:
    struct Victim {
        engine::Ref<OwnerShooterController> owner;
        float sinceTick;
    };

    std::vector<Victim> _insideOwner;
};

/// Leaving any of its zones ends the damage.
class DamageZone : public PeriodicDamageSource {
public:
    // Set by the scene
    std::vector<engine::Ref<TriggerZone>> _zones;

    void OnCreate() override;

private:
    void OnEnter(const TriggerZone::ColliderRef& collider);
    void OnExit(const TriggerZone::ColliderRef& collider);
};

class DamageHeight : public PeriodicDamageSource {
public:
    // Set by the scene
    float _dieHeight = 0;

    void OnPhysicsStep() override;

private:
    void Run();

    engine::Ref<OwnerShooterController> _controller;
    bool _isEnter = false;
};

/// Hurts once a second while the player, seen from above, is that far from the object.
class DieRadius : public engine::Component {
public:
    // Set by the scene
    float _dieRadius = 1;
    float _damagePerSeconds = 10;
    bool _instantDeath = false;

    void OnStart() override;
    void OnUpdate() override;

private:
    void Run();

    engine::Ref<OwnerShooterController> _controller;
    float _timer = 0;
};
