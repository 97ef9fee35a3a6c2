/*
 * Rebuilds the data of a version 2 save in the shape of version 3. Migrate reads each old fragment
 * into a small struct, fills a fresh object from them and puts it in place of the old data at the
 * end. Weapons and reward skins have helpers of their own, which skip entries they can't place and
 * log a warning, so that one bad key doesn't cost the player the whole save. What isn't carried
 * over explicitly is gone afterwards.
 */
#include "game/profile/saving/SaveV2ToV3Migrator.h"

#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/profile/saving/LegacySaveJson.h"
#include "game/profile/saving/SaveDocument.h"

using engine::Json;

namespace {

// Version 3 is a stored form: these names and values stay as they are, whatever becomes of today's records.

constexpr WeaponKey DefaultWeapons[] = {WeaponKey::SCAR, WeaponKey::P226,  WeaponKey::Fists, WeaponKey::Grenade,
                                        WeaponKey::Bow,  WeaponKey::Spray, WeaponKey::Knife, WeaponKey::SmokeGrenade};
constexpr const char* StandardSkinKey = "Standard";
// Needed to turn the number of ads watched, which version 2 kept, into the number still left.
constexpr int32_t DailyRewardedViews = 10;

struct SkinsDto {
    std::vector<std::string> openedSkins;
    std::string selectedSkin;
};
// Boost.Describe exposes only the members listed here, under their C++ names, so a new field has
// to be added to both the struct and this list.
BOOST_DESCRIBE_STRUCT(SkinsDto, (), (openedSkins, selectedSkin))

struct PlayerDataDto {
    int32_t obolin = 0;
    int32_t gem = 0;
};
BOOST_DESCRIBE_STRUCT(PlayerDataDto, (), (obolin, gem))

struct DailyRewardsDto {
    int32_t collectedCount = 0;
    std::string dateLastCollected;
};
BOOST_DESCRIBE_STRUCT(DailyRewardsDto, (), (collectedCount, dateLastCollected))

struct RewardSkinProgressDto {
    std::string weaponKey;
    std::string skinKey;
    int32_t adsProgress = 0;
};
BOOST_DESCRIBE_STRUCT(RewardSkinProgressDto, (), (weaponKey, skinKey, adsProgress))

struct RewardSkinsDto {
    std::string rewardDateUtc;
    int32_t adsWatchedToday = 0;
    std::vector<RewardSkinProgressDto> skins;
};
BOOST_DESCRIBE_STRUCT(RewardSkinsDto, (), (rewardDateUtc, adsWatchedToday, skins))

struct CompletePurchasesDto {
    int32_t nicknameChangeCount = 0;
};
BOOST_DESCRIBE_STRUCT(CompletePurchasesDto, (), (nicknameChangeCount))

std::string DateOf(const std::string& text) { return engine::IsoTime(LegacySaveJson::ParseUtcDateTime(text)); }

// Splits each weapon's record in two: the opened skins go to one storage and the selected skin to
// another, both under the weapon's enum name.
void MigrateWeapons(const Json& source, Json& data) {
    Json unlocked = Json::object(), selected = Json::object();
    for (auto& [key, skins] : LegacySaveJson::ReadFragment<std::map<std::string, SkinsDto>>(source, "weapons")) {
        auto weapon = LegacySaveJson::TryParseWeaponKey(key);
        // Only this weapon is lost; the others still migrate.
        if (!weapon) {
            engine::Log::Warning("[SaveV2ToV3Migrator] Неизвестный ключ оружия '{}' в сохранении; пропущен.", key);
            continue;
        }
        // If two old keys stand for the same weapon, the list of the later key in sort order
        // replaces the earlier one.
        unlocked[engine::EnumName(*weapon)] = skins.openedSkins;
        // A blank selection gets no entry at all, rather than an empty skin key.
        if (!engine::IsBlank(skins.selectedSkin)) selected[engine::EnumName(*weapon)] = skins.selectedSkin;
    }
    // Runs after the stored weapons, so it only fills gaps: a default weapon that was stored keeps
    // its own list, even an empty one. Those added here get the standard skin unlocked but not
    // selected.
    for (WeaponKey weapon : DefaultWeapons) {
        std::string name = engine::EnumName(weapon);
        if (!unlocked.contains(name)) unlocked[name] = Json::array({StandardSkinKey});
    }
    data["WeaponUnlockedStorage"] = {{"WeaponSkins", unlocked}, {"TemporaryWeaponSkins", Json::object()}};
    data["WeaponSelectStorage"] = {{"SelectedWeaponSkins", selected}};
}

Json MigrateRewardSkins(const Json& source) {
    auto rewards = LegacySaveJson::ReadFragment<RewardSkinsDto>(source, "rewardSkins");
    Json points = Json::object();
    for (auto& skin : rewards.skins) {
        auto weapon = LegacySaveJson::TryParseWeaponKey(skin.weaponKey);
        // A skin with a '|' in its key could be written, but the whole profile would be unreadable from then on.
        if (!weapon || skin.skinKey.find('|') != std::string::npos) {
            engine::Log::Warning("[SaveV2ToV3Migrator] Неизвестный ключ оружия '{}' в прогрессе наград; пропущен.",
                                 skin.weaponKey);
            continue;
        }
        points[WeaponId{*weapon, skin.skinKey}.ToString()] = skin.adsProgress;
    }
    // The count turns from watched to remaining: 3 watched leaves 7. The clamp keeps the result
    // between 0 and 10, so 14 watched leaves 0 and -2 leaves 10.
    int32_t watched = std::clamp(rewards.adsWatchedToday, 0, DailyRewardedViews);
    return {{"CollectedCount", DailyRewardedViews - watched},
            {"DateLastUpdate", DateOf(rewards.rewardDateUtc)},
            {"RewardList", points}};
}

}  // namespace

void SaveV2ToV3Migrator::Migrate(Json& document) const {
    const Json* stored = SaveDocument::ReadData(document);
    // A document without a data object is migrated as an empty one instead of being refused here.
    Json source = stored ? *stored : Json::object();
    auto skins = LegacySaveJson::ReadFragment<SkinsDto>(source, "skins");
    auto player = LegacySaveJson::ReadFragment<PlayerDataDto>(source, "playerData");
    auto daily = LegacySaveJson::ReadFragment<DailyRewardsDto>(source, "dailyRewards");
    auto purchases = LegacySaveJson::ReadFragment<CompletePurchasesDto>(source, "completePurchases");

    Json data = Json::object();
    MigrateWeapons(source, data);
    // No reward progress for character skins is read from version 2, so this record starts empty.
    data["CharacterSkins"] = {
        {"RewardSkin", {{"CollectedCount", 0}, {"DateLastUpdate", DateOf("")}, {"RewardList", Json::object()}}},
        {"UnlockedSkins", skins.openedSkins},
        {"SelectSkinKey", skins.selectedSkin}};
    data["RewardSkin"] = MigrateRewardSkins(source);
    // Unlike the count of reward skins, this one is carried over unchanged.
    data["DailyResource"] = {
        {"Obolin", {{"CollectedCount", daily.collectedCount}, {"DateLastCollected", DateOf(daily.dateLastCollected)}}}};
    // Negative balances are raised to 0, so -5 becomes 0.
    data["Resource"] = {{"Resources", {{"Obolin", std::max(0, player.obolin)}, {"Gem", std::max(0, player.gem)}}}};
    data["Tutorial"] = {{"CompleteTutorials", LegacySaveJson::ReadTexts(source, "tutorial")}};
    data["AnalyticsEvents"] = {{"Events", LegacySaveJson::ReadTexts(source, "analyticEvents")}};
    data["NicknameChangeCount"] = purchases.nicknameChangeCount;
    // Written last, so an exception in any step above leaves the document as it was. The version
    // is left to the runner.
    SaveDocument::WriteData(document, std::move(data));
}
