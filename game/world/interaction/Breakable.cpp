/*
 * Attacks wear down the health until the object is destroyed. The event hangs on the destruction,
 * not on the damage.
 */
#include "game/world/interaction/Breakable.h"

#include "engine/Engine.h"
#include "game/weapons/core/Attack.h"
#include "game/weapons/kinds/hits/HitBox.h"

void Breakable::OnCreate() {
    Object().Get<HitBoxesOwner>()->OnAttackedEvent.Subscribe(*this, [this](const AttackResult& attack) {
        _health -= attack.damage.value;
        if (_health <= 0) Object().Destroy();
    });
}

void Breakable::OnStart() { _startTime = engine::Time::Now(); }

void Breakable::OnDestroy() {
    // Without a start time, or with no time passed since, the object was removed before it was
    // really there.
    const bool wasSeen = _startTime && engine::Time::Now() > *_startTime;
    if (wasSeen && !Object().Parent()->IsBeingDestroyed()) OnBreakEvent.Raise();
}
