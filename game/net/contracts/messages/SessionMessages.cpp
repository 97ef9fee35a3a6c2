/*
 * Maps the reason for closing a session to the websocket code that ends the link. Several reasons
 * share a code, so the mapping cannot be reversed.
 */
#include "game/net/contracts/messages/SessionMessages.h"

namespace Project::Contracts {

int NodeCloseCodes::For(SessionCloseReason reason) {
    switch (reason) {
        case SessionCloseReason::TokenInvalid:
        case SessionCloseReason::TokenExpired: return TokenRejected;
        case SessionCloseReason::SessionReplaced: return SessionReplaced;
        case SessionCloseReason::UpdateRequired:
        case SessionCloseReason::ProtocolUnsupported: return UpdateRequired;
        case SessionCloseReason::HelloTimeout: return HelloTimeout;
        case SessionCloseReason::ProtocolError: return ProtocolError;
        case SessionCloseReason::ConnectionReplaced: return ConnectionReplaced;
        case SessionCloseReason::RateLimited:
        case SessionCloseReason::TooLarge:
        // All three become 4008; only the reason in SessionClosedEvent still tells them apart.
        case SessionCloseReason::SlowConsumer: return PolicyViolation;
        case SessionCloseReason::ServerRestart: return ServerRestart;
        case SessionCloseReason::Unknown:
        case SessionCloseReason::Unavailable:
        // Reasons without a code of their own leave the switch and get 1013, as does a value
        // outside the enum.
        case SessionCloseReason::Maintenance: break;
    }
    return TryAgainLater;
}

}  // namespace Project::Contracts
