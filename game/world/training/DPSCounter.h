// The damage meter of the range: the total and the damage per second of a series of hits on one unit.
#pragma once

#include "game/character/DisplayCooldown.h"
#include "game/world/training/Unit.h"

class CooldownBar;
namespace engine {
class Label;
}

class DPSCounter : public engine::Component {
public:
    // Set by the scene
    engine::Ref<Unit> _unit;
    float _timeToReset = 5;  ///< seconds after the last hit that end the series
    engine::Ref<engine::SceneObject> _panel;
    engine::Ref<CooldownBar> _cooldownBar;
    engine::Ref<engine::Label> _textMaxDamage;  ///< per second
    engine::Ref<engine::Label> _textTotalDamage;

    void Stop();

    void OnCreate() override;
    void OnDestroy() override { _timer.Dispose(); }

private:
    void OnTakeDamageHandler(const Damage& damage);
    void UpdateInfo();

    Damage _totalDamage;
    TimerOld _timer;
    DisplayCooldown _cooldown{_timer, {.isInvert = true, .isHideFull = true, .isHideStop = true}};
    double _timeStart = 0;
};
