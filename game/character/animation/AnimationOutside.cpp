/*
 * Turns movement into animator parameters. Callers set a wanted direction and speeds at any time;
 * OnUpdate then eases the shown direction and the smoothed speed towards them, while flags and
 * triggers go to the animator at once.
 */
#include "game/character/animation/AnimationOutside.h"

#include <algorithm>

using namespace engine;

/// Walks on a square: full speed forwards and aside is a corner.
static Vector2 OnSquare(Vector2 direction) {
    // Zero has no direction, and dividing by its largest part would fail.
    if (Same(direction, Vector2(0))) return direction;
    // (0.6, 0.8) is divided by 0.8 and becomes (0.75, 1).
    return direction / std::max(std::abs(direction.x), std::abs(direction.y));
}

void AnimationOutside::SetMotion(Vector2 direction) { _newDirection = OnSquare(direction); }

void AnimationOutside::SetMovement(const Vector3& localOffset, float deltaTime) {
    Vector2 offset(localOffset.x, localOffset.z);
    // Slower than half a unit per second counts as standing, which hides jitter: in 0.02 s, that
    // is an offset below 0.01.
    if (Length(offset) < 0.5f * deltaTime) offset = Vector2(0);
    SetMotion(Normalized(offset));
    SetSpeedHorizontal(std::max(deltaTime > 0 ? Length(offset) / deltaTime : 0, 1.0f));
}

void AnimationOutside::SetSpeedHorizontal(float speed) { _animator->SetFloat("Speed_Horizontal", speed); }
void AnimationOutside::SetSpeedVertical(float speed) { _animator->SetFloat("Speed_Vertical", speed); }
void AnimationOutside::SetIsGround(bool enabled) { _animator->SetBool("IsGround", enabled); }
void AnimationOutside::ChangeCrouch(bool enabled) { _animator->SetBool("IsCrouch", enabled); }
void AnimationOutside::Jump() { _animator->SetTrigger("Jump"); }

void AnimationOutside::ChangeClimbing(bool enabled) {
    // The trigger fires only on the change to climbing, so the flag must be read before the next
    // line overwrites it.
    if (enabled && !_animator->GetBool("isClimbing")) _animator->SetTrigger("Climbing_Start");
    _animator->SetBool("isClimbing", enabled);
}

void AnimationOutside::OnUpdate() {
    // A limited step, not a fraction: at rate 10, going from 0 to 1 takes 0.1 s.
    _currentDirection = MoveTowards(_currentDirection, _newDirection, _changeDirectionRate * Time::Delta());
    _animator->SetFloat("Move_H", _currentDirection.x);
    _animator->SetFloat("Move_V", _currentDirection.y);
    // Other players come nearer in small bursts, one for each sample of the network.
    const float smooth = _animator->GetFloat("Speed_Smooth"), speed = _animator->GetFloat("Speed_Horizontal");
    // A 0.02 s frame closes a tenth of the gap to the latest speed.
    _animator->SetFloat("Speed_Smooth", Lerp(smooth, speed, 5 * Time::Delta()));
}

// The wanted direction is kept, so after enabling the figure eases into it from standing.
void AnimationOutside::OnDisable() { _currentDirection = Vector2(0); }
