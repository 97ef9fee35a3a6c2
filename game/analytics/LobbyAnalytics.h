// Tells the analytics what the player does in the lobby. Nothing collects it yet.
#pragma once

namespace Project::Scripts::Analytics::Facades {

class LobbyAnalytics {
public:
    /// A new visit each time.
    static void LobbyEntered() {}
};

}  // namespace Project::Scripts::Analytics::Facades
