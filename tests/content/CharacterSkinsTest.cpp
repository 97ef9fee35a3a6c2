/*
 * Loads the skins of the real content and reads their texts. Both tests judge mainly by the log: a
 * line recorded meanwhile is a failure, and its message is shown.
 */
#include "content/Content.h"
#include "engine/assets/Assets.h"
#include "game/sdk/LocalisationManager.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "tests/support/Frames.h"

using namespace engine;

TEST(CharacterSkinCatalogue, LoadsAndHasTheStandardSkinWhereTheNetworkExpectsIt) {
    test::Frames frames;
    test::LogRecorder log;
    Content::Register();
    auto catalogue = Assets::Find<CharacterSkinsStorage>("CharacterSkinsStorage");
    auto loading = catalogue->Init();
    ASSERT_TRUE(frames.RunUntil([&] { return loading.IsDone(); }));
    EXPECT_EQ(catalogue->GetKeyOfIndex(8), "Standard");
    // The part after the check is evaluated only when it fails, so lines[0] exists by then.
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].message;
}

TEST(Skins, HaveNamesInTheTablesOfTexts) {
    Content::Register();
    test::LogRecorder log;
    const Tessaro::LocalisationManager texts(Tessaro::Language::English,
                                             Assets::FindAll<Tessaro::LocalisationDataSO>("Localisation"));
    // The returned texts are dropped, as the test relies on a missing key being logged.
    for (auto& skin : Assets::FindAll<CharacterSkinData>("CharacterSkins")) texts.GetText(skin->key);
    for (auto& skin : Assets::FindAll<WeaponSkinData>("WeaponSkins")) {
        texts.GetText(skin->key);
        texts.GetText(EnumName(skin->weaponKey));
        // An inscription is optional, so only a skin that has one needs a text for it.
        if (!skin->inscription.empty()) texts.GetText(skin->inscription);
    }
    EXPECT_TRUE(log.lines.empty()) << log.lines[0].message;
}
