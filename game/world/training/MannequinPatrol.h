// Walks a dummy to and fro between two points.
#pragma once

#include "engine/scene/SceneObject.h"

class AnimationOutside;
class Mannequin;
class RemoteSoundsController;
namespace engine {
class Rigidbody;
}

class MannequinPatrol : public engine::Component {
public:
    enum class LookMode { FixedPoint = 0, MovementDirection = 1 };

    // Set by the scene. The Mannequin, its Rigidbody, AnimationOutside and RemoteSoundsController are on the same
    // object.
    engine::Ref<engine::SceneObject> _pointA;  ///< without both it stands still
    engine::Ref<engine::SceneObject> _pointB;
    float _speed = 4;  ///< metres per second
    LookMode _lookMode = LookMode::FixedPoint;
    engine::Ref<engine::SceneObject> _lookPoint;  ///< without one it faces its direction of travel
    engine::Vector2 _endPauseRange{0};            ///< the shortest and the longest pause at each end, in seconds

    void OnCreate() override;
    void OnStart() override;
    void OnPhysicsStep() override;
    void OnDisable() override;

private:
    void Walk(float deltaTime);

    engine::Ref<Mannequin> _mannequin;
    engine::Ref<engine::Rigidbody> _rigidbody;
    engine::Ref<AnimationOutside> _animation;
    engine::Ref<RemoteSoundsController> _soundsController;
    engine::Ref<engine::SceneObject> _rotateHead;
    bool _movingToB = true;
    float _pauseRemaining = 0;
};
