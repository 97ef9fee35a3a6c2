/*
 * Lets hit boxes follow an animated body while they hang directly under their owner, and gathers
 * their hits there. OnCreate finds the boxes, Init detaches them, and OnPhysicsStep copies the
 * pose of the target left behind. A hit raised on a box reaches OnAttackedEvent through the
 * owner's Hit, which drops it while inactive.
 */
#include "game/weapons/kinds/hits/HitBox.h"

#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;
using WeaponSpace::Expandings;

Ref<HitBox> HitBox::Of(const Ref<Collider>& collider) {
    if (!collider || !Expandings::IsIn(*collider, Expandings::HitMask())) return nullptr;
    return collider->Object().Get<HitBox>();
}

void HitBox::Init(HitBoxesOwner& owner) {
    _owner = owner;
    SceneObject& box = Object();
    // A box on the owner's own object can't become its child; it gets no target, so OnPhysicsStep
    // skips it.
    if (&box == &owner.Object()) return;
    // Has to come before SetParent: the parent and local pose read here are still those of the old
    // place.
    _target = SceneObject::Create(box.name + " Target", box.Parent());
    _target->SetLocalPose(box.LocalPosition(), box.LocalRotation());
    box.SetParent(&owner.Object());
}

void HitBox::OnPhysicsStep() {
    if (!_target) return;
    SceneObject& box = Object();
    // Every move costs the physics world an update.
    if (box.Position() == _target->Position() && box.Rotation() == _target->Rotation()) return;
    box.SetPose(_target->Position(), _target->Rotation());
}

void HitBoxesOwner::OnCreate() {
    _hitBoxes = Object().GetAllInChildren<HitBox>(true);
    for (const Ref<HitBox>& box : _hitBoxes) {
        box->Init(*this);
        box->OnHit.Subscribe(*this, [this](const AttackResult& result) { Hit(result); });
    }
}

void HitBoxesOwner::SetActiveHitboxes(bool active) {
    for (const Ref<HitBox>& box : _hitBoxes) box->Object().SetActive(active);
}

bool HitBoxesOwner::Hit(const AttackResult& result) {
    // Checked first: a killing hit deactivates the body, but still counts.
    if (!_isActive) return false;
    OnAttackedEvent.Raise(result);
    return true;
}
