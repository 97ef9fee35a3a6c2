/*
 * Tells how a failed request ended, as an error code and as a line of text.
 */
#include "game/net/realtime/RealtimeResult.h"

namespace Project::Net::Realtime {

using Contracts::ErrorCodes;

bool RealtimeOutcome::IsUnknownOutcome() const {
    // In these cases the request may have reached the node before the reply was lost or proved
    // unreadable. NotConnected is left out because nothing was sent.
    return failure == RealtimeFailure::NoResponse || failure == RealtimeFailure::Disconnected ||
           failure == RealtimeFailure::Malformed;
}

std::string RealtimeOutcome::Code() const {
    switch (failure) {
        case RealtimeFailure::None:
        case RealtimeFailure::Cancelled: return "";
        case RealtimeFailure::Refused: return error ? error->code : "";
        case RealtimeFailure::NotConnected: return ErrorCodes::Unavailable;
        case RealtimeFailure::NoResponse:
        case RealtimeFailure::Disconnected:
        case RealtimeFailure::Malformed: break;
    }
    // Reached by the same three failures that IsUnknownOutcome names, so even an unreadable reply
    // yields Timeout.
    return ErrorCodes::Timeout;
}

std::string RealtimeOutcome::ToString() const {
    return IsOk() ? type + ": ok" : fmt::format("{}: {} {}", type, failure, Code());
}

}  // namespace Project::Net::Realtime
