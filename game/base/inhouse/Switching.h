// A timed off/on transition: progress runs from 0 to 1 on game time, and a curve maps it to the value to apply, such as
// a panel's opacity.
#pragma once

#include "engine/Engine.h"
#include "engine/math/Curve.h"

#include <optional>

class Switching {
public:
    // Set by the scene
    engine::Curve _switchCurve = engine::Curve::EaseInOut();
    float _switchTime = 1;  ///< seconds from off to on; a running transition keeps its duration

    Switching() = default;
    Switching(const Switching&) = delete;
    ~Switching() { Dispose(); }

    /// Does nothing if already heading that way. Reversing mid-way continues from the current progress.
    void On();
    void Off();
    void OnForce();
    void OffForce();
    /// Stops at the current progress, without events.
    void Dispose();

    void SetSwitchCurve(engine::Curve curve) { _switchCurve = std::move(curve); }
    void SetSwitchTime(float seconds) { _switchTime = seconds; }
    float SwitchTime() const { return _switchTime; }

    float Progress() const { return _progress; }
    float Value() const;
    bool IsOn() const { return _progress > 0; }
    bool TargetIsOn() const { return _targetIsOn; }

    engine::Event<float> OnChangeValueEvent;
    engine::Event<bool> OnChangeIsOnEvent;
    engine::Event<> OnStartChangeEvent;
    engine::Event<> OnEndChangeEvent;

protected:
    bool _tellsEachForcedOff = true;  ///< also when it was off

private:
    void Turn(bool on);
    void Force(bool on);
    engine::Task<> Change(float end, engine::CancellationToken run);
    bool SetProgress(float progress, bool tellIsOn = false);

    float _progress = 0;
    bool _targetIsOn = false;
    std::optional<engine::CancellationSource> _run;
    std::shared_ptr<void> _life = std::make_shared<char>();  ///< detects destruction from inside a handler
};

/// The same as a component. It does not stop by itself when its object is switched off.
class SwitchingComponent : public engine::Component, public Switching {
public:
    SwitchingComponent() { _tellsEachForcedOff = false; }
};
