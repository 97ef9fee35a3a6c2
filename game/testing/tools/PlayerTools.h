// What developer scenes need to try the player's body without a room.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class LineRenderer;
}  // namespace engine
class OwnerLobbyController;
class OwnerShooterController;

/// Initialises the active bodies in the scene. V knocks them back.
class TestPlayerInit : public engine::Component {
public:
    // Set by the scene; each may be missing.
    engine::Ref<OwnerShooterController> _ownerShooterControllerInstance;
    engine::Ref<OwnerLobbyController> _ownerLobbyControllerInstance;
    engine::Vector3 Velocity{0};

    void TestKnock();

    void OnStart() override;
    void OnUpdate() override;
};

namespace TestSpace {

/// Waits as a respawn would, and leaves the player dead.
class TestRespawner : public engine::Component {
public:
    // Set by the scene. An OwnerShooterController is on the same object.
    float _respawnTime = 3;

    void OnDie();
    void Respawn() {}

    void OnCreate() override;

private:
    engine::Ref<OwnerShooterController> _controller;
};

}  // namespace TestSpace

/// Reports what lies ahead of its object, triggers included.
class RayCasterTest : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::LineRenderer> _line;  ///< green to a hit, otherwise red; may be missing

    const engine::Ref<engine::SceneObject>& Target() const { return _target; }

    void OnUpdate() override;

private:
    engine::Ref<engine::SceneObject> _target;
};
