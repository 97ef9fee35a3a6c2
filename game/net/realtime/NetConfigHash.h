// Says in a few digits what a client and its game servers must have in common to play with each other. The node brings
// together only those with the same.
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
