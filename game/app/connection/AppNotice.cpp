/*
 * Translates the reason for landing in the lobby into the notice to show there, if there is one.
 */
#include "game/app/connection/AppNotice.h"

namespace Project::App {

using Net::GameServer::LobbyNotice;

std::optional<AppNotice> AppNotices::Of(LobbyNotice notice) {
    switch (notice) {
        case LobbyNotice::MatchEnterFailed: return AppNotice::MatchEnterFailed;
        case LobbyNotice::RejoinFailed: return AppNotice::RejoinFailed;
        case LobbyNotice::MatchOver: return AppNotice::MatchOver;
        case LobbyNotice::PartyInMatch: return AppNotice::PartyInMatch;
        case LobbyNotice::None: break;
    }
    // None and values outside the enum give no notice.
    return {};
}

}  // namespace Project::App
