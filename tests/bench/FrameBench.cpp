// The cost of an idle frame: it should depend on what changes, not on what exists.
#include "engine/Engine.h"
#include "engine/frame/FrameLoop.h"
#include "game/diagnostics/MainThreadStallWatchdog.h"
#include "tests/support/Allocations.h"

#include <benchmark/benchmark.h>

using engine::test::allocations;

namespace {

struct Idle : engine::Component {};

struct Counting : engine::Component {
    int updates = 0;
    void OnUpdate() override { ++updates; }
};

template <class Kind>
void FrameWithComponents(benchmark::State& state) {
    auto clock = std::make_shared<engine::SteppedClock>();
    engine::Time::UseClock(clock);
    engine::SceneObject& root = engine::SceneObject::Create("root");
    for (int i = 0; i < state.range(0); ++i) engine::SceneObject::Create("object", &root).Add<Kind>();
    engine::FrameLoop::RunFrame();

    allocations = 0;
    for (auto _ : state) {
        clock->Advance(0.02);
        engine::FrameLoop::RunFrame();
    }
    state.counters["allocations"] = static_cast<double>(allocations);
    root.Destroy();
    engine::FrameLoop::RunFrame();
}

BENCHMARK(FrameWithComponents<Idle>)->Arg(0)->Arg(10'000);
BENCHMARK(FrameWithComponents<Counting>)->Arg(10'000);

/// The overhead of the stall watchdog's markers on the empty frame. They can't be removed, so this runs last.
void FrameUnderWatch(benchmark::State& state) {
    MainThreadStallWatchdog::InsertMarkers();
    FrameWithComponents<Idle>(state);
}
BENCHMARK(FrameUnderWatch)->Arg(0);

}  // namespace
