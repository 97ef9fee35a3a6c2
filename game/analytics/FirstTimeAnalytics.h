// Reports to analytics what a player does for the first time.
#pragma once

#include "game/base/terms/GameModeType.h"
#include "game/base/terms/Resource.h"

namespace Project::Scripts::Analytics::Facades {

class FirstTimeAnalytics {
public:
    // Callers must call each of these only once

    static void GameStarted();
    static void MatchStarted(GameModeType mode);
    static void Game1x1Started();
    static void DeathmatchStarted();
    static void PolygonStarted();
    static void MatchFinished(GameModeType mode);
    static void ShopOpened();
    static void PurchaseCompleted();
    static void RewardSkinReceived();

    // These deduplicate themselves with a flag in the profile

    /// The player can act in a running match.
    static void TryFirstSpawn(GameModeType mode);
    static void TryFirstShot();
    /// After each of the first three matches.
    static void NewcomerCurrencyGranted(ResourceType currencyType, int32_t amount);
};

}  // namespace Project::Scripts::Analytics::Facades
