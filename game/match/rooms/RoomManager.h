// The rooms of a game server. They share one process and one network, and know nothing of each other: a player is shown
// only what belongs to the player's own room.
#pragma once

#include "game/base/inhouse/Singleton.h"
#include "game/match/rooms/Room.h"

class RoomManager : public Quorvane::Singleton<RoomManager> {
public:
    // Set by the scene: the NetworkRoom of each mode. Modes without one, or without settings, are not hosted.
    const engine::Template* _roomPrefabLobby = nullptr;
    const engine::Template* _roomPrefabDeathmatch = nullptr;
    const engine::Template* _roomPrefab1x1 = nullptr;
    const engine::Template* _roomPrefabPolygon = nullptr;

    /// Set by the program that hosts the rooms; null in the app.
    static IServerRoomBridge*& ServerBridge();

    int RoomCount() const { return int(_rooms.size()); }
    /// Null when there is none.
    Room* FindRoom(std::string_view roomId) const;
    bool HasPrefab(GameModeType mode) const { return PrefabOf(mode) != nullptr; }

    /// Null when there can't be such a room.
    Room* GetOrCreateRoom(const RoomEntryGrant& grant);
    /// Makes the player and the room's other players visible to each other. False if the room is full.
    bool AddClientToRoom(GameModePlayer& player, const RoomEntryGrant& grant);
    void RemovePlayerFromRoom(engine::ClientId client, std::string_view roomId);
    bool CloseRoom(const std::string& roomId);

private:
    const engine::Template* PrefabOf(GameModeType mode) const;

    std::map<std::string, std::unique_ptr<Room>, std::less<>> _rooms;
};
