/*
 * Flies tracers with a small state machine that OnUpdate steps. A launch towards a known hit
 * interpolates between two points over a computed time, while a launch along a direction casts a
 * ray for each frame's step. Both end in the virtual Hit, which hides the model, raises the event
 * and starts the delay before Complete. Derived views call the base Hit first and then add their
 * mark or explosion.
 */
#include "game/weapons/views/projectiles/TraceViews.h"

#include "engine/Engine.h"
#include "game/weapons/kinds/hits/Expandings.h"
#include "game/weapons/kinds/hits/HitMarks.h"
#include "game/weapons/views/pools/ScenePools.h"

using namespace engine;
using namespace WeaponSpace;

void HitScanBulletView::Launch(const HitScanVisualInfo& hit) {
    Object().SetRotation(LookRotation(hit.endPoint - hit.startPoint));
    _hit = hit;
    _startPosition = Object().Position();
    // At a speed of 300, a hit 60 units away takes 0.2 seconds. The lower bound keeps a speed of
    // zero from dividing by zero.
    _flightDuration = Distance(hit.startPoint, hit.endPoint) / std::max(_speed, 0.0001f);
    // OnUpdate skips the launch frame, so the first frame that moves the tracer already shows it
    // one delta along its path.
    _elapsedFlightTime = Time::Delta();
    Enter(FlightState::MovingToHit);
}

void HitScanBulletView::Launch(const Vector3& direction) {
    Object().SetRotation(LookRotation(direction));
    _startPosition = Object().Position();
    _flightDirection = direction;
    Enter(FlightState::MovingDirection);
}

void HitScanBulletView::Enter(FlightState state) {
    _state = state;
    _changedFrame = Time::FrameCount();
}

void HitScanBulletView::OnUpdate() {
    // A state entered in this frame is first stepped in the next one, whether the launch came
    // before or after this update.
    if (_changedFrame == Time::FrameCount()) return;
    switch (_state) {
        case FlightState::Idle: return;
        case FlightState::MovingToHit: return MoveToHit(Time::Delta());
        case FlightState::MovingDirection: return MoveInDirection(Time::Delta());
        case FlightState::WaitingForRelease:
            if (Time::Now() < _completeAt) return;
            // Idle comes before Complete because a completion handler may release or relaunch the
            // view, and a later Enter would overwrite its new state.
            Enter(FlightState::Idle);
            Complete();
    }
}

void HitScanBulletView::MoveToHit(float deltaTime) {
    // With equal start and end points the duration is 0 and the hit comes at once, so the division
    // below never sees a zero.
    if (_elapsedFlightTime >= _flightDuration) return Hit(_hit);
    Object().SetPosition(Lerp(_startPosition, _hit.endPoint, _elapsedFlightTime / _flightDuration));
    _elapsedFlightTime += deltaTime;
}

void HitScanBulletView::MoveInDirection(float deltaTime) {
    const float step = _speed * deltaTime;
    const Vector3 position = Object().Position();
    // The ray is as long as this frame's step, 6 units at a speed of 300 and 0.02 seconds, so
    // successive casts join without a gap.
    const auto hit = Physics::Raycast(position, _flightDirection, step, Expandings::PlayerIgnoreMask());
    if (hit) return Hit(HitScanVisualInfo::From(_startPosition, *hit));
    Object().SetPosition(position + _flightDirection * step);
}

void HitScanBulletView::Hit(const HitScanVisualInfo& hit) {
    Enter(FlightState::WaitingForRelease);
    _completeAt = Time::Now() + _dieDelay;
    SetActiveModel(false);
    OnHitEvent.Raise(hit);
}

void HitScanBulletView::Reset() {
    Enter(FlightState::Idle);
    BulletView::Reset();
}

void HitScanBulletView::OnDisable() {
    Enter(FlightState::Idle);
    BulletView::OnDisable();
}

void HitScanStandardBulletView::OnCreate() {
    if (_sharedSmokeRoot) _smokeSources = _sharedSmokeRoot->GetAllInChildren<ParticleSystem>(true);
}

void HitScanStandardBulletView::OnEnable() {
    HitScanBulletView::OnEnable();
    // The pool is remembered so that OnDisable unregisters from the same one. Both loops walk the
    // sources in the same order, which gives each source the same layer number.
    _smokeOwner = BulletPool::Instance();
    if (!_smokeOwner) return;
    for (int layer = 0; const auto& source : _smokeSources) _smokeOwner->RegisterSmoke(*source, layer++);
}

void HitScanStandardBulletView::OnDisable() {
    if (const auto owner = std::exchange(_smokeOwner, nullptr)) {
        for (int layer = 0; const auto& source : _smokeSources) owner->UnregisterSmoke(*source, layer++);
    }
    HitScanBulletView::OnDisable();
}

void HitScanStandardBulletView::Hit(const HitScanVisualInfo& hit) {
    HitScanBulletView::Hit(hit);
    // The last step can be metres long, and the streak would end that far from its mark.
    Object().SetPosition(hit.endPoint);
    // Units get no hole and no impact sound. A zero normal gives the mark no direction to face.
    if (hit.isUnit || Same(hit.normal, Zero)) return;
    CreateMark(hit.endPoint, LookRotation(-hit.normal));
    PlaySound(_soundSetting, hit.endPoint);
}

void HitScanStandardBulletView::CreateMark(const Vector3& position, const Quaternion& rotation) const {
    const auto pool = BulletPool::Instance();
    // The pool serves only prefabs that carry a HitMarkStandard; other marks, or a scene without a
    // pool, get a new instance.
    HitMark& mark = pool && _hitMarkPrefab->Inspect<HitMarkStandard>()
                        ? pool->GetHitMark(*_hitMarkPrefab, position, rotation)
                        : *_hitMarkPrefab->Instantiate(position, rotation).Get<HitMark>();
    mark.SetSize(_bulletMarkSize.Random());
}

void ExogunBulletView::Hit(const HitScanVisualInfo& hit) {
    HitScanBulletView::Hit(hit);
    _explosionEffect->Object().SetPosition(hit.endPoint);
    PlayToEnd(*_explosionEffect);
    PlaySound(_soundExplosionSetting);
}

void ExogunBulletView::Reset() {
    HitScanBulletView::Reset();
    // Hit moved the effect to the end point in the world, so it has to return to its parent's
    // origin before the next flight.
    _explosionEffect->Object().SetLocalPosition(Zero);
}
