#include "engine/frame/Time.h"

#include <time.h>

#include <algorithm>

namespace engine {

namespace {

/// Counts on while the machine sleeps, as std::chrono::steady_clock doesn't: whoever waits for a peer or a deadline has
/// to notice on waking up.
std::chrono::nanoseconds SinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

class SystemClock : public ClockSource {
public:
    double Real() const override { return std::chrono::duration<double>(SinceBoot() - _start).count(); }
    UtcTime Utc() const override { return std::chrono::time_point_cast<Ticks>(std::chrono::system_clock::now()); }

private:
    const std::chrono::nanoseconds _start = SinceBoot();
};

struct TimeState {
    std::shared_ptr<ClockSource> clock = std::make_shared<SystemClock>();
    double frameStart = clock->Real();
    double now = 0;
    double unscaledNow = 0;
    float delta = 0;
    float unscaledDelta = 0;
    float scale = 1;
    float maxDelta = 1.0f / 3.0f;
    double physicsDebt = 0;
    int64_t frames = 0;
};

TimeState& Times() {
    static auto& state = *new TimeState;
    return state;
}

// Initialised before main, so that real time counts from the start of the process.
[[maybe_unused]] const TimeState& startedEarly = Times();

}  // namespace

float Time::Delta() { return Times().delta; }
double Time::Now() { return Times().now; }
float Time::UnscaledDelta() { return Times().unscaledDelta; }
double Time::UnscaledNow() { return Times().unscaledNow; }
double Time::Real() { return Times().clock->Real(); }
UtcTime Time::Utc() { return Times().clock->Utc(); }
int64_t Time::FrameCount() { return Times().frames; }
float Time::Scale() { return Times().scale; }
void Time::SetScale(float scale) { Times().scale = std::max(0.0f, scale); }
float Time::FixedDelta() { return 0.02f; }
float Time::PhysicsFraction() { return static_cast<float>(std::clamp(Times().physicsDebt / FixedDelta(), 0.0, 1.0)); }
float Time::MaxDelta() { return Times().maxDelta; }
void Time::SetMaxDelta(float seconds) { Times().maxDelta = seconds; }

void Time::UseClock(std::shared_ptr<ClockSource> clock) {
    Times().clock = std::move(clock);
    Times().frameStart = Times().clock->Real();
}

void Time::BeginFrame() {
    TimeState& state = Times();
    double real = state.clock->Real();
    state.unscaledDelta = static_cast<float>(real - state.frameStart);
    state.frameStart = real;
    state.unscaledNow += state.unscaledDelta;
    state.delta = std::min(state.unscaledDelta, state.maxDelta) * state.scale;
    state.now += state.delta;
    state.physicsDebt += state.delta;
    state.frames++;
}

bool Time::TakePhysicsStep() {
    TimeState& state = Times();
    // A sum of frame times may miss a whole step by a rounding error.
    if (state.physicsDebt < FixedDelta() - 1e-6) return false;
    state.physicsDebt -= FixedDelta();
    return true;
}

}  // namespace engine
