/*
 * Keeps a picture of the connected game servers and their rooms from the messages they send, and
 * finds or opens rooms for players. A new link goes through Greet and TakeHello, which give it the
 * peer number under which its GameServer is stored; later messages are dispatched with that
 * GameServer. Whether news comes as a snapshot or as single events, the player sets change in
 * Enter and Leave, which raise PlayerMoved. A room lives until CloseRoom erases it, so pointers
 * must not be kept beyond that.
 */
#include "backend/node/Fleet.h"

#include "backend/node/Node.h"
#include "engine/crypto/Hash.h"
#include "engine/crypto/SecureRandom.h"
#include "engine/frame/Time.h"
#include "engine/text/TimeText.h"

#include <fmt/ranges.h>

#include <algorithm>

namespace Project::Backend {

using namespace Contracts;

namespace {

// Sent to a game server in the answer to its hello. Leave uses the same rejoinWindowMs, and
// IsSilent relies on snapshotIntervalMs being shorter than its 45 seconds.
constexpr GsSettings settings{.snapshotIntervalMs = 30'000,
                              .rejoinWindowMs = 90'000,
                              .enterTimeoutMs = 15'000,
                              .emptyRoomTtlMs = 60'000,
                              .ticketClockSkewMs = 600'000};  // clocks that nobody sets drift apart

bool IsFor(const GameServer& server, const std::string& compatKey, const std::string& netConfigHash) {
    return server.hello.compatKey == compatKey && server.hello.netConfigHash == netConfigHash;
}

/// The fraction of its capacity that would be used. A player moving between its rooms counts once.
double LoadWith(const GameServer& server, std::vector<int64_t> players, bool withExpected) {
    // With players {1, 2} and a room that holds {2, 3} the list becomes 1, 2, 2, 3. unique leaves
    // a tail of one entry, so the count is 3, and for a capacity of 4 the load is 0.75.
    for (const auto& [id, room] : server.rooms) {
        players.insert(players.end(), room.players.begin(), room.players.end());
        if (withExpected) players.insert(players.end(), room.expected.begin(), room.expected.end());
    }
    std::ranges::sort(players);
    const size_t count = players.size() - std::ranges::unique(players).size();
    return double(count) / server.hello.capacity.players;
}

/// How good a room is for new players; 0 if it isn't.
int Appeal(const Room& room) {
    // The order of the checks matters. FreePlaces below capacity means that somebody is in the
    // room, expected, or due back to a running match, so the lines after it deal with rooms in
    // which no place is taken.
    if (room.HasOneAlone()) return 4;
    if (room.FreePlaces() < room.capacity) return 3;
    if (room.isPlaying) return 0;          // everybody has left the match
    return room.People().empty() ? 1 : 2;  // those who have dropped out of a waiting room may come back
}

bool HasMatches(GameMode mode) { return mode == GameMode::Deathmatch || mode == GameMode::Duel; }

}  // namespace

std::string GameServer::Name() const {
    std::vector<std::string> addresses;
    for (const ServerRoute& route : hello.routes) {
        addresses.push_back(
            route.url.value_or(fmt::format("udp://{}:{}", route.host.value_or(""), route.port.value_or(0))));
    }
    return fmt::format("{} ({})", hello.instanceId, fmt::join(addresses, ", "));
}

// heardAt is set by every message, not just by snapshots. A silent server keeps its link and
// rooms; RoomFor merely passes it over until it speaks again.
bool GameServer::IsSilent() const {
    constexpr double longestPause = 45;  // snapshots come more often
    return engine::Time::Real() > heardAt + longestPause;
}

Room* GameServer::Find(const std::string& roomId) {
    const auto room = rooms.find(roomId);
    return room == rooms.end() ? nullptr : &room->second;
}

bool Room::WaitsFor(int64_t player) const {
    const auto absence = absent.find(player);
    return absence != absent.end() && engine::Time::Real() < absence->second;
}

bool Room::IsOverFor(int64_t player) const {
    const bool hasResult = mode == GameMode::Deathmatch && (players.contains(player) || WaitsFor(player));
    return isFinished && !hasResult;
}

// In a waiting room a reserved place would only make the others wait.
bool Room::HoldsPlaceOf(int64_t player) const { return players.contains(player) || (isPlaying && WaitsFor(player)); }

// Absent players aren't looked at. In a running match they still hold places, so a room for two
// whose second player has just dropped out has no free place and RoomFor doesn't offer it.
bool Room::HasOneAlone() const { return !matchId.empty() && players.size() == 1 && expected.empty(); }

// Each player takes one place, however many of the sets name them. In a running match for 4 with
// players {1, 2}, 3 absent within the deadline and {3, 4} expected, taken is 2 + 1 + 1, so no
// place is free.
int Room::FreePlaces() const {
    int taken = int(players.size());
    for (const auto& [player, until] : absent) taken += !players.contains(player) && HoldsPlaceOf(player);
    for (int64_t player : expected) taken += !HoldsPlaceOf(player);
    return capacity - taken;
}

std::set<int64_t> Room::People() const {
    std::set<int64_t> people = players;
    people.insert(expected.begin(), expected.end());
    for (const auto& [player, until] : absent) {
        if (WaitsFor(player)) people.insert(player);
    }
    return people;
}

Fleet::Fleet(engine::Server& server, std::string key, RoomSizes sizes)
    : Links(server, NodePaths::GameServers), _key(std::move(key)), _sizes(std::move(sizes)) {
    _greeting.On<GsHelloRequest>(std::bind_front(&Fleet::TakeHello, this));
    _messages.On<GsMatchEndedRequest>([this](GameServer& server, const GsMatchEndedRequest& match) {
        if (Room* room = server.Find(match.roomId)) room->isFinished = true;
        MatchEnded.Raise(match);
        return GsMatchEndedResponse{};
    });
    _messages.OnEvent<GsSnapshotEvent>(std::bind_front(&Fleet::TakeSnapshot, this));
    _messages.OnEvent<GsRoomStateEvent>(
        [this](GameServer& server, const GsRoomStateEvent& event) { TakeRoom(server, event.room); });
    _messages.OnEvent<GsPlayerJoinedEvent>([this](GameServer& server, const GsPlayerJoinedEvent& event) {
        if (Room* room = server.Find(event.roomId)) Enter(*room, event.playerId);
    });
    _messages.OnEvent<GsPlayerLeftEvent>([this](GameServer& server, const GsPlayerLeftEvent& event) {
        // A replaced player is still there, on a newer connection.
        Room* room = server.Find(event.roomId);
        if (!room || event.reason == PlayerLeftReason::Replaced) return;
        // Only a lost connection lets the player come back; with other reasons Leave notes them as
        // gone on purpose.
        Leave(*room, event.playerId,
              event.reason == PlayerLeftReason::Disconnected || event.reason == PlayerLeftReason::Timeout);
    });
    _messages.OnEvent<GsRoomClosedEvent>([this](GameServer& server, const GsRoomClosedEvent& event) {
        if (Room* room = server.Find(event.roomId)) CloseRoom(*room, SeatCancelReason::RoomGone);
    });
    _messages.OnEvent<GsStatusEvent>(
        [](GameServer& server, const GsStatusEvent& event) { server.isDraining = event.draining; });
}

int Fleet::SizeOf(GameMode mode) const {
    auto size = _sizes.find(mode);
    return size == _sizes.end() ? 0 : size->second;
}

// One pass looks for two things: the most appealing room on any suitable server, and the least
// loaded server for a new one. An existing room wins even if its server is busier.
Room* Fleet::RoomFor(Player asker, GameMode mode, const std::vector<int64_t>& players) {
    Room* best = nullptr;
    int bestAppeal = 0;
    GameServer* leastLoaded = nullptr;
    double leastLoad = 0;
    for (auto& [peer, server] : _servers) {
        if (!IsFor(server, asker.compatKey, asker.netConfigHash) || server.isDraining || server.IsSilent()) continue;
        const bool isShunned = server.hello.instanceId == asker.shunnedServer;
        // Where others are, the first failure may have been the player's own line.
        if (isShunned && (asker.hasFailedTwice || !HasOthers(server, players))) continue;
        // Those who are only expected may never come, so they keep nobody out.
        if (LoadWith(server, players, false) > 1) continue;
        // isOpen isn't asked, so a room that OpenRoom has just requested can already take the next
        // players.
        for (auto& [id, room] : server.rooms) {
            const bool fits = room.mode == mode && room.FreePlaces() >= int(players.size());
            if (!fits || !room.isAccepting || room.isFinished || id == asker.shunnedRoom) continue;
            const int appeal = Appeal(room);
            if (appeal <= bestAppeal) continue;
            best = &room;
            bestAppeal = appeal;
        }
        // Here those on the way do count, so that a wave of new seats spreads instead of piling up
        // on a server that still looks empty.
        const double load = LoadWith(server, players, true);
        if (std::ranges::count(server.hello.modes, mode) == 0 || (leastLoaded && load >= leastLoad)) continue;
        leastLoaded = &server;
        leastLoad = load;
    }
    if (best) return best;
    if (leastLoaded) return &OpenRoom(*leastLoaded, mode);
    // Nothing else was found, so the shunned server gets another chance. The name is empty the
    // second time, which ends the recursion; shunnedRoom stays excluded.
    if (asker.shunnedServer.empty()) return nullptr;
    asker.shunnedServer.clear();
    return RoomFor(std::move(asker), mode, players);
}

/// Whoever is on the way to a room doesn't count: when a server hangs, all who were on it ask for another seat.
bool Fleet::HasOthers(const GameServer& server, const std::vector<int64_t>& players) {
    // If 1 asks while 2 is expected somewhere, a room with {1, 2} shows nobody, but one with {1,
    // 2, 5} does, because 5 is still there. includes needs both sides sorted, which sets are.
    std::set<int64_t> away(players.begin(), players.end());
    for (const Room* room : Rooms()) away.insert(room->expected.begin(), room->expected.end());
    return std::ranges::any_of(server.rooms,
                               [&](const auto& entry) { return !std::ranges::includes(away, entry.second.players); });
}

bool Fleet::HasOnlyOtherBuilds(const std::string& compatKey, const std::string& netConfigHash) const {
    return !_servers.empty() &&
           std::ranges::none_of(_servers, [&](auto& entry) { return IsFor(entry.second, compatKey, netConfigHash); });
}

std::vector<Room*> Fleet::Rooms() {
    std::vector<Room*> rooms;
    for (auto& [peer, server] : _servers) {
        for (auto& [id, room] : server.rooms) rooms.push_back(&room);
    }
    return rooms;
}

template <class Condition>
Room* Fleet::FirstRoom(Condition condition) {
    for (Room* room : Rooms()) {
        if (condition(*room)) return room;
    }
    return nullptr;
}

Room* Fleet::Find(const std::string& roomId) {
    return FirstRoom([&](const Room& room) { return room.id == roomId; });
}

Room* Fleet::FindMatch(const std::string& matchId) {
    // Rooms without a match have an empty matchId, so an empty argument would otherwise find one
    // of them.
    return FirstRoom([&](const Room& room) { return !matchId.empty() && room.matchId == matchId; });
}

Room* Fleet::RoomOf(int64_t player) {
    return FirstRoom([&](const Room& room) { return room.players.contains(player); });
}

Room* Fleet::RoomThatExpects(int64_t player) {
    return FirstRoom([&](const Room& room) { return room.expected.contains(player); });
}

Room* Fleet::RoomThatWaitsFor(int64_t player) {
    return FirstRoom([&](const Room& room) { return room.WaitsFor(player) && !room.IsOverFor(player); });
}

bool Fleet::IsPlaying() { return std::ranges::any_of(Rooms(), &Room::isPlaying); }

void Fleet::Kick(int64_t player, KickReason reason) {
    // This just asks. The player stays in the room until the game server reports the departure,
    // and TakeReply ignores the answer, whose id isn't in roomsToOpen.
    if (Room* room = RoomOf(player)) Ask(*room->server, GsKickPlayerRequest{player, {}, room->id, reason});
}

// The room is recorded before the game server confirms it, so it can be handed out at once. The
// request id kept in roomsToOpen lets TakeReply find it again. A mode size of 8 on a server for 6
// players gives a capacity of 6.
Room& Fleet::OpenRoom(GameServer& server, GameMode mode) {
    const std::string id = engine::NewGuidDigits();
    Room& room = server.rooms[id];
    room = {.server = &server,
            .id = id,
            .mode = mode,
            .matchId = HasMatches(mode) ? engine::NewGuidDigits() : "",
            .capacity = std::min<int>(SizeOf(mode), server.hello.capacity.players)};
    server.roomsToOpen[Ask(server, GsCreateRoomRequest{id, mode, room.matchId, room.capacity})] = id;
    return room;
}

// The order matters. RoomGone needs the room intact, the players are moved out before the erase
// destroys it, and PlayerMoved comes last so that RoomOf no longer finds this room. The reference
// passed in is dead afterwards.
void Fleet::CloseRoom(Room& room, SeatCancelReason reason) {
    RoomGone.Raise(room, reason);
    const std::set<int64_t> players = std::move(room.players);
    room.server->rooms.erase(std::string(room.id));
    for (int64_t player : players) PlayerMoved.Raise(player);
}

void Fleet::Enter(Room& room, int64_t player) {
    room.server->warnsIfMissed = false;
    // The previous room's leave event may arrive later.
    for (Room* other : Rooms()) {
        other->absent.erase(player);
        if (other != &room) other->players.erase(player);
    }
    // Both sets are updated before the test. A snapshot that repeats a player who is already here
    // must not raise PlayerMoved again.
    const bool wasExpected = room.expected.erase(player) > 0, isNew = room.players.insert(player).second;
    if (!wasExpected && !isNew) return;
    room.left.erase(player);
    PlayerMoved.Raise(player);
}

void Fleet::Leave(Room& room, int64_t player, bool mayReturn) {
    const bool isMatch = !room.matchId.empty();
    // Now plus 90 seconds, from 90'000 ms. Without a match there is nothing to return to, so no
    // deadline is kept.
    if (isMatch && mayReturn) room.absent[player] = engine::Time::Real() + double(*settings.rejoinWindowMs) / 1000;
    if (!mayReturn) room.left.insert(player);
    if (room.players.erase(player)) PlayerMoved.Raise(player);
}

void Fleet::OnMessage(Link& link, const Envelope& message) {
    // Peer 0 means not admitted yet. This must precede the lookup, since operator[] would make a
    // server for 0.
    if (link.peer == 0) return Greet(link, message);
    GameServer& server = _servers[link.peer];
    server.heardAt = engine::Time::Real();
    switch (message.Kind()) {
        case EnvelopeKind::Request: return link.Send(_messages.Answer(server, message));
        case EnvelopeKind::Event: return _messages.Take(server, message);
        default: return TakeReply(server, message);
    }
}

void Fleet::Greet(Link& link, const Envelope& message) {
    if (message.Kind() != EnvelopeKind::Request) return Close(link, SessionCloseReason::ProtocolError);
    const Envelope reply = _greeting.Answer(link, message);
    link.Send(reply);
    if (reply.error) {
        const std::string& code = reply.error->code;
        // Link's own Close, with the codes for game servers. It skips OnEnd, which has nothing to
        // do for a link that wasn't admitted.
        return link.Close(code == ErrorCodes::GsAuthFailed          ? GsCloseCodes::AuthFailed
                          : code == ErrorCodes::ProtocolUnsupported ? GsCloseCodes::ProtocolUnsupported
                                                                    : GsCloseCodes::ProtocolError);
    }
    engine::Log::Info("Game server {} is here", _servers[link.peer].Name());
    ServerArrived.Raise();
}

GsHelloResponse Fleet::TakeHello(Link& link, const GsHelloRequest& hello) {
    // Refusals are thrown before Admit, so a refused link keeps peer 0 and leaves no entry in
    // _servers.
    if (!engine::EqualSecrets(hello.key, _key)) throw Refusal(ErrorCodes::GsAuthFailed);
    if (hello.protocol != ProtocolVersions::GameServer) throw Refusal(ErrorCodes::ProtocolUnsupported);
    for (auto& [peer, server] : _servers) {
        if (server.hello.instanceId != hello.instanceId) continue;
        // A server that reconnects replaces its old link. Close runs OnEnd, which closes the old
        // rooms and erases this very entry, so the loop must stop here.
        Close(*server.link, SessionCloseReason::ConnectionReplaced);
        break;
    }
    link.Admit(++_lastServer);
    GameServer& server = _servers[link.peer];
    server.link = &link;
    server.hello = hello;
    server.hello.key.clear();
    server.isDraining = hello.draining;
    server.heardAt = engine::Time::Real();
    server.clockLeadMs = hello.clock - int64_t(engine::Time::Real() * 1000);
    return {ProtocolVersions::GameServer, engine::UnixMilliseconds(engine::Time::Utc()), settings};
}

void Fleet::OnEnd(Link& link) {
    if (link.peer == 0) return;
    // Each CloseRoom takes one room out, and the server is erased after the last, so listeners can
    // still reach it.
    GameServer& server = _servers[link.peer];
    engine::Log::Info("Game server {} is gone", server.Name());
    while (!server.rooms.empty()) CloseRoom(server.rooms.begin()->second, SeatCancelReason::ServerLost);
    _servers.erase(link.peer);
}

void Fleet::TakeReply(GameServer& server, const Envelope& reply) {
    auto place = server.roomsToOpen.find(*reply.replyTo);
    if (place == server.roomsToOpen.end()) return;
    const std::string id = place->second;
    server.roomsToOpen.erase(place);
    Room* room = server.Find(id);
    if (!room) return;
    if (reply.error) {
        engine::Log::Warning("Game server {} opens no room: {}", server.hello.instanceId, reply.error->code);
        return CloseRoom(*room, SeatCancelReason::NoServers);
    }
    room->isOpen = true;
    RoomOpened.Raise(*room);
}

void Fleet::TakeSnapshot(GameServer& server, const GsSnapshotEvent& snapshot) {
    server.isDraining = snapshot.draining;
    std::set<std::string> present;
    for (const GsRoom& room : snapshot.rooms) {
        TakeRoom(server, room);
        present.insert(room.roomId);
    }
    // A room that we have just asked for may be missing, and so may one that nobody has entered yet.
    std::vector<std::string> missing;
    // Collected first, because CloseRoom erases from the map that this loop walks.
    for (auto& [id, room] : server.rooms) {
        if (room.isOpen && room.expected.empty() && !present.contains(id)) missing.push_back(id);
    }
    for (const std::string& id : missing) CloseRoom(server.rooms[id], SeatCancelReason::RoomGone);
}

void Fleet::TakeRoom(GameServer& server, const GsRoom& news) {
    if (news.roomId.empty()) return;
    Room& room = server.rooms[news.roomId];
    room.server = &server;
    room.id = news.roomId;
    room.mode = news.mode;
    room.matchId = news.matchId;
    room.capacity = news.capacity;
    room.isOpen = true;
    room.isAccepting = news.accepting;
    room.isPlaying = news.phase == RoomPhase::Playing;
    room.isFinished = news.phase == RoomPhase::Finished;

    std::set<int64_t> players;
    for (const GsRoomPlayer& player : news.players) players.insert(player.playerId);
    // The loop runs over a copy because Leave erases from room.players. If {1, 2} becomes {2, 3},
    // 1 leaves, 2 stays and 3 enters. The list gives no reason for an absence, so it is treated
    // like a lost connection.
    for (int64_t player : std::set(room.players)) {
        if (!players.contains(player)) Leave(room, player, true);
    }
    for (const GsRoomPlayer& player : news.players) Enter(room, player.playerId);  // in their order
}

}  // namespace Project::Backend
