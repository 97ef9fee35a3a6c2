/*
 * Builds the goals that RoomEntryFlow runs and RoomEntryPolicy judges. Each one sets the first
 * request, the request for later seats and the limits that its target needs. Without a first
 * request, the caller must hand RunAsync a seat.
 */
#include "game/net/gameserver/RoomEntryGoal.h"

#include "engine/text/EnumNames.h"

#include <algorithm>

namespace Project::Net::GameServer {

using Contracts::GameMode;
using Contracts::LobbySeatSource;
using Contracts::PlaySource;

// No limits are set, as the policy keeps retrying for the lobby. Later requests name SeatFailed as
// their source instead of the caller's.
RoomEntryGoal RoomEntryGoal::Lobby(LobbySeatSource source) {
    return {.target = EnterTarget::Lobby,
            .first = SeatRequest::Lobby(source),
            .retry = SeatRequest::Lobby(LobbySeatSource::SeatFailed)};
}

RoomEntryGoal RoomEntryGoal::LobbyBySeat() {
    return {.target = EnterTarget::Lobby, .retry = SeatRequest::Lobby(LobbySeatSource::SeatFailed)};
}

RoomEntryGoal RoomEntryGoal::Play(GameMode mode, PlaySource source, const Policy& policy) {
    const SeatRequest request = SeatRequest::Play(mode, source);
    return {.target = mode == GameMode::Polygon ? EnterTarget::Polygon : EnterTarget::Match,
            .first = request,
            .retry = request,
            .maxSeats = source == PlaySource::PolygonRestore ? 1 : std::max(1, policy.matchSeatRequests),
            .seatWait = policy.matchSeatWait};
}

RoomEntryGoal RoomEntryGoal::PartyMatch(const std::string& matchId, const Policy& policy) {
    if (matchId.empty()) {
        // With one seat allowed, its failure ends the entry, so the retry request is not sent.
        return {.target = EnterTarget::Polygon,
                .retry = SeatRequest::Play(GameMode::Polygon, PlaySource::ModeButton),
                .maxSeats = 1,
                .seatWait = policy.matchSeatWait};
    }
    // A Match target with a Rejoin request is what IsPartyMatch recognises.
    return {.target = EnterTarget::Match,
            .first = SeatRequest::Rejoin(matchId),
            .retry = SeatRequest::Rejoin(matchId),
            .maxSeats = std::max(1, policy.matchSeatRequests),
            .seatWait = policy.matchSeatWait};
}

// The window runs from the disconnect, not from the start of the entry: lost at 100 with a window
// of 60, it ends at 160 however many seats fail. maxSeats isn't read for this target.
RoomEntryGoal RoomEntryGoal::Rejoin(const std::string& matchId, double disconnectedAt, const Policy& policy) {
    return {.target = EnterTarget::Rejoin,
            .first = SeatRequest::Rejoin(matchId),
            .retry = SeatRequest::Rejoin(matchId),
            .windowEndsAt = disconnectedAt + policy.rejoinWindow};
}

std::string RoomEntryGoal::ToString() const {
    return fmt::format("{} by {}, retry {}", target, first ? first->ToString() : "node seat", retry.ToString());
}

}  // namespace Project::Net::GameServer
