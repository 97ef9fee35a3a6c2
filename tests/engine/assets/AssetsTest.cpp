/*
 * Checks the life of assets from loading to release, with small assets registered anew by the
 * fixture. Loads end when frames run, so the tests start them, step the frames and then look at
 * the result. Trial settings make a load fail, stall or report a download size. Single assets,
 * whole labels and scenes are covered, as well as lookups that need no load.
 */
#include "engine/assets/Assets.h"

#include "engine/scene/Template.h"
#include "tests/support/Frames.h"

namespace engine {

namespace {

struct Skin {
    std::string name;
};
struct Sound {};

const Template door("Door", [](SceneObject&) {});

}  // namespace

// Three skins and one sound share a label, which lets tests tell a match by label from one by
// type. The door has no label, and its factory returns a reference to the existing object in place
// of a new one.
class AssetsTest : public testing::Test {
protected:
    AssetsTest() {
        for (std::string name : {"Bow", "Knife", "Mask"}) {
            Assets::Register<Skin>("Skins/" + name, {"Weapon Skin"},
                                   [name] { return std::make_shared<Skin>(Skin{name}); });
        }
        Assets::Register<Sound>("Skins/Noise", {"Weapon Skin"}, [] { return std::make_shared<Sound>(); });
        Assets::Register<const Template>("Door", {}, []() -> const Template& { return door; });
    }

    test::Frames frames;
    AssetReference<Skin> bow{"Skins/Bow"};
};

TEST_F(AssetsTest, LoadsOfOneAssetShareIt) {
    auto first = Assets::Load(bow);
    auto second = Assets::Load(bow);
    EXPECT_TRUE(first.IsValid());
    EXPECT_FALSE(first.IsDone());
    EXPECT_EQ(first, second);
    frames.Run(1);
    ASSERT_TRUE(first.Succeeded());
    EXPECT_EQ(first.Result()->name, "Bow");
    // An asset that is already loaded is done at once, without a frame. This is also the third
    // load of it, which counts below although its handle is dropped.
    EXPECT_TRUE(Assets::Load(AssetReference<Skin>("Skins/Bow")).IsDone());

    // Weak, so that the test itself does not keep the asset alive.
    std::weak_ptr<Skin> asset = first.Result();
    first.Release();
    second.Release();
    EXPECT_TRUE(first.IsValid());
    // Three loads need three releases. Only the last one frees the asset and makes all handles
    // invalid.
    first.Release();
    EXPECT_FALSE(first.IsValid());
    EXPECT_FALSE(second.IsValid());
    EXPECT_TRUE(asset.expired());
    // One release too many does no harm.
    first.Release();

    auto again = Assets::Load(bow);
    EXPECT_NE(again, first);
    frames.Run(1);
    EXPECT_TRUE(again.Succeeded());
}

TEST_F(AssetsTest, AFailureIsAValue) {
    Assets::Trial("Skins/Bow").fails = true;
    auto failing = Assets::Load(bow);
    // An unknown key, a key of another type and an unknown label all end as Failed, just like a
    // load that goes wrong, and none of them throws.
    auto missing = Assets::Load(AssetReference<Skin>("Skins/None"));
    auto other = Assets::Load(AssetReference<Sound>("Skins/Bow"));
    auto empty = Assets::LoadLabel("None");
    frames.Run(1);
    EXPECT_EQ(failing.Status(), AssetStatus::Failed);
    EXPECT_EQ(missing.Status(), AssetStatus::Failed);
    EXPECT_EQ(other.Status(), AssetStatus::Failed);
    EXPECT_EQ(empty.Status(), AssetStatus::Failed);
    EXPECT_TRUE(failing.IsValid());
    EXPECT_EQ(failing.Result(), nullptr);
    EXPECT_TRUE(failing.Error());

    Assets::Trial("Skins/Bow").fails = false;
    auto again = Assets::Load(bow);  // does not join the failed one
    frames.Run(1);
    EXPECT_TRUE(again.Succeeded());
}

TEST_F(AssetsTest, AStalledLoadWaitsAndMayBeReleased) {
    Assets::Trial("Skins/Bow").isStalled = true;
    auto load = Assets::Load(bow);
    bool hasEnded = false;
    load.OnEnded([&] { hasEnded = true; });
    frames.Run(100);
    EXPECT_FALSE(load.IsDone());
    // Releasing ends a load that would otherwise wait forever, and whoever waits for its end is
    // still told.
    load.Release();
    EXPECT_TRUE(hasEnded);
    EXPECT_TRUE(load.IsDone());

    // Started while the asset is still stalled, it finishes in the first frame after the stall is
    // lifted.
    auto next = Assets::Load(bow);
    Assets::Trial("Skins/Bow").isStalled = false;
    frames.Run(1);
    EXPECT_TRUE(next.Succeeded());
}

TEST_F(AssetsTest, LoadsInARowTakeOneFrame) {
    // The reference is a parameter and not a capture, because the lambda is gone after this
    // statement while the coroutine lives on with its own copies of the parameters.
    auto all = [](AssetReference<Skin> reference) -> Task<int> {
        int count = 0;
        for (const char* name : {"Skins/Bow", "Skins/Knife", "Skins/Mask"}) {
            reference.key = name;
            auto load = Assets::Load(reference);
            // A single load needs a frame, yet all three end in one, so the next load is started
            // and finished within the same frame.
            co_await load;
            count += load.Succeeded();
        }
        co_return count;
    }(bow);
    EXPECT_FALSE(all.IsDone());
    frames.Run(1);
    ASSERT_TRUE(all.IsDone());
    EXPECT_EQ(all.Result(), 3);
}

TEST_F(AssetsTest, LabelsGatherAssetsOfAnyType) {
    auto load = Assets::LoadLabel("Weapon Skin");
    frames.Run(1);
    ASSERT_TRUE(load.Succeeded());
    EXPECT_EQ(load.Progress(), 1);
    // Three skins and the sound, in the order of registration, which puts Knife at index 1. The
    // list has no types, so the cast must name the right one.
    ASSERT_EQ(load.Result()->size(), 4);
    EXPECT_EQ(static_cast<Skin*>(load.Result()->at(1).get())->name, "Knife");

    Assets::Trial("Weapon Skin").downloadBytes = 5000;
    auto size = Assets::DownloadSize("Weapon Skin");
    auto download = Assets::Download("Weapon Skin");
    // Asked before any frame has run, but answered after the download, so nothing is left to
    // fetch.
    auto rest = Assets::DownloadSize("Weapon Skin");
    frames.Run(1);
    EXPECT_EQ(*size.Result(), 5000);
    EXPECT_TRUE(download.Succeeded());
    EXPECT_EQ(*rest.Result(), 0);
}

TEST_F(AssetsTest, BuiltInAssetsAreThereAtOnce) {
    EXPECT_EQ(Assets::Find<Skin>("Skins/Mask")->name, "Mask");
    // Find takes the whole key and the right type, and FindAll a whole folder: neither Mask nor
    // Ski is enough.
    EXPECT_EQ(Assets::Find<Skin>("Mask"), nullptr);
    EXPECT_EQ(Assets::Find<Sound>("Skins/Mask"), nullptr);
    EXPECT_EQ(Assets::FindAll<Skin>("Skins").size(), 3);
    EXPECT_EQ(Assets::FindAll<Skin>("Ski").size(), 0);
    // The very same object, not a copy.
    EXPECT_EQ(Assets::Find<const Template>("Door").get(), &door);
    // A key can be taken only once, even by an asset of another type.
    EXPECT_THROW(Assets::Register<Sound>("Door", {}, [] { return nullptr; }), std::invalid_argument);
}

TEST_F(AssetsTest, ScenesAreAddedAndTakenAway) {
    Scenes::Register("Harbour", [] { SceneObject::Create("Map"); });
    auto load = Assets::LoadScene(AssetReference<Scene>("Harbour"));
    auto missing = Assets::LoadScene(AssetReference<Scene>("Nowhere"));
    ASSERT_TRUE(frames.RunUntil([&] { return load.IsDone() && missing.IsDone(); }));
    EXPECT_EQ(missing.Status(), AssetStatus::Failed);
    ASSERT_TRUE(load.Succeeded());
    EXPECT_EQ(load.Result()->Roots().front()->name, "Map");

    // Kept apart from the load, whose handle becomes invalid with the unloading, so that the scene
    // can still be asked afterwards.
    auto scene = load.Result();
    auto unload = Assets::UnloadScene(load);
    EXPECT_TRUE(frames.RunUntil([&] { return unload.IsDone(); }));
    EXPECT_FALSE(load.IsValid());
    EXPECT_FALSE(scene->IsLoaded());
}

}  // namespace engine
