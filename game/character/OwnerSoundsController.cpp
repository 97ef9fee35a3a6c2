#include "game/character/OwnerSoundsController.h"

#include "game/character/OwnerController.h"

using engine::Time;

void OwnerSoundsController::Init(OwnerController& body) {
    _body = body;
    _nextStep = _footstepDelay;
    _characterMotionSoundPlayer->Init(_audioPlayer);
    if (SurfaceManager* surface = SurfaceManager::Instance()) {
        surface->OnSwitchSurfaceEvent.Subscribe(
            *this, [this] { _characterMotionSoundPlayer->SetSurface(SurfaceManager::Current()); });
    }
    MotionIndicators& motion = body.MotionIndicators();
    motion.OnJumpEvent.Subscribe(*this, [this] { _characterMotionSoundPlayer->PlayJump(); });
    motion.OnLandingWithDistanceEvent.Subscribe(*this, [this](float height) { Land(height); });
    body.PlayerHealth().OnTakeDamage.Subscribe(*this, [this](auto&) { _audioPlayer->PlayClip(_damageTake, true); });
    body.PlayerHealth().OnDie.Subscribe(*this, [this] { _audioPlayer->PlayClip(_die, true); });
}

void OwnerSoundsController::Land(float height) {
    const float heard = height - _distanceToPlayLanding;
    if (heard > 0) _characterMotionSoundPlayer->PlayLanding(std::min(heard * 0.5f, 1.f));
}

void OwnerSoundsController::OnUpdate() {
    if (!_body) return;
    const MotionIndicators& motion = _body->MotionIndicators();
    if (motion.IsClimbing()) {
        if (IsStepDue(std::abs(motion.SpeedVertical()) * Time::Delta())) _characterMotionSoundPlayer->PlayClimbing();
    } else if (motion.IsGrounded() && motion.IsDashing()) {
        _nextStep = 0;  // the first step after it is heard at once
    } else if (motion.IsGrounded()) {
        const bool isDue = IsStepDue(motion.SpeedHorizontal() * Time::Delta());
        if (isDue && !motion.IsCrouch()) _characterMotionSoundPlayer->PlayFootstep();
    }
}

bool OwnerSoundsController::IsStepDue(float distance) {
    _nextStep -= distance;
    if (_nextStep >= 0) return false;
    _nextStep = _footstepDelay;
    return true;
}
