// A calm tune for the lobby.
#pragma once

namespace LobbyMusic {

void Register();

}  // namespace LobbyMusic
