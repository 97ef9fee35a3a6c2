/*
 * Moves blobs of fire from launch to landing, bounce or expiry. OnUpdate drives the flight, whose
 * contacts arrive in Hit; Release stops the blob and reports it to its listeners. A FlameFragment
 * keeps its trigger off until it settles, while a FlameFragmentRemote can resume from the state
 * that a fragment has captured. SetBallisticSettings must come before Launch, which reads the
 * speed and lifetime.
 */
#include "game/weapons/views/effects/Flames.h"

#include "engine/Engine.h"
#include "engine/math/Random.h"
#include "engine/math/Rounding.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/world/zones/TriggerZoneShooter.h"

using namespace engine;

void FlameBlob::OnCreate() {
    _ballistic.SetLayerMask(WeaponSpace::Expandings::EnvironmentMask());
    _ballistic.Carry(Object());
    _ballistic.OnHitEvent.Subscribe(*this, [this](const RaycastHit& hit) { Hit(hit); });
}

void FlameBlob::SetBallisticSettings(const WSettings::Ballistic& settings, float lifeTime, int maxReflectCount,
                                     float reflectAngle) {
    _ballistic.SetGravity(settings.gravity);
    _ballistic.SetRadius(settings.radius);
    _speed = settings.speed;
    _lifeTime = lifeTime;
    _maxReflectCount = maxReflectCount;
    _reflectAngle = reflectAngle;
    // Neither Launch nor Reset clears the bounces, so a reused blob needs this call before its
    // next flight.
    _reflectCount = 0;
}

void FlameBlob::Launch(const Vector3& direction) {
    _releaseTime = Time::Now() + _lifeTime;
    _ballistic.Launch(Object().Position(), direction, _speed);
}

void FlameBlob::OnUpdate() {
    // A settled blob is past its release time sooner or later too, but must stay, hence the check
    // for an active flight.
    if (_ballistic.IsActive() && Time::Now() >= _releaseTime) return Release();
    _ballistic.Update();
}

void FlameBlob::Hit(const RaycastHit& hit) {
    // A level floor gives 0 degrees and a wall 90. With _reflectAngle 45, a slope of 30 catches
    // the blob and the wall throws it back.
    if (Angle(hit.normal, Up) <= _reflectAngle) {
        _ballistic.Deactivate();
        Object().SetPose(hit.point, LookRotation(Forward, hit.normal));
        return OnSettled();
    }
    // With a maximum of 2, the third steep contact releases the blob.
    if (_reflectCount >= _maxReflectCount) return Release();
    ++_reflectCount;
    // The contact has changed the flight's velocity, so reflect the incoming one.
    const Vector3 incoming = _ballistic.OldVelocity(), reflected = Reflect(incoming, hit.normal);
    // Every client rolls the same, so that all see the fire where it burns. The last digits differ between devices.
    Random dice(RoundToInt(incoming.x * 100));
    // The added normal turns the path away from the wall: a reflected (3, -4, 0) off normal (1, 0,
    // 0) gives direction (1.6, -0.8, 0). With _speed 10, its speed becomes 5 plus a roll of up to
    // 5. _releaseTime stays, so bounces don't prolong the flight.
    _ballistic.Launch(_ballistic.PositionPhysics(), Normalized(reflected) + hit.normal,
                      Length(reflected) + dice.Range(0.f, _speed / 2));
}

void FlameBlob::Release() {
    // Later calls do nothing until OnEnable clears the flag, so one flight raises OnReleaseEvent
    // once.
    if (std::exchange(_released, true)) return;
    Reset();
    OnReleaseEvent.Raise(*this);
}

void FlameBlob::Reset() { _ballistic.Deactivate(); }

TriggerZoneShooter& FlameFragment::TriggerZone() const { return *_trigger; }

bool FlameFragment::HasOpenLineTo(const SceneObject& body) const {
    using WeaponSpace::Expandings;
    // The line starts 0.1 along the fragment's own up axis, which Hit has aligned with the
    // surface, so that the ground under the fire doesn't block it.
    return !Expandings::IsCovered(body, Object().PointToWorld(Up * 0.1f), body.Position() + Up,
                                  Expandings::EnvironmentMask());
}

void FlameFragment::Launch(const Vector3& direction) {
    FlameBlob::Launch(direction);
    _trigger->SetActive(false);
}

void FlameFragment::OnSettled() {
    _trigger->SetActive(true);
    OnLanded.Raise(*this);
}

void FlameFragment::Reset() {
    FlameBlob::Reset();
    _trigger->SetActive(false);
}

void FlameFragment::CaptureRoomState(std::vector<Vector3>& state) const {
    const Vector3 flight(_ballistic.IsActive(), _reflectCount, std::max(_releaseTime - Time::Now(), 0.0));
    // The time left is stored, not the release time, so that a receiver can count from its own
    // clock. A flight after one bounce with 1.5 seconds left ends in (1, 1, 1.5).
    state.insert(state.end(), {Object().Position(), Object().EulerAngles(), _ballistic.Velocity(), flight});
}

void FlameFragmentRemote::RestoreRoomState(const Vector3& position, const Vector3& rotation, const Vector3& velocity,
                                           const Vector3& state, float elapsed) {
    Object().SetPose(position, Euler(rotation));
    _reflectCount = ToWhole<int>(state.y);
    if (state.x == 0) return _ballistic.Deactivate();
    // With 1.5 seconds left and 0.4 elapsed, 1.1 remain. FlameBlob::Launch would grant the full
    // lifetime and starting speed instead.
    _releaseTime = Time::Now() + state.z - elapsed;
    _ballistic.Launch(position, velocity, Length(velocity));
}
