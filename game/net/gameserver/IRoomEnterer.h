// Enters the room of a seat.
#pragma once

#include "engine/tasks/Task.h"
#include "game/net/gameserver/EnterResult.h"

namespace Project::Net::GameServer {

class IRoomEnterer {
public:
    virtual ~IRoomEnterer() = default;
    /// Every failure is in the result.
    virtual engine::Task<EnterResult> EnterAsync(SeatOffer offer, engine::CancellationToken token) = 0;
};

}  // namespace Project::Net::GameServer
