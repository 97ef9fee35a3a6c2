// A change between off and on that takes its time: a progress from 0 to 1 on game time, and a curve that makes of it
// the value to apply, such as the opacity of a panel.
#pragma once

#include "engine/Engine.h"
#include "engine/math/Curve.h"

#include <optional>

class Switching {
public:
    // Set by the scene
    engine::Curve _switchCurve = engine::Curve::EaseInOut();
    float _switchTime = 1;  ///< seconds from off to on; a change under way keeps its own

    Switching() = default;
    Switching(const Switching&) = delete;
    ~Switching() { Dispose(); }

    /// Nothing happens when this is the way it goes already. Turned half-way, it runs back from where it stands.
    void On();
    void Off();
    void OnForce();
    void OffForce();
    /// Stops where it stands, without events.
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
    std::shared_ptr<void> _life = std::make_shared<char>();  ///< tells whether a handler has ended this object
};

/// The same as a component. It does not stop by itself when its object is switched off.
class SwitchingComponent : public engine::Component, public Switching {
public:
    SwitchingComponent() { _tellsEachForcedOff = false; }
};
