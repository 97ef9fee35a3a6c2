#include "backend/Backend.h"

#include "backend/api/Admin.h"
#include "backend/api/Api.h"
#include "backend/api/Collectors.h"
#include "backend/api/ConfigFiles.h"
#include "backend/api/TesterLogs.h"
#include "backend/node/Chat.h"
#include "backend/node/Friends.h"
#include "backend/node/Parties.h"
#include "backend/node/Regions.h"
#include "engine/frame/AppEvents.h"
#include "engine/frame/FrameLoop.h"
#include "engine/tasks/Waits.h"
#include "game/net/contracts/RoomSettings.h"

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr size_t mostBodyBytes = 320 << 10;     ///< a piece of a tester's log is the largest
constexpr size_t mostMessageBytes = 2 << 20;    ///< that of a game server with many rooms
constexpr size_t mostStrangerBytes = 32 << 10;  ///< that of anybody else; chat takes up to 20 KiB
constexpr size_t mostWaitingBytes = 512 << 10;  ///< of one peer, in each direction
constexpr double longestSilence = 45;           ///< of a websocket; a living peer answers pings
constexpr size_t mostConnections = 12'000;      ///< a player has a websocket, and some connections for HTTP

}  // namespace

struct Backend::Parts {
    explicit Parts(const BackendSettings& settings)
        : server({.address = settings.address,
                  .port = settings.port,
                  .runsOnMainThread = true,
                  .maxBodyBytes = mostBodyBytes,
                  .maxConnections = mostConnections,
                  .webSockets = {.silenceTimeout = longestSilence,
                                 .maxMessageBytes = mostMessageBytes,
                                 .maxWaitingBytes = mostWaitingBytes,
                                 .maxStrangerBytes = mostStrangerBytes}}),
          database(settings.storage),
          accounts(database, settings.isBadWord),
          sessions(database, settings.keys.accessTokens),
          api(server, database, accounts, sessions, gate, settings.keys.gameServers),
          node(server, accounts, sessions, gate),
          fleet(server, settings.keys.gameServers,
                RoomSettings::Read(settings.documents.at("RoomSettings.json")).players),
          seats(node, fleet, accounts, settings.keys.tickets),
          presence(node, fleet, accounts),
          parties(node, fleet, seats, presence, accounts),
          friends(database, node, accounts, presence),
          chat(node, fleet, accounts, friends) {
        ServeRegions(node, url);
        ServeConfigFiles(server, url, settings.documents);
        ServeCollectors(server, database);
        ServeTesterLogs(server, settings.storage.parent_path() / "testlogs");
        ServeAdmin(server, settings.keys.service, gate, node, sessions);
        node.TakenOver.SubscribeForever([this](int64_t player) { fleet.Kick(player, KickReason::SessionReplaced); });
    }

    void Tick() {
        node.Tick();
        fleet.Tick();
        seats.Tick();
        parties.Tick();
        presence.Tick();
    }

    /// When the machine shuts down, its game servers end at the same time, and hand in their matches.
    static engine::Task<> TakeLastResults(std::weak_ptr<Parts> parts) {
        co_await engine::WaitUntil([&] {
            const auto backend = parts.lock();
            return !backend || !backend->fleet.IsPlaying();
        });
    }

    std::string url;  ///< known once the server listens, before its first request
    engine::Server server;
    Gate gate;
    Database database;
    Accounts accounts;
    Sessions sessions;
    Api api;
    Node node;
    Fleet fleet;
    Seats seats;
    Presence presence;
    Parties parties;
    Friends friends;
    Chat chat;
};

Backend::Backend(const BackendSettings& settings) : _parts(std::make_shared<Parts>(settings)) {
    engine::FrameLoop::Add("Update", {"Backend", [parts = std::weak_ptr(_parts)] {
                                          if (auto backend = parts.lock()) backend->Tick();
                                      }});
    engine::AppEvents::QuitRequested().SubscribeForever(
        [parts = std::weak_ptr(_parts)](auto& work) { work.push_back(Parts::TakeLastResults(parts)); });
    _parts->server.Start();
    _parts->url = settings.url.empty() ? fmt::format("http://{}:{}", settings.address, Port()) : settings.url;
    while (_parts->url.ends_with('/')) _parts->url.pop_back();
}

Backend::~Backend() = default;

uint16_t Backend::Port() const { return _parts->server.Port(); }
const std::string& Backend::Url() const { return _parts->url; }

}  // namespace Project::Backend
