// A player's connection to a game server, as a network object that exists from approval on. The player enters and
// leaves rooms through it; in a room, a GameModePlayer represents the player.
#pragma once

#include "engine/net/Network.h"
#include "engine/tasks/Task.h"
#include "game/match/players/PingCalculator.h"
#include "game/match/rooms/IPlayerRoomEntry.h"
#include "game/match/rooms/RoomEntryGrant.h"

#include <memory>

class GameModePlayer;

namespace Project::Net::GameServer {
class GameServerLivenessWatchdog;
}

class PlayerNetwork : public engine::NetworkBehaviour {
public:
    static constexpr const char* ClientTimeoutDisconnectReason = "client_timeout";

    // Set by the scene: the GameModePlayer of each mode
    const engine::Template* _shooter = nullptr;
    const engine::Template* _polygonShooter = nullptr;
    const engine::Template* _lobby = nullptr;

    /// The average round trip in milliseconds.
    engine::NetworkVariable<int16_t> Ping{*this, "Ping", 0, engine::WrittenBy::Owner};
    /// Seconds of silence after which the server drops a client.
    engine::NetworkVariable<int16_t> ClientDisconnectTimeout{*this, "ClientDisconnectTimeout", 32767};

    PlayerNetwork();
    ~PlayerNetwork() override;

    // On the player's own client

    /// None while there is no game server.
    static engine::Ref<PlayerNetwork> LocalOwnerNetwork();
    void EnterRoom(std::optional<SkinData> skin, bool reservedFlag, int32_t cash, std::optional<UserInfo> localUser);
    void LeaveRoom(const std::string& reason);
    /// Tells the game server that the player has a new name.
    void RefreshName(const std::string& name);
    /// False when there is nobody to ping.
    bool SendLivenessPing();
    int32_t PongsReceived() const { return _pingCalculator ? _pingCalculator->TotalPongs() : 0; }
    std::optional<engine::UtcTime> LastPongUtc() const {
        return _pingCalculator ? _pingCalculator->LastPongUtc() : std::nullopt;
    }

    // On the server

    /// Set by the program that hosts the rooms; null in the app.
    static IPlayerRoomEntry*& RoomEntry();
    /// Applies to new connections.
    static int16_t& ServerSilenceTimeoutSeconds();
    /// Puts the player into the room of the grant. False on failure; the player may try again.
    bool ServerEnterRoom(const RoomEntryGrant& grant);
    /// As the backend has it.
    void SetName(const std::string& name);
    double SecondsOfSilence() const;
    /// The room the player is in; empty before.
    const std::string& RoomId() const { return _roomID; }

    /// The player's identity: known locally on the client, from the grant on the server.
    const std::optional<UserInfo>& userInfo() const { return _userInfo; }

    void OnSpawn() override;
    void OnDespawn() override;

private:
    engine::ServerCall<> PingServerRpc{*this, 1025992436, &PlayerNetwork::OnPing, engine::Callers::Owner};
    engine::ClientCall<> PongClientRpc{*this, 1834686998, &PlayerNetwork::OnPong};
    engine::ServerCall<std::optional<SkinData>, bool, int32_t> EnterRoomServerRpc{
        *this, 380263688, &PlayerNetwork::OnEnterRoom, engine::Callers::Owner};
    engine::ServerCall<std::string> LeaveRoomServerRpc{*this, 544788765, &PlayerNetwork::OnLeaveRoom,
                                                       engine::Callers::Owner};
    engine::ServerCall<std::string> UpdateNameServerRpc{*this, 1105507434, &PlayerNetwork::OnUpdateName,
                                                        engine::Callers::Owner};

    void OnPing();
    void OnPong();
    void OnEnterRoom(std::optional<SkinData> skin, bool reservedFlag, int32_t cash);
    void OnLeaveRoom(const std::string& reason);
    void OnUpdateName(const std::string& name);

    const engine::Template* ModePrefab(GameModeType mode) const;
    engine::Task<> WatchSilence();

    std::optional<UserInfo> _userInfo;

    // On the player's own client
    std::optional<PingCalculator> _pingCalculator;
    std::shared_ptr<Project::Net::GameServer::GameServerLivenessWatchdog> _livenessWatchdog;

    // On the server
    GameModeType _currentGameMode = GameModeType::None;
    engine::Ref<GameModePlayer> _currentModeInstance;
    std::string _roomID;
    double _lastClientMessageTime = 0;
    int32_t _pingsFromClient = 0;
    bool _wasRenameRejected = false;
};
