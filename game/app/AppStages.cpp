/*
 * Translates network enums into the fixed strings the app reports. The request and link names are
 * written out here, while the reasons for a session's end reuse the shared error codes.
 */
#include "game/app/AppStages.h"

#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using Contracts::ErrorCodes;
using Net::Api::SessionEndReason;
using Net::GameServer::SeatRequestKind;
using Net::Realtime::ConnectivityLink;

std::string AppStages::Wire(SeatRequestKind kind) {
    switch (kind) {
        // The cases are spelled out without a default, so a compiler can warn about a new kind.
        // The fallback after the switch also covers values outside the enum.
        case SeatRequestKind::Lobby: return "lobby";
        case SeatRequestKind::Rejoin: return "rejoin";
        case SeatRequestKind::Play: break;
    }
    return "play";
}

std::string AppStages::Wire(ConnectivityLink link) {
    switch (link) {
        case ConnectivityLink::Api: return "api";
        case ConnectivityLink::Node: return "node";
        case ConnectivityLink::GameServer: return "gs";
        case ConnectivityLink::None: break;
    }
    return "";
}

std::string AppStages::Wire(SessionEndReason reason) {
    switch (reason) {
        case SessionEndReason::Replaced: return ErrorCodes::SessionReplaced;
        case SessionEndReason::UpdateRequired: return ErrorCodes::UpdateRequired;
        // Shares the fallback below, so an unexpected reason is reported as an invalid token, too.
        case SessionEndReason::Invalid: break;
    }
    return ErrorCodes::TokenInvalid;
}

}  // namespace Project::App
