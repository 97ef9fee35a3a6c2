/*
 * Spins the chain by advancing a looping phase and writing it as a weight to the chain's blend
 * shapes. Init finds the shapes and subscribes to the local weapon's state or to the replica's
 * events. Those handlers set only _attacking and _attackUntil, from which OnLateUpdate picks the
 * speed.
 */
#include "game/weapons/views/thirdperson/ChainsawChainMotion.h"

#include "engine/frame/Time.h"
#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/models/WeaponModel.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"

using namespace engine;

void ChainsawChainMotion::Init(WeaponModel& model, Weapon& weapon) {
    if (_weapon) return;
    _model = model;
    _weapon = weapon;
    for (auto& renderer : Object().GetAllInChildren<SkinnedMeshRenderer>(true)) {
        for (int i = 0; renderer->mesh && i < std::ssize(renderer->blendShapes); ++i) {
            if (renderer->blendShapes[i].ends_with("SawRotate")) _shapes.push_back({renderer, i});
        }
    }
    if (auto owner = _weapon.As<WeaponOwner>()) {
        owner->OnChangeStateEvent.Subscribe(*this, [this](WeaponState state) {
            _attacking = state == WeaponState::Attacking || state == WeaponState::AfterAttack;
        });
    }
    if (auto remote = _weapon.As<WeaponRemote>()) {
        remote->OnAttackEvent.Subscribe(*this, [this] {
            const WeaponSettings& settings = _weapon->Data().settings;
            // The end of a swing is worked out here: a delay of 0.2 s and 0.5 s between attacks
            // keep the chain fast for 0.7 s.
            _attackUntil = Time::Now() + settings.timeAttackDelay + settings.timeBetweenAttack;
        });
        remote->OnChangeAttackHoldEvent.Subscribe(*this, [this](bool isHeld) { _attacking = isHeld; });
    }
}

void ChainsawChainMotion::OnLateUpdate() {
    if (!_model || _model->IsDroped() || !_weapon || !_weapon->Object().IsActiveInHierarchy()) return;
    _phase += Time::Delta() * (_attacking || Time::Now() < _attackUntil ? AttackSpeed : IdleSpeed);
    // Keeps the fraction, so the phase stays below 1: at 27 cycles a second, a 0.05 s frame takes
    // 0.9 to 2.25, which becomes 0.25, a weight of 25.
    _phase -= std::floor(_phase);
    for (const ChainShape& shape : _shapes) shape.renderer->SetBlendShapeWeight(shape.index, _phase * 100);
}

void ChainsawChainMotion::OnDisable() {
    // Otherwise a saw disabled in mid-swing could still run fast when it is shown again.
    _attacking = false;
    _attackUntil = 0;
}
