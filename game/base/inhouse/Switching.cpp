/*
 * Moves a progress value between 0 and 1 and raises events on the way. On and Off start a
 * cancellable run that advances once per frame, while the forced versions jump straight to the
 * end; both write through SetProgress. A change of direction cancels the earlier run first.
 */
#include "game/base/inhouse/Switching.h"

using namespace engine;

void Switching::On() { Turn(true); }
void Switching::Off() { Turn(false); }
void Switching::OnForce() { Force(true); }
void Switching::OffForce() { Force(false); }

void Switching::Dispose() {
    if (_run) _run->Cancel();
    _run.reset();
}

float Switching::Value() const {
    // A curve may overshoot, hence the clamp. Results very close to an end snap to it, so 0.99995
    // gives exactly 1.
    float value = std::clamp(_switchCurve.Evaluate(_progress), 0.0f, 1.0f);
    if (value < 0.0001f) return 0;
    return value > 0.9999f ? 1 : value;
}

void Switching::Turn(bool on) {
    if (_targetIsOn == on) return;
    _targetIsOn = on;
    Dispose();
    _run.emplace();
    Change(on ? 1 : 0, _run->Token()).Forget();
}

void Switching::Force(bool on) {
    Dispose();
    _targetIsOn = on;
    if (SetProgress(on ? 1 : 0, !on && _tellsEachForcedOff)) OnEndChangeEvent.Raise();
}

// Whoever cancels the run may have destroyed this object too.
Task<> Switching::Change(float end, CancellationToken run) {
    try {
        OnStartChangeEvent.Raise();
        run.ThrowIfCancelled();
        float start = _progress;
        // Scaled by the distance left: from 0.25 to 1 with a switch time of 2, the run takes 1.5
        // seconds.
        float duration = _switchTime * std::abs(start - end);
        if (duration > 0) {
            for (float t = 0; t < 1; t += Time::Delta() / duration) {
                SetProgress(Lerp(start, end, t));
                co_await NextFrame(run);
            }
        }
        // The loop ends once t reaches 1 without applying that step, so the exact end value is set
        // here.
        SetProgress(end);
        // A handler may have reversed the switch or destroyed it. The token is the run's own copy,
        // so it can be checked before any member is touched.
        run.ThrowIfCancelled();
        OnEndChangeEvent.Raise();
    } catch (const OperationCanceled&) {  // ends without further events
    } catch (const std::exception& error) {
        Log::Exception(error);
    }
}

/// False when a handler has destroyed this object.
bool Switching::SetProgress(float progress, bool tellIsOn) {
    std::weak_ptr<void> life = _life;
    bool wasOn = IsOn();
    _progress = std::clamp(progress, 0.0f, 1.0f);
    tellIsOn |= IsOn() != wasOn;
    OnChangeValueEvent.Raise(Value());
    if (!life.expired() && tellIsOn) OnChangeIsOnEvent.Raise(IsOn());
    return !life.expired();
}
