/*
 * Plays the body's sounds, some in answer to events and the steps by distance travelled. Init
 * subscribes to jumps, landings, damage, death and surface changes. OnUpdate feeds speed times
 * frame time into the step count and plays a sound when a step is due; in the air the count stands
 * still.
 */
#include "game/character/OwnerSoundsController.h"

#include "game/character/OwnerController.h"

using engine::Time;

void OwnerSoundsController::Init(OwnerController& body) {
    _body = body;
    if (SurfaceManager* surface = SurfaceManager::Instance()) {
        surface->OnSwitchSurfaceEvent.Subscribe(
            *this, [this] { _characterMotionSoundPlayer->SetSurface(SurfaceManager::Current()); });
    }
    MotionIndicators& motion = body.MotionIndicators();
    motion.OnJumpEvent.Subscribe(*this, [this] { _characterMotionSoundPlayer->PlayJump(); });
    motion.OnLandingWithDistanceEvent.Subscribe(*this, [this](float height) { Landing(height); });
    body.PlayerHealth().OnTakeDamage.Subscribe(*this, [this](auto&) { _audioPlayer->PlayClip(_damageTake, true); });
    body.PlayerHealth().OnDie.Subscribe(*this, [this] { _audioPlayer->PlayClip(_die, true); });
}

void OwnerSoundsController::OnUpdate() {
    if (!_body) return;
    const MotionIndicators& motion = _body->MotionIndicators();
    if (motion.IsClimbing()) {
        // Climbing down gives a negative speed, but the distance has to count up either way.
        const bool isDue = CalculateNextStep(std::abs(motion.SpeedVertical()) * Time::Delta());
        if (isDue) _characterMotionSoundPlayer->PlayClimbing();
    } else if (motion.IsGrounded() && motion.IsDashing()) {
        _nextStep = 0;  // the first step after it is heard at once
    } else if (motion.IsGrounded()) {
        // Counted while crouching too; only the sound is left out. A speed of 5 and a frame of
        // 0.02 seconds pass on a distance of 0.1.
        const bool isDue = CalculateNextStep(motion.SpeedHorizontal() * Time::Delta());
        if (isDue && !motion.IsCrouch()) _characterMotionSoundPlayer->PlayFootstep();
    }
}
