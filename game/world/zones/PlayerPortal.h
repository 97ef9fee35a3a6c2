// Linked openings: the local player walks into one and comes out of the other. A portal's forward direction points out
// of it.
#pragma once

#include "game/world/zones/TriggerZone.h"

class PlayerPortal : public engine::Component {
public:
    // Set by the scene
    engine::Ref<TriggerZone> _triggerZone;        ///< on an object of its own, which is active only while linked
    engine::Ref<engine::SceneObject> _exitPoint;  ///< the exiting player is pushed along its forward direction
    float _playerReleaseForce = 4;                ///< metres per second
    float _coolDownTime = 0.5f;                   ///< cooldown after a teleport, in seconds

    void Link(engine::Ref<PlayerPortal> portal);
    void Unlink() { Link(nullptr); }
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) { _isActive = active; }

    /// The nearest place for the feet at which the whole capsule is in front of the portal.
    static engine::Vector3 GetSpawnPosition(const engine::Vector3& portalCenter, const engine::Vector3& portalForward,
                                            float height, float radius, float extraOffset);

    engine::Event<> OnPlayerEnterEvent;
    engine::Event<> OnPlayerReleaseEvent;  ///< on the exit, before the entry's event

    void OnCreate() override;
    void OnEnable() override;

private:
    void OnPlayerEnter();
    void ReleasePlayer(const PlayerPortal& entry);
    void StartCoolDown();

    engine::Ref<PlayerPortal> _linkedPortal;
    bool _isActive = false;
    double _coolDownEnd = 0;  ///< in game time
};

/// Joins two portals of a map for good.
class PortalLink : public engine::Component {
public:
    // Set by the scene
    engine::Ref<PlayerPortal> _potralA;
    engine::Ref<PlayerPortal> _potralB;

    void OnStart() override;
};
