// Saving and loading a large profile, against the JSON library alone on the same document.
#include "engine/json/Json.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/saving/PlayerProgressReader.h"
#include "game/profile/saving/PlayerProgressWriter.h"

#include <benchmark/benchmark.h>

namespace {

// The same profile feeds all four benchmarks. Every weapon with a non-zero key gets twelve skins,
// each entered both as unlocked and as a reward; four layouts of six controls make 24 items.
std::shared_ptr<PlayerProgress> Veteran() {
    auto progress = std::make_shared<PlayerProgress>();
    for (auto& weapon : engine::MembersOf<WeaponKey>()) {
        if (weapon.value == 0) continue;
        for (int skin = 0; skin < 12; ++skin) {
            WeaponId id{WeaponKey(weapon.value), "Skin" + std::to_string(skin)};
            progress->weaponUnlockedStorage.TryAddSkin(id);
            progress->rewardSkin.rewardList[id] = skin;
        }
    }
    for (int i = 0; i < 40; ++i) progress->characterSkins.unlockedSkins.push_back("Character" + std::to_string(i));
    for (int i = 0; i < 30; ++i) progress->analyticsEvents.events.push_back("FIRST_EVENT_" + std::to_string(i));
    for (int i = 0; i < 4; ++i) {
        ControlLayout layout{.id = std::to_string(i), .name = "Layout"};
        for (int control = 0; control < 6; ++control) layout.items.push_back({.id = ControlId(control), .x = 0.1f});
        progress->mobileControls.custom.push_back(layout);
    }
    return progress;
}

void ProfileToBytes(benchmark::State& state) {
    auto progress = Veteran();
    size_t bytes = 0;
    // Adding up the sizes gives the throughput and also uses each result, so the compiler can't
    // leave the work out.
    for (auto _ : state) bytes += PlayerProgressWriter::BuildDocumentJson(*progress).size();
    state.SetBytesProcessed(bytes);
}
BENCHMARK(ProfileToBytes);

void LibraryToBytes(benchmark::State& state) {
    // Starts from the writer's own output, parsed before the timed loop, so both benchmarks write
    // the same content.
    auto document = engine::Json::parse(PlayerProgressWriter::BuildDocumentJson(*Veteran()));
    size_t bytes = 0;
    for (auto _ : state) bytes += document.dump().size();
    state.SetBytesProcessed(bytes);
}
BENCHMARK(LibraryToBytes);

void BytesToProfile(benchmark::State& state) {
    std::string text = PlayerProgressWriter::BuildDocumentJson(*Veteran());
    // Built once, so the timing covers reading alone and not the setting up of the migrations.
    PlayerProgressReader reader(ProgressMigrators::CreateRunner());
    // DoNotOptimize keeps the compiler from dropping a result that nobody uses.
    for (auto _ : state) benchmark::DoNotOptimize(reader.TryRead(text).progress);
    // The same text is read each time, so the total is iterations times its length.
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(BytesToProfile);

void BytesToLibrary(benchmark::State& state) {
    std::string text = PlayerProgressWriter::BuildDocumentJson(*Veteran());
    for (auto _ : state) benchmark::DoNotOptimize(engine::Json::parse(text));
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(BytesToLibrary);

}  // namespace
