#include "backend/Backend.h"

#include "backend/Admin.h"
#include "backend/Api.h"
#include "backend/Chat.h"
#include "backend/Collectors.h"
#include "backend/ConfigFiles.h"
#include "backend/Friends.h"
#include "backend/Parties.h"
#include "backend/Regions.h"
#include "engine/frame/FrameLoop.h"

namespace Project::Backend {

using namespace Contracts;

namespace {

constexpr size_t mostBytes = 2 << 20;  ///< of a body or a message; a save is the longest

/// RoomSettings.json says how many players a room of each mode takes.
Fleet::RoomSizes ReadRoomSizes(const std::map<std::string, std::string>& documents) {
    Fleet::RoomSizes sizes;
    auto document = documents.find("RoomSettings.json");
    if (document == documents.end()) return sizes;
    const engine::Json settings = engine::ParseJson(document->second);
    for (auto& [mode, players] : settings.at("players").items()) {
        sizes[ContractEnumConverter::ParseWireName<GameMode>(mode)] = players.get<int>();
    }
    return sizes;
}

}  // namespace

struct Backend::Parts {
    explicit Parts(const BackendSettings& settings)
        : server({.port = settings.port,
                  .runsOnMainThread = true,
                  .maxBodyBytes = mostBytes,
                  .webSockets = {.maxMessageBytes = mostBytes}}),
          database(settings.storage),
          accounts(database, settings.isBadWord),
          sessions(database, settings.keys.accessTokens),
          api(server, database, accounts, sessions, gate, settings.keys.gameServers),
          node(server, accounts, sessions, gate),
          fleet(server, settings.keys.gameServers, ReadRoomSizes(settings.documents)),
          seats(node, fleet, accounts, settings.keys.tickets),
          presence(node, fleet, accounts),
          parties(node, fleet, seats, presence, accounts),
          friends(database, node, accounts, presence),
          chat(node, fleet, accounts) {
        ServeRegions(server, node);
        ServeConfigFiles(server, settings.documents);
        ServeCollectors(server, database);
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
    _parts->server.Start();
}

Backend::~Backend() = default;

uint16_t Backend::Port() const { return _parts->server.Port(); }

}  // namespace Project::Backend
