// Sustained fire at a wall: what a frame costs, and whether anything is still created once the pools are warm.
#include "engine/scene/Scenes.h"
#include "tests/game/weapons/support/ArmedPlayer.h"

#include <benchmark/benchmark.h>

#include <unordered_set>

using namespace engine;

namespace {

// Puts an armed player before a wall, warms the weapon up by holding the trigger, then times frame
// after frame of the same burst. After each frame it notes the components in the scene, so the
// counters tell how many shots were sent and how many components appeared after the warm-up.
class Gunner : public test::ArmedPlayer {
public:
    void Measure(benchmark::State& state, WeaponKey weapon) {
        NewScene();
        AddWall(Eye() + Forward * 20.f, {30, 30, 1});
        Equip(weapon);
        Ammo().Set(10000, 0);
        Hold(true);
        Wait(30);

        // The set only grows, so a component that comes and goes between later looks still counts.
        std::unordered_set<Ref<Component>> seen;
        const auto look = [&] {
            for (const auto& component : Scenes::FindAll<Component>(true)) seen.insert(component);
        };
        look();
        const size_t warm = seen.size(), shots = sent.size();
        for (auto _ : state) {
            Wait(frame);
            // The scan walks the whole scene, so it has to stay outside the measured time.
            state.PauseTiming();
            look();
            state.ResumeTiming();
        }
        Release();
        state.counters["shots"] = double(sent.size() - shots);
        state.counters["new_components"] = double(seen.size() - warm);
    }

private:
    void TestBody() override {}
};

void SustainedFire(benchmark::State& state, WeaponKey weapon) {
    static auto& gunner = *new Gunner;  // a process starts its client once
    gunner.Measure(state, weapon);
}
BENCHMARK_CAPTURE(SustainedFire, Minigun, WeaponKey::Minigun)->Iterations(1200);
BENCHMARK_CAPTURE(SustainedFire, Uzi, WeaponKey::Uzi)->Iterations(1200);
BENCHMARK_CAPTURE(SustainedFire, SCAR, WeaponKey::SCAR)->Iterations(1200);

}  // namespace
