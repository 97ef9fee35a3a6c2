// Moves the body of the local player, in the lobby and in matches. What moves it in a frame adds up to one
// displacement, and the capsule is moved by that once.
#pragma once

#include "engine/physics/Physics.h"
#include "game/character/motion/GravityAction.h"
#include "game/character/motion/GroundController.h"
#include "game/character/motion/MotionIndicators.h"
#include "game/character/motion/MoveAction.h"
#include "game/character/motion/RotateAction.h"

class MotionController {
public:
    // Set by the scene
    MoveAction Move;
    RotateAction Rotate;
    float _jumpHeight = 1;  ///< metres
    float _climbingSpeed = 3;
    float _climbingDistance = 0.1f;      ///< distance from the capsule to the climbed surface
    float _crouchSpeed = 9;              ///< crouch and stand speed, as a fraction per second
    float _crouchMultiplyScaleY = 0.5f;  ///< crouched height / standing height
    float _slidingForce = 4;             ///< down slopes that are too steep
    float _dragExternal = 5;             ///< drag on external pushes, in m/s^2

    MotionController() = default;
    MotionController(const MotionController&) = delete;

    MotionIndicators Indicators{*this};

    /// Once, before the first update.
    void Init(engine::CharacterCapsule& capsule);
    /// Sets the yaw object, the pitch object below it, and the model holder. May be called again; the look direction is
    /// kept.
    void SetMotionObjects(engine::SceneObject& horizontal, engine::SceneObject& vertical, engine::SceneObject& body);
    engine::Ref<engine::SceneObject> RotateHorizontal;
    engine::Ref<engine::SceneObject> RotateVertical;

    void Update();

    void SetInputMotion(const InputMotion& input);
    void ApplyAutoRotation(const engine::Vector2& delta);

    void KnockBack(const engine::Vector3& velocity);
    /// Replaces any previous velocity.
    void KnockBackOverride(const engine::Vector3& velocity);
    /// Moves by `direction` times `distance` over the given seconds.
    void Dash(const engine::Vector3& direction, float distance, float time);
    void Teleport(const engine::Vector3& position, float bodyYaw, float headPitch);
    void SetState(MotionState state) { _state = state; }
    void SetStatic(bool isStatic) { SetState(isStatic ? MotionState::Static : MotionState::Walking); }
    /// Resets to standing and walking, with no velocity.
    void Reset();

    engine::CharacterCapsule& Capsule() const { return *_capsule; }
    /// Of the feet.
    const engine::Vector3& Position() const { return RotateHorizontal->Position(); }
    /// The layers that the body's probes pass through.
    static engine::LayerMask IgnoreMask();
    /// The ground normal; up if there is no ground.
    engine::Vector3 GetSlopeNormal() const;
    /// What the capsule meets when it moves that far.
    std::optional<engine::RaycastHit> SphereCastDown(float distance) const;
    std::optional<engine::RaycastHit> SphereCastUp(float distance) const;

private:
    friend class MotionIndicators;

    struct Posture {
        float height;
        engine::Vector3 center;  ///< of the capsule
        engine::Vector3 eyes;
    };

    // Building blocks of the states
    void Look();
    void Walk();
    void Jump();
    void Climb();
    void GoOnDashing();
    void FadeExternalVelocity();
    void SlideDownSlope();
    void Crouch();
    void MoveCapsule();

    void ApplyRotation();
    void Add(const engine::Vector3& velocity);
    engine::Vector3 VelocityOfFrame() const;
    engine::Vector3 AlongGround(engine::Vector3 direction) const;
    bool CanStay() const;
    void Take(const Posture& posture);
    Posture Crouched() const;

    std::optional<engine::RaycastHit> SphereCast(const engine::Vector3& direction, float distance) const;
    void CheckForClimbing();
    std::optional<engine::RaycastHit> LookAhead(const engine::Vector3& direction) const;
    float ClimbingVelocity(const engine::Vector3& direction) const;
    void JumpOff(float direction);

    engine::Ref<engine::CharacterCapsule> _capsule;
    engine::Ref<engine::SceneObject> _body;
    GravityAction _gravity;
    GroundController _ground{*this};
    MotionState _state = MotionState::Walking;
    InputMotion _inputMotion;
    PlayerMotionData _positionData;

    engine::Vector3 _velocityOnFrame{0};   ///< the displacement, in metres
    engine::Vector3 _velocityExternal{0};  ///< of pushes from outside, along the ground
    engine::Vector3 _velocityDash{0};
    float _dashTimeLeft = 0;

    Posture _standing{};
    bool _isCrouchTarget = false;  ///< as the player wants it

    bool _isClimbingZone = false;
    bool _isJumpingOff = false;  ///< and still close enough to climb again
};
