// The player's cross-device progress: everything earned, owned, chosen and finished. The server keeps it. Its owner
// changes a record in place and then saves the profile.
#pragma once

#include "game/profile/records/CharacterSkinsData.h"
#include "game/profile/records/CustomDataStorage.h"
#include "game/profile/records/GameModeLockData.h"
#include "game/profile/records/MobileControlsData.h"
#include "game/profile/records/NewPlayerBuffData.h"
#include "game/profile/records/ResourceData.h"
#include "game/profile/records/RewardSkinData.h"
#include "game/profile/records/TutorialData.h"
#include "game/profile/records/WeaponSelectStorageData.h"
#include "game/profile/records/WeaponUnlockedStorageData.h"

/// Weapons lent for one match.
struct PreMatchWeaponOfferData {
    std::vector<WeaponId> grantedWeapons;
};
BOOST_DESCRIBE_STRUCT(PreMatchWeaponOfferData, (), (grantedWeapons))

/// What has been reported once and never will be again. AnalyticsSave works on it.
struct SavedAnalyticsEvents {
    std::vector<std::string> events;
};
BOOST_DESCRIBE_STRUCT(SavedAnalyticsEvents, (), (events))

/// Defaults to a new player's. Must not move, since the weapon storages point to each other.
struct PlayerProgress {
    static constexpr const char* StandardSkinKey = "Standard";  ///< the skin that comes with a weapon or character

    PlayerProgress() { weaponUnlockedStorage.BindSelection(weaponSelectStorage); }
    PlayerProgress(const PlayerProgress&) = delete;

    /// Queues a save to the server.
    void Save();

    WeaponUnlockedStorageData weaponUnlockedStorage;
    WeaponSelectStorageData weaponSelectStorage;
    CharacterSkinsData characterSkins;
    RewardSkinData rewardSkin;
    PreMatchWeaponOfferData preMatchWeaponOffer;
    NewPlayerBuffData newPlayerBuff;
    GameModeLockData gameModeLock;
    DailyResourceData dailyResource;
    ResourceData resource;
    TutorialData tutorial;
    SavedAnalyticsEvents analyticsEvents;
    CustomDataStorage simpleStorage;
    MobileControlsData mobileControls;
    int32_t nicknameChangeCount = 1;  ///< changes left

    int32_t playerRating = 0;                           ///< sent by the server, never saved
    std::optional<Resource> unseenPrize;                ///< of a mini-game or a duel; saves count it as paid
    std::map<std::string, std::string> unknownMembers;  ///< from other builds: JSON kept verbatim
};
BOOST_DESCRIBE_STRUCT(PlayerProgress, (),
                      (weaponUnlockedStorage, weaponSelectStorage, characterSkins, rewardSkin, preMatchWeaponOffer,
                       newPlayerBuff, gameModeLock, dailyResource, resource, tutorial, analyticsEvents, simpleStorage,
                       mobileControls, nicknameChangeCount))
