/*
 * Tests how the weapon catalogue loads, takes a balance file, copes with failing assets and
 * answers look-ups. The fixture registers the content and finds the catalogue; each test then
 * calls Load, which starts the loading and runs frames until it is done. Skins are asked for in
 * the same way, as tasks that go on while frames run. The recorded log shows whether the catalogue
 * reported what it left out or refused.
 */
#include "content/Content.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Template.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"
#include "tests/support/Frames.h"

using namespace engine;

class WeaponCatalogueTest : public testing::Test {
protected:
    WeaponCatalogueTest() {
        Content::Register();
        catalogue = Assets::Find<WeaponStorege>("WeaponStorege");
    }

    // Without a balance the authored values stay. Whether the loading succeeded is not checked
    // here, since some tests want it to fail; they ask IsLoaded.
    void Load(std::optional<std::string> balance = {}) {
        auto loading = catalogue->Init(std::move(balance));
        frames.RunUntil([&] { return loading.IsDone(); });
    }

    test::Frames frames;
    test::LogRecorder log;
    std::shared_ptr<WeaponStorege> catalogue;
};

TEST_F(WeaponCatalogueTest, HoldsEveryWeaponWithItsSkins) {
    // Waiting may begin before the loading does: five frames do not end it, and the loading below
    // does.
    auto preload = catalogue->WaitForPreloadAsync();
    frames.Run(5);
    EXPECT_FALSE(preload.IsDone());
    Load();
    ASSERT_TRUE(catalogue->IsLoaded());
    EXPECT_TRUE(frames.RunUntil([&] { return preload.IsDone(); }));
    EXPECT_TRUE(catalogue->Weapons().IsComplete());
    for (auto& member : MembersOf<WeaponKey>()) {
        auto key = WeaponKey(member.value);
        if (key == WeaponKey::None || key == WeaponKey::Spray) continue;  // nothing can be done with a spray
        auto item = catalogue->GetWeaponItem(key);
        // Has to stop the test, as the item is dereferenced next.
        ASSERT_TRUE(item) << member.name;
        ASSERT_FALSE(item->skins.empty()) << member.name;
        // The first place matters because look-ups of unknown skins fall back to it.
        EXPECT_EQ(item->skins[0].key, "Standard") << member.name;

        SceneObject& model = item->modelTemplates.base->Instantiate();
        auto skins = item->GetAllSkinsAsync();
        frames.RunUntil([&] { return skins.IsDone(); });
        // Skins that fail to load are left out of the result, so equal sizes mean that all of them
        // came.
        EXPECT_EQ(skins.Result().size(), item->skins.size());
        for (auto& skin : skins.Result()) {
            // One model wears all skins in turn, so each has to replace the materials of the one
            // before.
            model.Get<WeaponSkinSetter>()->SetSkin(*skin);
            EXPECT_EQ(model.Get<MeshRenderer>()->sharedMaterials, skin->skinRenderMaterials[0].materials);
        }
    }
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].message;
}

TEST_F(WeaponCatalogueTest, TakesABalanceFileOnlyWhenAllOfItIsValid) {
    Load();
    std::string balance = WeaponBalanceConfig::Export(catalogue->Weapons().All());
    auto damageOf = [&](WeaponKey key) {
        return catalogue->GetWeaponItem(key)->weaponData->settings.GetSetting<WSettings::Damage>()->dmg;
    };
    // Read before any balance is applied, to compare with later.
    const int authored = damageOf(WeaponKey::AWP);

    Json document = ParseJson(balance);
    document["Weapons"]["AWP"]["Settings"]["Settings"]["Damage"]["Dmg"] = authored + 7;
    Load(ToText(document));
    EXPECT_TRUE(catalogue->IsLoaded());
    EXPECT_EQ(damageOf(WeaponKey::AWP), authored + 7);
    EXPECT_TRUE(log.Contains(fmt::format("ApplyRuntimeBalance: Applied settings to {} runtime weapons.",
                                         catalogue->Weapons().All().size())));

    // The document still holds the raised damage of the AWP, and only this entry of another weapon
    // is wrong.
    document["Weapons"]["Uzi"]["PoolCapacity"] = 0;
    Load(ToText(document));
    EXPECT_FALSE(catalogue->IsLoaded());
    // Back to the authored value: neither the refused file nor the one accepted before it has any
    // effect left.
    EXPECT_EQ(damageOf(WeaponKey::AWP), authored);
    EXPECT_TRUE(log.Contains("Uzi.PoolCapacity must be positive."));
}

TEST_F(WeaponCatalogueTest, GoesOnWithoutWhatCannotBeLoaded) {
    // The failures must be set up before loading starts.
    Assets::Trial("Weapons/M16").fails = true;
    Assets::Trial("WeaponSkins/AWP/Gold").fails = true;
    Load();
    EXPECT_TRUE(catalogue->IsLoaded());
    // The M16 would have had index 1; the weapons after it move up and leave no gap.
    EXPECT_EQ(catalogue->Weapons().main[1]->key, WeaponKey::AWP);
    EXPECT_TRUE(log.Contains("Failed to load weapon item M16 at index 1"));

    auto awp = catalogue->GetWeaponItem(WeaponKey::AWP);
    auto skins = awp->GetAllSkinsAsync();
    auto gold = awp->GetSkinAsync(WeaponId{WeaponKey::AWP, "Gold"});
    frames.RunUntil([&] { return skins.IsDone() && gold.IsDone(); });
    EXPECT_EQ(skins.Result().size(), awp->skins.size() - 1);
    // Asked for alone, a skin that fails gives null, while the list above is just one shorter.
    EXPECT_EQ(gold.Result(), nullptr);
    EXPECT_TRUE(log.Contains("Failed to load skin at index 1"));
}

TEST_F(WeaponCatalogueTest, AnswersLookUpsOfWhatIsNotThere) {
    Load();
    EXPECT_EQ(catalogue->GetWeaponItem(WeaponKey::Spray), nullptr);
    EXPECT_EQ(catalogue->GetWeaponItem(WeaponKey::Uzi, WeaponCategory::Main), nullptr);
    EXPECT_TRUE(catalogue->GetWeaponItem(WeaponKey::Uzi, WeaponCategory(7)));
    // Main is also the answer for a weapon that the catalogue does not hold.
    EXPECT_EQ(catalogue->GetCategoryType(WeaponKey::Spray), WeaponCategory::Main);
    EXPECT_EQ(catalogue->GetCategoryType(WeaponKey::Knife), WeaponCategory::CloseCombat);
    // The numbers are positions in the given list, and -1 means none. Knife at 0 and Fists at 2
    // share a category, and the later one wins.
    EXPECT_EQ(catalogue->GetWeaponSet({WeaponKey::Knife, WeaponKey::SCAR, WeaponKey::Fists}).ToString(),
              "Main = 1, Secondary = -1, CloseCombat = 2, Utility = -1");

    auto bow = catalogue->GetWeaponItem(WeaponKey::Bow);
    EXPECT_EQ(bow->GetSkinKeyByIndex(-1), "Standard");
    EXPECT_EQ(bow->GetSkinKeyByIndex(99), "Standard");
    EXPECT_EQ(bow->GetSkinIndexByKey("Rust"), 0);
    EXPECT_TRUE(log.Contains("Skin with key Rust does not exist in weapon Bow"));
}
