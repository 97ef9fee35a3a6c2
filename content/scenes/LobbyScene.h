// The lobby, where players walk and meet.
#pragma once

namespace Content {

inline constexpr const char* LobbySceneName = "Lobby";
void BuildLobbyScene();

}  // namespace Content
