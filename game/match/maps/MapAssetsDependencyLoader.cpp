/*
 * Loads the assets under the shared label once and keeps their handle for the process. The first
 * BeginLoad starts the load and stores its task, and later calls get that same task with the same
 * outcome, so a failure is not retried. A detached task measures the download size for analytics;
 * when that fails, the load goes on regardless.
 */
#include "game/match/maps/MapAssetsDependencyLoader.h"

#include "engine/assets/Assets.h"
#include "engine/text/EnumNames.h"
#include "game/analytics/StartupFlowAnalytics.h"
#include "game/match/maps/MapLoadProgressReporter.h"

using engine::Assets;
using engine::Log;
using engine::Task;
using Project::Scripts::Analytics::Facades::StartupFlowAnalytics;

namespace {

std::optional<Task<>>& SharedLoad() {
    static auto& load = *new std::optional<Task<>>;
    return load;
}

engine::AssetHandle<engine::AssetList>& SharedAssets() {
    static auto& assets = *new engine::AssetHandle<engine::AssetList>;
    return assets;
}

Task<> MeasureDownload() {
    const double startedAt = engine::Time::Real();
    const auto size = Assets::DownloadSize(MapAssetsDependencyLoader::SharedAssetsLabel);
    co_await size;
    if (size.Succeeded()) {
        // The time is that of the size query, not of the download: 0.3 seconds are reported as
        // 300.
        StartupFlowAnalytics::ContentDownloadSize(*size.Result(), int64_t((engine::Time::Real() - startedAt) * 1000));
    } else if (auto error = size.Error()) {
        Log::Warning("[MapDeps] download size is not measurable: {}", engine::Describe(error));
    }
    size.Release();
}

Task<> Load() {
    // A reference to the shared handle, so the assets stay held after this task has ended.
    auto& assets = SharedAssets();
    const char* label = MapAssetsDependencyLoader::SharedAssetsLabel;
    assets = Assets::LoadLabel(label);
    MapLoadProgressReporter::ReportWhileLoading(assets).Forget();
    co_await assets;
    if (!assets.Succeeded()) {
        auto text = fmt::format("MapAssetsDependencyLoader: failed to load shared map assets. Label = {}. Status={}",
                                label, assets.Status());
        Log::Error("{}", text);
        throw std::runtime_error(text);
    }
    Log::Info("[MapDeps] Map shared assets dependencies loaded. Label={}, Count={}", label, assets.Result()->size());
}

}  // namespace

Task<> MapAssetsDependencyLoader::BeginLoad() {
    if (!SharedLoad()) {
        // Called first, so that the size is asked for before the load begins.
        MeasureDownload().Forget();
        SharedLoad() = Load();
    }
    return *SharedLoad();
}

// False before the first BeginLoad, while the load runs, and after it has failed.
bool MapAssetsDependencyLoader::IsLoadCompleted() { return SharedLoad() && SharedLoad()->Succeeded(); }

void MapAssetsDependencyLoader::ReleaseIfNeeded() { SharedAssets().Release(); }
