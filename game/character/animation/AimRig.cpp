#include "game/character/animation/AimRig.h"

using namespace engine;

void AimRig::OnLateUpdate() {
    // A ragdolled or frozen body is left alone.
    if (!_animator->IsEnabled() || _animator->speed == 0) return;
    const Vector3 way = _target ? _target->Position() - _neck->Position() : Object().Forward();
    // A target 1 up and 1 ahead gives -45 degrees: the default shares bend the spine by -15.75 and
    // the neck by -20.25.
    const float pitch = -glm::degrees(std::atan2(way.y, std::hypot(way.x, way.z)));
    _spine->SetLocalRotation(Euler(pitch * _spineShare, 0, 0));
    _neck->SetLocalRotation(Euler(pitch * _neckShare, 0, 0));
    if (_animator->GetBool("UseGun")) {
        // A world rotation takes the full pitch, whatever the spine has already added.
        _shoulders->SetRotation(Object().Rotation() * Euler(pitch, 0, 0));
    } else {
        _shoulders->SetLocalRotation(Identity);
    }
}
