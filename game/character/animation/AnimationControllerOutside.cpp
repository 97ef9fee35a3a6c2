/*
 * Carries the body's motion indicators into AnimationOutside on every update and shows or hides
 * the head by the length of the camera's boom. Init supplies the body; before it, updating,
 * enabling and disabling do nothing. Subclasses replace UpdateMotion to choose the walking
 * direction.
 */
#include "game/character/animation/AnimationControllerOutside.h"

static constexpr float tossSpeed = 10;  ///< of pads and blasts; a jump shows as less than 9

void AnimationControllerOutside::Init(OwnerController& body) {
    _body = body;
    _animationOutside = Object().Get<AnimationOutside>();
    body.MotionIndicators().OnJumpEvent.Subscribe(*this, [this] {
        // The subscription outlasts disabling, so the handler checks for itself.
        if (IsActiveAndEnabled()) _animationOutside->Jump();
    });
    _cameraOutsideController->OnChangingDistanceEvent.Subscribe(*this, [this](float distance) {
        if (IsActiveAndEnabled()) FollowCamera(distance);
    });
    // An enable that came before Init found no body, so the head is brought up to date now.
    if (IsActiveAndEnabled()) OnEnable();
}

void AnimationControllerOutside::OnEnable() {
    if (_body) FollowCamera(_cameraOutsideController->OffsetDistance());
}

void AnimationControllerOutside::OnDisable() {
    if (_body) ShowHead(true);
}

void AnimationControllerOutside::ShowHead(bool isShown) {
    // Touches the model only when the state changes, as the camera may report many distances in a
    // row.
    if (std::exchange(_isHeadShown, isShown) != isShown && _headModel) _headModel->SetActive(isShown);
}

void AnimationControllerOutside::OnUpdate() {
    if (!_body) return;
    const MotionIndicators& motion = _body->MotionIndicators();
    _animationOutside->SetIsGround(motion.IsGrounded());
    _animationOutside->ChangeCrouch(motion.IsCrouch());
    _animationOutside->ChangeClimbing(motion.PositionData().isClimbing);
    _animationOutside->SetSpeedVertical(motion.SpeedVertical());
    const bool isTossed = motion.SpeedVertical() > tossSpeed;
    // False to true is the only change that passes, so one toss triggers one jump however many
    // frames it stays fast.
    if (std::exchange(_isTossed, isTossed) < isTossed) _animationOutside->Jump();
    // Stays at 1 or more even when the body stands still.
    _animationOutside->SetSpeedHorizontal(std::max(motion.SpeedHorizontal(), 1.f));
    // Up a step with the camera, or it would hop in the picture.
    Object().SetLocalPosition(-engine::Up * motion.StepLeft());
    UpdateMotion();
}

void AnimationControllerOutside::UpdateMotion() {
    const engine::Vector3 direction = _body->MotionIndicators().MoveLocalDirection();
    _animationOutside->SetMotion({direction.x, direction.z});
}
