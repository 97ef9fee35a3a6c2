/*
 * Tracks who is inside a zone as players, hit box owners and rigid bodies, and merges several
 * zones into one area. Each collider of interest is classified on entry and kept as a visitor; its
 * exit is resolved from that record, not from the collider. Enter and Exit keep the lists free of
 * duplicates and change them before they raise events. A group relies on that order: it listens to
 * its zones and reads their lists to decide whether somebody has left all of them.
 */
#include "game/world/zones/TriggerZoneShooter.h"

#include "engine/physics/Physics.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/kinds/hits/HitBox.h"

#include <algorithm>

using namespace engine;

// A repeated entry changes nothing and raises nothing, so the same occupant may be reported once
// per collider.
template <class T>
void ZoneOccupants::Enter(std::vector<T>& inside, const T& who, Event<T>& event) {
    if (std::ranges::count(inside, who) > 0) return;
    inside.push_back(who);
    OnEnterEvent.Raise();
    event.Raise(who);
}

template <class T>
void ZoneOccupants::Exit(std::vector<T>& inside, const T& who, Event<T>& event) {
    if (std::erase(inside, who) == 0) return;
    OnExitEvent.Raise();
    event.Raise(who);
}

void TriggerZoneShooter::OnCreate() { _triggerCollider = Object().Get<Collider>(); }

bool TriggerZoneShooter::IsActive() const {
    return _isActive && _triggerCollider && _triggerCollider->IsActiveAndEnabled();
}

void TriggerZoneShooter::SetActive(bool enabled) {
    // The flag changes before FindAlreadyInside runs, because OnTriggerEnter rejects colliders
    // while the zone is inactive.
    if (std::exchange(_isActive, enabled) == enabled) return;
    if (!enabled) {
        ExitAll();
    } else if (IsActive()) {
        FindAlreadyInside();
    }
}

void TriggerZoneShooter::OnTriggerEnter(Collider& other) {
    static const int playerLayer = Layers::Named("Player"), hitLayer = Layers::Named("Hit Box");
    // FindAlreadyInside may have added a collider that physics reports too; a second record would
    // survive the single exit.
    if (!IsActive() || std::ranges::count(_visitors, Ref<Collider>(other), &Visitor::collider) > 0) return;
    const SceneObject& object = other.Object();
    Visitor visitor{.collider = other};
    if (_mode != ModeType::Remote && object.Layer() == playerLayer) {
        if (auto owner = object.Get<OwnerShooterController>()) visitor.owner = owner;
    }
    if (_mode != ModeType::Owner && object.Layer() == hitLayer) {
        if (auto hitBox = object.Get<HitBox>()) visitor.body = hitBox->Owner();
    }
    if (_reactRigidbody && other.AttachedRigidbody()) visitor.rigidbody = other.AttachedRigidbody();
    // Without a record, the later exit of this collider is ignored.
    if (!visitor.owner && !visitor.body && !visitor.rigidbody) return;

    _visitors.push_back(visitor);
    if (visitor.owner) Enter(_insideOwners, *visitor.owner, OnEnterOwnerEvent);
    if (visitor.body) Enter(_insideHitBoxesOwners, *visitor.body, OnEnterHitBoxesOwnerEvent);
    if (visitor.rigidbody) Enter(_insideRigidbodies, *visitor.rigidbody, OnEnterRigidbodyEvent);
}

void TriggerZoneShooter::OnTriggerExit(const Ref<Collider>& other) {
    const auto found = std::ranges::find(_visitors, other, &Visitor::collider);
    if (found == _visitors.end()) return;
    const Visitor visitor = *found;
    _visitors.erase(found);
    if (visitor.owner) Exit(_insideOwners, *visitor.owner, OnExitOwnerEvent);
    // A body with three hit boxes inside leaves when the third record is gone.
    if (visitor.body && std::ranges::count(_visitors, visitor.body, &Visitor::body) == 0) {
        Exit(_insideHitBoxesOwners, *visitor.body, OnExitHitBoxesOwnerEvent);
    }
    if (visitor.rigidbody) Exit(_insideRigidbodies, *visitor.rigidbody, OnExitRigidbodyEvent);
}

void TriggerZoneShooter::FindAlreadyInside() {
    const SceneObject& own = Object();
    const Bounds bounds = _triggerCollider->WorldBounds();
    for (const auto& other : Physics::OverlapBox(bounds.center, bounds.extents, Identity,
                                                 Layers::CollidingWith(own.Layer()), TriggerQuery::Include)) {
        if (!other || other == _triggerCollider || !other->IsActiveAndEnabled()) continue;
        const SceneObject& object = other->Object();
        // The world box can be larger than the shape. For a sphere of radius 1, a tiny collider at
        // (0.9, 0.9, 0.9) is in the box but 1.56 from the centre, so the real shapes are tested.
        if (Physics::Penetration(*_triggerCollider, own.Position(), own.Rotation(), *other, object.Position(),
                                 object.Rotation())) {
            OnTriggerEnter(*other);
        }
    }
}

void TriggerZoneShooter::ExitAll() {
    // Cleared before the first event, so that a group sees this zone as empty.
    _visitors.clear();
    const auto owners = std::exchange(_insideOwners, {});
    const auto bodies = std::exchange(_insideHitBoxesOwners, {});
    const auto rigidbodies = std::exchange(_insideRigidbodies, {});
    const auto tell = [this](const auto& leaving, auto& event) {
        for (const auto& who : leaving) {
            OnExitEvent.Raise();
            event.Raise(who);
        }
    };
    tell(owners, OnExitOwnerEvent);
    tell(bodies, OnExitHitBoxesOwnerEvent);
    tell(rigidbodies, OnExitRigidbodyEvent);
}

// Mirrors one kind of occupant from a zone into the group; the member pointers pick that kind's
// list and events on both. The handlers capture the group but not the member, which moves when
// _triggers grows.
template <class T>
void TriggerZoneGroup::Follow(Member& member, std::vector<T> ZoneOccupants::* inside, Event<T> ZoneOccupants::* enter,
                              Event<T> ZoneOccupants::* exit) {
    ZoneOccupants& zone = *member.zone;
    member.subscriptions.push_back(
        (zone.*enter).Subscribe([=, this](T who) { Enter(this->*inside, who, this->*enter); }));
    member.subscriptions.push_back((zone.*exit).Subscribe([=, this](T who) {
        // The leaving zone has already dropped the occupant, so it needs no exception here. With
        // somebody in zones A and B, leaving A finds B still holding them and stays silent;
        // leaving B then raises the group's exit.
        const auto holds = [&](const Member& other) {
            return other.zone && std::ranges::count((*other.zone).*inside, who) > 0;
        };
        if (std::ranges::none_of(_triggers, holds)) Exit(this->*inside, who, this->*exit);
    }));
}

void TriggerZoneGroup::AddTrigger(TriggerZoneShooter& zone) {
    if (std::ranges::count(_triggers, Ref<TriggerZoneShooter>(zone), &Member::zone) > 0) return;
    using Group = TriggerZoneGroup;
    Member& member = _triggers.emplace_back();
    member.zone = zone;
    Follow(member, &Group::_insideOwners, &Group::OnEnterOwnerEvent, &Group::OnExitOwnerEvent);
    Follow(member, &Group::_insideHitBoxesOwners, &Group::OnEnterHitBoxesOwnerEvent, &Group::OnExitHitBoxesOwnerEvent);
    Follow(member, &Group::_insideRigidbodies, &Group::OnEnterRigidbodyEvent, &Group::OnExitRigidbodyEvent);
}

void TriggerZoneGroup::RemoveTrigger(TriggerZoneShooter& zone) {
    std::erase_if(_triggers, [&](const Member& member) { return member.zone.Get() == &zone; });
}
