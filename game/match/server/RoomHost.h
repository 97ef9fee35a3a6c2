// Admits players to this server's rooms by ticket, opens rooms on the node's request and closes unused ones. Reports
// all of it to the node.
#pragma once

#include "engine/net/NetworkManager.h"
#include "game/diagnostics/serverlog/ServerLogState.h"
#include "game/match/rooms/IPlayerRoomEntry.h"
#include "game/match/rooms/Room.h"
#include "game/match/server/NodeLink.h"
#include "game/match/server/TicketCheck.h"
#include "game/net/contracts/http/MatchResults.h"

namespace Project::GameServerHosting {

class RoomHost final : public IPlayerRoomEntry, public IServerRoomBridge {
public:
    RoomHost(engine::NetworkManager& network, const ServerIdentity& identity, NodeLink& node);
    ~RoomHost() override;

    bool IsDraining() const { return _isDraining; }
    /// Takes no new rooms, and closes the others as soon as they are empty.
    void Drain(bool isDraining);
    /// Hands in what was earned so far in the running matches, and ends them for the backend.
    void SettleMatches();
    /// Disconnects everybody and closes all rooms.
    void Close();
    /// The backend has not yet taken the results of every match.
    bool IsPostingResults() const;
    /// Once a second is often enough.
    void Tick();
    ServerLogging::RoomStats Stats() const;
    /// The number of admitted players not yet in a room.
    int PendingJoins() const;

    // IPlayerRoomEntry
    void OnEnterRoom(PlayerNetwork& player, std::optional<SkinData> skin, bool reservedFlag, int32_t cash) override;
    void OnLeaveRoom(PlayerNetwork& player, const std::string& reason) override;
    void OnRenamed(PlayerNetwork& player) override;
    void OnClientSilent(PlayerNetwork& player) override;

    // IServerRoomBridge
    /// The date of the start plus real time since: no ticket expires because the machine's clock is set.
    int64_t NowMs() const override;
    void RoomStateChanged(const std::string& roomId, Contracts::RoomPhase phase, std::optional<int64_t> phaseEndsAtMs,
                          bool accepting) override;
    void MatchFinished(const std::string& roomId, const MatchScoreSheet* sheet, const Places& places) override;

private:
    /// Who has been let in.
    struct Guest {
        Contracts::TicketPayload ticket;
        double admittedAt;
        std::optional<int64_t> joinedAt = {};                                         ///< the room; Unix milliseconds
        Contracts::PlayerLeftReason end = Contracts::PlayerLeftReason::Disconnected;  ///< unless it ends otherwise
        double silentSince = 0;  ///< real time when a side heard the other no more; 0 before
        std::optional<engine::Task<>> renaming = {};
    };
    struct Leaver {
        int32_t penalty = 0;
        double silentSince = 0;  ///< 0 if the connection was closed
    };
    struct HostedRoom {
        double lastUsedAt;
        std::map<int64_t, double> ratings = {};  ///< every past and present player's rating on joining
        std::map<int64_t, Leaver> leavers = {};  ///< of the battle
        double lastLeftAt = 0;                   ///< when somebody left by the menu
        bool isSettled = false;                  ///< its match has been paid
    };

    engine::Task<std::optional<std::string>> Approve(engine::ClientId client, engine::Bytes connectionData);
    std::string Refuse(const Contracts::TicketPayload& ticket) const;
    /// The player is gone by the end of the frame, not at once.
    void Dismiss(engine::ClientId client, Contracts::PlayerLeftReason end, const std::string& reason);
    void OnGone(engine::ClientId client);

    void TakeSettings(const Contracts::GsHelloResponse& welcome);
    void OpenRoom(const Contracts::GsCreateRoomRequest& order);
    bool Kick(const Contracts::GsKickPlayerRequest& order);
    void SettleMatch(const Room& room);
    void CloseRoom(const std::string& roomId, Contracts::RoomCloseReason reason);
    double SecondsToKeep(const Room& room) const;
    Contracts::GsRoom Describe(const Room& room) const;
    void SendSnapshot();
    Contracts::MatchResultsRequest ResultsOf(const Room& room, Contracts::MatchEndReason endReason) const;
    void ChargeLeaver(const Guest& guest);

    const engine::Ref<engine::NetworkManager> _network;
    const ServerIdentity& _identity;
    NodeLink& _node;
    const int64_t _startMs;  ///< Unix milliseconds when real time began
    std::vector<engine::Subscription> _subscriptions;

    std::map<engine::ClientId, Guest> _guests;
    std::map<std::string, HostedRoom> _rooms;
    std::map<std::string, int64_t> _usedSeats;  ///< with their tickets' expiry times
    std::vector<engine::Task<>> _posts;         ///< of results
    bool _isDraining = false;
    double _nextSnapshotAt = 0;

    // The node may override these
    double _snapshotInterval = 30;
    double _enterTimeout = 15;
    double _emptyRoomLife = 60;
    double _rejoinWindow = 90;
    int64_t _clockSkewMs = 5000;
};

}  // namespace Project::GameServerHosting
