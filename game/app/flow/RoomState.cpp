/*
 * Turns two outside events into fields that the room states check after waking: the link was lost,
 * or a realtime snapshot arrived while no room is current.
 */
#include "game/app/flow/RoomState.h"

namespace Project::App {

std::array<engine::Subscription, 2> RoomState::WatchRoom() {
    return {_app->gameServer->Disconnected().Subscribe([this](const Net::GameServer::GameServerDisconnect& lost) {
                _lostLink = lost;
                Wake();
            }),
            _app->realtime->SnapshotReceived.Subscribe([this](auto&) {
                _isRoomTaken = !_app->gameServer->Current();
                if (_isRoomTaken) Wake();
            })};
}

}  // namespace Project::App
