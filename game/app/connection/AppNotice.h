// The short notices of the app's flow. Each has the text "Connection.Notice." and its name.
#pragma once

#include "game/net/gameserver/RoomEntryPolicy.h"

namespace Project::App {

enum class AppNotice {
    MatchEnterFailed,
    RejoinFailed,
    MatchOver,
    NoConnection,
    LeaderStartsMatch,
    RestartSoon,  ///< in so many minutes
    PartyInMatch,
    PartyLeaveFailed,
    DuelPartyOfTwo,
};
BOOST_DESCRIBE_ENUM(AppNotice, MatchEnterFailed, RejoinFailed, MatchOver, NoConnection, LeaderStartsMatch, RestartSoon,
                    PartyInMatch, PartyLeaveFailed, DuelPartyOfTwo)

struct AppNotices {
    /// Why the player is back in the lobby.
    static std::optional<AppNotice> Of(Net::GameServer::LobbyNotice notice);
};

}  // namespace Project::App
