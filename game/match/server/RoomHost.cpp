/*
 * Admits players by ticket, runs the rooms that the node orders, and reports to the node and the
 * backend. A connection passes Approve, waits in _guests until OnEnterRoom sets joinedAt, and ends
 * in OnGone, which reports it and charges leavers. _rooms holds the bookkeeping for rooms that
 * live in RoomManager. An id in it must also be found there, since several methods dereference
 * FindRoom unchecked. Tick drives timeouts and snapshots, and posts under way to the backend stay
 * in _posts.
 */
#include "game/match/server/RoomHost.h"

#include "engine/math/Rounding.h"
#include "engine/net/LogLimit.h"
#include "engine/text/TimeText.h"
#include "engine/text/Unicode.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/match/rooms/RoomManager.h"
#include "game/match/server/BackendCalls.h"
#include "game/net/gameserver/GameServerConnection.h"

#include <algorithm>

namespace Project::GameServerHosting {

using namespace engine;
using namespace Contracts;
using ServerLogging::ServerLog;

static constexpr int16_t playerSilenceSeconds = 20;

// Registers this object in static hooks of PlayerNetwork and RoomManager, and the destructor
// clears them. So only one RoomHost may exist at a time: a second would take over the hooks, and
// the end of either would unhook both.
RoomHost::RoomHost(NetworkManager& network, const ServerIdentity& identity, NodeLink& node)
    : _network(network),
      _identity(identity),
      _node(node),
      _startMs(UnixMilliseconds(Time::Utc()) - int64_t(Time::Real() * 1000)) {
    network.config.connectionApproval = true;
    network.approve = [this](ClientId client, Bytes data) { return Approve(client, std::move(data)); };
    _subscriptions.push_back(network.ClientDisconnected().Subscribe([this](ClientId client) { OnGone(client); }));
    PlayerNetwork::RoomEntry() = this;
    PlayerNetwork::ServerSilenceTimeoutSeconds() = playerSilenceSeconds;
    RoomManager::ServerBridge() = this;

    _subscriptions.push_back(
        node.Welcomed.Subscribe([this](const GsHelloResponse& welcome) { TakeSettings(welcome); }));
    node.orders.On<GsCreateRoomRequest>([this](NodeLink&, const GsCreateRoomRequest& order) {
        OpenRoom(order);
        return GsCreateRoomResponse{};
    });
    node.orders.On<GsKickPlayerRequest>(
        [this](NodeLink&, const GsKickPlayerRequest& order) { return GsKickPlayerResponse{Kick(order)}; });
    node.orders.On<GsDrainRequest>([this](NodeLink&, const GsDrainRequest& order) {
        Drain(order.drain.value_or(true));
        return GsDrainResponse{};
    });
    node.orders.On<GsRequestSnapshotRequest>([this](NodeLink&, const GsRequestSnapshotRequest&) {
        SendSnapshot();
        return GsRequestSnapshotResponse{};
    });
}

RoomHost::~RoomHost() {
    PlayerNetwork::RoomEntry() = nullptr;
    RoomManager::ServerBridge() = nullptr;
    // The network manager may be destroyed first, so the reference is tested.
    if (_network) _network->approve = nullptr;
}

// UTC is read only at construction, and from then on the time follows Time::Real. If UTC was
// 1,000,000 ms at 5 s, _startMs is 995,000, and at 8 s this returns 1,003,000.
int64_t RoomHost::NowMs() const { return _startMs + int64_t(Time::Real() * 1000); }

// Players

Task<std::optional<std::string>> RoomHost::Approve(ClientId client, Bytes connectionData) {
    TicketCheck check = TicketCheck::Of(connectionData, _identity, NowMs(), _clockSkewMs);
    if (check.ticket) check.refusal = Refuse(*check.ticket);
    if (!check.refusal.empty()) {
        // The limit is shared by all clients, so a flood of refusals can't fill the log. The
        // client gets its refusal whether it is logged or not.
        if (static LogLimit limit; limit.Allows()) {
            Log::Info("Client {} is turned away: {}", client, check.refusal);
            ServerLog::Info("client_refused", {{"cid", client},
                                               {"player", check.ticket ? std::to_string(check.ticket->pid) : ""},
                                               {"room", check.ticket ? check.ticket->rm : ""},
                                               {"reason", check.refusal}});
        }
        co_return check.refusal;
    }
    // The player reconnected before the old connection timed out, or is retrying an attempt that took too long.
    for (const auto& [other, guest] : _guests) {
        if (guest.ticket.pid == check.ticket->pid) Dismiss(other, PlayerLeftReason::Replaced, ErrorCodes::Replaced);
    }
    // The time of admission starts the period in which the player must enter a room. Tick
    // dismisses whoever exceeds it.
    _guests.emplace(client, Guest{*check.ticket, Time::Real()});
    co_return std::nullopt;
}

/// Whoever lost the link around the end of a Deathmatch still gets its result. A duel that has begun waits for nobody.
static bool IsOverFor(const TicketPayload& ticket, const Room& room) {
    // Without a battle start a duel still admits players. Once it has one, even a rejoin ticket is
    // refused.
    if (room.Mode == GameModeType::Game1vs1) return room.Sheet() && room.Sheet()->BattleStartedAtMs();
    return room.Phase() == RoomPhase::Finished && ticket.k != SeatKind::Rejoin;
}

/// The reason; empty when the player may come in.
std::string RoomHost::Refuse(const TicketPayload& ticket) const {
    // A seat lands here when its player has been in a room and left, so the same ticket can't be
    // used for a second visit.
    if (_usedSeats.contains(ticket.sid)) return ErrorCodes::TicketExpired;
    const Room* room = RoomManager::Instance().FindRoom(ticket.rm);
    if (!room || IsOverFor(ticket, *room)) return ErrorCodes::RoomGone;
    if (ticket.md != GameModes::ToWire(room->Mode)) return "room_mode_mismatch";
    // The player's own older connection takes no place and counts as proof of a return. In a
    // locked room for two with A and B inside, A connecting again finds one other, which is below
    // two, and passes the lock. A stranger C finds two and gets RoomFull.
    int others = 0;
    bool isBack = ticket.k == SeatKind::Rejoin;
    for (const auto& [client, guest] : _guests) {
        // After a halt all come back in one frame, at whose end their old connections go.
        if (guest.ticket.rm != ticket.rm || guest.end == PlayerLeftReason::Replaced) continue;
        (guest.ticket.pid == ticket.pid ? isBack = true : ++others);
    }
    if (others >= room->MaxPlayerCount) return ErrorCodes::RoomFull;
    if (room->IsLocked() && !isBack) return ErrorCodes::RoomLocked;
    return "";
}

void RoomHost::OnEnterRoom(PlayerNetwork& player, std::optional<SkinData> skin, bool reservedFlag, int32_t cash) {
    const ClientId client = player.OwnerClientId();
    auto place = _guests.find(client);
    // A client that was not admitted, or is already in, changes nothing by asking again.
    if (place == _guests.end() || place->second.joinedAt) return;
    Guest& guest = place->second;
    const TicketPayload& ticket = guest.ticket;
    const Room* room = RoomManager::Instance().FindRoom(ticket.rm);
    // The room may have closed between the approval and this call.
    if (!room) return Dismiss(client, PlayerLeftReason::RoomClosed, ErrorCodes::RoomGone);
    // The backend has added the result by the time that a player returns for it.
    double& rating = _rooms[ticket.rm].ratings.try_emplace(ticket.pid, ticket.rt.value_or(0)).first->second;
    // Until the match ends, the newest ticket has the right rating. Afterwards the stored one
    // stays: whoever came with 1000, won 20 and returns with a ticket for 1020 goes on with 1000
    // here, or the 20 would count twice.
    if (room->Phase() != RoomPhase::Finished) rating = ticket.rt.value_or(0);
    const bool isIn = player.ServerEnterRoom({.Mode = room->Mode,
                                              .RoomId = room->ID,
                                              .MatchId = room->MatchId,
                                              .Capacity = room->MaxPlayerCount,
                                              .PlayerId = ticket.pid,
                                              .Name = ticket.nm,
                                              .Rating = ToWhole<int32_t>(rating),
                                              .Skin = skin,
                                              .ReservedFlag = reservedFlag,
                                              .Cash = cash});
    if (!isIn) return Dismiss(client, PlayerLeftReason::RoomClosed, ErrorCodes::RoomFull);
    // From here on the player counts as present: in snapshots, in the results, and in OnGone,
    // which reports only guests with this time set.
    guest.joinedAt = NowMs();
    _node.Tell(GsPlayerJoinedEvent{.roomId = ticket.rm,
                                   .playerId = ticket.pid,
                                   .sid = ticket.sid,
                                   .tid = ticket.tid,
                                   .kind = ticket.k,
                                   .at = *guest.joinedAt});
}

void RoomHost::OnLeaveRoom(PlayerNetwork& player, const std::string& reason) {
    Log::Info("Client {} leaves: {}", player.OwnerClientId(), WithoutControls(CutUtf16(reason, 64)));
    // The player may be about to go on here with another device, whose sign-in ended the session of this one.
    const bool isBySession = reason == Net::GameServer::LeaveReasons::SessionEnded;
    Dismiss(player.OwnerClientId(), isBySession ? PlayerLeftReason::Disconnected : PlayerLeftReason::Left, "");
}

void RoomHost::OnRenamed(PlayerNetwork& player) {
    const auto guest = _guests.find(player.OwnerClientId());
    // A guest has one name request under way at a time. Another starts only when the last is done.
    if (guest == _guests.end() || (guest->second.renaming && !guest->second.renaming->IsDone())) return;
    guest->second.renaming = TakeNameFromBackend(_identity, player, guest->second.ticket.pid);
}

void RoomHost::OnClientSilent(PlayerNetwork& player) {
    const auto guest = _guests.find(player.OwnerClientId());
    // The silence began before it was noticed: found at 500 s after 20 s without a sign, it dates
    // from 480 s. MatchFinished compares this moment with the last departure by the menu.
    if (guest != _guests.end()) guest->second.silentSince = Time::Real() - player.SecondsOfSilence();
    Dismiss(player.OwnerClientId(), PlayerLeftReason::Timeout, ErrorCodes::ClientTimeout);
}

// The guest stays in _guests until OnGone, which reads the reason stored here. Callers loop over
// _guests while they call this, so the disconnect must not be reported from within the call.
void RoomHost::Dismiss(ClientId client, PlayerLeftReason end, const std::string& reason) {
    auto guest = _guests.find(client);
    if (guest != _guests.end()) guest->second.end = end;
    _network->DisconnectClient(client, reason);
}

void RoomHost::OnGone(ClientId client) {
    // The entry is taken out first, so the search for the same seat below sees only other
    // connections.
    auto entry = _guests.extract(client);
    if (!entry || !entry.mapped().joinedAt) return;
    Guest& guest = entry.mapped();
    const TicketPayload& ticket = guest.ticket;
    // The client gave up, since it heard us no more.
    if (_network->DisconnectReason().ends_with(EnumName(DisconnectEvent::ProtocolTimeout))) {
        // The server's connection may have looked alive until now, so the silence is dated from
        // this moment.
        guest.silentSince = Time::Real();
    }
    // While the same seat is on another connection, it is still the player's.
    const bool isSeatTaken =
        std::ranges::any_of(_guests, [&](const auto& other) { return other.second.ticket.sid == ticket.sid; });
    // The seat is remembered for as long as its ticket could pass for valid: with exp at 100,000
    // and a skew of 5,000, until 105,000. Tick forgets it after that.
    if (!isSeatTaken) _usedSeats[ticket.sid] = ticket.exp + _clockSkewMs;
    // The time an empty room is kept starts when its last guest goes.
    if (auto room = _rooms.find(ticket.rm); room != _rooms.end()) room->second.lastUsedAt = Time::Real();
    ChargeLeaver(guest);
    _node.Tell(GsPlayerLeftEvent{
        .roomId = ticket.rm, .playerId = ticket.pid, .sid = ticket.sid, .reason = guest.end, .at = NowMs()});
}

bool RoomHost::Kick(const GsKickPlayerRequest& order) {
    const bool isReplaced = order.reason == KickReason::SessionReplaced;
    bool isKicked = false;
    for (const auto& [client, guest] : _guests) {
        const TicketPayload& ticket = guest.ticket;
        // An empty sid or roomId in the order matches everything, so an order with only a player
        // id dismisses all connections of that player.
        const bool isMeant = ticket.pid == order.playerId && (order.sid.empty() || ticket.sid == order.sid) &&
                             (order.roomId.empty() || ticket.rm == order.roomId);
        if (!isMeant) continue;
        // The place in a match is kept for the player's other device.
        if (isReplaced) {
            Dismiss(client, PlayerLeftReason::Disconnected, ErrorCodes::SessionReplaced);
        } else {
            Dismiss(client, PlayerLeftReason::Kicked, ErrorCodes::Kicked);
        }
        isKicked = true;
    }
    return isKicked;
}

// Rooms

void RoomHost::OpenRoom(const GsCreateRoomRequest& order) {
    auto& manager = RoomManager::Instance();
    const GameModeType mode = GameModes::ToGameModeType(order.mode);
    // All checks come before the room is created, so a refused order leaves nothing behind.
    if (_isDraining) throw Refusal(ErrorCodes::Draining);
    if (manager.FindRoom(order.roomId)) throw Refusal(ErrorCodes::RoomExists);
    if (!manager.HasPrefab(mode)) throw Refusal(ErrorCodes::ModeUnsupported);
    // The limit applies to each room by itself, not to the sum of all rooms.
    if (order.capacity < 1 || order.capacity > _identity.playerCapacity) throw Refusal(ErrorCodes::CapacityExceeded);
    const Room* room = manager.GetOrCreateRoom(
        {.Mode = mode, .RoomId = order.roomId, .MatchId = order.matchId, .Capacity = order.capacity});
    if (!room) throw Refusal(ErrorCodes::BadRequest, "roomId");
    // The entry is made only once RoomManager has the room.
    _rooms[order.roomId] = {Time::Real()};
}

/// What was earned in a match that ends early counts all the same.
void RoomHost::SettleMatch(const Room& room) {
    const MatchScoreSheet* sheet = room.Sheet();
    // Empty places tell MatchFinished that the match was cut short. A match is settled this way
    // once at most, so Stop can settle first and close the rooms later.
    if (sheet && sheet->BattleStartedAtMs() && !_rooms[room.ID].isSettled) MatchFinished(room.ID, sheet, {});
}

void RoomHost::SettleMatches() {
    for (const auto& [roomId, hosted] : _rooms) SettleMatch(*RoomManager::Instance().FindRoom(roomId));
}

void RoomHost::CloseRoom(const std::string& roomId, RoomCloseReason reason) {
    // Settling comes first, while the guests and the room are still there to be counted. When the
    // dismissed guests reach OnGone the room is gone, so ChargeLeaver takes nothing from them.
    SettleMatch(*RoomManager::Instance().FindRoom(roomId));
    for (const auto& [client, guest] : _guests) {
        if (guest.ticket.rm == roomId) Dismiss(client, PlayerLeftReason::RoomClosed, ErrorCodes::ServerShutdown);
    }
    RoomManager::Instance().CloseRoom(roomId);
    _rooms.erase(roomId);
    _node.Tell(GsRoomClosedEvent{.roomId = roomId, .reason = reason});
}

void RoomHost::Drain(bool isDraining) {
    // Only a change is reported: Stop drains and then Close drains again, but the node hears of it
    // once.
    if (std::exchange(_isDraining, isDraining) != isDraining) _node.Tell(GsStatusEvent{.draining = isDraining});
}

// The id is copied for each call because CloseRoom takes a reference, erases the entry that holds
// the key, and still needs the id for its event.
void RoomHost::Close() {
    Drain(true);
    while (!_rooms.empty()) CloseRoom(std::string(_rooms.begin()->first), RoomCloseReason::Drained);
}

// With no posts at all this is false, so nothing waits for an empty list.
bool RoomHost::IsPostingResults() const { return !std::ranges::all_of(_posts, &Task<>::IsDone); }

void RoomHost::Tick() {
    // Finished posts are dropped here, so the list holds little more than what is still under way.
    std::erase_if(_posts, [](const Task<>& post) { return post.IsDone(); });
    const double now = Time::Real();
    for (const auto& [client, guest] : _guests) {
        if (!guest.joinedAt && now > guest.admittedAt + _enterTimeout) {
            Dismiss(client, PlayerLeftReason::Timeout, ErrorCodes::EnterTimeout);
        }
        // A guest who has not entered yet also keeps the room in use, or it could close before the
        // player gets in.
        if (auto room = _rooms.find(guest.ticket.rm); room != _rooms.end()) room->second.lastUsedAt = now;
    }
    // The ids are gathered first, since CloseRoom erases from _rooms and would break a loop over
    // it.
    std::vector<std::string> unused;
    for (const auto& [roomId, hosted] : _rooms) {
        if (now > hosted.lastUsedAt + SecondsToKeep(*RoomManager::Instance().FindRoom(roomId))) {
            unused.push_back(roomId);
        }
    }
    for (const std::string& roomId : unused) {
        CloseRoom(roomId, _isDraining ? RoomCloseReason::Drained : RoomCloseReason::Empty);
    }
    if (now >= _nextSnapshotAt) SendSnapshot();
    // This clock is in milliseconds like the expiry of the seats, unlike the seconds used above.
    std::erase_if(_usedSeats, [now = NowMs()](const auto& seat) { return seat.second < now; });
}

ServerLogging::RoomStats RoomHost::Stats() const {
    // Guests on their way in are left out: 10 guests with 3 pending make 7 players.
    return {.rooms = int(_rooms.size()), .players = int(_guests.size()) - PendingJoins()};
}

int RoomHost::PendingJoins() const {
    return int(std::ranges::count_if(_guests, [](const auto& guest) { return !guest.second.joinedAt; }));
}

double RoomHost::SecondsToKeep(const Room& room) const {
    // A player who dropped out of a match may still rejoin it.
    if (!room.MatchId.empty() && room.Phase() != RoomPhase::Finished) return std::max(_emptyRoomLife, _rejoinWindow);
    // Zero closes an empty room at the next Tick during a drain. An occupied one stays, since its
    // lastUsedAt was just set to the same now and the comparison is strict.
    return _isDraining ? 0 : _emptyRoomLife;
}

// Reports

void RoomHost::TakeSettings(const GsHelloResponse& welcome) {
    const GsSettings& settings = welcome.settings;
    // A setting that the node leaves out keeps its present value. One that is sent turns from
    // milliseconds into seconds, so 1500 becomes 1.5.
    auto take = [](double& seconds, std::optional<int64_t> milliseconds) {
        if (milliseconds) seconds = double(*milliseconds) / 1000;
    };
    take(_snapshotInterval, settings.snapshotIntervalMs);
    take(_enterTimeout, settings.enterTimeoutMs);
    take(_emptyRoomLife, settings.emptyRoomTtlMs);
    take(_rejoinWindow, settings.rejoinWindowMs);
    _clockSkewMs = settings.ticketClockSkewMs.value_or(_clockSkewMs);
    // The node has no picture of this server after a hello, so a snapshot follows at once, with
    // the new interval already in effect.
    SendSnapshot();
}

GsRoom RoomHost::Describe(const Room& room) const {
    GsRoom description{.roomId = room.ID,
                       .mode = GameModes::ToWire(room.Mode),
                       .matchId = room.MatchId,
                       .capacity = room.MaxPlayerCount,
                       .phase = room.Phase(),
                       .phaseEndsAt = room.PhaseEndsAtMs(),
                       .accepting = room.Accepting()};
    for (const auto& [client, guest] : _guests) {
        const TicketPayload& ticket = guest.ticket;
        // Guests who are admitted but not yet in a room are not listed.
        if (guest.joinedAt && ticket.rm == room.ID) {
            description.players.push_back({ticket.pid, ticket.sid, ticket.tid, *guest.joinedAt});
        }
    }
    return description;
}

void RoomHost::SendSnapshot() {
    // The next one is due a full interval after any snapshot, whether it was sent by Tick, on
    // request or after a welcome.
    _nextSnapshotAt = Time::Real() + _snapshotInterval;
    GsSnapshotEvent snapshot{.draining = _isDraining};
    for (const auto& [roomId, room] : _rooms) {
        snapshot.rooms.push_back(Describe(*RoomManager::Instance().FindRoom(roomId)));
        // The total is summed from the described rooms, so it always agrees with the player lists
        // in the same snapshot.
        snapshot.stats.players += int32_t(snapshot.rooms.back().players.size());
    }
    snapshot.stats.rooms = int32_t(_rooms.size());
    _node.Tell(std::move(snapshot));
}

void RoomHost::RoomStateChanged(const std::string& roomId, RoomPhase, std::optional<int64_t>, bool) {
    // The values passed in are not used: the event describes the whole room as it is now.
    if (const Room* room = RoomManager::Instance().FindRoom(roomId)) {
        _node.Tell(GsRoomStateEvent{.room = Describe(*room)});
    }
}

// The room must have a score sheet, which both callers check first. They also add the players.
MatchResultsRequest RoomHost::ResultsOf(const Room& room, MatchEndReason endReason) const {
    return {.matchId = room.MatchId,
            .mode = GameModes::ToWire(room.Mode),
            .region = _identity.region,
            .endReason = endReason,
            .instanceId = _identity.instanceId,
            .compatKey = _identity.compatKey,
            .startedAt = room.Sheet()->BattleStartedAtMs().value_or(NowMs()),
            .endedAt = NowMs()};
}

/// The client has shown the penalty since the battle began. It is reported to the backend immediately, since the player
/// may start again, or play elsewhere, before this match ends. Rejoining and finishing the match refunds it.
void RoomHost::ChargeLeaver(const Guest& guest) {
    const TicketPayload& ticket = guest.ticket;
    const Room* room = RoomManager::Instance().FindRoom(ticket.rm);
    // Leaving before the battle starts costs nothing.
    if (!room || !room->Sheet() || !room->Sheet()->BattleStartedAtMs()) return;
    HostedRoom& hosted = _rooms[ticket.rm];
    // Once the match is settled its results are out, so leaving is free from then on.
    if (hosted.isSettled) return;
    const int32_t penalty = RatingCalculator::GetPinaltyRating(ToWhole<int32_t>(ticket.rt.value_or(0)));
    // The penalty is kept for MatchFinished, which reports the same sum again if the player
    // doesn't return. A second departure replaces the record.
    hosted.leavers[ticket.pid] = {penalty, guest.silentSince};
    // Only a departure by choice moves this time. Lost links and kicks don't.
    if (guest.end == PlayerLeftReason::Left) hosted.lastLeftAt = Time::Real();
    MatchResultsRequest results = ResultsOf(*room, MatchEndReason::Abandoned);
    results.players.push_back({.playerId = ticket.pid, .ratingDelta = double(-penalty), .left = true});
    _posts.push_back(PostMatchResults(_identity, std::move(results)));
}

void RoomHost::MatchFinished(const std::string& roomId, const MatchScoreSheet* sheet, const Places& places) {
    const Room* room = RoomManager::Instance().FindRoom(roomId);
    if (!room || !sheet) return;
    // Holds the players who count as present at the end, by player id. With places given these are
    // the clients named there. Without them they are all who are in the room, each with place 0.
    std::map<int64_t, int32_t> placeOf;
    for (const auto& [client, guest] : _guests) {
        if (auto place = places.find(client); place != places.end()) placeOf[guest.ticket.pid] = place->second;
        if (places.empty() && guest.joinedAt && guest.ticket.rm == roomId) placeOf[guest.ticket.pid] = 0;
    }
    HostedRoom& hosted = _rooms[roomId];
    // The first call settles the match for everyone on the sheet. A later one finds the flag set
    // and serves only players who came back for their result.
    const bool isLate = std::exchange(hosted.isSettled, true);  // only for who was away at the end
    // If nobody is there, our own line may have failed since somebody last left by the menu.
    if (!isLate && placeOf.empty()) {
        // Whoever fell silent after the last departure by the menu is treated as present and keeps
        // what was earned. With that departure at 100 s, players silent since 130 s are spared,
        // while one silent since 90 s still pays.
        for (const auto& [playerId, leaver] : hosted.leavers) {
            if (leaver.silentSince > hosted.lastLeftAt) placeOf[playerId] = 0;
        }
    }
    MatchResultsRequest results =
        ResultsOf(*room, places.empty() ? MatchEndReason::Abandoned : MatchEndReason::Finished);
    GsMatchEndedRequest news{.roomId = roomId,
                             .matchId = results.matchId,
                             .mode = results.mode,
                             .endReason = results.endReason,
                             .endedAt = results.endedAt};
    for (const auto& [playerId, entry] : sheet->Entries()) {
        const bool hasLeft = !placeOf.contains(playerId);
        // The leavers were already reported in the first call, so a late one skips them.
        if (isLate && hasLeft) continue;
        const int32_t place = hasLeft ? 0 : placeOf[playerId];
        // A leaver pays the penalty instead of receiving what the sheet has earned for them.
        const double change = hasLeft ? -hosted.leavers[playerId].penalty : entry.RatingDelta;
        results.players.push_back(
            {playerId, change, place, hasLeft, {entry.Kills, entry.Deaths, entry.Assists, entry.Score}});
        // The new rating shown to the node doesn't fall below zero: 10 with a change of -25
        // becomes 0. The change itself goes out in full, to the node and the backend alike.
        news.players.push_back({playerId, place, change, std::max(0.0, hosted.ratings[playerId] + change), hasLeft});
    }
    // Ask is used instead of Tell because this must survive an outage of the link: it is sent
    // again until the node answers.
    if (!isLate) _node.Ask(news);
    _posts.push_back(PostMatchResults(_identity, std::move(results)));
}

}  // namespace Project::GameServerHosting
