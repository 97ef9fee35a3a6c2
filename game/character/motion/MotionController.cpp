/*
 * Turns input, pushes, gravity, climbing and dashes into one capsule move per frame. Update() runs
 * the function of the current state, which turns the view, sums velocities through Add(), moves
 * the capsule and, except in a dash, checks the ground. CheckForClimbing() comes last and can
 * choose the state for the next frame. GroundController and MotionIndicators hold references to
 * this object, so they see its values as they stand in mid-frame. Init() and SetMotionObjects()
 * have to come before the first Update(), because the states work on the capsule and the objects
 * handed over there.
 */
#include "game/character/motion/MotionController.h"

#include "engine/Engine.h"
#include "engine/device/DeviceProfile.h"
#include "game/profile/DataBase.h"

using namespace engine;

LayerMask MotionController::IgnoreMask() {
    static const LayerMask mask = Layers::Mask({"Player", "Ignore Player", "Ignore Weapons And Player", "Hit Box",
                                                "Player Screen Overlay", "Player Projectile"});
    return mask;
}

void MotionController::Init(CharacterCapsule& capsule) {
    _capsule = capsule;
    // Taken as the standing size, from which Crouched() derives the low one, so the capsule must
    // have its full height at this moment.
    _standing.height = capsule.Height();
    _standing.center = capsule.Center();
}

void MotionController::SetMotionObjects(SceneObject& horizontal, SceneObject& vertical, SceneObject& body) {
    // How far the eyes are from their standing place, carried over to the new objects. With
    // standing eyes at 1.6 and current ones at 0.8 this is -0.8, so new eyes at 1.7 start at 0.9
    // and a crouch goes on without a jump.
    Vector3 ducked = Zero;
    if (RotateHorizontal) {
        horizontal.SetRotation(RotateHorizontal->Rotation());
        vertical.SetLocalRotation(RotateVertical->LocalRotation());
        // The old eyes may be taken again later, and then count as standing.
        ducked = RotateVertical->LocalPosition() - _standing.eyes;
        RotateVertical->SetLocalPosition(_standing.eyes);
    }
    RotateHorizontal = horizontal;
    RotateVertical = vertical;
    _body = body;
    _standing.eyes = vertical.LocalPosition();
    vertical.SetLocalPosition(_standing.eyes + ducked);
}

void MotionController::Update() {
    _velocityOnFrame = Zero;
    // The crouch flag is still that of the previous frame, since Crouch() runs later, within the
    // state.
    if (Move.Update(_state == MotionState::Walking, Indicators.IsCrouch())) {
        Indicators.OnChangeRunEvent.Raise(Move.IsRun());
    }
    switch (_state) {
        case MotionState::Walking: Walk(); break;
        case MotionState::Climbing: Climb(); break;
        case MotionState::Dash: GoOnDashing(); break;
        case MotionState::Static: break;
        default: Log::Info("State {} is not being processed", _state);
    }
    CheckForClimbing();
    _positionData.position = Position();
}

// States

void MotionController::Walk() {
    Look();
    Vector3 velocity = AlongGround(Indicators.MoveDirection()) * Move.Speed(Indicators.IsCrouch());
    // Walking against a push eats into it, instead of adding to it.
    for (int axis : {0, 2}) {
        // The push is a reference to the stored velocity, so what walking cancels stays cancelled
        // in later frames. A push of 5 against a walk of -3 leaves a push of 2 and no walk; a push
        // of 2 against -3 leaves no push and a walk of -1.
        float &push = _velocityExternal[axis], &walk = velocity[axis];
        if (push == 0 || (push < 0) == (walk < 0)) continue;
        const float sum = push + walk;
        const bool isPushStronger = std::abs(push) >= std::abs(walk);
        push = isPushStronger ? sum : 0;
        walk = isPushStronger ? 0 : sum;
    }
    Add(velocity);
    FadeExternalVelocity();
    SlideDownSlope();
    // Only a falling or resting velocity counts as standing. Otherwise the upward speed of a jump
    // or knockback would be wiped while the body is still marked as grounded.
    const bool isStanding = _gravity.Velocity() < 0 && Indicators.IsGrounded();
    // A ceiling within 0.1 also resets the velocity, so that a jumping body drops at once instead
    // of hanging there until gravity has used up its speed.
    Add(Up * _gravity.Update(isStanding || SphereCastUp(0.1f)));
    Crouch();
    MoveCapsule();
    _ground.UpdateGround();
    // Comes after the ground check, so that a body can jump in the frame it lands. The new speed
    // moves it from the next frame on.
    if (_inputMotion.jump.pressed && Indicators.IsGrounded()) Jump();
}

void MotionController::Jump() {
    _gravity.SetVelocity(GravityAction::TakeOffSpeed(_jumpHeight));
    _ground.SetIsGround(false, 0.05f);
    Indicators.OnJumpEvent.Raise();
}

void MotionController::Climb() {
    Look();
    const Vector3 direction = Indicators.MoveDirection();
    const Vector3 velocity = direction * Move._moveSpeed;
    if (_isClimbingZone) {
        // On the wall, sideways movement is possible only with the feet on the ground; higher up
        // the body just moves up and down.
        Add((Indicators.IsGrounded() ? velocity : Zero) + Up * ClimbingVelocity(direction));
        // Not used while climbing, as gravity is not updated here. It is the vertical speed the
        // body has when walking takes over: a small lift if the player is pushing forward, so that
        // it gets over the edge.
        _gravity.SetVelocity(_inputMotion.move.y > 0 ? 1 : 0);
        if (_inputMotion.jump.pressDown) JumpOff(-1);
    } else if (velocity.x != 0 || velocity.z != 0 || _velocityExternal != Zero) {
        _state = MotionState::Walking;
    } else if (_inputMotion.jump.pressDown) {
        JumpOff(1);
    }
    FadeExternalVelocity();
    SlideDownSlope();  // off the edge above the ladder
    Crouch();
    MoveCapsule();
    _ground.UpdateGround();
}

void MotionController::GoOnDashing() {
    Look();
    // Gravity is left out, so the dash keeps to its own line.
    Add(_velocityDash);
    _dashTimeLeft -= Time::Delta();
    if (_dashTimeLeft <= 0) _state = MotionState::Walking;
    FadeExternalVelocity();
    MoveCapsule();
}

// Building blocks of the states

void MotionController::Look() {
    Rotate.Update();
    ApplyRotation();
}

void MotionController::ApplyRotation() {
    const Vector2 rotation = Rotate.Rotation();
    RotateHorizontal->SetLocalRotation(Euler(0, rotation.y, 0));
    RotateVertical->SetLocalRotation(Euler(rotation.x, 0, 0));
    _positionData.xRotation = rotation.x;
    _positionData.yRotation = rotation.y;
}

/// Keeps the horizontal heading and follows the ground's slope.
Vector3 MotionController::AlongGround(Vector3 direction) const {
    if (direction == Zero || !Indicators.IsGrounded()) return direction;
    const Vector3 normal = GetSlopeNormal();
    // Picks the y that makes the direction perpendicular to the normal. With normal (-0.6, 0.8, 0)
    // and direction (1, 0, 0) it is 0.75, which leads uphill. The horizontal part is unchanged, so
    // a slope doesn't slow the body over the ground.
    if (!Same(normal.y, 0)) direction.y = -(normal.x * direction.x + normal.z * direction.z) / normal.y;
    return direction;
}

Vector3 MotionController::GetSlopeNormal() const {
    const auto ground = SphereCastDown(0.05f);
    return ground ? ground->normal : Up;
}

void MotionController::FadeExternalVelocity() {
    Add(_velocityExternal);
    // The drag takes off a fixed amount per second, not a share: at a drag of 5, a push of 5 m/s
    // is gone after one second.
    _velocityExternal = MoveTowards(_velocityExternal, Zero, _dragExternal * Time::Delta());
}

void MotionController::SlideDownSlope() {
    // The capsule touches something that GroundController does not accept as ground, which is the
    // case on a slope that is too steep.
    if (Indicators.IsGrounded() || !_capsule->IsGrounded()) return;
    auto slope = SphereCastDown(0.2f);
    if (!slope || Angle(Up, slope->normal) <= _capsule->slopeLimit) return;
    const Vector3& normal = slope->normal;
    // Steeper means faster: a normal of (0.8, 0.6, 0) with a force of 4 gives 0.8 * 0.4 * 4 = 1.28
    // m/s.
    Add(Vector3(normal.x, 0, normal.z) * ((1 - normal.y) * _slidingForce));
}

void MotionController::Crouch() {
    // A low ceiling keeps the body down after the player lets go, and also lowers one that was
    // standing.
    _positionData.isCrouch = _isCrouchTarget || !CanStay();
    const Posture target = _positionData.isCrouch ? Crouched() : _standing;
    if (Same(_capsule->Height(), target.height) && Same(RotateVertical->LocalPosition(), target.eyes)) return;
    // A share of what is left, so the movement slows towards its end: at a speed of 9 and 60
    // frames per second, 15% per frame. The comparison above ends it once the rest is negligible.
    const float progress = _crouchSpeed * Time::Delta();
    Take({Lerp(_capsule->Height(), target.height, progress), Lerp(_capsule->Center(), target.center, progress),
          Lerp(RotateVertical->LocalPosition(), target.eyes, progress)});
}

/// Whether there is room for a standing body between the floor and the ceiling.
bool MotionController::CanStay() const {
    constexpr float reach = 10;
    // Both rays start at one point, so their lengths add up to the free height. For a standing
    // height of 2, a ceiling 0.6 above the middle and a floor 1 below it make 1.6, which is too
    // little.
    const Vector3 middle = Position() + Up * (_standing.height / 2);
    auto ceiling = Physics::Raycast(middle, Up, reach, ~IgnoreMask(), TriggerQuery::Ignore);
    if (!ceiling) return true;  // with no ceiling, one cast is enough
    auto floor = Physics::Raycast(middle, -Up, reach, ~IgnoreMask(), TriggerQuery::Ignore);
    return !floor || floor->distance + ceiling->distance > _standing.height;
}

MotionController::Posture MotionController::Crouched() const {
    // Scaling the centre along with the height keeps the feet in place: height 2 with centre 1
    // becomes height 1 with centre 0.5, and the bottom stays at 0.
    const Vector3 lower{1, _crouchMultiplyScaleY, 1};
    return {_standing.height * lower.y, _standing.center * lower, _standing.eyes * lower};
}

void MotionController::Take(const Posture& posture) {
    _capsule->SetHeight(posture.height);
    _capsule->SetCenter(posture.center);
    RotateVertical->SetLocalPosition(posture.eyes);
}

// Takes metres per second and multiplies by the frame time here, so callers must not do so
// themselves.
void MotionController::Add(const Vector3& velocity) { _velocityOnFrame += velocity * Time::Delta(); }

void MotionController::MoveCapsule() {
    _capsule->Move(_velocityOnFrame);
    // The eyes don't jump up a kerb with the body: Crouch() lets them follow.
    RotateVertical->SetLocalPosition(RotateVertical->LocalPosition() - Up * _capsule->StepHeight());
}

Vector3 MotionController::VelocityOfFrame() const {
    return Time::Delta() == 0 ? Zero : _velocityOnFrame / Time::Delta();
}

std::optional<RaycastHit> MotionController::SphereCastDown(float distance) const { return SphereCast(-Up, distance); }
std::optional<RaycastHit> MotionController::SphereCastUp(float distance) const { return SphereCast(Up, distance); }

std::optional<RaycastHit> MotionController::SphereCast(const Vector3& direction, float distance) const {
    // The sphere starts in the middle of the capsule and first has to reach its end. With height
    // 2, radius 0.3 and distance 0.05 it travels 1 - 0.3 + 0.05 = 0.75.
    return Physics::SphereCast(Position() + _capsule->Center(), _capsule->Radius(), direction,
                               _capsule->Height() / 2 - _capsule->Radius() + distance, ~IgnoreMask(),
                               TriggerQuery::Ignore);
}

// Climbing

static bool IsClimbingZone(const std::optional<RaycastHit>& hit) {
    return hit && hit->collider->Object().tag == "Climbing Zone";
}

void MotionController::CheckForClimbing() {
    auto wall = LookAhead(_body->Forward());
    // Cleared only when nothing at all is ahead. Another surface without the tag, met while
    // climbing, doesn't end the climb.
    if (!wall) _isClimbingZone = false;
    // The jump off is over once the wall is out of reach or the body no longer rises; from then on
    // it can take hold again.
    _isJumpingOff &= wall && _gravity.Velocity() > 0;
    if (IsClimbingZone(wall) && !_isJumpingOff) {
        _isClimbingZone = true;
        _state = MotionState::Climbing;
    }
    _positionData.isClimbing = Indicators.IsClimbing();
}

/// From the front of the feet.
std::optional<RaycastHit> MotionController::LookAhead(const Vector3& direction) const {
    return Physics::Raycast(Position() + RotateHorizontal->Forward() * _capsule->Radius(), direction,
                            _capsule->contactOffset + _climbingDistance);
}

float MotionController::ClimbingVelocity(const Vector3& direction) const {
    // Moving towards the wall climbs, whichever key or stick direction does it.
    if (IsClimbingZone(LookAhead(direction))) return _climbingSpeed;
    // Rounded to -1, 0 or 1, so that a slight tilt of the stick, such as 0.4, doesn't climb, while
    // 0.6 climbs at full speed.
    const float wish = std::nearbyint(std::clamp(_inputMotion.move.y, -1.f, 1.f));
    if (wish != 0) return wish * _climbingSpeed;
    return direction.x != 0 ? -_climbingSpeed : 0;
}

/// Away from the wall with -1, over it with 1.
void MotionController::JumpOff(float direction) {
    _state = MotionState::Walking;
    // Keeps CheckForClimbing(), which runs later in the same frame, from putting the body straight
    // back on the wall.
    _isJumpingOff = true;
    KnockBack(_body->Forward() * (direction * Move._moveSpeed) + Up * GravityAction::TakeOffSpeed(_jumpHeight));
}

// External effects on the body

void MotionController::SetInputMotion(const InputMotion& input) {
    _inputMotion = input;
    Move.SetInput(input);
    const bool isToggled =
        !DeviceProfile::Current().IsPhone() && DataBase::PlayerData().settings.controlSettings.isToggleCrouch;
    // In toggle mode a new press flips the wish and anything else keeps it, so each input must be
    // handed over only once.
    _isCrouchTarget = isToggled ? _isCrouchTarget != input.crouch.pressDown : input.crouch.pressed;
}

void MotionController::ApplyAutoRotation(const Vector2& delta) {
    Rotate.ApplyAutoRotation(delta);
    ApplyRotation();
}

void MotionController::KnockBack(const Vector3& velocity) {
    // The vertical part goes to gravity, which brings it down again, and the rest to the external
    // velocity, which fades through drag.
    _gravity.AddVelocity(velocity.y);
    _velocityExternal += Vector3(velocity.x, 0, velocity.z);
}

void MotionController::KnockBackOverride(const Vector3& velocity) {
    _velocityExternal = Zero;
    _gravity.SetVelocity(0);
    KnockBack(velocity);
}

void MotionController::Dash(const Vector3& direction, float distance, float time) {
    // The lower limit keeps the division below from failing on a time of 0. A distance of 6 over
    // 0.3 seconds gives 20 m/s.
    _dashTimeLeft = std::max(time, 0.01f);
    _velocityDash = direction * (distance / _dashTimeLeft);
    _velocityExternal = Zero;
    _gravity.SetVelocity(0);
    _state = MotionState::Dash;
}

void MotionController::Teleport(const Vector3& position, float bodyYaw, float headPitch) {
    // Sets the current and the target angles alike, so the view doesn't glide to the new
    // direction. Velocity and state are kept; Reset() deals with those.
    Rotate.SetRotation({headPitch, bodyYaw});
    ApplyRotation();
    _capsule->Object().SetPosition(position);
    _positionData.position = Position();
}

void MotionController::Reset() {
    // Straight to full height, without the gradual rise of Crouch().
    Take(_standing);
    _positionData.isCrouch = false;
    _velocityOnFrame = _velocityExternal = Zero;
    _gravity.Reset();
    _ground.Reset();
    _isClimbingZone = false;
    _state = MotionState::Walking;
}
