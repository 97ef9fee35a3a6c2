// The boom of a camera that looks at the player from outside: it shortens where a wall stands in the way.
#pragma once

#include "engine/core/Event.h"
#include "engine/physics/Layers.h"
#include "engine/scene/SceneObject.h"

class CameraOutsideController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _offsetContainer;  ///< carries the camera
    engine::Vector3 _offset{0};                         ///< camera rest position, in local space
    float _collisionOffset = 0.2f;                      ///< clearance from walls
    float _changeRate = 20;                             ///< how fast it moves out, as a fraction per second
    engine::LayerMask _maskObstacles = engine::Layers::Standard;

    /// The length of the boom, towards which the camera is moving.
    float OffsetDistance() const { return _offsetDistance; }
    engine::Event<float> OnChangingDistanceEvent;
    /// The length that the boom would have at this rotation.
    float ReachAt(const engine::Quaternion& rotation) const;

    /// While off, the camera stays where it is on the boom.
    void SetActiveMoving(bool isMoving) { _isMoving = isMoving; }

    /// Out of the walls, for whoever looks through the camera before the late updates.
    void ComeIn() {
        if (_isMoving) Move(0);
    }

    void OnStart() override { MoveOut(); }
    void OnLateUpdate() override {
        if (_isMoving) MoveOut();
    }

private:
    void MoveOut();
    void Move(float shareOut);

    bool _isMoving = true;
    float _offsetDistance = 0;
};

/// On the boom's object: hides the head in which the camera of a short boom would sit.
class HeadHider : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _head;
    float _range = 0.6f;

    void OnLateUpdate() override {
        _head->SetActive(Object().Get<CameraOutsideController>()->OffsetDistance() > _range);
    }
    void OnDisable() override {
        if (_head) _head->SetActive(true);
    }
};
