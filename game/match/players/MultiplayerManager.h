// The network of this game, and what is known by the numbers that it gives to players.
#pragma once

#include "engine/net/NetworkManager.h"

class MultiplayerManager : public engine::NetworkManager {
public:
    static constexpr uint16_t GameProtocolVersion = 1;

    /// The one of this process; none when there is none.
    static engine::Ref<MultiplayerManager> Instance();

    /// As the others in the room see it.
    static std::string GetMyName();
    /// 0 while there is no game server.
    static engine::ClientId GetMyNetworkID();

    MultiplayerManager() { config.protocolVersion = GameProtocolVersion; }
    void OnCreate() override;
};
