/*
 * Lets players join and leave the range as shooters, and shows the header of each one whose join
 * succeeds.
 */
#include "game/match/modes/NetworkRoomPolygon.h"

using engine::ClientId;

void NetworkRoomPolygon::StartServerSide() {
    playerJoin().Subscribe(*this, [this](ClientId client) {
        const char* problem = _shooters.Join(*_serverRoom, client);
        if (!problem) _shooters.Find(client)->showHeader.Set(true);
    });
    playerLeave().Subscribe(*this, [this](ClientId client) { _shooters.Leave(client); });
}
