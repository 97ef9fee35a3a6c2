// A countdown on real time, which also passes while the app is paused or in the background.
#pragma once

#include "engine/Engine.h"

#include <optional>

class Timer {
public:
    Timer() = default;
    Timer(const Timer&) = delete;
    ~Timer() { Cancel(); }

    /// Setting and adding time also changes a run under way, and starts none.
    void SetTime(float seconds);
    void SetTime(engine::Ticks span);
    void AddTime(float seconds);
    void AddTime(engine::Ticks span);

    /// Counts down from the time that is left; a run under way ends without events. The first tick comes at once,
    /// the timeout one frame after the tick that shows 0.
    void Start();
    void Stop();
    /// Like Stop, but only the finish is told.
    void Dispose();

    bool IsActive() const { return _run.has_value(); }
    float TimeSecond() const { return static_cast<float>(TimeSecondDouble); }
    std::string TimeString() const;

    float MaxTime = 0;            ///< what was set and added; counting leaves it alone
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
    std::shared_ptr<void> _life = std::make_shared<char>();  ///< tells a run that a handler has ended the timer
};
