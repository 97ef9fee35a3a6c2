// What makes a body hurtable: a collider for each body part, and one receiver that turns their hits into events.
#pragma once

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"
#include "game/weapons/core/Attack.h"

/// Goes on the object of a collider of the layer "Hit Box", anywhere below its owner, usually under a bone.
class HitBox : public engine::Component {
public:
    // Set by the scene
    WeaponSpace::HitType type = WeaponSpace::HitType::Normal;

    /// Null if the collider is not a hit box.
    static engine::Ref<HitBox> Of(const engine::Ref<engine::Collider>& collider);

    engine::Ref<HitBoxesOwner> Owner() const { return _owner; }

    /// Moves out of the animated hierarchy, under the owner, and from there follows its old place in physics steps.
    void Init(HitBoxesOwner& owner);
    void Hit(const AttackResult& result) { OnHit.Raise(result); }

    engine::Event<const AttackResult&> OnHit;

    void OnPhysicsStep() override;

private:
    engine::Ref<HitBoxesOwner> _owner;
    engine::Ref<engine::SceneObject> _target;
};

class HitBoxesOwner : public engine::Component {
public:
    /// Hits count only while active; a dead or immortal body keeps its colliders.
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) { _isActive = active; }
    void SetActiveHitboxes(bool active);

    /// Whether the hit counted.
    bool Hit(const AttackResult& result);
    void KnockBack(const engine::Vector3& velocity, bool isOverrideForce) {
        OnKnockBackEvent.Raise(velocity, isOverrideForce);
    }

    engine::Event<const AttackResult&> OnAttackedEvent;
    engine::Event<const engine::Vector3&, bool> OnKnockBackEvent;

    void OnCreate() override;

private:
    bool _isActive = true;
    std::vector<engine::Ref<HitBox>> _hitBoxes;
};
