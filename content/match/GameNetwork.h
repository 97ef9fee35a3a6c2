// The objects that game servers and clients share, and the network that carries them. Both sides must have the same.
#pragma once

#include "engine/net/NetworkConfig.h"

class MultiplayerManager;

namespace Content {

engine::NetworkConfig GameNetworkConfig();

/// For the scene of a client.
MultiplayerManager& AddGameNetwork();
/// The same with the rooms of each mode, for a game server.
MultiplayerManager& AddGameServerNetwork();

}  // namespace Content
