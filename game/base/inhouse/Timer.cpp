/*
 * Counts the remaining seconds down by the real time that passes between frames, and derives the
 * millisecond span from them on each tick. Start replaces the current run with a new one, which
 * holds its own cancellation source and so can tell whether it is still the timer's present run.
 * Timeout, Stop and Dispose each lead to the finish event, whereas a restart raises none for the
 * run it replaces.
 */
#include "game/base/inhouse/Timer.h"

#include "game/base/inhouse/StringExtensions.h"

#include <cmath>

using namespace engine;

namespace {

Ticks ToSpan(double seconds) { return std::chrono::milliseconds(std::llround(seconds * 1000)); }

float ToSeconds(Ticks span) { return std::chrono::duration<float>(span).count(); }

}  // namespace

void Timer::SetTime(float seconds) {
    MaxTime = seconds;
    TimeSecondDouble = seconds;
    TimeSpan = ToSpan(seconds);
}

void Timer::SetTime(Ticks span) {
    SetTime(ToSeconds(span));
    // Overwrites the span that went through float seconds, so the exact value passed in is kept.
    TimeSpan = span;
}

void Timer::AddTime(float seconds) {
    MaxTime += seconds;
    TimeSecondDouble += seconds;
    TimeSpan += ToSpan(seconds);
}

void Timer::AddTime(Ticks span) {
    MaxTime += ToSeconds(span);
    TimeSecondDouble += ToSeconds(span);
    TimeSpan += span;
}

std::string Timer::TimeString() const { return Quorvane::StringExtensions::ToHMSMin(TimeSecond()); }

void Timer::Start() {
    Cancel();
    _run.emplace();
    Run(*_run).Forget();
}

void Timer::Stop() {
    if (!IsActive()) return;
    // The run is cleared before the events, so a handler that calls Stop again finds the timer
    // inactive and returns.
    Cancel();
    std::weak_ptr<void> life = _life;
    OnStopEvent.Raise();
    if (!life.expired()) OnFinishedEvent.Raise();
}

void Timer::Dispose() {
    if (!IsActive()) return;
    Cancel();
    OnFinishedEvent.Raise();
}

Task<> Timer::Run(CancellationSource run) {
    std::weak_ptr<void> life = _life;
    try {
        double last = Time::Real();
        // With no time left at the start, no tick fires and the timeout follows directly.
        while (TimeSecondDouble > 0) {
            double now = Time::Real();
            // Subtracting from the current value, not from a fixed end time, lets SetTime and
            // AddTime act in mid-run. A long gap stops at 0: with 0.5 left, a 2-second frame gives
            // 0.
            TimeSecondDouble = std::max(TimeSecondDouble - (now - last), 0.0);
            TimeSpan = ToSpan(TimeSecondDouble);
            last = now;
            OnTickEvent.Raise();
            if (life.expired()) co_return;
            OnTimerTickEvent.Raise(*this);
            co_await NextFrame(run.Token());
        }
        // Cleared before the events, so IsActive is already false in the timeout handlers.
        Forget(run);
        OnTimeoutEvent.Raise();
        if (!life.expired()) OnFinishedEvent.Raise();
    } catch (const OperationCanceled&) {
        if (!life.expired()) Forget(run);
    } catch (const std::exception& error) {
        Log::Exception(error);
        if (!life.expired()) Forget(run);
    }
}

void Timer::Cancel() {
    if (_run) _run->Cancel();
    _run.reset();
}

// A handler may have started the next run already.
void Timer::Forget(const CancellationSource& run) {
    if (_run == run) _run.reset();
}
