/*
 * Builds the three kinds of seat request and describes requests and their results as text. Each
 * factory leaves the fields its kind doesn't use at their defaults, so that requests made alike
 * compare equal.
 */
#include "game/net/gameserver/SeatRequest.h"

#include "engine/text/EnumNames.h"

namespace Project::Net::GameServer {

SeatRequest SeatRequest::Lobby(Contracts::LobbySeatSource source) {
    return {.kind = SeatRequestKind::Lobby, .lobbySource = source, .mode = Contracts::GameMode::Lobby};
}

SeatRequest SeatRequest::Play(Contracts::GameMode mode, Contracts::PlaySource source) {
    return {.kind = SeatRequestKind::Play, .mode = mode, .playSource = source};
}

SeatRequest SeatRequest::Rejoin(std::string matchId) {
    return {.kind = SeatRequestKind::Rejoin, .matchId = std::move(matchId)};
}

// Doubled braces print as single ones: a rejoin of "m1" gives "seat.rejoin {m1}".
std::string SeatRequest::ToString() const {
    switch (kind) {
        case SeatRequestKind::Lobby: return fmt::format("seat.lobby {{{}}}", lobbySource);
        case SeatRequestKind::Play: return fmt::format("seat.play {{{}, {}}}", mode, playSource);
        case SeatRequestKind::Rejoin: return fmt::format("seat.rejoin {{{}}}", matchId);
    }
    // Reached just for a kind outside the enum.
    return "";
}

std::string SeatRequestResult::ToString() const { return seat ? "seat " + seat->ToString() : "refused " + code; }

}  // namespace Project::Net::GameServer
