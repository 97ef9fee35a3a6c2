/*
 * Loads one map scene and later unloads it. BeginLoad starts Load once; Load waits for shared
 * assets and weapons, loads the chosen scene, finds its Map and settles _result, which all callers
 * await. UnloadAsync cancels, settles _result if it is still open, and waits for Load to end
 * before it gives the scene back. Cancellation is final, so a loader that has begun to unload
 * cannot be used again.
 */
#include "game/match/maps/AddressableMapLoader.h"

#include "engine/scene/Scenes.h"
#include "game/match/maps/MapAssetsDependencyLoader.h"
#include "game/match/maps/MapLoadProgressReporter.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"

using namespace engine;

namespace {

class Stopwatch {
public:
    // The fraction is cut off: 1.2348 seconds give 1234.
    int64_t Milliseconds() const { return int64_t((Time::Real() - _startedAt) * 1000); }

private:
    double _startedAt = Time::Real();
};

// The storage is reached through the static data, so that has to be there first.
bool AreWeaponsLoaded() { return DataBase::HasStaticData() && DataBase::StaticData().weaponStorege->IsLoaded(); }

Ref<Map> FindMap(const Scene& scene) {
    for (SceneObject* root : scene.Roots()) {
        if (auto map = root->Get<Map>()) return map;
    }
    return nullptr;
}

}  // namespace

void AddressableMapLoader::OnStart() {
    if (_loadOnStart) BeginLoad().Forget();
}

Task<Ref<Map>> AddressableMapLoader::BeginLoad(int32_t mapIndex,
                                               std::shared_ptr<const MapVotingConfig> mapVotingConfig) {
    if (_cancellation.IsCancelled()) return Task<Ref<Map>>::FromError(std::make_exception_ptr(OperationCanceled()));
    if (!_loading) {
        // Stored before Load starts, because ChooseScene reads them only after the waits.
        _mapIndex = mapIndex;
        _mapVotingConfig = std::move(mapVotingConfig);
        if (_defaultMapCollider && !_loadOnStart) HoldPlayer();
        _loading = Load();
    }
    return _result.Task();
}

void AddressableMapLoader::HoldPlayer() {
    // The floor is switched on before the player is moved to just above the origin.
    _defaultMapCollider->SetActive(true);
    if (auto player = PlayerNetworkShooter::LocalOwnerNetworkShooter()) {
        player->ForceSetPositionOwner({0, 0.5f, 0}, 0, 0);
    }
}

/// Never throws: the outcome is in the result.
Task<> AddressableMapLoader::Load() {
    try {
        co_await WaitForContent();
        const Ref<Map> map = co_await LoadMapScene();
        // Keeps _loadedMap from being set again after UnloadAsync has cleared it.
        _cancellation.Token().ThrowIfCancelled();
        _loadedMap = map;
        OnLoadCompleted.Raise(map);
        _result.TrySetResult(map);
    } catch (const OperationCanceled&) {
        _result.TryCancel();
    } catch (const std::exception& error) {
        // False when UnloadAsync has already cancelled the result; the error is then not logged.
        if (_result.TrySetError(std::current_exception())) Log::Exception(error);
    }
}

Task<> AddressableMapLoader::WaitForContent() {
    const Stopwatch shared;
    co_await WithCancellation(MapAssetsDependencyLoader::BeginLoad(), _cancellation.Token());
    _sharedWaitMs = shared.Milliseconds();

    // Counts only what is left after the first wait. If the shared assets take 800 ms and the
    // weapons are ready 1000 ms after the start, the values are about 800 and 200.
    const Stopwatch weapons;
    co_await WaitUntil(AreWeaponsLoaded, _cancellation.Token());
    _weaponsWaitMs = weapons.Milliseconds();
}

AssetReference<Scene> AddressableMapLoader::ChooseScene() const {
    if (_loadMode == LoadMode::TargetScene) {
        if (_targetScene.IsValid()) return _targetScene;
        throw std::runtime_error("AddressableMapLoader: target scene reference is invalid.");
    }
    // OnStart passes no config, so a load that it starts needs the TargetScene mode.
    if (!_mapVotingConfig) throw std::runtime_error("AddressableMapLoader: map voting config is not set.");
    const auto& scene = _mapVotingConfig->GetMapByVoteIndex(_mapIndex).scene;
    if (scene.IsValid()) return scene;
    throw std::runtime_error(
        fmt::format("AddressableMapLoader: map scene reference is invalid. Map index = {}", _mapIndex));
}

/// A load under way cannot be stopped, so a cancelled one is let through and unloaded.
Task<Ref<Map>> AddressableMapLoader::LoadMapScene() {
    const AssetReference<Scene> reference = ChooseScene();
    const auto fail = [&](const char* problem) {
        throw std::runtime_error(fmt::format("AddressableMapLoader: {}. Address = {}", problem, reference.key));
    };
    // Kept in the member before the wait, so that Unload can give the scene back however this
    // method ends.
    _scene = Assets::LoadScene(reference);
    MapLoadProgressReporter::ReportWhileLoading(_scene).Forget();
    co_await _scene;
    if (!_scene.Succeeded()) fail("failed to load map scene");
    _cancellation.Token().ThrowIfCancelled();

    // Only after the scene has loaded, so the player has a floor until then. A load that failed
    // above leaves it on.
    if (_defaultMapCollider) _defaultMapCollider->SetActive(false);
    const Ref<Map> map = FindMap(*_scene.Result());
    if (!map) fail("loaded map does not contain Map component");
    Log::Info("[AddressableMapLoader] Scene {} is loaded", reference.key);
    co_return map;
}

Task<> AddressableMapLoader::UnloadAsync() {
    if (!_unloading) {
        _loadedMap = nullptr;
        // Must precede Unload, which awaits Load: without it, unloading would first sit through
        // the waits for content and weapons.
        _cancellation.Cancel();
        _result.TryCancel();
        _unloading = Unload();
    }
    return *_unloading;
}

Task<> AddressableMapLoader::Unload() {
    // Until Load has ended, the scene may still be loading and _scene may still be assigned.
    if (_loading) co_await *_loading;
    const auto scene = std::exchange(_scene, {});
    // Either the load failed, or it ended before a scene was requested and the handle is empty.
    if (!scene.Succeeded()) {
        scene.Release();
        co_return;
    }
    // Copied now, because the scene is gone when the name is logged.
    const std::string name = scene.Result()->name;
    co_await Assets::UnloadScene(scene);
    Log::Info("[AddressableMapLoader] Scene {} is unloaded", name);
}
