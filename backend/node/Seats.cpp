/*
 * Takes a player from a request to a place in a room. NewSeat replaces any earlier seat, PutInto
 * ties the new one to a room and reserves the place, and Assign sends the ticket once the room is
 * open. A lobby or match seat that finds no room waits in _seats until a server arrives. A seat
 * ends when the fleet reports the player in its room, or through Drop, which is silent, Miss,
 * which also raises Missed, or Cancel, which tells the app as well. Tick has to run regularly,
 * since it alone enforces the deadlines.
 */
#include "backend/node/Seats.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/frame/Time.h"
#include "engine/text/TimeText.h"
#include "game/net/contracts/TicketPayload.h"

#include <algorithm>

namespace Project::Backend {

using namespace Contracts;

namespace {

// In seconds. The second period starts afresh when a room is found: a seat that gets its room
// after 9 seconds ends 49 seconds after the request.
constexpr double timeToFindRoom = 10, timeToEnter = 40;

bool BlamesRoom(const std::optional<std::string>& code) {
    return code == ErrorCodes::RoomGone || code == ErrorCodes::RoomFull || code == ErrorCodes::RoomLocked;
}

bool BlamesServer(SeatFailReason reason) {
    return reason == SeatFailReason::ConnectTimeout || reason == SeatFailReason::TransportError;
}

}  // namespace

Seats::Seats(Node& node, Fleet& fleet, Accounts& accounts, std::string ticketKey)
    : _node(node), _fleet(fleet), _accounts(accounts), _ticketKey(std::move(ticketKey)) {
    _node.messages.On<SeatLobbyRequest>([this](Player& player, const SeatLobbyRequest& request) {
        CheckBuild(player);
        // Raised after the build check, so a refused request doesn't count as leaving, and before
        // the new seat, so listeners have finished when a room is chosen.
        if (request.source == LobbySeatSource::PartyLeft) Left.Raise(player);
        return SeatLobbyResponse{GiveLobby(player, SeatReason::Lobby)};
    });
    _node.messages.On<SeatPlayRequest>([this](Player& player, const SeatPlayRequest& request) {
        Play(player, request.mode);
        return SeatPlayResponse{};
    });
    _node.messages.On<SeatRejoinRequest>([this](Player& player, const SeatRejoinRequest& request) {
        Rejoin(player, request.matchId);
        return SeatRejoinResponse{};
    });
    _node.messages.On<SeatFailedRequest>([this](Player& player, const SeatFailedRequest& report) {
        auto seat = _seats.find(player.id);
        // A late report about a seat that has since been replaced has another id and must not cost
        // the player the new one.
        if (seat == _seats.end() || seat->second.id != report.seatId) return SeatFailedResponse{};
        // The report may be false, so it counts for its sender only, and only until the next.
        const Room* room = _fleet.Find(seat->second.roomId);
        if (room && BlamesRoom(report.code)) player.shunnedRoom = room->id;
        if (room && BlamesServer(report.reason)) {
            const std::string& server = room->server->hello.instanceId;
            // Compared before shunnedServer is overwritten. Failures at servers A, A, B give
            // false, true, false: only two in a row at the same server count.
            player.hasFailedTwice = player.shunnedServer == server;
            player.shunnedServer = server;
            // Reading the flag also clears it, so further failures at this server don't repeat the
            // warning.
            if (std::exchange(room->server->warnsIfMissed, false)) {
                engine::Log::Warning(
                    "A player couldn't reach game server {}, and none has since it came: do its addresses lead there?",
                    room->server->Name());
            }
        }
        // Comes last because it erases the seat that the iterator points to. Listeners of Missed
        // also find the marks above already set.
        Miss(player.id);
        return SeatFailedResponse{};
    });
    _node.Greeting.SubscribeForever([this](Player& player, SessionHelloResponse& snapshot) {
        auto seat = _seats.find(player.id);
        // A seat still without a ticket is left out, as Assign will send it later. Describe writes
        // a new ticket here, with the time that remains.
        if (seat != _seats.end() && seat->second.isAssigned) snapshot.seat = Describe(player.id, seat->second);
    });
    // An app that has died would keep a place from the others. One that was only cut off asks again.
    _node.Changed.SubscribeForever([this](int64_t player) {
        if (!_node.IsOnline(player)) Drop(player);
    });

    _fleet.ServerArrived.SubscribeForever([this] {
        for (auto& [player, seat] : _seats) {
            // Seats with a room keep it. FindRoom changes the seat in place and neither adds nor
            // erases one, so the loop can go on.
            if (seat.roomId.empty()) FindRoom(*_node.Find(player), seat);
        }
    });
    _fleet.RoomOpened.SubscribeForever([this](Room& room) {
        for (auto& [player, seat] : _seats) {
            if (seat.roomId == room.id) Assign(player, seat);
        }
    });
    _fleet.RoomGone.SubscribeForever([this](Room& room, SeatCancelReason reason) {
        // Loops over a copy, because Cancel leads to Drop, which erases the player from
        // room.expected.
        for (int64_t player : std::set(room.expected)) Cancel(player, reason);
    });
    _fleet.PlayerMoved.SubscribeForever([this](int64_t player) {
        auto seat = _seats.find(player);
        const Room* room = _fleet.RoomOf(player);
        // Arriving in some other room leaves the seat as it is. Arriving in its own room fulfils
        // it, so it goes without Missed.
        if (seat == _seats.end() || !room || room->id != seat->second.roomId) return;
        _seats.erase(seat);
        std::string& shunned = _node.Find(player)->shunnedServer;
        if (shunned == room->server->hello.instanceId) shunned.clear();
    });
}

std::string Seats::GiveLobby(Player& player, SeatReason reason) {
    Seat& seat = NewSeat(player.id, SeatKind::Lobby, reason, GameMode::Lobby);
    FindRoom(player, seat);
    return seat.id;
}

void Seats::Play(Player& player, GameMode mode) {
    // All refusals come before NewSeat, so a refused request leaves the player's earlier seat
    // alone.
    if (!player.partyId.empty()) throw Refusal(ErrorCodes::InParty);
    if (mode == GameMode::Lobby || _fleet.SizeOf(mode) == 0) throw Refusal(ErrorCodes::ModeUnavailable);
    CheckBuild(player);
    FindRoom(player, NewSeat(player.id, SeatKind::Match, SeatReason::Play, mode));
}

void Seats::Rejoin(Player& player, const std::string& matchId) {
    Room* room = _fleet.FindMatch(matchId);
    if (!room || room->IsOverFor(player.id)) throw Refusal(ErrorCodes::MatchOver);
    if (room->server->IsSilent()) throw Refusal(ErrorCodes::RoomGone);
    // Someone who was in the match, or for whom it waits, may return even when the room is locked.
    // Anybody else needs a party mate in it and a room that still accepts players.
    const bool wasThere = room->players.contains(player.id) || room->WaitsFor(player.id);
    if (!wasThere) {
        const bool hasMates = !player.partyId.empty() && std::ranges::any_of(room->People(), [&](int64_t other) {
            const Player* mate = _node.Find(other);
            return mate && mate->partyId == player.partyId;
        });
        if (!hasMates) throw Refusal(ErrorCodes::NotInMatch);
        if (!room->isAccepting) throw Refusal(ErrorCodes::RoomLocked);
    }
    // A player whose place is still held takes no further one, so a full room doesn't keep them
    // out.
    if (!room->HoldsPlaceOf(player.id) && room->FreePlaces() < 1) throw Refusal(ErrorCodes::RoomFull);
    const SeatKind kind = wasThere ? SeatKind::Rejoin : SeatKind::Match;
    // NewSeat runs first. If the old seat was in this same room, its Drop takes the player out of
    // room.expected and PutInto puts them back.
    PutInto(*room, player.id, NewSeat(player.id, kind, SeatReason::Rejoin, room->mode));
}

Room* Seats::Give(const std::vector<int64_t>& players, GameMode mode, SeatReason reason) {
    // The list must not be empty, since the first player's record stands for the group. The room
    // is sought for all of them before any seat is made, so on null everybody keeps the seat they
    // had.
    Room* room = _fleet.RoomFor(*_node.Find(players.front()), mode, players);
    if (!room) return nullptr;
    const SeatKind kind = mode == GameMode::Lobby ? SeatKind::Lobby : SeatKind::Match;
    for (int64_t player : players) PutInto(*room, player, NewSeat(player, kind, reason, mode));
    return room;
}

void Seats::GiveIn(Room& room, int64_t player) {
    // Gives up silently, and the player keeps any seat they have.
    if (!room.isAccepting || room.isFinished || room.server->IsSilent() || room.FreePlaces() < 1) return;
    PutInto(room, player, NewSeat(player, SeatKind::Match, SeatReason::PartyJoin, room.mode));
}

Seats::Seat& Seats::NewSeat(int64_t player, SeatKind kind, SeatReason reason, GameMode mode) {
    // Frees the place in the earlier room, without raising Missed. A player thus has one seat at
    // most.
    Drop(player);
    return _seats[player] = {.id = engine::NewGuidDigits(),
                             .kind = kind,
                             .reason = reason,
                             .mode = mode,
                             .endsAt = engine::Time::Real() + timeToFindRoom};
}

void Seats::CheckBuild(const Player& player) const {
    if (_fleet.HasOnlyOtherBuilds(player.compatKey, player.netConfigHash)) throw Refusal(ErrorCodes::VersionMismatch);
}

/// Takes the first room there is; without one, the seat waits for the next game server.
void Seats::FindRoom(const Player& player, Seat& seat) {
    Room* room = _fleet.RoomFor(player, seat.mode, {player.id});
    if (room) PutInto(*room, player.id, seat);
}

void Seats::PutInto(Room& room, int64_t player, Seat& seat) {
    seat.roomId = room.id;
    // The time runs from the reservation, not from the ticket: if the room opens 5 seconds later,
    // the player has 35 seconds left to enter.
    seat.endsAt = engine::Time::Real() + timeToEnter;
    room.expected.insert(player);
    // Otherwise the RoomOpened subscription assigns the seat.
    if (room.isOpen) Assign(player, seat);
}

void Seats::Assign(int64_t player, Seat& seat) {
    seat.isAssigned = true;
    _node.Send(player, Describe(player, seat));
}

// The seat must have a room that the fleet still knows. Each call writes a ticket with a new .tid,
// while .sid stays the seat's id.
SeatAssignedEvent Seats::Describe(int64_t player, const Seat& seat) {
    const Room& room = *_fleet.Find(seat.roomId);
    const GsHelloRequest& server = room.server->hello;
    // Our real time falls behind when our machine stands still, and our date may be set back. A ticket that lasts too
    // long does no harm.
    const int64_t serverTime = std::max(engine::UnixMilliseconds(engine::Time::Utc()),
                                        int64_t(engine::Time::Real() * 1000) + room.server->clockLeadMs);
    const Account account = _accounts.Get(player);
    // A player who rejoins a match continues with the rating from before leaving.
    const double rating = account.rating - _accounts.Penalty(room.matchId, player).value_or(0);
    // The app gets this duration and needs no matching clock, while the ticket gets a moment on
    // the server's clock: with 40 seconds left and a serverTime of 1500000, .exp is 1540000.
    const auto expiresInMs = int64_t((seat.endsAt - engine::Time::Real()) * 1000);
    const TicketPayload ticket{.kid = "1",
                               .tid = engine::NewGuidDigits(),
                               .pid = player,
                               .sid = seat.id,
                               .nm = account.name,
                               .rt = rating,
                               .rm = room.id,
                               .md = room.mode,
                               .mt = room.matchId,
                               .pty = _node.Find(player)->partyId,
                               .ck = server.compatKey,
                               .gs = server.instanceId,
                               .run = server.runId,
                               .k = seat.kind,
                               .exp = serverTime + expiresInMs};
    return {.seatId = seat.id,
            .kind = seat.kind,
            .reason = seat.reason,
            .mode = room.mode,
            .roomId = room.id,
            .matchId = room.matchId,
            .region = server.region,
            .server = {server.instanceId, server.routes},
            .ticket = SignedTicket::Write(ticket, _ticketKey),
            .expiresInMs = expiresInMs};
}

void Seats::Drop(int64_t player) {
    auto place = _seats.find(player);
    if (place == _seats.end()) return;
    if (Room* room = _fleet.Find(place->second.roomId)) room->expected.erase(player);
    _seats.erase(place);
}

void Seats::Miss(int64_t player) {
    // Copied because Drop destroys the seat. Drop in turn comes before the event, or it would
    // erase a new seat that a listener gives. The player must have a seat, as the brackets would
    // otherwise create one.
    const std::string roomId = _seats[player].roomId;
    Drop(player);
    Missed.Raise(player, roomId);
}

void Seats::Cancel(int64_t player, SeatCancelReason reason) {
    // Sent while the seat still exists to supply its id, and before a listener of Missed can send
    // the app a new one.
    _node.Send(player, SeatCancelledEvent{_seats[player].id, reason});
    Miss(player);
}

void Seats::Tick() {
    // Collected first, because Cancel erases from _seats and would break a loop over it.
    std::vector<int64_t> over;
    for (auto& [player, seat] : _seats) {
        if (engine::Time::Real() > seat.endsAt) over.push_back(player);
    }
    for (int64_t player : over) {
        Cancel(player, _seats[player].roomId.empty() ? SeatCancelReason::NoServers : SeatCancelReason::Expired);
    }
}

}  // namespace Project::Backend
