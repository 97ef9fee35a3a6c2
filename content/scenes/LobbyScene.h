// The lobby, where players walk and meet.
#pragma once

namespace Content {

inline constexpr const char* LobbySceneName = "Lobby";
void BuildLobbyScene();

/// The same place for one player, without a network.
inline constexpr const char* OfflineLobbySceneName = "Offline Lobby";
void BuildOfflineLobbyScene();

}  // namespace Content
