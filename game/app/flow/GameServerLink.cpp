/*
 * Passes calls and events through to the shared connection, and adds the one thing it tracks
 * itself: the seat that is being entered.
 */
#include "game/app/flow/GameServerLink.h"

namespace Project::App {

using namespace engine;
using namespace Net::GameServer;

GameServerLink::GameServerLink(std::shared_ptr<GameServerConnection> connection) : _connection(std::move(connection)) {
    if (!_connection) throw std::invalid_argument("connection");
}

Task<EnterResult> GameServerLink::EnterAsync(SeatOffer seat, CancellationToken cancellation) {
    _entering = seat;
    const auto entry = _connection->EnterAsync(seat, cancellation);
    // Waits without taking the result, so the seat is cleared after a failure too. The second
    // await then returns the result or throws.
    co_await WhenEnded(entry);
    // A later entry may have stored its own seat.
    if (_entering && _entering->SeatId() == seat.SeatId()) _entering.reset();
    co_return co_await entry;
}

Task<> GameServerLink::LeaveAsync(std::string reason, bool keepScene, CancellationToken cancellation) {
    co_await WithCancellation(_connection->LeaveAsync(std::move(reason), keepScene), std::move(cancellation));
}

}  // namespace Project::App
