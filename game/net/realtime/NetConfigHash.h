// A short hash of what a client and a game server must share to play together. The node only matches equal hashes.
#pragma once

#include "engine/net/NetworkConfig.h"

#include <string>

namespace Project::Net::Realtime {

class NetConfigHash {
public:
    static std::string Of(engine::NetworkConfig config);

    /// Of the scene's network manager; empty when it has none.
    static std::string Scene();
    /// The one built into the app, as the text "Net/NetConfigHash"; empty when there is none.
    static const std::string& Baked();
    /// The scene's, else the one built in.
    static std::string Current();
};

}  // namespace Project::Net::Realtime
