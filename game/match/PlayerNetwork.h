// A player's connection to a game server, as an object that server and clients share.
#pragma once

#include "engine/net/NetworkBehaviour.h"

#include <string>

class PlayerNetwork : public engine::NetworkBehaviour {
public:
    /// The connection of this client's own player; none while there is no game server.
    static engine::Ref<PlayerNetwork> LocalOwnerNetwork();

    /// Tells the game server the player's new name.
    void RefreshName(const std::string& name);
};
