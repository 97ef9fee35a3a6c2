/*
 * Turns the first contact of a thrown bottle into a fire. Hit freezes the body, starts the flame
 * zone and launches pooled fragments, then sends the place of the burst followed by the velocity
 * of each fragment. From then on the zone ends the bullet instead of the life timer: its
 * completion calls Release.
 */
#include "game/weapons/kinds/bullets/BulletMolotov.h"

#include "game/match/objects/RoomWeaponObjectState.h"
#include "game/weapons/views/projectiles/ThrownViews.h"

using namespace engine;

namespace WeaponSpace {

constexpr float goldenAngle = 2.3999631f;

void BulletMolotov::OnCreate() {
    BulletProjectile::OnCreate();
    _flameZone.OnComplete.Subscribe(*this, [this] { Release(); });
}

void BulletMolotov::Init(const FlameSettings& settings, Pool<FlameFragment> flameFragmentPool) {
    _flames = settings;
    _flameFragmentPool = std::move(flameFragmentPool);
    _flameZone.tickTime = settings.damageTickTime;
}

std::vector<Vector3> BulletMolotov::CalculateFlameLaunchVelocities(float radius, float speed, int count) const {
    std::vector<Vector3> velocities;
    if (speed <= 0 || radius <= 0) return velocities;
    for (int i = 0; i < count; ++i) {
        // A flame thrown up at speed v is back at its height after 2v/g, so landing at distance r
        // takes a sideways speed of r*g/(2v). The square root gives each flame an equal share of
        // the area. With radius 4, speed 5, gravity 10 and 4 flames, the first lands 1.41 out.
        const float outwards = std::sqrt((i + 0.5f) / count) * radius * _flames.ballistic.gravity / (2 * speed);
        velocities.emplace_back(std::cos(i * goldenAngle) * outwards, speed, std::sin(i * goldenAngle) * outwards);
    }
    return velocities;
}

void BulletMolotov::Hit(const Collision&) {
    StopAutoRelease();
    SetFreez(true);
    _flameZone.Play(attack, _flames.burningTime);
    if (IsReleased()) return;  // a fire without a burning time

    std::vector<Vector3> event{Object().Position()};
    for (const Vector3& velocity :
         CalculateFlameLaunchVelocities(_flames.radius, _flames.ballistic.speed, _flames.count)) {
        FlameFragment& fragment = _flameFragmentPool.Get(&Object());
        fragment.SetBallisticSettings(_flames.ballistic, _flames.lifetime, _flames.maxReflectCount,
                                      _flames.reflectAngle);
        fragment.Launch(velocity);
        _flameZone.AddFragment(fragment);
        event.push_back(velocity);
    }
    SendToServer(std::move(event));
    _view->Explode();
}

RoomWeaponObjectState BulletMolotov::CaptureRoomState() const {
    RoomWeaponObjectState state = BulletProjectile::CaptureRoomState();
    state.extra = _flameZone.CaptureRoomState();
    // After the burst the life timer is off, so the fire's own time replaces the -1.
    if (state.eventVersion > 0) state.remainingLifetime = _flameZone.RemainingTime();
    return state;
}

void BulletMolotov::Reset() {
    BulletProjectile::Reset();
    _flameZone.Reset();
}

void BulletMolotov::OnDestroy() {
    BulletProjectile::OnDestroy();
    // Destruction without a release skips Reset, so the zone is cleared here as well.
    _flameZone.Reset();
}

}  // namespace WeaponSpace
