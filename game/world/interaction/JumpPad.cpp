#include "game/world/interaction/JumpPad.h"

#include "game/character/OwnerController.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

void JumpPad::OnCreate() {
    for (const auto& zone : _zones) {
        zone->OnEnterPlayerEvent.Subscribe(*this, [this](TriggerZone::ColliderRef collider) { Jump(collider); });
    }
    _networkInteractableObject->OnVoidAction.Subscribe(*this, [this] { PlayAudio(); });
}

/// A modified client can put its pad anywhere. In the air it would keep the others up there. One that was put on a
/// fallen body stays a little above the ground when that is gone.
bool JumpPad::LiesOnSomething() const {
    const Vector3 up = Object().Up();
    return Physics::Linecast(Object().Position() + up * 0.2f, Object().Position() - up * 0.6f,
                             WeaponSpace::Expandings::EnvironmentMask(), TriggerQuery::Ignore)
        .has_value();
}

void JumpPad::Jump(const TriggerZone::ColliderRef& collider) {
    const auto body = collider->Object().Get<OwnerController>();
    if (!body || body->MotionIndicators().IsClimbing() || !(_landingPoint || LiesOnSomething())) return;
    body->KnockBack(GetVelocity(body->Object().Position(), body->MotionIndicators().ExternalDrag()), true);
    PlayAudio();
    _networkInteractableObject->TriggerVoidAction();
}

Vector3 JumpPad::GetVelocity(const Vector3& position, float horizontalDrag) const {
    if (!_landingPoint) return Object().Up() * GravityAction::TakeOffSpeed(_tossHeight);

    const Vector3& landing = _landingPoint->Position();
    const float apex = std::max(position.y, landing.y) + _trajectoryClearance;
    const float rise = GravityAction::TakeOffSpeed(apex - position.y);
    const float time = (rise + GravityAction::TakeOffSpeed(apex - landing.y)) / -Physics::Gravity().y;
    const Vector3 way = ProjectOnPlane(landing - position, Up);
    const float drag = std::max(horizontalDrag, 0.f);
    float speed = drag * time * 0.5f + Length(way) / time;
    // The push would be spent before the landing: it has to end right above the point.
    if (drag * time > speed) speed = std::sqrt(2 * drag * Length(way));
    return Normalized(way) * speed + Up * rise;
}

void JumpPad::PlayAudio() {
    if (_audio) _audio->Play();
}
