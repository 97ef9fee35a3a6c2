/*
 * Names the cause of a lost connection from the signs gathered about it, and formats the loss as
 * one line of text.
 */
#include "game/net/gameserver/GameServerDisconnect.h"

#include <fmt/format.h>

namespace Project::Net::GameServer {

using engine::DisconnectEvent;

const char* GameServerDisconnect::ClosedBy(bool isByWatchdog, bool hasReason, bool hasTransportFailed,
                                           std::optional<DisconnectEvent> transportEvent) {
    // The order matters, since several signs can be present: the watchdog outweighs a reason, and
    // a reason outweighs a transport failure.
    if (isByWatchdog) return "local_watchdog";
    if (hasReason) return "server_kick";
    if (hasTransportFailed) return "transport_failure";
    // No event counts as Disconnected, which gives "remote_close".
    switch (transportEvent.value_or(DisconnectEvent::Disconnected)) {
        case DisconnectEvent::TransportShutdown:
        case DisconnectEvent::ClosedRemoteConnection: return "local_shutdown";
        case DisconnectEvent::ProtocolTimeout: return "timeout";
        default: return "remote_close";
    }
}

std::string GameServerDisconnect::ToString() const {
    return fmt::format("{}, {}, transport \"{}\", after {} ms", code.empty() ? "no code" : code, closedBy,
                       transportEvent, uptimeMs);
}

}  // namespace Project::Net::GameServer
