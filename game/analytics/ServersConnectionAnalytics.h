// Reports to analytics when the player first reaches a lobby.
#pragma once

namespace Project::Scripts::Analytics::Facades {

class ServersConnectionAnalytics {
public:
    static void LobbyEntered();
};

}  // namespace Project::Scripts::Analytics::Facades
