// A live view of the local player's motion for animation, sounds, weapons and the camera.
#pragma once

#include "engine/core/Event.h"
#include "engine/physics/CharacterCapsule.h"
#include "engine/text/EnumNames.h"
#include "game/match/players/PlayerMotionData.h"

class MotionController;

/// The numbers are known to tools.
enum class MotionState { Walking = 0, Climbing = 1, Static = 2, Noncontrolling = 3, Dash = 4 };
BOOST_DESCRIBE_ENUM(MotionState, Walking, Climbing, Static, Noncontrolling, Dash)

class MotionIndicators {
public:
    explicit MotionIndicators(const MotionController& body) : _body(body) {}

    engine::CharacterCapsule& CharacterController() const;
    /// The data replicated to other players.
    const PlayerMotionData& PositionData() const;
    /// Drag on external pushes, in m/s^2.
    float ExternalDrag() const;

    MotionState State() const;
    bool IsGrounded() const;
    bool IsRun() const;
    float RunBlend() const;  ///< from walking (0) to running (1)
    bool IsCrouch() const;
    bool IsClimbing() const { return State() == MotionState::Climbing; }
    bool IsDashing() const { return State() == MotionState::Dash; }
    /// How far the eyes have yet to follow the body up a step.
    float StepLeft() const;

    // In metres per second; 0 in a frame that takes no time.
    float SpeedMove() const;
    float SpeedHorizontal() const;  ///< counts a push from outside twice
    float SpeedVertical() const;    ///< -1 on the ground
    float Speed() const { return SpeedHorizontal() + std::abs(SpeedVertical()); }

    engine::Vector3 BodyDirection() const;
    engine::Vector3 LookDirection() const;
    /// The desired move direction: as raw input, in body space, and in world space. The last two are unit length or
    /// zero.
    engine::Vector2 RelativeMoveDirection() const;
    engine::Vector3 MoveLocalDirection() const;
    engine::Vector3 MoveDirection() const;

    engine::Event<bool> OnChangeRunEvent;
    engine::Event<> OnJumpEvent;
    engine::Event<> OnChangeGroundEvent;
    engine::Event<> OnLandingEvent;
    engine::Event<float> OnLandingWithDistanceEvent;  ///< follows the event above, with the fall height

private:
    const MotionController& _body;
};
