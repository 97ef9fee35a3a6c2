// The clocks of the process. All but Real and Utc are constant within a frame.
#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>

namespace engine {

/// 100 nanoseconds, the resolution of every stored timestamp.
using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
using UtcTime = std::chrono::sys_time<Ticks>;

/// Where time comes from. A test steps its own.
class ClockSource {
public:
    virtual ~ClockSource() = default;
    virtual double Real() const = 0;
    virtual UtcTime Utc() const = 0;
};

/// Only moves when it is advanced.
class SteppedClock : public ClockSource {
public:
    void Advance(double seconds) { _real = _real + seconds; }
    double Real() const override { return _real; }
    UtcTime Utc() const override {
        return start + std::chrono::duration_cast<Ticks>(std::chrono::duration<double>(_real));
    }

    UtcTime start = std::chrono::sys_days{std::chrono::year{2026} / 1 / 1};

private:
    std::atomic<double> _real = 0;
};

class Time {
public:
    /// Scaled game time: stops at scale 0, and is capped at MaxDelta per frame.
    static float Delta();
    static double Now();

    static float UnscaledDelta();
    static double UnscaledNow();

    /// Seconds since the process started; advances within a frame and during pauses. Thread-safe.
    static double Real();
    static UtcTime Utc();

    static int64_t FrameCount();

    static float Scale();
    static void SetScale(float scale);
    static float FixedDelta();
    /// The fraction of game time elapsed between the last physics step and the next, 0..1.
    static float PhysicsFraction();
    static float MaxDelta();
    static void SetMaxDelta(float seconds);

    static void UseClock(std::shared_ptr<ClockSource> clock);

    /// Called by the frame loop at the start of each frame.
    static void BeginFrame();
    /// Whether another physics step is due; consumes it if so.
    static bool TakePhysicsStep();
};

}  // namespace engine
