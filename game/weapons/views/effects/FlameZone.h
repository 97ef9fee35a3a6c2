// The fire of the local player's molotov: its fragments as one area, which damages anyone inside until it has burnt
// out.
#pragma once

#include "game/base/inhouse/Timer.h"
#include "game/weapons/core/Attack.h"
#include "game/weapons/views/effects/Flames.h"
#include "game/world/zones/TriggerZoneShooter.h"

class FlameZone {
public:
    FlameZone();
    ~FlameZone() { Dispose(); }

    float tickTime = 0;  ///< game seconds between two hits

    /// Burns for `time` real seconds.
    void Play(WeaponSpace::AttackPtr attack, float time);
    /// Released at once unless the zone burns.
    void AddFragment(FlameFragment& fragment);
    float RemainingTime() const { return _timer.TimeSecond(); }
    std::vector<engine::Vector3> CaptureRoomState() const;

    /// Puts it out, without OnComplete.
    void Reset();
    void Dispose();

    engine::Event<> OnComplete;

private:
    struct Member {
        engine::Ref<FlameFragment> fragment;
        engine::Subscription onRelease;
    };

    engine::Task<> Burning(engine::CancellationToken token);
    void DamageTick() const;
    void Remove(FlameFragment& fragment);

    std::vector<Member> _flameFragments;
    TriggerZoneGroup _triggerZoneGroup;
    WeaponSpace::AttackPtr _attack;
    Timer _timer;
    engine::CancellationSource _ctsBurning;
};
