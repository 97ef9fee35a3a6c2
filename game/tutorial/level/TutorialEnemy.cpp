/*
 * Drives one dummy through its lives. Show and ShowRunner place it, switch it on and end in
 * Revive, which starts a new life; Tick then advances the pop-in, the turning and the pauses of a
 * runner. Hits arrive by subscription and leave as Damaged and Died. Tick does nothing while the
 * dummy is hidden, so its state then stands still.
 */
#include "game/tutorial/level/TutorialEnemy.h"

#include "engine/math/Random.h"
#include "engine/physics/Rigidbody.h"
#include "game/tutorial/cards/UiTween.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/world/training/Mannequin.h"
#include "game/world/training/MannequinPatrol.h"

using namespace engine;

TutorialEnemy::TutorialEnemy(Mannequin& unit, Point laneA, Point laneB)
    : Unit(unit),
      _root(unit.Object()),
      _body(_root->Get<Rigidbody>()),
      _patrol(_root->Get<MannequinPatrol>()),
      _laneA(laneA),
      _laneB(laneB) {}

bool TutorialEnemy::IsAlive() const { return Unit->VitalSigns().IsAlive(); }

// Position and maximum health are set while the object is off. The subscription is made only once
// and kept in _hits, so showing the dummy again does not report each hit twice.
void TutorialEnemy::Show(const Vector3& position, float health, float popSeconds) {
    _root->SetActive(false);
    Place(position);
    Unit->VitalSigns().SetMaxHealth(health);
    _root->SetActive(true);
    // Subscribed after activation, so that the dummy's own handler applies the damage first.
    if (!_hits) _hits = _root->Get<HitBoxesOwner>()->OnAttackedEvent.Subscribe([this](auto& hit) { OnHit(hit); });
    Revive(popSeconds);
}

// Needs both lane points, because it moves them to the ends of the lane. Clearing the last end and
// the pause lets a runner used before stop at whichever end it reaches first.
void TutorialEnemy::ShowRunner(const Vector3& laneStart, const Vector3& laneEnd, float health, float popSeconds) {
    const bool isReversed = Random::Shared().Unit() < 0.5;
    _laneA->SetPosition(isReversed ? laneEnd : laneStart);
    _laneB->SetPosition(isReversed ? laneStart : laneEnd);
    _lastLaneEnd = nullptr;
    _pauseUntil = -1;
    if (_patrol) _patrol->SetEnabled(true);
    Show(Lerp(laneStart, laneEnd, Random::Shared().Range(0.f, 1.f)), health, popSeconds);
}

void TutorialEnemy::Place(const Vector3& position) {
    _root->SetPosition(position);
    if (_body) _body->SetPosition(position);
}

void TutorialEnemy::Revive(float popSeconds) {
    Unit->Reset();
    _deathHandled = _killedByExplosion = false;
    _popDuration = popSeconds;
    _popTime = 0;
    _root->SetLocalScale(Vector3(PopStartScale));
}

void TutorialEnemy::Hide() {
    _root->SetActive(false);
    FacePlayer = false;
}

void TutorialEnemy::OnHit(const AttackResult& hit) {
    Damaged.Raise(hit.DamageValue());
    // The first hit that leaves the dummy dead sets the flag. Later hits on the body still raise
    // Damaged, but not Died, until Revive clears it.
    if (IsAlive() || std::exchange(_deathHandled, true)) return;
    // Set before Died is raised, because listeners ask KilledByExplosion from inside their
    // handler.
    _killedByExplosion = hit.weaponKey == WeaponKey::Grenade;
    Died.Raise(*this, hit.weaponKey);
}

void TutorialEnemy::Tick(float deltaTime, const Vector3& player, float now, const Vector2& pauseRange) {
    if (!IsActive()) return;
    if (_popTime >= 0) Pop(deltaTime);
    if (FacePlayer && IsAlive()) Face(player, deltaTime);
    if (_patrol && _laneA && _laneB) PauseAtLaneEnds(now, pauseRange);
}

void TutorialEnemy::Pop(float deltaTime) {
    _popTime += deltaTime;
    // With a duration of 0.4, a time of 0.1 gives t = 0.25. A duration of zero gives 1 at once,
    // which avoids the division and finishes the pop in one tick.
    const float t = _popDuration > 0 ? std::min(_popTime / _popDuration, 1.f) : 1;
    _root->SetLocalScale(Vector3(Lerp(PopStartScale, 1, UiTween::EaseOut(t))));
    if (t >= 1) _popTime = -1;
}

void TutorialEnemy::Face(const Vector3& player, float deltaTime) {
    // Height is dropped so that the dummy turns without tilting. A player almost straight above or
    // below leaves no direction to look in, hence the check that follows.
    const Vector3 direction = ProjectOnPlane(player - Position(), Up);
    if (SqrLength(direction) <= 0.0001f) return;
    _root->SetRotation(Slerp(_root->Rotation(), LookRotation(direction), deltaTime * TurnSpeed));
}

void TutorialEnemy::PauseAtLaneEnds(float now, const Vector2& pauseRange) {
    // A disabled patrol means that a pause is running. With an arrival at 10 and a drawn pause of
    // 1.5, the patrol starts again on the first tick at 11.5 or later.
    if (!_patrol->IsEnabled()) return _patrol->SetEnabled(now >= _pauseUntil);
    if (!IsAlive()) return;

    const auto isAt = [&](const Point& end) {
        return SqrLength(ProjectOnPlane(end->Position() - Position(), Up)) < 0.0025f;
    };
    const Point end = isAt(_laneA) ? _laneA : isAt(_laneB) ? _laneB : nullptr;
    // The runner is still within 0.05 of the end when it sets off again. Remembering that end
    // keeps it from pausing there repeatedly; only the other end counts next.
    if (!end || end == _lastLaneEnd) return;
    _lastLaneEnd = end;
    _pauseUntil = now + Random::Shared().Range(pauseRange.x, pauseRange.y);
    _patrol->SetEnabled(false);
}
