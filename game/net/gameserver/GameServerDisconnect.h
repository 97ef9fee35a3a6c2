// How the connection to a game server was lost.
#pragma once

#include "game/net/gameserver/IGameServerNetwork.h"
#include "game/net/gameserver/SeatOffer.h"

namespace Project::Net::GameServer {

struct GameServerDisconnect {
    SeatOffer seat;              ///< of the room the player was in
    std::string code;            ///< the server's reason; empty when it gave none
    std::string closedBy;        ///< see ClosedBy
    std::string transportEvent;  ///< the transport's last event; empty when it has none
    int64_t uptimeMs = 0;        ///< since the room was entered
    LinkProperties properties;
    std::string linkState;  ///< for the log

    /// Who, or what, ended the connection.
    static const char* ClosedBy(bool isByWatchdog, bool hasReason, bool hasTransportFailed,
                                std::optional<engine::DisconnectEvent> transportEvent);
    std::string ToString() const;
};

}  // namespace Project::Net::GameServer
