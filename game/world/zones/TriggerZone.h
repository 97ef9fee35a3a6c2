// Reports the local player entering and leaving. Goes on the object of a trigger collider. A player with several
// colliders enters with the first and leaves with the last; so do rigid bodies, if enabled.
#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Collision.h"
#include "engine/physics/Rigidbody.h"

#include <vector>

class TriggerZone : public engine::Component, public engine::TriggerListener {
public:
    // Set by the scene
    bool _reactRigidbody = false;

    using ColliderRef = engine::Ref<engine::Collider>;
    using RigidbodyRef = engine::Ref<engine::Rigidbody>;

    bool IsActive() const { return !_insidePlayerColliders.empty(); }

    engine::Event<> OnEnterEvent;
    engine::Event<> OnExitEvent;
    // With the collider that came first.
    engine::Event<ColliderRef> OnEnterPlayerEvent;
    engine::Event<ColliderRef> OnExitPlayerEvent;
    engine::Event<RigidbodyRef> OnEnterRigidbodyEvent;
    engine::Event<RigidbodyRef> OnExitRigidbodyEvent;

    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(const ColliderRef& other) override;
    void OnDisable() override;

private:
    struct TrackedBody {
        ColliderRef collider;
        RigidbodyRef body;
    };

    void TellPlayerExit(ColliderRef last);

    std::vector<ColliderRef> _insidePlayerColliders;
    ColliderRef _playerEventCollider;
    std::vector<TrackedBody> _insideRigidbodies;
};

/// Reports every collider with a certain tag, without counting them.
class TriggerZonePlayerNetwork : public engine::Component, public engine::TriggerListener {
public:
    // Set by the scene
    std::string _triggerObjectTag = "Player";
    engine::Event<> _onEnter;
    engine::Event<> _onExit;

    void OnTriggerEnter(engine::Collider& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
};
