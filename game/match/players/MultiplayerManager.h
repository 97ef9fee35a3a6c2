// The game's network manager, with lookups by client id.
#pragma once

#include "engine/net/NetworkManager.h"
#include "game/base/terms/UserInfo.h"

class PlayerNetworkShooter;

class MultiplayerManager : public engine::NetworkManager {
public:
    static constexpr uint16_t GameProtocolVersion = 1;
    static constexpr const char* NameNotFound = "NameNotFound";

    /// The one of this process; none when there is none.
    static engine::Ref<MultiplayerManager> Instance();

    /// As the others in the room see it.
    static std::string GetMyName();
    /// 0 while there is no game server.
    static engine::ClientId GetMyNetworkID();

    // The shooters of this process. On a game server those are the players of all its rooms.
    static void AddPlayerShooter(PlayerNetworkShooter& shooter);
    static void RemovePlayerShooter(PlayerNetworkShooter& shooter);
    /// None when that client has none.
    static engine::Ref<PlayerNetworkShooter> TryGetPlayerShooter(engine::ClientId client);
    static std::string GetNameByNetworkID(engine::ClientId client);
    /// On a client also of a player who has left this room.
    static std::optional<UserInfo> LastKnownUser(engine::ClientId client);
    /// On a client: a player who left this room before the client came.
    static void RememberUser(engine::ClientId client, const UserInfo& user);
    static std::vector<engine::Vector3> GetAllRemotePlayersPosition();

    MultiplayerManager() { config.protocolVersion = GameProtocolVersion; }
    void OnCreate() override;
};
