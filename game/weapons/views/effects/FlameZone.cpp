/*
 * Burns an area made of flame fragments. Play stores the attack and starts both a loop that calls
 * DamageTick and the timer that ends the fire. AddFragment enters a fragment in the trigger group
 * and in the list, and needs a running timer, so Play comes first. On timeout Reset lets the
 * fragments go, then OnComplete is raised.
 */
#include "game/weapons/views/effects/FlameZone.h"

#include "engine/Engine.h"
#include "game/character/OwnerShooterController.h"
#include "game/weapons/kinds/hits/HitBox.h"

using namespace engine;

FlameZone::FlameZone() {
    _timer.OnTimeoutEvent.SubscribeForever([this] {
        Reset();
        OnComplete.Raise();
    });
}

void FlameZone::Play(WeaponSpace::AttackPtr attack, float time) {
    _attack = std::move(attack);
    // A cancelled source stays cancelled, so a fresh one takes its place. A second Play thus
    // leaves one damage loop, not two.
    std::exchange(_ctsBurning, {}).Cancel();
    Burning(_ctsBurning.Token()).Forget();
    _timer.SetTime(time);
    _timer.Start();
}

Task<> FlameZone::Burning(CancellationToken token) {
    // Only the token ends this loop. The wait comes first: with tickTime 0.5 the hits fall near
    // 0.5, 1 and 1.5 seconds, none at 0.
    while (true) {
        co_await Delay(tickTime, token);
        DamageTick();
    }
}

void FlameZone::DamageTick() const {
    const AttackResult result = _attack->Result(false, DamageType::Default);
    // Copies: anyone killed leaves the area.
    const auto players = _triggerZoneGroup.InsideOwners();
    const auto bodies = _triggerZoneGroup.InsideHitBoxesOwners();
    // One fragment that both holds the person and has an open line to them is enough, so three
    // overlapping fragments don't triple the hit.
    const auto burns = [this](const auto& who, auto inside) {
        return who && std::ranges::any_of(_flameFragments, [&](const Member& member) {
                   const auto& flame = member.fragment;
                   return flame && std::ranges::count((flame->TriggerZone().*inside)(), who) > 0 &&
                          flame->HasOpenLineTo(who->Object());
               });
    };
    for (const auto& player : players) {
        if (burns(player, &ZoneOccupants::InsideOwners)) player->ApplayDamageFromGame(result);
    }
    for (const auto& body : bodies) {
        if (!burns(body, &ZoneOccupants::InsideHitBoxesOwners)) continue;
        _attack->DealDamage(*body, result.position, WeaponSpace::HitType::Normal);
    }
}

void FlameZone::AddFragment(FlameFragment& fragment) {
    if (!_timer.IsActive()) return fragment.Release();
    _triggerZoneGroup.AddTrigger(fragment.TriggerZone());
    _flameFragments.push_back(
        {fragment, fragment.OnReleaseEvent.Subscribe([this, &fragment](Component&) { Remove(fragment); })});
}

void FlameZone::Remove(FlameFragment& fragment) {
    _triggerZoneGroup.RemoveTrigger(fragment.TriggerZone());
    std::erase_if(_flameFragments, [&](const Member& member) { return member.fragment == Ref(fragment); });
}

std::vector<Vector3> FlameZone::CaptureRoomState() const {
    std::vector<Vector3> state;
    for (const Member& member : _flameFragments) {
        if (member.fragment) member.fragment->CaptureRoomState(state);
    }
    return state;
}

void FlameZone::Reset() {
    Dispose();
    // Release leads through OnReleaseEvent to Remove, which erases from _flameFragments. Swapping
    // the list out first keeps the one in this loop unchanged.
    for (const Member& member : std::exchange(_flameFragments, {})) {
        if (member.fragment) member.fragment->Release();
    }
}

void FlameZone::Dispose() {
    _ctsBurning.Cancel();
    _timer.Dispose();
}
