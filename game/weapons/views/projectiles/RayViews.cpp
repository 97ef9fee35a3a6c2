/*
 * Animates shots along a path, either to an end point known at launch, by probing ahead each
 * frame, or as a beam whose width changes. Each launch starts a coroutine bound to the view's
 * disabled token, taken once at the start so that it belongs to this use of the view.
 */
#include "game/weapons/views/projectiles/RayViews.h"

#include "engine/Engine.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/weapons/kinds/hits/Expandings.h"

using namespace engine;

void PlacementShotView::Launch(const HitToGroundData& hit) {
    Object().SetRotation(LookRotation(hit.endPoint - hit.startPoint));
    Moving(hit).Forget();
}

// The hit is taken by value, since the coroutine runs on after Launch has returned.
Task<> PlacementShotView::Moving(HitToGroundData hit) {
    const CancellationToken token = DisabledToken();
    const float duration = Distance(hit.startPoint, hit.endPoint) / _speed;
    // The path starts where the view is, while the duration comes from the hit's own distance: 10
    // units at speed 50 take 0.2 seconds.
    const Vector3 start = Object().Position();
    for (float t = 0; t < 1; t += FrameShare(duration)) {
        Object().SetPosition(Lerp(start, hit.endPoint, t));
        co_await NextFrame(token);
    }
    Hit(hit);
}

void BulletToGroundView::Launch(const Vector3& direction) {
    Object().SetRotation(LookRotation(direction));
    Moving(direction).Forget();
}

Task<> BulletToGroundView::Moving(Vector3 direction) {
    const CancellationToken token = DisabledToken();
    const Vector3 start = Object().Position();
    while (true) {
        co_await NextFrame(token);
        const float step = _speed * Time::Delta();
        const Vector3 position = Object().Position();
        // The ray covers exactly the step about to be made, so a fast shot cannot skip a thin
        // wall: at speed 100 and a 0.02 second frame it is 2 units long. The view moves only if
        // that stretch is clear.
        const auto hit = Physics::Raycast(position, direction, step, WeaponSpace::Expandings::PlayerIgnoreMask());
        if (hit) co_return Hit(HitToGroundData::From(start, *hit));
        Object().SetPosition(position + direction * step);
    }
}

void BulletToGroundView::Hit(const HitToGroundData& hit) {
    SetActiveModel(false);
    // Listeners hear of the hit at once; completion follows after the delay.
    OnHitEvent.Raise(hit);
    CompleteAfter(_dieDelay).Forget();
}

void BulletPortalGunView::Hit(const HitToGroundData&) {
    SetActiveModel(false);
    Complete();
}

void BulletLaserRayView::Launch(std::vector<Vector3> points) {
    _line->positions = std::move(points);
    LaserAnimstion().Forget();
}

Task<> BulletLaserRayView::LaserAnimstion() {
    const CancellationToken token = DisabledToken();
    for (float t = 0; t < 1; t += FrameShare(_animationTime)) {
        // The curve scales the starting width, so a value of 0.5 draws the beam at half of it.
        _line->widthMultiplier = _lineWidthMultiplierStart * _laserWidthCurve.Evaluate(t);
        co_await NextFrame(token);
    }
    Complete();
}
