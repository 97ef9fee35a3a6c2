// Tells the analytics what a player does for the first time. Nothing collects it yet.
#pragma once

namespace Project::Scripts::Analytics::Facades {

class FirstTimeAnalytics {
public:
    static void GameStarted() {}
};

}  // namespace Project::Scripts::Analytics::Facades
