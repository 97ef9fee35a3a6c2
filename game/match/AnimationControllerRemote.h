// Animates the body of another player by how it really moves: nobody tells it of steps, falls and jumps.
#pragma once

#include "engine/tasks/Task.h"
#include "game/character/AnimationOutside.h"

class AnimationControllerRemote : public engine::Component {
public:
    // Set by the scene. An AnimationOutside stands on the same object.
    engine::Ref<engine::SceneObject> _rotateBody;  ///< whose forward and right the steps follow

    void ChangeCrouch(bool enabled) { _animation->ChangeCrouch(enabled); }
    void ChangeClimbing(bool enabled);

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnPhysicsStep() override;

private:
    void SetGround(bool isGround);
    engine::Task<> JumpIfRising();

    engine::Ref<AnimationOutside> _animation;
    engine::Vector3 _lastPosition = engine::Zero;
    bool _isGround = false;
    bool _isClimbing = false;
    float _maxYOnAir = 0;  ///< since the body left the ground
};
