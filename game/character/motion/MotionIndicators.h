// How the local player's body moves, for all who follow it: animation, sounds, weapons, the view. Everything is read
// as it stands at the moment.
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
    /// What the others are told.
    const PlayerMotionData& PositionData() const;
    /// How fast a push from outside wears off, in metres per second each second.
    float ExternalDrag() const;

    MotionState State() const;
    bool IsGrounded() const;
    bool IsRun() const;
    float RunBlend() const;  ///< from walking (0) to running (1)
    bool IsCrouch() const;
    bool IsClimbing() const { return State() == MotionState::Climbing; }
    bool IsDashing() const { return State() == MotionState::Dash; }

    // In metres per second; 0 in a frame that takes no time.
    float SpeedMove() const;
    float SpeedHorizontal() const;  ///< counts a push from outside twice
    float SpeedVertical() const;    ///< -1 on the ground
    float Speed() const { return SpeedHorizontal() + std::abs(SpeedVertical()); }

    engine::Vector3 BodyDirection() const;
    engine::Vector3 LookDirection() const;
    /// Where the player wants to go: as the input has it, seen from the body, and in the world. The latter two have
    /// the length 1, or 0.
    engine::Vector2 RelativeMoveDirection() const;
    engine::Vector3 MoveLocalDirection() const;
    engine::Vector3 MoveDirection() const;

    engine::Event<bool> OnChangeRunEvent;
    engine::Event<> OnJumpEvent;
    engine::Event<> OnChangeGroundEvent;
    engine::Event<> OnLandingEvent;
    engine::Event<float> OnLandingWithDistanceEvent;  ///< after the other, with the height of the fall

private:
    const MotionController& _body;
};
