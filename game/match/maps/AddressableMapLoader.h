// Additively loads at most one map into its scene, and unloads it again.
#pragma once

#include "engine/assets/Assets.h"
#include "game/match/maps/Map.h"
#include "game/match/maps/MapVotingConfig.h"

class AddressableMapLoader : public engine::Component {
public:
    enum class LoadMode { ByIndex, TargetScene };

    // Set by the scene
    LoadMode _loadMode = LoadMode::ByIndex;
    engine::AssetReference<engine::Scene> _targetScene;
    engine::Ref<engine::SceneObject> _defaultMapCollider;  ///< a floor for the player until the map is there
    bool _loadOnStart = false;

    /// Only the first call picks the map (indices start at 1); every call returns that map. Cancelled once unloading
    /// has begun.
    engine::Task<engine::Ref<Map>> BeginLoad(int32_t mapIndex = 0,
                                             std::shared_ptr<const MapVotingConfig> mapVotingConfig = nullptr);
    /// Completes when the map's scene is unloaded. Also runs when this component is destroyed.
    engine::Task<> UnloadAsync();

    bool IsLoadCompleted() const { return bool(_loadedMap); }
    const engine::Ref<Map>& LoadedMap() const { return _loadedMap; }
    engine::Event<const engine::Ref<Map>&> OnLoadCompleted;

    // What the load had to wait for, in milliseconds; -1 until that is over
    int64_t SharedWaitMs() const { return _sharedWaitMs; }
    int64_t WeaponsWaitMs() const { return _weaponsWaitMs; }

    void OnStart() override;
    void OnDestroy() override { UnloadAsync().Forget(); }

private:
    void HoldPlayer();
    engine::Task<> Load();
    engine::Task<> WaitForContent();
    engine::AssetReference<engine::Scene> ChooseScene() const;
    engine::Task<engine::Ref<Map>> LoadMapScene();
    engine::Task<> Unload();

    int32_t _mapIndex = 0;
    std::shared_ptr<const MapVotingConfig> _mapVotingConfig;
    engine::CancellationSource _cancellation;
    std::optional<engine::Task<>> _loading;
    std::optional<engine::Task<>> _unloading;
    engine::CompletionSource<engine::Ref<Map>> _result;
    engine::AssetHandle<engine::Scene> _scene;
    engine::Ref<Map> _loadedMap;
    int64_t _sharedWaitMs = -1;
    int64_t _weaponsWaitMs = -1;
};
