/*
 * Keeps a map from client to shooter that only Join and Leave change; a refused call logs a line,
 * returns a reason and leaves the map as it was.
 */
#include "game/match/modes/RoomShooters.h"

#include "game/match/rooms/Room.h"

using namespace engine;

static const char* Refuse(const char* line, const char* reason) {
    Log::Error("{}", line);
    return reason;
}

const char* RoomShooters::Join(const Room& room, ClientId client) {
    const RoomPlayers::Member* member = room.Players().Find(client);
    if (!member) return Refuse("PlayerJoin error 2", "not_in_room");
    const Ref<PlayerNetworkShooter> shooter = member->player.As<PlayerNetworkShooter>();
    if (!shooter) return Refuse("PlayerJoin error 1", "no_shooter_component");
    // emplace doesn't overwrite: a second join by the same client is refused and the first shooter
    // stays.
    if (!_shooters.emplace(client, shooter).second) return Refuse("PlayerJoin error 0", "already_registered");
    return nullptr;
}

const char* RoomShooters::Leave(ClientId client) {
    return _shooters.erase(client) ? nullptr : Refuse("PlayerLeave error 0", "not_registered");
}

Ref<PlayerNetworkShooter> RoomShooters::Find(ClientId client) const {
    const auto entry = _shooters.find(client);
    return entry == _shooters.end() ? nullptr : entry->second;
}
