/*
 * Hurts players by where they are. PeriodicDamageSource keeps a list of victims, each with its own
 * time since the last tick; DamageZone fills it from trigger events and DamageHeight from the
 * local player's height. DieRadius uses no list and counts the seconds that the local player
 * spends outside a circle.
 */
#include "game/world/zones/DamageZones.h"

#include "engine/Engine.h"
#include "game/character/OwnerController.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/PlayerComponents.h"
#include "game/weapons/core/Attack.h"

#include <algorithm>

using namespace engine;

namespace {

bool Lives(const OwnerShooterController& player) { return player.Object().Get<OwnerController>()->IsAlive(); }

void Hurt(OwnerShooterController& player, const Damage& damage) {
    player.ApplayDamageFromGame({damage, player.Object().Position(), WeaponKey::None, DamageType::Die});
}

Ref<OwnerShooterController> LocalPlayer() {
    const auto components = PlayerShooterComponents::Instance();
    return components ? components->_ownerShooterController : nullptr;
}

}  // namespace

void PeriodicDamageSource::AddOvner(OwnerShooterController& owner) {
    const Ref<OwnerShooterController> player = owner;
    // A newcomer starts with a full interval, so the next physics step hurts at once. Adding a
    // player already listed changes nothing and doesn't restart the interval.
    if (std::ranges::count(_insideOwner, player, &Victim::owner) == 0) _insideOwner.push_back({player, _timeTick});
}

void PeriodicDamageSource::RemoveOvner(const Ref<OwnerShooterController>& owner) {
    std::erase_if(_insideOwner, [&](const Victim& victim) { return victim.owner == owner; });
}

void PeriodicDamageSource::OnPhysicsStep() {
    std::erase_if(_insideOwner, [](const Victim& victim) { return !victim.owner; });
    // By index: a damage handler may remove the player.
    for (size_t i = 0; i < _insideOwner.size(); ++i) {
        Victim& victim = _insideOwner[i];
        // The dead stay listed but their time stands still.
        if (!Lives(*victim.owner)) continue;
        victim.sinceTick += Time::FixedDelta();
        if (victim.sinceTick < _timeTick) continue;
        // Drops the surplus, so intervals round up to whole steps: with steps of 0.02, a _timeTick
        // of 0.05 hurts about every 0.06 seconds. It is also the last write to victim before Hurt,
        // whose handler may remove the entry.
        victim.sinceTick = 0;
        Hurt(*victim.owner, _damage);
        if (!_audio) continue;
        _audioClips.GetAudioClipSetting().SetInAudio(*_audio);
        _audio->Play();
    }
}

void DamageZone::OnCreate() {
    for (const auto& zone : _zones) {
        zone->OnEnterPlayerEvent.Subscribe(*this, [this](TriggerZone::ColliderRef collider) { OnEnter(collider); });
        zone->OnExitPlayerEvent.Subscribe(*this, [this](TriggerZone::ColliderRef collider) { OnExit(collider); });
    }
}

void DamageZone::OnEnter(const TriggerZone::ColliderRef& collider) {
    if (auto owner = collider->Object().Get<OwnerShooterController>()) {
        AddOvner(*owner);
    } else {
        Log::Error("У игрока не найден OwnerShooterController! (Enter)");
    }
}

void DamageZone::OnExit(const TriggerZone::ColliderRef& collider) {
    if (!collider) return;  // destroyed inside: the next step forgets it
    if (auto owner = collider->Object().Get<OwnerShooterController>()) {
        RemoveOvner(owner);
    } else {
        Log::Error("У игрока не найден OwnerShooterController! (Exit)");
    }
}

void DamageHeight::OnPhysicsStep() {
    if (!_controller) {
        _controller = LocalPlayer();
        // A new player isn't on the list yet, so the flag must not carry over from the previous
        // one.
        _isEnter = false;
    } else if (Lives(*_controller)) {
        Run();
    }
    // Comes after Run, so a player who has just dropped below the height is hurt in the same step.
    PeriodicDamageSource::OnPhysicsStep();
}

void DamageHeight::Run() {
    const float height = _controller->Object().Position().y;
    // Both comparisons are strict, so at exactly _dieHeight nothing changes. With -10, a player
    // enters at -10.5, stays in at -10 and leaves at -9.9.
    if (!_isEnter && height < _dieHeight) {
        AddOvner(*_controller);
        _isEnter = true;
    } else if (_isEnter && height > _dieHeight) {
        RemoveOvner(_controller);
        _isEnter = false;
    }
}

void DieRadius::OnStart() {
    if (_instantDeath) _damagePerSeconds = std::numeric_limits<float>::infinity();
    _controller = LocalPlayer();
    if (!_controller) Log::Warning("OwnerShooterControllerне найден в старте");
}

void DieRadius::OnUpdate() {
    if (_controller) {
        Run();
    } else {
        _controller = LocalPlayer();
    }
}

void DieRadius::Run() {
    // Height is ignored: a player at (3, 50, 4) from the centre is 5 away. Coming back inside
    // clears the time, so short trips out don't add up.
    if (Length(ProjectOnPlane(_controller->Object().Position() - Object().Position(), Up)) < _dieRadius) {
        _timer = 0;
        return;
    }
    _timer += Time::Delta();
    if (_timer < 1) return;
    // Carries the rest over, so the pace stays at one hit per second: 1.02 leaves 0.02.
    _timer -= 1;
    Hurt(*_controller, {_damagePerSeconds});
}
