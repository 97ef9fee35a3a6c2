/*
 * Creates rooms on demand, places players in them and closes them. A grant names the room:
 * GetOrCreateRoom finds it or builds it from the prefab of its mode, and AddClientToRoom then adds
 * the player and sets who sees whom. The map owns the rooms, so pointers handed out are valid only
 * until CloseRoom removes the entry.
 */
#include "game/match/rooms/RoomManager.h"

#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/rooms/NetworkRoom.h"

using Project::ServerLogging::ServerLog;

// Returns a reference to the pointer itself, so the host sets the bridge by assigning to the
// call's result.
IServerRoomBridge*& RoomManager::ServerBridge() {
    static IServerRoomBridge* bridge = nullptr;
    return bridge;
}

Room* RoomManager::FindRoom(std::string_view roomId) const {
    auto room = _rooms.find(roomId);
    return room == _rooms.end() ? nullptr : room->second.get();
}

// Null means that the mode isn't hosted: it is unknown here, its prefab was not set, or, for
// Deathmatch and Game1vs1, its settings are absent.
const engine::Template* RoomManager::PrefabOf(GameModeType mode) const {
    switch (mode) {
        case GameModeType::Lobby: return _roomPrefabLobby;
        case GameModeType::Deathmatch: return GameSettings::deathmatchConfig() ? _roomPrefabDeathmatch : nullptr;
        case GameModeType::Game1vs1: return GameSettings::room1x1Config() ? _roomPrefab1x1 : nullptr;
        case GameModeType::Polygon: return _roomPrefabPolygon;
        default: return nullptr;
    }
}

Room* RoomManager::GetOrCreateRoom(const RoomEntryGrant& grant) {
    if (Room* room = FindRoom(grant.RoomId)) {
        // A room's mode is fixed when it is made, so a grant for the same id with another mode is
        // refused rather than served by the wrong kind of room.
        if (room->Mode == grant.Mode) return room;
        ServerLog::Error("room_mode_mismatch",
                         {{"room", grant.RoomId}, {"mode", room->Mode}, {"state_new", grant.Mode}});
        return nullptr;
    }
    const engine::Template* prefab = PrefabOf(grant.Mode);
    if (!prefab) {
        ServerLog::Error("room_prefab_missing", {{"mode", grant.Mode}});
        return nullptr;
    }
    // Applies to new rooms only, as an existing one passed it when made. An id of exactly MaxBytes
    // is still accepted.
    if (grant.RoomId.empty() || grant.RoomId.size() > engine::FixedText::MaxBytes) {
        ServerLog::Error("room_id_invalid", {{"room", grant.RoomId}});
        return nullptr;
    }
    // The right side is evaluated first, so if the constructor throws, no empty entry is left in
    // the map for FindRoom to trip over.
    auto& room = _rooms[grant.RoomId] = std::make_unique<Room>(*prefab, grant);
    ServerLog::Info(
        "room_created",
        {{"room", grant.RoomId}, {"mode", grant.Mode}, {"max", grant.Capacity}, {"room_count", RoomCount()}});
    return room.get();
}

bool RoomManager::AddClientToRoom(GameModePlayer& player, const RoomEntryGrant& grant) {
    Room* room = GetOrCreateRoom(grant);
    if (!room) return false;
    const engine::ClientId client = player.OwnerClientId();
    if (!room->TryAddPlayer(player)) {
        ServerLog::Info("room_full_rejected", {{"room", room->ID},
                                               {"mode", room->Mode},
                                               {"cid", client},
                                               {"occupancy", room->CurrentPlayerCount()},
                                               {"max", room->MaxPlayerCount}});
        return false;
    }
    // Visibility is set in both directions. A third player joining two others causes four calls:
    // each of the two is shown to the newcomer, and the newcomer to each of them.
    for (const auto& [other, otherPlayer] : room->Players().All()) {
        if (other == client) continue;
        otherPlayer->Show(client);
        player.Show(other);
    }
    room->roomInstance()->Show(client);
    return true;
}

void RoomManager::RemovePlayerFromRoom(engine::ClientId client, std::string_view roomId) {
    Room* room = FindRoom(roomId);
    if (!room) return ServerLog::Debug("room_player_remove_closed", {{"room", roomId}, {"cid", client}});
    if (room->RemovePlayer(client)) {
        ServerLog::Info(
            "room_player_removed",
            {{"room", roomId}, {"mode", room->Mode}, {"cid", client}, {"occupancy", room->CurrentPlayerCount()}});
    } else {
        ServerLog::Debug("room_player_remove_missing", {{"room", roomId}, {"mode", room->Mode}, {"cid", client}});
    }
    // Runs after the removal, so the leaver is no longer in the list, and also when the client
    // wasn't a member. Players already despawned have nothing to hide.
    for (const auto& [other, otherPlayer] : room->Players().All()) {
        if (otherPlayer && otherPlayer->IsSpawned()) otherPlayer->Hide(client);
    }
}

bool RoomManager::CloseRoom(const std::string& roomId) {
    auto place = _rooms.find(roomId);
    if (place == _rooms.end()) return false;
    // Moved out of the map first, so the room can't be found while it is being destroyed and the
    // logged count leaves it out. The destructor, which despawns the room, runs on return, after
    // the log line has read its fields.
    const std::unique_ptr<Room> room = std::move(place->second);
    _rooms.erase(place);
    ServerLog::Info(
        "room_destroyed",
        {{"room", room->ID}, {"mode", room->Mode}, {"room_count", RoomCount()}, {"dur_ms", room->LifetimeMs()}});
    return true;
}
