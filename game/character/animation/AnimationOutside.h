// Sets the named animator parameters common to all third-person bodies.
#pragma once

#include "engine/animation/Animator.h"

class AnimationOutside : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Animator> _animator;
    float _changeDirectionRate = 10;  ///< how fast the shown direction may change

    /// Sideways and forwards; only the direction counts.
    void SetMotion(engine::Vector2 direction);
    /// For externally moved bodies: the local-space offset over the elapsed time.
    void SetMovement(const engine::Vector3& localOffset, float deltaTime);
    void SetSpeedHorizontal(float speed);
    void SetSpeedVertical(float speed);
    void SetIsGround(bool enabled);
    void ChangeCrouch(bool enabled);
    void ChangeClimbing(bool enabled);
    void Jump();

    void OnUpdate() override;
    void OnDisable() override;

private:
    engine::Vector2 _currentDirection{0};
    engine::Vector2 _newDirection{0};
};
