// The lobby, where players walk and meet.
#pragma once

#include "engine/math/Vector.h"

namespace Content {

inline constexpr const char* LobbySceneName = "Lobby";
/// Where players arrive, each a little to one side.
inline constexpr engine::Vector3 LobbySpawn{0, 0.05f, -13};
void BuildLobbyScene();

/// The same place for one player, without a network.
inline constexpr const char* OfflineLobbySceneName = "Offline Lobby";
void BuildOfflineLobbyScene();

}  // namespace Content
