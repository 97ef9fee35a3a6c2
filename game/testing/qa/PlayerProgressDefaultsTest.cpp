/*
 * Checks what a player's profile holds when it is new, after it is saved and loaded, and after it
 * is normalized. Most tests build a profile, damage or trim it in memory or in its JSON, pass it
 * through the serializer or the normalizer, and hand conditions to Check. Check counts and logs
 * each result without stopping the run, and RunAll turns the counts into the summary. The tests
 * share only these counters, since each builds its own profiles.
 */
#include "game/testing/qa/PlayerProgressDefaultsTest.h"

#include "engine/json/Json.h"
#include "engine/text/Unicode.h"
#include "game/profile/PlayerProgress.h"
#include "game/profile/PlayerProgressJson.h"
#include "game/profile/PlayerProgressNormalizer.h"

#include <limits>
#include <set>

using engine::Json;
using Progress = std::shared_ptr<PlayerProgress>;
using Skins = std::vector<std::string>;
using enum WeaponKey;

namespace {

// Eight weapons, twice as many as in the legacy set below. The gap lets a test notice when
// constructor defaults leak into a loaded save.
const std::set<WeaponKey> ExpectedUnlockedWeapons{SCAR, P226, Fists, Grenade, Bow, Spray, Knife, SmokeGrenade};
// Copied from the set above, so it has to stay below it: globals in one source file are
// initialized in the order of their definitions.
const std::set<WeaponKey> ExpectedSelectedWeapons = ExpectedUnlockedWeapons;
const std::set<WeaponKey> LegacyStoredWeapons{SCAR, P226, Fists, Grenade};
const Skins OnlyStandard{PlayerProgress::StandardSkinKey};

// Returns a sorted set whatever the order of the map, so the results can be compared directly and
// given to std::ranges::includes, which needs sorted input.
std::set<WeaponKey> KeysOf(const auto& map) {
    std::set<WeaponKey> keys;
    for (auto& [key, value] : map) keys.insert(key);
    return keys;
}

auto& OwnedSkins(PlayerProgress& progress) { return progress.weaponUnlockedStorage.weaponSkins; }
auto& SelectedSkins(PlayerProgress& progress) { return progress.weaponSelectStorage.selectedWeaponSkins; }

// True for an empty map as well, so it says nothing about which weapons are there. The tests that
// use it check the set of keys separately.
bool OwnOnlyStandard(PlayerProgress& progress) {
    return std::ranges::all_of(OwnedSkins(progress), [](auto& owned) { return owned.second == OnlyStandard; });
}

/// Changes the profile as it is saved, and reads it back.
template <class Edit>
Progress ReadBack(const PlayerProgress& progress, Edit edit) {
    // The normalizer is left out on purpose here: the result shows what loading alone does.
    // Callers that want the repaired profile normalize it themselves.
    Json json = engine::ParseJson(PlayerProgressJson::Serialize(progress));
    edit(json);
    return PlayerProgressJson::Deserialize(engine::ToText(json));
}

// Changes the profile it is given and returns its saved form, so two calls in a row on one profile
// compare the first pass with the second as plain text.
std::string Normalized(PlayerProgress& progress) {
    PlayerProgressNormalizer::Normalize(progress);
    return PlayerProgressJson::Serialize(progress);
}

// An empty object stands for a save that carries none of the fields, so whatever the result holds
// comes from defaults and the normalizer.
Progress ReadEmptySave() {
    Progress progress = PlayerProgressJson::Deserialize("{}");
    PlayerProgressNormalizer::Normalize(*progress);
    return progress;
}

}  // namespace

void PlayerProgressDefaultsTest::RunAll() {
    // Counters and summary are cleared first, so a second run on the same component does not add
    // to the results of the first.
    _passed = _failed = 0;
    _lastSummary.clear();
    TestNewPlayerProgress();
    TestStoredSaveIsNotToppedUpByConstructor();
    TestMissingFieldKeepsConstructorDefault();
    TestNormalizeGrantsNothing();
    TestJsonRoundTripDoesNotGrowLists();
    TestNormalizeIsIdempotent();
    TestSelectedSkinMustBeOwned();
    TestEmptySaveBecomesPlayable();
    TestMobileControlsRoundTrip();
    TestMobileControlsNormalize();
    TestMobileControlsAutoCombatDefaults();
    TestMobileControlsAutoCombatFromOldSave();
    TestNewPlayerBuff();
    TestGameModeLock();
    _lastSummary = fmt::format("passed: {}, failed: {}", _passed, _failed);
    engine::Log::Info("[PlayerProgressDefaultsTest] {}", _lastSummary);
}

void PlayerProgressDefaultsTest::Check(std::string_view description, bool condition) {
    if (condition) {
        ++_passed;
        engine::Log::Info("[PlayerProgressDefaultsTest] PASS: {}", description);
    } else {
        ++_failed;
        engine::Log::Error("[PlayerProgressDefaultsTest] FAIL: {}", description);
    }
}

void PlayerProgressDefaultsTest::TestNewPlayerProgress() {
    PlayerProgress progress;
    const auto unlocked = KeysOf(OwnedSkins(progress)), selected = KeysOf(SelectedSkins(progress));
    Check("New player owns exactly the default weapons", unlocked == ExpectedUnlockedWeapons);
    Check("New player has exactly the default weapon selections", selected == ExpectedSelectedWeapons);
    // The first range is the one that must contain the other: every selected key has to be among
    // the unlocked ones, but not the reverse.
    Check("Every selected weapon is also unlocked", std::ranges::includes(unlocked, selected));
    Check("New player owns exactly one character skin", progress.characterSkins.unlockedSkins == OnlyStandard);
    Check("New player wears the standard skin", progress.characterSkins.selectSkinKey == OnlyStandard[0]);
    Check("New player has one free nickname change", progress.nicknameChangeCount == 1);
    Check("New player starts with a full daily ad allowance", progress.rewardSkin.collectedCount == 10);
    Check("New player starts without pre-match weapon grants", progress.preMatchWeaponOffer.grantedWeapons.empty());
    Check("Every weapon of a new player carries exactly the standard skin", OwnOnlyStandard(progress));
}

// The constructor fills a profile before the saved values are read into it. If loading added to
// those defaults instead of replacing them, the four stored weapons would come back as eight, and
// the single character skin could come back twice.
void PlayerProgressDefaultsTest::TestStoredSaveIsNotToppedUpByConstructor() {
    PlayerProgress progress;
    OwnedSkins(progress).clear();
    for (WeaponKey weapon : LegacyStoredWeapons) OwnedSkins(progress)[weapon] = OnlyStandard;
    Progress stored = ReadBack(progress, [](Json&) {});
    Check("A stored save keeps exactly the weapons it stored",
          stored && KeysOf(OwnedSkins(*stored)) == LegacyStoredWeapons);
    Check("A stored save keeps exactly the character skins it stored",
          stored && stored->characterSkins.unlockedSkins.size() == 1);
}

void PlayerProgressDefaultsTest::TestMissingFieldKeepsConstructorDefault() {
    PlayerProgress progress;
    // Zero differs from the constructor's 1. Once the field is erased from the JSON, a loaded 1
    // can only be the default and not the value of this profile.
    progress.nicknameChangeCount = 0;
    Progress stored = ReadBack(progress, [](Json& json) {
        json.erase("NicknameChangeCount");
        json.erase("PreMatchWeaponOffer");
    });
    Check("A field the save does not carry falls back to the constructor value",
          stored && stored->nicknameChangeCount == 1);
    Check("Missing pre-match offer data falls back to an empty container",
          stored && stored->preMatchWeaponOffer.grantedWeapons.empty());
}

// Uses a save with four weapons, fewer than a new player owns, and a skin other than the standard
// one. Normalizing must neither top up the weapons nor reset a selection that is owned.
void PlayerProgressDefaultsTest::TestNormalizeGrantsNothing() {
    PlayerProgress progress;
    OwnedSkins(progress).clear();
    SelectedSkins(progress).clear();
    for (WeaponKey weapon : LegacyStoredWeapons) {
        OwnedSkins(progress)[weapon] = {"Standard", "Gold"};
        SelectedSkins(progress)[weapon] = "Gold";
    }
    PlayerProgressNormalizer::Normalize(progress);
    auto all = [](auto condition) { return std::ranges::all_of(LegacyStoredWeapons, condition); };
    // The keys are compared before the lookups below, because operator[] on the map inserts a
    // missing weapon and would hide its loss from this check.
    Check("Normalizing adds no weapon the save did not have", KeysOf(OwnedSkins(progress)) == LegacyStoredWeapons);
    Check("Normalizing keeps the owned skins",
          all([&](WeaponKey weapon) { return std::ranges::count(OwnedSkins(progress)[weapon], "Gold") == 1; }));
    Check("Normalizing keeps the selected skin",
          all([&](WeaponKey weapon) { return SelectedSkins(progress)[weapon] == "Gold"; }));
}

void PlayerProgressDefaultsTest::TestJsonRoundTripDoesNotGrowLists() {
    Progress progress = std::make_shared<PlayerProgress>();
    // Three trips make growth plain: if each one appended the default skin to the list, one skin
    // would become four.
    for (int i = 0; i < 3; ++i) progress = PlayerProgressJson::Clone(*progress);
    Check("Character skins do not multiply across serialize round trips",
          progress->characterSkins.unlockedSkins.size() == 1);
    Check("Weapon skins do not multiply across serialize round trips", OwnOnlyStandard(*progress));
    Check("Weapon set survives serialize round trips", KeysOf(OwnedSkins(*progress)) == ExpectedUnlockedWeapons);
}

void PlayerProgressDefaultsTest::TestNormalizeIsIdempotent() {
    PlayerProgress progress;
    // Holds a duplicate and a blank. The expected result is "Gold", "Standard", so the first copy
    // stays and the order is kept.
    OwnedSkins(progress)[SCAR] = {"Gold", "Gold", "", "Standard"};
    progress.characterSkins.unlockedSkins = {"Neon", "Neon"};
    const std::string once = Normalized(progress);
    // The first pass has already changed the profile, so this call normalizes repaired data and
    // must find nothing more to change.
    Check("Normalize is idempotent", Normalized(progress) == once);
    Check("Normalize drops duplicates and blanks", OwnedSkins(progress)[SCAR] == Skins{"Gold", "Standard"});
}

// Covers three cases: a character skin that is not owned, a weapon that is owned but whose
// selected skin is not, and a weapon that is not owned. The first two fall back to the standard
// skin, the last loses its entry.
void PlayerProgressDefaultsTest::TestSelectedSkinMustBeOwned() {
    PlayerProgress progress;
    progress.characterSkins.selectSkinKey = "SkinThatWasRevoked";
    SelectedSkins(progress)[SCAR] = "SkinThatWasRevoked";
    // The skin name is valid here, and the weapon is not among a new player's. The entry must go
    // because of the weapon, not because of the skin.
    SelectedSkins(progress)[PortalGem] = "Standard";
    PlayerProgressNormalizer::Normalize(progress);
    Check("A character skin that is not owned falls back to the standard one",
          progress.characterSkins.selectSkinKey == "Standard");
    Check("A weapon skin that is not owned falls back to the standard one",
          SelectedSkins(progress)[SCAR] == "Standard");
    Check("A weapon that is not owned at all loses its selection", !SelectedSkins(progress).contains(PortalGem));
}

void PlayerProgressDefaultsTest::TestEmptySaveBecomesPlayable() {
    Progress progress = PlayerProgressJson::Deserialize("{}");
    Check("An empty save deserializes", progress != nullptr);
    // The failure is already counted, and the checks below need a profile to look at.
    if (!progress) return;
    PlayerProgressNormalizer::Normalize(*progress);
    Check("An empty save ends up with usable containers rather than nulls",
          progress->mobileControls.selectedId == "fingers2");
    Check("An empty save ends up with the starting content of a new player",
          KeysOf(OwnedSkins(*progress)) == ExpectedUnlockedWeapons &&
              progress->characterSkins.selectSkinKey == "Standard" && progress->characterSkins.HaveSkin("Standard"));
}

// Saves and loads four layouts without the normalizer, so a difference can only come from the
// serializer. Items set different fields and leave others at their defaults, which covers both
// written and default values.
void PlayerProgressDefaultsTest::TestMobileControlsRoundTrip() {
    PlayerProgress progress;
    MobileControlsData& controls = progress.mobileControls;
    controls.selectedId = "preset3";
    // The two flags follow different patterns: auto shooting is on for 0 and 2, auto aim for 0 and
    // 3. Layout 0 thus has both on and layout 1 both off, the two cases that are looked at after
    // loading.
    for (int i = 0; i < 4; ++i) {
        controls.custom.push_back(
            {.id = fmt::format("preset{}", i),
             .name = fmt::format("Пресет {}", i),
             .items = {{.id = ControlId::Move, .x = 205.5f, .y = 210, .scale = 1.35f, .hidden = true},
                       {.id = ControlId::AltAction,
                        .anchorX = 1,
                        .anchorY = 0.5f,
                        .x = -300,
                        .y = -40,
                        .scale = 0.5f,
                        .hold = true},
                       {.id = ControlId::Recharge, .anchorX = 0.5f, .anchorY = 1, .y = -120, .scale = 2}},
             .autoShooting = i % 2 == 0,
             .autoAim = i % 3 == 0});
    }
    controls.builtIn = {{"fingers3", false, true}, {"fingers4", true, false}};
    controls.autoCombatMigrated = true;
    std::string first, second;
    Progress copy;
    // An exception leaves the second text empty, which fails the checks below and lets the
    // remaining tests run.
    try {
        first = PlayerProgressJson::Serialize(progress);
        copy = PlayerProgressJson::Deserialize(first);
        second = PlayerProgressJson::Serialize(*copy);
    } catch (const std::exception& error) {
        engine::Log::Exception(error);
    }
    Check("Progress with custom layouts serializes without an exception", !second.empty());
    // Comparing the saved texts covers every field that is written, without listing them. A field
    // that is never written would go unnoticed, so the auto combat flags are also read from the
    // copy below.
    Check("Custom layouts survive a save round trip unchanged", !second.empty() && first == second);
    auto survives = [&] {
        const MobileControlsData& kept = copy->mobileControls;
        return kept.autoCombatMigrated && kept.custom.size() == 4 && !kept.custom[1].autoShooting &&
               !kept.custom[1].autoAim && kept.custom[0].autoShooting && kept.custom[0].autoAim &&
               kept.builtIn.size() == 2 && !kept.builtIn[0].autoShooting && !kept.builtIn[1].autoAim;
    };
    Check("Auto combat of layouts survives a save round trip", copy && survives());
}

void PlayerProgressDefaultsTest::TestMobileControlsNormalize() {
    PlayerProgress progress;
    // A reference into the profile, so the checks below see what Normalized has changed.
    MobileControlsData& controls = progress.mobileControls;
    controls.selectedId = " ";
    // With the names added below there are seven layouts: one without an id, and "a" twice. That
    // leaves five distinct ids: a, p0, p2, p3 and p4.
    controls.custom = {{}, {.id = "a", .name = "dup"}};
    controls.custom[1].items = {
        {.id = ControlId::Jump, .anchorX = 3, .x = std::numeric_limits<float>::quiet_NaN(), .scale = 5},
        {.id = ControlId::Jump}};
    for (const char* id : {"p0", "a", "p2", "p3", "p4"}) {
        // Thirty characters, meant to be over the limit. Length is measured in UTF-16 units, which
        // for these letters equals the number of characters.
        controls.custom.push_back({.id = id, .name = std::string(30, 'x')});
    }
    const std::string once = Normalized(progress);
    Check("Mobile controls normalize is idempotent", Normalized(progress) == once);
    Check("A blank selected layout falls back to 2 fingers", controls.selectedId == "fingers2");
    std::set<std::string> ids;
    bool areShort = true;
    for (const ControlLayout& layout : controls.custom) {
        ids.insert(layout.id);
        areShort &= engine::Utf16Length(layout.name) <= MobileControlsData::MaxNameLength;
    }
    // Equal sizes of the id set and the list prove that no id occurs twice, since a set keeps one
    // copy of each.
    Check("Custom layouts are capped, without nulls or duplicate ids",
          controls.custom.size() == MobileControlsData::MaxCustomLayouts && ids.size() == controls.custom.size());
    Check("Layout names are cut to the maximum length", areShort);
    // Anchor 3 becomes 1, scale 5 becomes the maximum, NaN gives way to the default x, and the
    // second Jump is dropped. Finding this item in the first layout also shows that the one
    // without an id is gone.
    const std::vector<ControlLayoutItem> clamped{
        {.id = ControlId::Jump, .anchorX = 1, .scale = ControlLayoutItem::MaxScale}};
    Check("Layout items are unique and clamped", !controls.custom.empty() && controls.custom[0].items == clamped);
}

// Looks at freshly built values only. Tests of older saves rely on them, because a flag that is
// absent from the JSON keeps its default.
void PlayerProgressDefaultsTest::TestMobileControlsAutoCombatDefaults() {
    PlayerProgress progress;
    ControlLayout layout;
    BuiltInLayoutSettings builtIn;
    Check("New player has no built-in layout settings and is not migrated",
          progress.mobileControls.builtIn.empty() && !progress.mobileControls.autoCombatMigrated);
    Check("A new layout has auto shooting and auto aim on", layout.autoShooting && layout.autoAim);
    Check("A built-in layout setting has auto combat on by default", builtIn.autoShooting && builtIn.autoAim);
}

void PlayerProgressDefaultsTest::TestMobileControlsAutoCombatFromOldSave() {
    PlayerProgress progress;
    progress.mobileControls.custom = {{.id = "old", .name = "Old"}};
    // Removes the auto combat fields from the JSON, which gives the shape of a save written before
    // they existed.
    Progress stored = ReadBack(progress, [](Json& json) {
        Json& controls = json["MobileControls"];
        controls.erase("BuiltIn");
        controls.erase("AutoCombatMigrated");
        controls["Custom"][0].erase("AutoShooting");
        controls["Custom"][0].erase("AutoAim");
    });
    // Normalizing must leave the migration flag off. The flag records work still to be done, and
    // setting it here would make that work look finished.
    PlayerProgressNormalizer::Normalize(*stored);
    MobileControlsData& controls = stored->mobileControls;
    Check("A 1.8 save loads with auto combat on and migration pending",
          controls.custom.size() == 1 && controls.custom[0].autoShooting && controls.custom[0].autoAim &&
              controls.builtIn.empty() && !controls.autoCombatMigrated);
    // Of the four entries only the third may stay: the first has no id, the second an unknown one,
    // and the fourth repeats "fingers2". Auto shooting is off in the third and on by default in
    // the fourth, so the value shows which of the two was kept.
    controls.builtIn = {{}, {.id = "unknown"}, {.id = "fingers2", .autoShooting = false}, {.id = "fingers2"}};
    PlayerProgressNormalizer::Normalize(*stored);
    Check("Built-in layout settings lose nulls, unknown ids and duplicates; the first entry wins",
          controls.builtIn.size() == 1 && controls.builtIn[0].id == "fingers2" && !controls.builtIn[0].autoShooting);
}

// Follows the buff through a series of matches. Each new match id takes the next multiplier from
// the lists, a repeated id gets the current one again, and past the end of the lists the
// multiplier is 1.
void PlayerProgressDefaultsTest::TestNewPlayerBuff() {
    struct Expected {
        bool started;
        float damage;
        float aim = 1;
        int matches = -1;  ///< -1: whatever it is
    };
    // Takes the buff by reference and starts a match on it, so every call changes the state for
    // the next one. The calls below form a sequence and cannot be reordered.
    auto check = [&](const char* description, NewPlayerBuffData& buff, const char* match, const Expected& expected) {
        const auto bonus = buff.TryStartMatch(match);
        // Floats are compared exactly. After a save this also requires that values such as 1.3
        // come back from the JSON as the same float.
        Check(description, bonus.isNew == expected.started && bonus.multiplier == expected.damage &&
                               bonus.aimMultiplier == expected.aim &&
                               (expected.matches < 0 || buff.startedMatches == expected.matches));
    };
    // Stands for closing and reopening the game: the buff goes through a saved profile and the
    // normalizer, and comes back as a new value.
    auto save = [](const NewPlayerBuffData& buff) {
        PlayerProgress progress;
        progress.newPlayerBuff = buff;
        Progress copy = PlayerProgressJson::Clone(progress);
        PlayerProgressNormalizer::Normalize(*copy);
        return copy->newPlayerBuff;
    };
    NewPlayerBuffData old = ReadEmptySave()->newPlayerBuff;
    check("An existing save without the buff gets no grants", old, "old-match", {false, 1});

    NewPlayerBuffData buff{.multipliers = {1.75f, 1.5f, 1.25f}};
    // Expects zero started matches: without an id the call must not use up the first multiplier.
    check("An empty match id does not consume a buff", buff, "", {false, 1, 1, 0});
    check("The first match gets 1.75 damage", buff, "match-1", {true, 1.75f, 1, 1});
    check("Another round does not consume a buff", buff, "match-1", {false, 1.75f, 1, 1});
    buff = save(buff);
    check("Reconnecting after loading keeps the current buff", buff, "match-1", {false, 1.75f, 1, 1});
    check("The second match gets 1.5 damage", buff, "match-2", {true, 1.5f, 1, 2});
    check("The third match gets 1.25 damage", buff, "match-3", {true, 1.25f, 1, 3});
    buff = save(buff);
    check("The last buff survives reconnect after all buffs are consumed", buff, "match-3", {false, 1.25f});
    // The count stays at 3. Once the lists are used up, further matches are not counted.
    check("Subsequent matches have no buff after loading", buff, "match-4", {false, 1, 1, 3});

    NewPlayerBuffData disabled;
    check("An empty config disables grants", disabled, "disabled-match", {false, 1});

    // The lists differ in length, one damage value against three for aim. The buff lasts as long
    // as the longer one, and the shorter one gives 1 after its end.
    NewPlayerBuffData both{.multipliers = {1.75f}, .aimMultipliers = {1.5f, 1.3f, 1.15f}};
    check("Damage and aim share the first match", both, "aim-1", {true, 1.75f, 1.5f, 1});
    both = save(both);
    check("Aim survives saving and reconnecting without consuming a match", both, "aim-1", {false, 1.75f, 1.5f, 1});
    check("Aim continues after the damage list ends", both, "aim-2", {true, 1, 1.3f});
    check("The third match uses the last aim multiplier", both, "aim-3", {true, 1, 1.15f});
    check("The last aim buff survives reconnect", both, "aim-3", {false, 1, 1.15f});
    check("Aim expires after its configured matches", both, "aim-4", {false, 1});

    NewPlayerBuffData aimOnly{.aimMultipliers = {1.5f}};
    check("Aim can be configured without damage", aimOnly, "aim-only", {true, 1, 1.5f});
    // Uses the same profile data as the first check, which has already been asked for a match, so
    // a refusal must not have changed the answer.
    check("Existing saves have no aim grants", old, "old-aim", {false, 1});
}

void PlayerProgressDefaultsTest::TestGameModeLock() {
    // A save without the lock must load as open, or players who already had the mode would lose
    // it.
    Check("An existing save without the lock keeps 1v1 open",
          !ReadEmptySave()->gameModeLock.IsLocked(GameModeType::Game1vs1));
    PlayerProgress progress;
    progress.gameModeLock.game1vs1Locked = true;
    GameModeLockData lock = PlayerProgressJson::Clone(progress)->gameModeLock;
    // One flag closes both 1v1 modes, with and without a bet.
    Check("The 1v1 lock survives saving",
          lock.IsLocked(GameModeType::Game1vs1) && lock.IsLocked(GameModeType::Game1x1WithBet));
    Check("The lock closes only 1v1",
          !lock.IsLocked(GameModeType::Deathmatch) && !lock.IsLocked(GameModeType::Polygon));
    // The first call runs before the second, as declarators are evaluated in order. The return
    // value tells whether this call did the unlocking, so the second must be false.
    const bool first = lock.TryUnlockAfterDeathmatch(), second = lock.TryUnlockAfterDeathmatch();
    Check("Entering a deathmatch unlocks 1v1 once", first && !second);
    // Puts the unlocked state back into the profile, which still holds the locked one, so that the
    // last check saves the change.
    progress.gameModeLock = lock;
    Check("The unlock survives saving",
          !PlayerProgressJson::Clone(progress)->gameModeLock.IsLocked(GameModeType::Game1vs1));
}
