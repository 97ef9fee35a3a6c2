/*
 * Turns collider contacts into one entry and one exit per player or rigid body, by keeping lists
 * of the colliders inside. The first player collider is remembered and passed with both player
 * events. Disabling the zone empties the lists and reports the exits itself. The class that goes
 * by tags keeps no lists and raises an event for each matching collider.
 */
#include "game/world/zones/TriggerZone.h"

#include "engine/physics/Layers.h"

#include <algorithm>

using namespace engine;

void TriggerZone::OnTriggerEnter(Collider& other) {
    static const int playerLayer = Layers::Named("Player");
    if (other.Object().Layer() == playerLayer) {
        _insidePlayerColliders.push_back(other);
        if (_insidePlayerColliders.size() > 1) return;
        _playerEventCollider = other;
        OnEnterEvent.Raise();
        OnEnterPlayerEvent.Raise(other);
    } else if (RigidbodyRef body = _reactRigidbody ? other.AttachedRigidbody() : nullptr) {
        // Asked before the push, which would make the body count as known.
        const bool isKnown = std::ranges::count(_insideRigidbodies, body, &TrackedBody::body) > 0;
        _insideRigidbodies.push_back({other, body});
        if (!isKnown) OnEnterRigidbodyEvent.Raise(body);
    }
}

void TriggerZone::OnTriggerExit(const ColliderRef& other) {
    if (std::erase(_insidePlayerColliders, other) > 0) {
        if (_insidePlayerColliders.empty()) TellPlayerExit(other);
        return;
    }
    auto tracked = std::ranges::find(_insideRigidbodies, other, &TrackedBody::collider);
    if (tracked == _insideRigidbodies.end()) return;
    // The body noted on entry is used, since the collider may be gone by now.
    const RigidbodyRef body = tracked->body;
    _insideRigidbodies.erase(tracked);
    if (std::ranges::count(_insideRigidbodies, body, &TrackedBody::body) == 0) OnExitRigidbodyEvent.Raise(body);
}

void TriggerZone::OnDisable() {
    // IsActive guarantees a front element. The list is emptied before the events, so listeners
    // already see the zone as inactive.
    if (IsActive()) TellPlayerExit(std::exchange(_insidePlayerColliders, {}).front());
    std::vector<RigidbodyRef> told;
    for (const TrackedBody& tracked : std::exchange(_insideRigidbodies, {})) {
        // A body with three colliders inside is listed three times but told once.
        if (!tracked.body || std::ranges::count(told, tracked.body) > 0) continue;
        told.push_back(tracked.body);
        OnExitRigidbodyEvent.Raise(tracked.body);
    }
}

void TriggerZone::TellPlayerExit(ColliderRef last) {
    const ColliderRef first = std::exchange(_playerEventCollider, nullptr);
    OnExitEvent.Raise();
    OnExitPlayerEvent.Raise(first ? first : last);
}

void TriggerZonePlayerNetwork::OnTriggerEnter(Collider& other) {
    if (other.Object().tag == _triggerObjectTag) _onEnter.Raise();
}

void TriggerZonePlayerNetwork::OnTriggerExit(const Ref<Collider>& other) {
    if (other && other->Object().tag == _triggerObjectTag) _onExit.Raise();
}
