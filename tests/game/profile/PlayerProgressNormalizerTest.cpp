/*
 * Checks the repairs that PlayerProgressNormalizer makes in a loaded profile: duplicates and
 * blanks go, selections fall back to something owned, and numbers return to their ranges. Each
 * test damages the default profile, calls the fixture's Normalize and compares what is left. That
 * helper also proves on every use that a second pass and a pass over the stored form change
 * nothing.
 */
#include "game/profile/PlayerProgressNormalizer.h"

#include "game/profile/PlayerProgress.h"
#include "game/profile/PlayerProgressJson.h"
#include "tests/support/Frames.h"

using namespace testing;
using enum WeaponKey;
using Skins = std::vector<std::string>;

namespace {

/// Normalising must be idempotent, and a save that was stored earlier must give the same result.
struct PlayerProgressNormalizerTest : Test {
    // Compares the serialized text after each pass. The last pass works on a copy read back from
    // that text, so progress itself stays available for the test's own checks.
    void Normalize() {
        PlayerProgressNormalizer::Normalize(progress);
        std::string once = PlayerProgressJson::Serialize(progress);
        PlayerProgressNormalizer::Normalize(progress);
        EXPECT_EQ(PlayerProgressJson::Serialize(progress), once);
        auto stored = PlayerProgressJson::Deserialize(once);
        PlayerProgressNormalizer::Normalize(*stored);
        EXPECT_EQ(PlayerProgressJson::Serialize(*stored), once);
    }

    PlayerProgress progress;
    // These refer into progress, so it must be declared before them, and edits through them change
    // the profile under test.
    WeaponUnlockedStorageData& owned = progress.weaponUnlockedStorage;
    std::map<WeaponKey, std::string>& selected = progress.weaponSelectStorage.selectedWeaponSkins;
};

TEST_F(PlayerProgressNormalizerTest, ANewProfileIsInOrder) {
    std::string before = PlayerProgressJson::Serialize(progress);
    Normalize();
    EXPECT_EQ(PlayerProgressJson::Serialize(progress), before);
}

TEST_F(PlayerProgressNormalizerTest, SkinsAreOwnedOnceAndWornOnlyWhenOwned) {
    progress.characterSkins.unlockedSkins = {"Neon", " ", "Neon"};
    progress.characterSkins.selectSkinKey = "Revoked";
    // Repeated and blank skins go. Uzi, left with none, gets "Standard", but M16 owns a skin
    // already and is given no other. Default weapons missing from the map are not put back.
    owned.weaponSkins = {{SCAR, {"Gold", "Gold", "", "Standard"}}, {M16, {"Gold"}}, {Uzi, {}}};
    // SCAR falls back to "Standard", although "Gold" comes first in its list. M16 lacks "Standard"
    // and wears "Gold". PortalGem is not owned, so its selection is removed.
    selected = {{SCAR, "Revoked"}, {PortalGem, "Standard"}};
    Normalize();
    EXPECT_EQ(progress.characterSkins.unlockedSkins, (Skins{"Neon", "Standard"}));
    EXPECT_EQ(progress.characterSkins.selectSkinKey, "Standard");
    EXPECT_THAT(owned.weaponSkins, ElementsAre(Pair(SCAR, Skins{"Gold", "Standard"}), Pair(M16, Skins{"Gold"}),
                                               Pair(Uzi, Skins{"Standard"})));
    EXPECT_THAT(selected, ElementsAre(Pair(SCAR, "Standard"), Pair(M16, "Gold"), Pair(Uzi, "Standard")));
}

TEST_F(PlayerProgressNormalizerTest, TakesNothingThatIsOwned) {
    owned.weaponSkins.clear();
    selected.clear();
    for (WeaponKey weapon : {SCAR, P226, Fists, Grenade}) {
        owned.weaponSkins[weapon] = {"Standard", "Gold"};
        selected[weapon] = "Gold";
    }
    // Valid lists must keep even their order, and a selected skin that is owned must not return to
    // "Standard".
    auto before = owned.weaponSkins;
    Normalize();
    EXPECT_EQ(owned.weaponSkins, before);
    EXPECT_THAT(selected, AllOf(SizeIs(4), Each(Field(&std::pair<const WeaponKey, std::string>::second, "Gold"))));
}

TEST_F(PlayerProgressNormalizerTest, GrantsOfOneSkinAreCountedTogether) {
    // A grant with count 0 still counts as one, so "Gold" gets 1 + 3 = 4. Blank skins are dropped,
    // and weapons left without grants disappear from the map.
    owned.temporaryWeaponSkins = {{SCAR, {{"Gold", 0}, {"Gold", 3}, {"", 2}}}, {AWP, {{" ", 1}}}, {Uzi, {}}};
    Normalize();
    ASSERT_EQ(owned.temporaryWeaponSkins.size(), 1u);
    ASSERT_EQ(owned.temporaryWeaponSkins[SCAR].size(), 1u);
    EXPECT_EQ(owned.temporaryWeaponSkins[SCAR][0].grantCount, 4);
}

TEST_F(PlayerProgressNormalizerTest, ControlsStayWithinTheirLimits) {
    constexpr float nan = std::numeric_limits<float>::quiet_NaN(), infinite = std::numeric_limits<float>::infinity();
    auto& controls = progress.mobileControls;
    controls.selectedId = " ";
    controls.custom.push_back(
        {.id = "a",
         .items = {{.id = ControlId::Jump, .anchorX = nan, .anchorY = 1.7f, .x = infinite, .scale = 5},
                   {.id = ControlId::Jump},
                   {.id = ControlId::Move, .scale = infinite}}});
    // The second "a" and the blank id are dropped before the limit of four layouts applies, so
    // "b", "c" and "d" still fit and only "e" is cut.
    for (const char* id : {"a", "", "b", "c", "d", "e"}) {
        controls.custom.push_back({.id = id, .name = "Очень длинное название"});
    }
    controls.builtIn = {{"fingers2", false}, {"fingers2"}, {"other"}, {""}};
    Normalize();
    EXPECT_EQ(controls.selectedId, "fingers2");
    EXPECT_THAT(controls.custom, ElementsAre(Field(&ControlLayout::id, "a"), Field(&ControlLayout::id, "b"),
                                             Field(&ControlLayout::id, "c"), Field(&ControlLayout::id, "d")));
    // The name is cut to 18 characters, not bytes: Cyrillic letters take two bytes each in UTF-8,
    // and a cut by bytes could split one.
    EXPECT_EQ(controls.custom[1].name, "Очень длинное назв");
    // The repaired Move item equals a default item, whose id is Move and whose scale is 1.
    EXPECT_THAT(controls.custom[0].items,
                ElementsAre(ControlLayoutItem{.id = ControlId::Jump, .anchorY = 1, .scale = 2}, ControlLayoutItem{}));
    // Of two entries with one id the first is kept, with its autoShooting off; unknown and blank
    // ids are removed.
    ASSERT_EQ(controls.builtIn.size(), 1u);
    EXPECT_FALSE(controls.builtIn[0].autoShooting);
}

TEST_F(PlayerProgressNormalizerTest, CountsAndListsAreTidied) {
    progress.tutorial.completeTutorials = {"a", "b", "a", ""};
    // The count is held between 0 and 10: -5 becomes 0, 7 stays and 25 becomes 10.
    for (auto [stored, kept] : {std::pair{-5, 0}, {7, 7}, {25, 10}}) {
        progress.rewardSkin.collectedCount = stored;
        Normalize();
        EXPECT_EQ(progress.rewardSkin.collectedCount, kept);
    }
    EXPECT_EQ(progress.tutorial.completeTutorials, (Skins{"a", "b"}));
}

}  // namespace
