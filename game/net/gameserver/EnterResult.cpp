/*
 * Builds the outcome of entering a room, prints it for people and turns a failure into the report
 * for the node.
 */
#include "game/net/gameserver/EnterResult.h"

#include "engine/text/EnumNames.h"

namespace Project::Net::GameServer {

// Only the reason, code and attempts are passed on; stage, route and elapsed time stay on this
// side.
Contracts::SeatFailedRequest EnterFailure::ToSeatFailed(const std::string& seatId) const {
    return {.seatId = seatId, .reason = reason, .code = code, .attempts = attempts};
}

std::string EnterFailure::ToString() const {
    // The space belongs to the code, so a missing code leaves no double space.
    return fmt::format("{}{} at {}, {} attempts, {}, {} ms", reason, code ? " " + *code : "", stage, attempts,
                       routeKind, elapsedMs);
}

EnterResult EnterResult::Entered(SeatOffer seat, int attempts, Contracts::RouteKind routeKind, int64_t elapsedMs) {
    // Initialised by position, so the values must follow the field order of EnterResult.
    return {std::move(seat), std::nullopt, attempts, routeKind, elapsedMs};
}

EnterResult EnterResult::Failed(SeatOffer seat, EnterFailure failure) {
    // The failure's figures are copied up, so callers read attempts, route and time in the same
    // place for either outcome.
    return {std::move(seat), failure, failure.attempts, failure.routeKind, failure.elapsedMs};
}

std::string EnterResult::ToString() const {
    if (failure) return fmt::format("failed {}: {}", seat.ToString(), failure->ToString());
    return fmt::format("entered {} in {} attempts via {}, {} ms", seat.ToString(), attempts, routeKind, elapsedMs);
}

}  // namespace Project::Net::GameServer
