// Checks that a ticket was issued by the node, is for this server, and has not expired.
#pragma once

#include "engine/net/Bytes.h"
#include "game/match/server/ServerIdentity.h"
#include "game/net/contracts/TicketPayload.h"

namespace Project::GameServerHosting {

struct TicketCheck {
    std::optional<Contracts::TicketPayload> ticket;
    std::string refusal;  ///< the error code sent to the player if the check fails

    /// The skew is how far the clocks of the node and this server may differ.
    static TicketCheck Of(const engine::Bytes& connectionData, const ServerIdentity& server, int64_t nowMs,
                          int64_t clockSkewMs);
};

}  // namespace Project::GameServerHosting
