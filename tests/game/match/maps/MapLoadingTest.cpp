/*
 * Loads map scenes through AddressableMapLoader and checks the three ways a load can end: with a
 * map, cancelled or failed. A load needs the shared assets, the weapons and the scene, and the
 * fixture leaves the weapons out until LoadWeapons is called, so a test can hold a load at that
 * point. The loader is a scene component, and its tasks move on only while frames run. Each loader
 * serves one load, so tests that need another one create a new loader.
 */
#include "game/match/maps/AddressableMapLoader.h"

#include "engine/scene/Scenes.h"
#include "game/match/maps/MapAssetsDependencyLoader.h"
#include "game/profile/DataBase.h"
#include "game/weapons/core/WeaponStorege.h"
#include "tests/support/Frames.h"

namespace {

using namespace engine;

class MapLoading : public testing::Test {
protected:
    MapLoading() {
        Assets::Register<int>("Stone", {MapAssetsDependencyLoader::SharedAssetsLabel},
                              [] { return std::make_shared<int>(); });
        Scenes::Register("Yard", [] {
            SceneObject::Create("Sky");
            SceneObject& root = SceneObject::Create("Yard");
            root.Add<Map>();
            // The spawn points are inactive, and the loaded map must still find them.
            SceneObject::CreateInactive("Points", &root).Add<MapSpawnPoints>();
        });
        // The Map sits on a child here. The loader reports this scene as having none, so the
        // component has to be on a root object.
        Scenes::Register("No map", [] { SceneObject::Create("Map", &SceneObject::Create("Root")).Add<Map>(); });
        // Maps are asked for by numbers from 1: 1 is "Yard", 2 has an empty reference, and 3 is
        // "No map".
        for (const char* scene : {"Yard", "", "No map"}) {
            maps->maps.push_back({.scene = AssetReference<Scene>(scene), .icon = {}});
        }
        DataBase::SetStaticData({.weaponStorege = weapons});
        loader = SceneObject::Create("Loader").Add<AddressableMapLoader>(
            [&](AddressableMapLoader& loader) { loader._defaultMapCollider = SceneObject::CreateInactive("Floor"); });
    }

    void LoadWeapons() { weapons->Init({}).Forget(); }

    template <class T>
    bool Ends(const Task<T>& task) {
        return frames.RunUntil([&] { return task.IsDone(); }, 5);
    }

    test::Frames frames;
    test::LogRecorder log;
    std::shared_ptr<MapVotingConfig> maps = std::make_shared<MapVotingConfig>();
    std::shared_ptr<WeaponStorege> weapons = std::make_shared<WeaponStorege>();
    Ref<AddressableMapLoader> loader;
};

TEST_F(MapLoading, AddsTheFirstMapThatIsAskedForAndTakesItOffAgain) {
    auto map = loader->BeginLoad(1, maps);
    EXPECT_TRUE(loader->_defaultMapCollider->IsActive());
    frames.Run(5);
    EXPECT_GE(loader->SharedWaitMs(), 0);
    EXPECT_FALSE(map.IsDone()) << "it waits for the weapons";

    LoadWeapons();
    // A call during a running load joins it and its own index is ignored. Had 3 been loaded, the
    // task would have failed instead of giving the same map.
    auto another = loader->BeginLoad(3, maps);
    ASSERT_TRUE(Ends(map));
    EXPECT_EQ(map.Result(), another.Result());
    EXPECT_TRUE(map.Result()->mapSpawnPoints());
    // The default floor is on only while there is no map to stand on.
    EXPECT_FALSE(loader->_defaultMapCollider->IsActive());

    loader->Object().Destroy();
    EXPECT_TRUE(frames.RunUntil([] { return Scenes::Loaded().empty(); }, 1));
}

TEST_F(MapLoading, IsCalledOffWhereverItStands) {
    auto map = loader->BeginLoad(1, maps);
    frames.Run(5);
    EXPECT_TRUE(Ends(loader->UnloadAsync()));
    EXPECT_TRUE(map.IsCancelled());
    // -1 remains because the wait for the weapons was cut off before it ended.
    EXPECT_EQ(loader->WeaponsWaitMs(), -1);
    // An unloaded loader takes no further load, so the next part needs a second one.
    EXPECT_TRUE(loader->BeginLoad(1, maps).IsCancelled());

    LoadWeapons();
    auto& second = SceneObject::Create("Second").Add<AddressableMapLoader>();
    // The stall keeps the scene load open while UnloadAsync is called. Once it is lifted, the
    // scene may still arrive and must not stay loaded.
    Assets::Trial("Yard").isStalled = true;
    map = second.BeginLoad(1, maps);
    frames.Run(5);
    auto unload = second.UnloadAsync();
    Assets::Trial("Yard").isStalled = false;
    EXPECT_TRUE(Ends(unload));
    EXPECT_TRUE(map.IsCancelled());
    EXPECT_TRUE(Scenes::Loaded().empty());
}

TEST_F(MapLoading, TellsWhyThereIsNoMap) {
    LoadWeapons();
    for (auto& [index, problem] : {std::pair{0, "map index -1 is out of range. Maps count = 3"},
                                   {2, "map scene reference is invalid. Map index = 2"},
                                   {3, "loaded map does not contain Map component. Address = No map"}}) {
        // A fresh loader for each index, because one that has begun would answer with its first
        // load.
        auto map = SceneObject::Create("Loader").Add<AddressableMapLoader>().BeginLoad(index, maps);
        ASSERT_TRUE(Ends(map));
        EXPECT_TRUE(map.Failed());
        EXPECT_TRUE(log.Contains(problem)) << problem;
    }
}

}  // namespace
