/*
 * Tests how character skins are looked up, loaded, worn and shared out. The fixture registers a
 * few skins and builds a catalogue with deliberate faults: a key without an asset, a duplicate and
 * an empty key. The tests read its order, ask for skins before and during Init, and dress a body
 * through CharacterSkinSetterTPS. The last test needs no catalogue and checks how
 * CharacterSkinSetController hands out indices.
 */
#include "engine/render/meshes/Shapes.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinSetController.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "tests/support/Frames.h"

#include <set>

using namespace engine;

namespace {

using enum CSkinCategoryType;

class CharacterSkins : public testing::Test {
protected:
    CharacterSkins() {
        for (std::string key : {"Red", "Blue", "Green", "Ninja"}) {
            // The key is captured by value because the asset is made later, when the loop's
            // variable is gone.
            Assets::Register<CharacterSkinData>(key, {}, [key] {
                auto skin = std::make_shared<CharacterSkinData>();
                skin->key = key;
                skin->jacket = skin->arms = skin->legs = skin->armsFPS = Material::Make(Color::White);
                if (key == "Ninja") skin->headType = CharacterPartHeadType::VersionA;
                // Blue and Green get no material for the head, which the dressing test relies on.
                if (key == "Ninja" || key == "Red") skin->head = skin->jacket;
                return skin;
            });
        }
        auto items = [](std::initializer_list<const char*> keys) {
            std::vector<CharacterSkinsStorage::ItemReferences> items;
            for (const char* key : keys) items.push_back({key, AssetReference<CharacterSkinData>(key)});
            return items;
        };
        // Counted through, the places are Red 0, Lost 1, Blue 2, Ninja 3, Red 4, the empty key 5
        // and Green 6. Color appears twice, so that a category's skins have to be gathered from
        // separate entries.
        catalogue->categories = {{CSkinCategoryType::Color, nullptr, items({"Red", "Lost", "Blue"})},
                                 {Special, nullptr, items({"Ninja", "Red", ""})},
                                 {CSkinCategoryType::Color, nullptr, items({"Green"})}};
        DataBase::SetStaticData({.characterSkinsStorage = catalogue});
    }

    test::Frames frames;
    test::LogRecorder log;
    std::shared_ptr<CharacterSkinsStorage> catalogue = std::make_shared<CharacterSkinsStorage>();
};

TEST_F(CharacterSkins, AreCountedThroughAllCategories) {
    // Green is at 6 because the duplicate and the empty key keep their places in the count.
    const std::pair<const char*, int> cases[] = {{"Red", 0}, {"Lost", 1}, {"Blue", 2}, {"Ninja", 3}, {"Green", 6}};
    for (auto& [key, index] : cases) {
        EXPECT_EQ(catalogue->GetIndexOfKey(key), index);
        EXPECT_EQ(catalogue->GetKeyOfIndex(index), key);
    }
    // The way back is not unique: place 4 gives Red, while Red gives its first place, 0.
    EXPECT_EQ(catalogue->GetKeyOfIndex(4), "Red");
    EXPECT_EQ(catalogue->GetCategoryType("Ninja"), Special);
    EXPECT_TRUE(log.lines.empty());

    for (int index : {-1, 7}) EXPECT_EQ(catalogue->GetKeyOfIndex(index), "");
    // An unknown key gives 0, the same as Red, so only the log tells them apart. It gets one line
    // here and one for each index out of range.
    EXPECT_EQ(catalogue->GetIndexOfKey("Gone"), 0);
    EXPECT_EQ(log.lines.size(), 3u);
}

TEST_F(CharacterSkins, CanBeAskedForWhileTheyLoad) {
    // Asked for before Init, these requests stay open instead of failing.
    auto early = catalogue->GetSkinAsync("Blue"), lost = catalogue->GetSkinAsync("Lost");
    auto colors = catalogue->GetSkinsAsync(CSkinCategoryType::Color);
    frames.Run(3);
    EXPECT_FALSE(early.IsDone());

    // Holds back one skin so that loading cannot finish. Blue must be handed out meanwhile, while
    // Lost stays unanswered until loading is over.
    Assets::Trial("Ninja").isStalled = true;
    auto loading = catalogue->Init();
    frames.Run(10);
    EXPECT_TRUE(early.IsDone());
    EXPECT_FALSE(lost.IsDone());
    Assets::Trial("Ninja").isStalled = false;
    frames.RunUntil([&] { return loading.IsDone(); });
    frames.Run(1);
    EXPECT_EQ(early.Result()->key, "Blue");
    EXPECT_EQ(lost.Result(), nullptr);
    // Red, Blue and Green from both Color entries; the skin that failed is left out and not
    // returned as null.
    EXPECT_EQ(colors.Result().size(), 3u);
    EXPECT_TRUE(log.Contains("Failed to load skin. Key: Lost. Category: Color"));
    EXPECT_TRUE(log.Contains("Skin duplicate skipped. Key: Red. Category: Special"));
    EXPECT_TRUE(log.Contains("Empty skin key in category Special"));

    catalogue->ReleaseLoadedSkins();
    // After the release a request waits again, as it did before Init.
    EXPECT_FALSE(catalogue->GetSkinAsync("Blue").IsDone());
}

TEST_F(CharacterSkins, DressABodyInTheLastOneAskedFor) {
    auto own = Material::Make(Color::Black);
    SceneObject& body = SceneObject::Create("Body");
    auto add = [&](const char* name) -> Renderer& {
        return SceneObject::Create(name, &body).Add<MeshRenderer>([&](auto& it) { it.sharedMaterials = {own}; });
    };
    Renderer &jacket = add("Jacket"), &plain = add("Plain"), &masked = add("Masked");
    auto& blink = body.Add<HitBlink>();
    auto& standardHead = body.Add<CharacterPartHead>([&](auto& head) { head.renderers = {plain}; });
    auto& ninjaHead = body.Add<CharacterPartHead>([&](auto& head) {
        head.renderers = {masked};
        head.type = CharacterPartHeadType::VersionA;
    });
    auto& boots = body.Add<CharacterPartBoots>();
    auto& setter = body.Add<CharacterSkinSetterTPS>([&](auto& setter) {
        setter.hitBlink = blink;
        setter.jacket = jacket;
        setter.heads = {standardHead, ninjaHead};
        setter.boots = {boots};
    });
    int changes = 0;
    auto subscription = setter.OnSkinChanging.Subscribe([&] { ++changes; });
    // Both are asked for before the catalogue has loaded. Each request reports a change, but only
    // the last, Red, may end up on the body.
    setter.SetSkin("Ninja");
    setter.SetSkin("Red");
    auto loading = catalogue->Init();
    frames.RunUntil([&] { return loading.IsDone(); });
    frames.Run(1);
    EXPECT_EQ(changes, 2);
    // Red keeps the default head type, so the plain head shows and the masked one is switched off.
    EXPECT_TRUE(plain.IsEnabled());
    EXPECT_FALSE(masked.IsEnabled());
    // Only the jacket and the visible head may blink; the hidden head must not be in the list.
    EXPECT_EQ(blink.Renderers(), (std::vector<Ref<Renderer>>{jacket, plain}));
    EXPECT_NE(plain.sharedMaterials.front(), own);

    setter.SetSkin("Blue");  // has no material for the head
    // Without a head material in the skin, the head must go back to its own and not keep that of
    // Red.
    EXPECT_EQ(plain.sharedMaterials.front(), own);
    setter.SetSkin("Lost");
    EXPECT_TRUE(log.Contains("[CharacterSkinSetterTPS] ApplySkinProcess: Error applying skin with key Lost"));
}

TEST(CharacterSkinSetController, GivesEveryPlayerAnotherSkinWhileItCan) {
    CharacterSkinSetController skins(3);
    // Comparing sets leaves the order of the indices open and asks only that the three differ.
    EXPECT_EQ((std::set{skins.GetSkinIndex(), skins.GetSkinIndex(), skins.GetSkinIndex()}), (std::set{0, 1, 2}));
    skins.ReturnSkin(1);
    // Index 1 is the only free one, so it must come back.
    EXPECT_EQ(skins.GetSkinIndex(), 1);
    // All three are taken, so this one now has two holders.
    int shared = skins.GetSkinIndex();
    skins.ReturnSkin(shared);
    // An index outside the range must be ignored.
    skins.ReturnSkin(7);
    for (int i = 0; i < 3; ++i) {
        if (i != shared) skins.ReturnSkin(i);
    }
    // One of the two holders still wears the shared skin, while the others are free. A controller
    // that forgot the second holder could hand it out again here.
    EXPECT_NE(skins.GetSkinIndex(), shared);
}

}  // namespace
