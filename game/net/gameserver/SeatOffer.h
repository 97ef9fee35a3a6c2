// A seat on a game server that the node has given to this player, with the moment it came.
#pragma once

#include "game/net/contracts/messages/SeatMessages.h"

#include <limits>

namespace Project::Net::GameServer {

struct SeatOffer {
    Contracts::SeatAssignedEvent seat;
    double receivedAt = 0;  ///< seconds of the scheduler's clock

    const std::string& SeatId() const { return seat.seatId; }
    double ExpiresAt() const {
        const bool isForever = seat.expiresInMs < 1;
        return isForever ? std::numeric_limits<double>::infinity() : receivedAt + double(seat.expiresInMs) / 1000;
    }
    std::string ToString() const;
};

}  // namespace Project::Net::GameServer
