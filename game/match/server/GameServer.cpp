/*
 * Ties the network, the link to the node and the rooms into one running server. Start opens the
 * port first and only then adds Tick to the frame loop, so the routes are known before the node
 * link says hello. Tick drives the link in every frame and the rooms about once a second. Stop
 * takes them down in the reverse sense: matches are settled, rooms closed, the network shut, and
 * the node link goes last, since it carries the reports of all that.
 */
#include "game/match/server/GameServer.h"

#include "engine/device/DeviceProfile.h"
#include "engine/frame/FrameLoop.h"
#include "engine/net/transport/SocketTransport.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/rooms/RoomManager.h"

namespace Project::GameServerHosting {

using namespace engine;
using namespace Contracts;
using ServerLogging::ServerLog;
using ServerLogging::ServerLogLevel;

// From the order to stop. ./play kills a program after five.
static constexpr double settleSeconds = 1, farewellSeconds = 4;

/// Logs connects and disconnects for server operators.
static void LogConnections(NetworkManager& network) {
    network.ClientConnected().SubscribeForever([&network](ClientId client) {
        ServerLog::Info("client_connected", {{"cid", client}, {"client_count", network.ConnectedClients().size()}});
    });
    network.ClientDisconnected().SubscribeForever([&network](ClientId client) {
        ServerLog::Info("client_disconnected", {{"cid", client},
                                                {"client_count", network.ConnectedClients().size()},
                                                {"reason", network.DisconnectReason()}});
    });
    network.TransportFailed().SubscribeForever([&network] {
        const auto cause = network.transport->lastDisconnect;
        const std::string reason = cause ? EnumName(*cause) : "";
        ServerLog::Write(ServerLogLevel::Critical, "transport_failure", {{"reason", reason}});
        Log::Error("StartOfflineScene: отказ транспорта сервера ({})", reason);
    });
}

std::shared_ptr<GameServer> GameServer::Start(NetworkManager& network, const std::string& host,
                                              ServerIdentity identity) {
    // The constructor is private, which rules out std::make_shared.
    std::shared_ptr<GameServer> server(new GameServer(network, std::move(identity)));
    LogConnections(network);
    // A missing mode config is logged but doesn't stop the server: the other modes can still be
    // hosted.
    if (!GameSettings::deathmatchConfig())
        Log::Error("The game settings lack DeathmatchConfig: no Deathmatch is hosted");
    if (!GameSettings::room1x1Config()) Log::Error("The game settings lack Room1x1Config: no duel is hosted");
    // The callbacks here hold weak pointers, since they stay registered for good and would
    // otherwise keep the server alive. The caller's pointer decides how long it lives, and once it
    // is gone Tick does nothing more.
    network.TransportFailed().SubscribeForever([weak = std::weak_ptr(server)] {
        if (auto server = weak.lock()) server->_rooms.Drain(true);  // nobody could get in
    });
    server->Listen(host);
    FrameLoop::Add("Update", {"GameServer", [weak = std::weak_ptr(server)] {
                                  if (auto server = weak.lock()) server->Tick();
                              }});
    // The log may ask for the numbers after the server is gone, and gets empty stats then.
    ServerLogging::ServerLogState::Current().roomStats = [weak = std::weak_ptr(server)] {
        const auto server = weak.lock();
        return server ? server->_rooms.Stats() : ServerLogging::RoomStats{};
    };
    return server;
}

// The order of the members matters: _rooms keeps using _identity and _node, so both must exist
// before it. The hello callback reads _rooms, which is not built yet at this point, but it runs
// only once a connection opens, and that takes a Tick.
GameServer::GameServer(NetworkManager& network, ServerIdentity identity)
    : _network(network),
      _identity(std::move(identity)),
      _node(NodePaths::UrlBeside(_identity.apiUrl, NodePaths::GameServers), [this] { return Hello(); }),
      _rooms(network, _identity, _node) {}

void GameServer::Listen(const std::string& host) {
    if (!_network->StartServer()) throw std::runtime_error("The game server can't listen");
    // Another kind of transport has no ports to announce, so the routes stay empty with it.
    const auto* sockets = dynamic_cast<SocketTransport*>(_network->transport.get());
    if (!sockets) return;
    const uint16_t udp = sockets->UdpPort(), web = sockets->WebSocketPort();
    // A configured webUrl replaces the direct address entirely. Without one, web port 7001 gives a
    // ws URL made of the host and 7001.
    _identity.routes = {{.kind = RouteKind::Udp, .host = host, .port = udp},
                        {.kind = RouteKind::Direct,
                         .url = _identity.webUrl.empty() ? fmt::format("ws://{}:{}/", host, web) : _identity.webUrl}};
    Log::Info("listening on {}: port {} for UDP, {} for websockets", sockets->settings.listenAddress, udp, web);
}

void GameServer::Tick() {
    _node.Tick();
    // The rooms need no check in every frame. After a look at 12.0 s the next comes in the first
    // frame at or after 13.0 s.
    if (Time::Real() < _nextLookAtRooms) return;
    _nextLookAtRooms = Time::Real() + 1;
    _rooms.Tick();
    auto& health = ServerLogging::ServerLogState::Current();
    health.pendingJoins = _rooms.PendingJoins();
    health.isMasterLinkUp = _node.IsUp();
}

// Built anew for each connection to the node, so after a reconnect it carries the current draining
// state and clock. Only modes whose room prefab exists are offered, since OpenRoom refuses the
// others.
GsHelloRequest GameServer::Hello() const {
    std::vector<GameMode> modes;
    for (GameModeType mode :
         {GameModeType::Lobby, GameModeType::Deathmatch, GameModeType::Game1vs1, GameModeType::Polygon}) {
        if (RoomManager::Instance().HasPrefab(mode)) modes.push_back(GameModes::ToWire(mode));
    }
    return {.key = _identity.keys.gameServers,
            .protocol = ProtocolVersions::GameServer,
            .instanceId = _identity.instanceId,
            .runId = _identity.runId,
            .region = _identity.region,
            .compatKey = _identity.compatKey,
            .netConfigHash = _identity.netConfigHash,
            .transport = GsTransport::Udp,
            .build = {.version = DeviceProfile::Current().appVersion, .sha = DeviceProfile::Current().buildId},
            .routes = _identity.routes,
            .capacity = {_identity.playerCapacity},
            .modes = modes,
            .draining = _rooms.IsDraining(),
            .clock = _rooms.NowMs()};
}

Task<> GameServer::Stop() {
    // Both limits count from this moment and don't add up: if the results take the full 1 s, 3 s
    // remain until the farewell limit of 4 s. The caller must hold the server until the task
    // completes, because the coroutine uses its members and the link closes only while Tick runs.
    const double start = Time::Real();
    const auto isOver = [start](double seconds) { return Time::Real() >= start + seconds; };
    _rooms.Drain(true);
    // The players' next lobby shows the rating that the backend has by then.
    _rooms.SettleMatches();
    co_await WaitUntil([&] { return !_rooms.IsPostingResults() || isOver(settleSeconds); });
    // The rooms close while the link is still up, since each one reports its end through it and
    // NodeLink drops events after its own Close.
    _rooms.Close();
    _network->Shutdown();
    co_await WaitUntil([this] { return !_network->IsListening(); });
    _node.Close();
    // Results that were not delivered within the first wait get the rest of the time here.
    co_await WaitUntil([&] { return (_node.IsClosed() && !_rooms.IsPostingResults()) || isOver(farewellSeconds); });
}

}  // namespace Project::GameServerHosting
