// Tells the analytics what happens around a match. Nothing collects it yet.
#pragma once

namespace Project::Scripts::Analytics::Facades {

class MatchAnalytics {
public:
    static void RoomSpawned() {}
    static void RoomSceneLoaded(bool /*battleVariant*/) {}
    static void BattleSceneLoading() {}
};

}  // namespace Project::Scripts::Analytics::Facades
