// Presents the local player's death: the body falls, and the camera follows the killer or orbits the body.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

class CameraOutsideController;
class RagdollSwitcher;
class RemoteShooterController;

class PlayerModelDeathControll : public engine::Component {
public:
    // Set by the scene
    engine::Ref<RagdollSwitcher> _ragdollSwitcher;

    virtual void PlayDeath(const engine::Vector3& dieDirection);
    virtual void StopDeath();
};

/// In first person there are only arms, so a whole body takes their place.
class PlayerModelDeathControllFPS : public PlayerModelDeathControll {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _modelBase;
    engine::Ref<engine::SceneObject> _modelDie;

    void PlayDeath(const engine::Vector3& dieDirection) override;
    void StopDeath() override;
};

/// Its object carries the camera's boom.
class DieCamera : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _cameraRotateCenter;
    engine::Ref<CameraOutsideController> _boom;
    float _height = 0.6f;  ///< above the feet
    float _pitch = 48;     ///< of the boom, in degrees

    void SetActive(bool enabled);
    void Circle(const engine::Vector3& feet);
    void Reset() { _cameraRotateCenter->SetRotation(engine::Identity); }

private:
    void TurnBoom();
};

class OwnerDieCameraHandler : public engine::Component {
public:
    // Set by the scene. An OwnerController is on the same object.
    engine::Ref<DieCamera> _dieCamera;
    engine::Ref<engine::SceneObject> _stillCamera;

    /// Shows the killer's view while the killer is another living player; otherwise the death camera.
    void StartDie(uint64_t killerId);
    /// The killer's view stays where it is until the respawn, wherever the killer goes.
    void HoldView();
    void StopDie();

    void OnUpdate() override;
    void OnDestroy() override { LeaveKiller(); }

private:
    void LeaveKiller();

    engine::Ref<RemoteShooterController> _killer;
    engine::Subscription _killerDied;
    std::optional<engine::Vector3> _lastFooting;  ///< where the body last stood on the map
};

/// Keeps its object at the position of another.
class MoveToTarget : public engine::Component {
public:
    enum class MoveType { EachFrame = 0, EndOfFrame = 1 };

    // Set by the scene
    MoveType _moveType = MoveType::EachFrame;
    engine::Ref<engine::SceneObject> _target;

    void SetPosition() { Object().SetPosition(_target->Position()); }

    void OnEnable() override;
    void OnDisable() override { _following.Cancel(); }

private:
    engine::Task<> Follow(engine::CancellationToken token);

    engine::CancellationSource _following;
};
