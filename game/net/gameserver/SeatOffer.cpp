/*
 * Formats an offer as one line of text, with a dash in place of an empty match id.
 */
#include "game/net/gameserver/SeatOffer.h"

#include "engine/text/EnumNames.h"

namespace Project::Net::GameServer {

std::string SeatOffer::ToString() const {
    return fmt::format("{} ({} {}, room {}, match {})", seat.seatId, seat.kind, seat.mode, seat.roomId,
                       seat.matchId.empty() ? "-" : seat.matchId);
}

}  // namespace Project::Net::GameServer
