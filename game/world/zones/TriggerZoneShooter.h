// Zones of weapons, such as smoke and fire: they track occupants by kind, and several can count as one area.
#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Rigidbody.h"

#include <vector>

class HitBox;
class HitBoxesOwner;
class OwnerShooterController;

/// An area's occupants, in the order of entry. Somebody who was destroyed inside leaves as an empty reference.
class ZoneOccupants {
public:
    using OwnerRef = engine::Ref<OwnerShooterController>;
    using BodyRef = engine::Ref<HitBoxesOwner>;
    using RigidbodyRef = engine::Ref<engine::Rigidbody>;

    const std::vector<OwnerRef>& InsideOwners() const { return _insideOwners; }
    const std::vector<BodyRef>& InsideHitBoxesOwners() const { return _insideHitBoxesOwners; }
    const std::vector<RigidbodyRef>& InsideRigidbodies() const { return _insideRigidbodies; }
    int TotalInsideCount() const {
        return int(_insideOwners.size() + _insideHitBoxesOwners.size() + _insideRigidbodies.size());
    }

    // For every kind, before the event of the kind.
    engine::Event<> OnEnterEvent;
    engine::Event<> OnExitEvent;
    engine::Event<OwnerRef> OnEnterOwnerEvent;
    engine::Event<OwnerRef> OnExitOwnerEvent;
    engine::Event<BodyRef> OnEnterHitBoxesOwnerEvent;
    engine::Event<BodyRef> OnExitHitBoxesOwnerEvent;
    engine::Event<RigidbodyRef> OnEnterRigidbodyEvent;
    engine::Event<RigidbodyRef> OnExitRigidbodyEvent;

protected:
    template <class T>
    void Enter(std::vector<T>& inside, const T& who, engine::Event<T>& event);
    template <class T>
    void Exit(std::vector<T>& inside, const T& who, engine::Event<T>& event);

    std::vector<OwnerRef> _insideOwners;
    std::vector<BodyRef> _insideHitBoxesOwners;
    std::vector<RigidbodyRef> _insideRigidbodies;
};

/// Goes on the object of a trigger collider.
class TriggerZoneShooter : public engine::Component, public engine::TriggerListener, public ZoneOccupants {
public:
    /// The local player by its controller, other bodies by their hit boxes.
    enum class ModeType { Owner = 0, Remote = 1, OwnerAndRemote = 2 };

    // Set by the scene
    bool _isActive = true;
    ModeType _mode = ModeType::Owner;
    bool _reactRigidbody = false;

    bool IsActive() const;
    bool IsTriggered() const { return TotalInsideCount() > 0; }
    /// Switching on finds who is inside already; switching off makes everybody leave.
    void SetActive(bool enabled);

    void OnCreate() override;
    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    void OnDisable() override { ExitAll(); }

private:
    /// A collider's classification on entry: it may be destroyed by the time it leaves.
    struct Visitor {
        engine::Ref<engine::Collider> collider;
        std::optional<OwnerRef> owner;
        std::optional<BodyRef> body;
        std::optional<RigidbodyRef> rigidbody;
    };

    void FindAlreadyInside();
    void ExitAll();

    engine::Ref<engine::Collider> _triggerCollider;
    std::vector<Visitor> _visitors;
};

/// The union of several zones as one area.
class TriggerZoneGroup : public ZoneOccupants {
public:
    /// The zone's current occupants are not added.
    void AddTrigger(TriggerZoneShooter& zone);
    /// Raises no exit events: switch the zone off first.
    void RemoveTrigger(TriggerZoneShooter& zone);

private:
    struct Member {
        engine::Ref<TriggerZoneShooter> zone;
        std::vector<engine::Subscription> subscriptions;
    };

    template <class T>
    void Follow(Member& member, std::vector<T> ZoneOccupants::* inside, engine::Event<T> ZoneOccupants::* enter,
                engine::Event<T> ZoneOccupants::* exit);

    std::vector<Member> _triggers;
};
