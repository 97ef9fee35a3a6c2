/*
 * Adapts the engine's network manager to what the game server connection needs: it sets the
 * endpoint, starts and stops the client, and raises the engine's and the room's events as its own.
 * The manager can disappear before this object, so it is checked before use, and calls then report
 * failure or do nothing. Testers can block the link through NetworkFaults, which both redirects
 * new attempts and drops a running client. For diagnostics it also describes the state of the
 * link.
 */
#include "game/app/services/GameServerNetwork.h"

#include "engine/core/Log.h"
#include "game/analytics/probes/AppLifecycleTracker.h"
#include "game/diagnostics/MainLoopStallProbe.h"
#include "game/diagnostics/NetworkStateWatcher.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/net/realtime/NetworkFaults.h"

#include <algorithm>

namespace Project::Net::GameServer {

using namespace engine;
using Realtime::NetworkFaults;
using Realtime::NetworkLinks;

static constexpr int transportConnectTimeoutMs = 2500;
static constexpr int transportMaxConnectAttempts = 2;
static constexpr int minDisconnectTimeoutMs = 5000;
static constexpr int maxDisconnectTimeoutMs = 300000;
static constexpr int clientUdpMaxPacketQueueSize = 2048;
static constexpr const char* unreachableHost = "192.0.2.1";  // reserved for documentation: never answers

// The transport's own queue size is kept here because ApplyEndpoint overwrites that setting for
// UDP and has to restore it for web sockets.
GameServerNetwork::GameServerNetwork(NetworkManager& manager, std::function<std::optional<int>()> disconnectTimeoutMs)
    : _manager(manager),
      _disconnectTimeoutMs(std::move(disconnectTimeoutMs)),
      _packetQueueSize(Transport() ? Transport()->settings.maxPacketQueueSize : clientUdpMaxPacketQueueSize),
      _isBlocked(NetworkFaults::Blocks(NetworkLinks::GameServer)) {
    auto follow = [this](auto& event, auto handler) { _subscriptions.push_back(event.Subscribe(std::move(handler))); };
    // Events about clients are ignored when this process is the server, where they concern other
    // players' connections.
    follow(manager.ClientDisconnected(), [this](ClientId) {
        if (!_manager->IsServer()) ClientDisconnected.Raise(_manager->DisconnectReason());
    });
    follow(manager.TransportFailed(), [this] {
        if (!_manager->IsServer()) TransportFailed.Raise();
    });
    follow(manager.ClientStopped(), [this] { ClientStopped.Raise(); });
    follow(NetworkRoom::ClientRoomSpawned(), [this] { RoomSpawned.Raise(); });
    follow(NetworkRoom::ClientRoomReady(), [this] { RoomReady.Raise(); });
    follow(GameServerLivenessWatchdog::ConnectionSilent(),
           [this](const GameServerLivenessTimeoutInfo& info) { ConnectionSilent.Raise(info); });
    follow(NetworkFaults::Changed(), [this] { FollowFaults(); });
}

// Null when the manager is gone or uses another kind of transport, so callers must check the
// result.
SocketTransport* GameServerNetwork::Transport() const {
    return _manager ? dynamic_cast<SocketTransport*>(_manager->transport.get()) : nullptr;
}

// The pointer leads to a member that is refilled on each call. It should be asked for anew and not
// kept, since the player object behind it can change.
IGameServerPlayer* GameServerNetwork::LocalPlayer() {
    if (!_manager || !_manager->IsConnectedClient()) return nullptr;
    _player.player = _manager->LocalPlayer().As<PlayerNetwork>();
    return _player.player ? &_player : nullptr;
}

void GameServerNetwork::PlayerEntry::EnterRoom(const RoomEntryProfile& profile) {
    player->EnterRoom(profile.skin, false, profile.cash, profile.localUser);
}

void GameServerNetwork::PlayerEntry::LeaveRoom(const std::string& reason) { player->LeaveRoom(reason); }

std::optional<DisconnectEvent> GameServerNetwork::TransportDisconnectEvent() const {
    return _manager && _manager->transport ? _manager->transport->lastDisconnect : std::nullopt;
}

// Must run before StartClient, as it only changes settings. Returns false, with nothing changed,
// if there is no socket transport.
bool GameServerNetwork::ApplyEndpoint(const GameServerEndpoint& endpoint) {
    SocketTransport* transport = Transport();
    if (!transport) return false;
    SocketSettings& settings = transport->settings;
    settings.connectTimeoutMs = transportConnectTimeoutMs;
    settings.maxConnectAttempts = transportMaxConnectAttempts;
    settings.maxPacketQueueSize = endpoint.useWebSockets ? _packetQueueSize : clientUdpMaxPacketQueueSize;
    // Without a function or a value, the transport keeps its present timeout. A value of 1000
    // becomes 5000, and 400000 becomes 300000.
    if (auto timeout = _disconnectTimeoutMs ? _disconnectTimeoutMs() : std::nullopt) {
        settings.disconnectTimeoutMs = std::clamp(*timeout, minDisconnectTimeoutMs, maxDisconnectTimeoutMs);
    }
    settings.useWebSockets = endpoint.useWebSockets;
    settings.useEncryption = endpoint.useEncryption;
    settings.address = endpoint.host;
    settings.port = endpoint.port;
    if (endpoint.useWebSockets) settings.webSocketPath = endpoint.webSocketPath;
    // The attempt is still made, but to an address that never answers, so the game goes through a
    // real connection timeout. This has to follow the assignment of the endpoint's host.
    if (NetworkFaults::Blocks(NetworkLinks::GameServer)) {
        Log::Warning("[GameServerNetwork] Network to the game server is blocked (NetworkFaults): {} -> {}",
                     endpoint.host, unreachableHost);
        settings.address = unreachableHost;
    }
    return true;
}

bool GameServerNetwork::StartClient(Bytes connectionData) {
    if (!_manager) return false;
    // The data and the approval flag must be in place before the client starts, since they belong
    // to the connection request.
    _manager->connectionData = std::move(connectionData);
    _manager->config.connectionApproval = true;
    return _manager->StartClient();
}

void GameServerNetwork::Shutdown(bool discardMessageQueue) {
    if (_manager) _manager->Shutdown(discardMessageQueue);
}

void GameServerNetwork::KeepSceneOnNextDespawn() { NetworkRoom::KeepSceneOnNextDespawn(); }
Task<> GameServerNetwork::ReleaseDetachedSceneAsync() { return NetworkRoom::ReleaseDetachedScene(); }

// Fault injection for testers

bool GameServerNetwork::DropClient(Ref<NetworkManager> manager) {
    if (!manager || !manager->IsClient() || manager->ShutdownInProgress()) return false;
    // A client that is still connecting has no connection to drop, so the whole attempt is shut
    // down. A connected one is dropped at the transport, which looks like a lost network and not
    // like a leave.
    if (!manager->IsConnectedClient()) {
        manager->Shutdown(true);
        return true;
    }
    auto* transport = dynamic_cast<SocketTransport*>(manager->transport.get());
    if (transport) transport->DropClient();
    return transport != nullptr;
}

void GameServerNetwork::FollowFaults() {
    // The event tells of a change in any fault, so the old and new state of this link are
    // compared, and nothing happens if they are equal.
    const bool wasBlocked = std::exchange(_isBlocked, NetworkFaults::Blocks(NetworkLinks::GameServer));
    if (_isBlocked == wasBlocked) return;
    if (_isBlocked) {
        if (!DropClient(_manager)) return;
        Log::Warning("[GameServerNetwork] Network to the game server is blocked (NetworkFaults): connection dropped");
    } else if (Transport() && Transport()->settings.address == unreachableHost && DropClient(_manager)) {
        Log::Warning(
            "[GameServerNetwork] Network to the game server is back (NetworkFaults): the attempt to {} dropped",
            unreachableHost);
    }
}

// Description

static int64_t MillisecondsSince(UtcTime moment) {
    // Uses the wall clock, so a change of the device's time shifts the result and can even make it
    // negative.
    return std::chrono::duration_cast<std::chrono::milliseconds>(Time::Utc() - moment).count();
}

// Fills the properties for analytics and returns a text in Russian for people. Both are built from
// the same moments, so they agree with each other.
std::string GameServerNetwork::DescribeLink(LinkProperties& properties, double onlineForSeconds) const {
    const Ref<PlayerNetwork> player = PlayerNetwork::LocalOwnerNetwork();
    const std::optional<UtcTime> lastPong = player ? player->LastPongUtc() : std::nullopt;
    std::optional<UtcTime> resumed = AppLifecycleTracker::LastResumedAtUtc();
    // A resume from before this connection says nothing about it. With 60 seconds online, a resume
    // 90000 ms ago is dropped because 90000 >= 60000, and one 20000 ms ago is kept.
    if (resumed && double(MillisecondsSince(*resumed)) >= onlineForSeconds * 1000) resumed.reset();

    properties["stall_ms"] = std::to_string(MainLoopStallProbe::LastStallMs());
    properties["stall_ms_ago"] = std::to_string(MainLoopStallProbe::LastStallMsAgo());
    // Here and for the resume, -1 means that there was no such moment, which keeps it apart from
    // 0, just now.
    properties["last_pong_ms_ago"] = std::to_string(lastPong ? MillisecondsSince(*lastPong) : -1);
    properties["resume_ms_ago"] = std::to_string(resumed ? MillisecondsSince(*resumed) : -1);
    // Written only along with a resume that counts, so a missing pause_ms goes together with a
    // resume_ms_ago of -1.
    if (resumed) properties["pause_ms"] = std::to_string(AppLifecycleTracker::LastPausedMs());

    std::string text;
    if (!player) {
        text = "данных о понгах нет: объекта игрока уже нет, ";
    } else if (resumed) {
        // Only a pong later than the resume proves that the server answered after the pause. No
        // pong at all counts as no answer.
        const bool hasAnswered = lastPong && *lastPong > *resumed;
        text = hasAnswered ? "после возврата из фона сервер отвечал, "
                           : "после возврата из фона сервер НЕ ответил ни разу, ";
    }
    // The network state is always included, and it stands alone when the player exists and no
    // resume counts.
    return text + "сеть " + NetworkStateWatcher::Refresh();
}

}  // namespace Project::Net::GameServer
