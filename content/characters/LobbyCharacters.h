// The bodies in which players walk through the lobby.
#pragma once

#include "engine/scene/Template.h"

namespace Content {

extern const engine::Template LobbyOwnCharacter;     ///< of this client's player
extern const engine::Template LobbyRemoteCharacter;  ///< of everybody else

}  // namespace Content
