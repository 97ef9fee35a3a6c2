/*
 * Counts elapsed time up to the duration by each frame's delta, and derives the remaining time and
 * progress from it. Each pass of the loop reads both values afresh, so they can be changed during
 * a run.
 */
#include "game/base/inhouse/TimerOld.h"

using namespace engine;

void TimerOld::SetElapsedTime(float seconds) {
    // With a duration of 4, 1 elapsed second leaves 3 and gives a progress of 0.25.
    ElapsedTime = seconds;
    RemainingTime = Duration - seconds;
    Progress = Duration > 0 ? seconds / Duration : 1;  // a zero-length timer is complete from the start
}

void TimerOld::Start() {
    if (IsActive()) {
        Log::Error("Attempt to activate the timer when it is already active");
        return;
    }
    SetElapsedTime(0);
    _run.emplace();
    Run(*_run).Forget();
}

void TimerOld::Stop() {
    Dispose();
    Progress = 0;
    OnStopEvent.Raise();
}

void TimerOld::ReStart() {
    // Clearing the run first makes this work even inside OnTimeoutEvent, where Start alone would
    // be refused.
    Dispose();
    Start();
}

void TimerOld::Dispose() {
    if (_run) _run->Cancel();
    _run.reset();
}

Task<> TimerOld::Run(CancellationSource run) {
    std::weak_ptr<void> life = _life;
    try {
        while (ElapsedTime < Duration) {
            // MoveTowards doesn't pass the duration, so the tick that reaches it has a progress of
            // exactly 1, which DisplayCooldown tests for.
            SetElapsedTime(MoveTowards(ElapsedTime, Duration, Time::Delta()));
            OnTickEvent.Raise();
            if (life.expired()) co_return;
            OnTickTimerEvent.Raise(*this);
            co_await NextFrame(run.Token());
        }
        OnTimeoutEvent.Raise();
        if (!life.expired() && _run == run) _run.reset();  // a handler may have started the next run
    } catch (const OperationCanceled&) {                   // reported below, like every end
    } catch (const std::exception& error) {
        Log::Exception(error);
    }
    if (!life.expired()) OnStopEvent.Raise();
}
