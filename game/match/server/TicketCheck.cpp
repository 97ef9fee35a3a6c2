/*
 * Turns the bytes a client connects with into a ticket, or into the error code of the first check
 * that fails.
 */
#include "game/match/server/TicketCheck.h"

#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::GameServerHosting {

using namespace Contracts;

static constexpr size_t mostBytes = 4096;

// Bytes over the limit are turned down before parsing, and a JsonError counts as no ticket, so
// both end as TicketInvalid.
static std::optional<TicketPayload> Read(const engine::Bytes& connectionData, const std::string& key) {
    if (connectionData.size() > mostBytes) return {};
    try {
        return SignedTicket::Read({reinterpret_cast<const char*>(connectionData.data()), connectionData.size()}, key);
    } catch (const engine::JsonError&) {
        return {};
    }
}

TicketCheck TicketCheck::Of(const engine::Bytes& connectionData, const ServerIdentity& server, int64_t nowMs,
                            int64_t clockSkewMs) {
    const std::optional<TicketPayload> ticket = Read(connectionData, server.keys.tickets);
    if (!ticket || ticket->v != TicketPayload::CurrentVersion) return {{}, ErrorCodes::TicketInvalid};
    if (ticket->gs != server.instanceId || ticket->run != server.runId) return {{}, ErrorCodes::WrongServer};
    if (ticket->ck != server.compatKey) return {{}, ErrorCodes::VersionMismatch};
    // The limit is inclusive: with exp 100000 and a skew of 5000, a time of 105000 still passes
    // and 105001 is refused.
    if (ticket->exp + clockSkewMs < nowMs) return {{}, ErrorCodes::TicketExpired};
    return {ticket, ""};
}

}  // namespace Project::GameServerHosting
