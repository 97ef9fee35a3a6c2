// Tells the analytics what happens around a match. Nothing collects it yet.
#pragma once

#include <cstdint>
#include <string>

namespace Project::Scripts::Analytics::Facades {

class MatchAnalytics {
public:
    static void RoomSpawned() {}
    static void RoomSceneLoaded(bool /*battleVariant*/) {}
    static void BattleSceneLoading() {}
    static void MapLoadStarted() {}
    static void MapLoaded(const std::string& /*mapName*/, bool /*battleVariant*/, int64_t /*sharedWaitMs*/,
                          int64_t /*weaponsWaitMs*/) {}
};

}  // namespace Project::Scripts::Analytics::Facades
