// A countdown on real time, which also passes while the app is paused or in the background.
#pragma once

#include "engine/Engine.h"

#include <optional>

class Timer {
public:
    Timer() = default;
    Timer(const Timer&) = delete;
    ~Timer() { Cancel(); }

    /// Setting or adding time affects a running countdown but never starts one.
    void SetTime(float seconds);
    void SetTime(engine::Ticks span);
    void AddTime(float seconds);
    void AddTime(engine::Ticks span);

    /// Counts down from the remaining time; a running countdown ends without events. The first tick fires immediately,
    /// the timeout one frame after the tick that shows 0.
    void Start();
    void Stop();
    /// Like Stop, but raises only the finish event.
    void Dispose();

    bool IsActive() const { return _run.has_value(); }
    float TimeSecond() const { return static_cast<float>(TimeSecondDouble); }
    std::string TimeString() const;

    float MaxTime = 0;            ///< time set plus time added; the countdown doesn't change it
    engine::Ticks TimeSpan{0};    ///< what is left, in whole milliseconds
    double TimeSecondDouble = 0;  ///< what is left

    engine::Event<Timer&> OnTimerTickEvent;
    engine::Event<> OnTickEvent;
    engine::Event<> OnTimeoutEvent;
    engine::Event<> OnStopEvent;
    engine::Event<> OnFinishedEvent;

private:
    engine::Task<> Run(engine::CancellationSource run);
    void Cancel();
    void Forget(const engine::CancellationSource& run);

    std::optional<engine::CancellationSource> _run;
    std::shared_ptr<void> _life = std::make_shared<char>();  ///< detects destruction from inside a handler
};
