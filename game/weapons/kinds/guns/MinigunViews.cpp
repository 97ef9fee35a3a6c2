/*
 * Poses the minigun's models from the progress values of the gun. The first-person model follows
 * the aiming progress while aiming and returns on a clock of its own; the third-person barrel
 * turns with the spin-up of a local or a remote gun.
 */
#include "game/weapons/kinds/guns/MinigunViews.h"

#include "game/base/inhouse/FrameShare.h"
#include "game/weapons/kinds/guns/Minigun.h"
#include "game/weapons/views/remoteweapons/GunsRemote.h"

using namespace engine;

// MinigunAiming

void MinigunAiming::Init(WeaponSpace::Minigun& minigun) {
    _minigun = minigun;
    minigun.OnSwitchAimingEvent.Subscribe(*this, [this](bool isAiming) {
        _isAiming = isAiming;
        _exitProgress = 0;
    });
}

void MinigunAiming::OnUpdate() {
    if (_isAiming && _minigun) {
        Blend(*_targetNormal, *_targetAiming, _minigun->AimingProgress());
    } else if (_exitProgress < 1) {
        _exitProgress += FrameShare(_speedExitTheAiming);
        // Starts from the model's current pose, so an aim broken off halfway does not jump. With
        // steps of 0.5 the first frame covers half the way and the second all of the rest.
        Blend(*_model, *_targetNormal, _exitProgress);
    }
}

void MinigunAiming::Blend(const SceneObject& from, const SceneObject& to, float share) {
    _model->SetLocalPose(Lerp(from.LocalPosition(), to.LocalPosition(), share),
                         Lerp(from.LocalRotation(), to.LocalRotation(), share));
}

// MinigunModelTPS

void MinigunModelTPS::Init(Weapon& weapon) {
    GumModelTPS::Init(weapon);
    // A pointer cast gives null for another type, and OnUpdate uses whichever of the two is set.
    _minigun = dynamic_cast<WeaponSpace::Minigun*>(&weapon);
    _minigunRemote = dynamic_cast<MinigunRemote*>(&weapon);
}

void MinigunModelTPS::OnUpdate() {
    const float speed = _minigun         ? _minigun->WarmingUpProgress()
                        : _minigunRemote ? _minigunRemote->WarmingUpProgress()
                                         : 0;
    if (speed <= 0) return;
    // Normalizing keeps rounding errors from building up over many small turns.
    _barrel->SetLocalRotation(glm::normalize(_barrel->LocalRotation() * Euler(0, 0, _barrelRotationSpeed * speed)));
}
