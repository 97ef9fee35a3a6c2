/*
 * Takes a room from spawn to despawn on both sides. The server sets the id, player count, variant
 * and weapon object epoch; clients follow the replicated values by loading scenes and clearing
 * objects. InitOnServer comes before the spawn, so setting the first variant there does not run
 * ChangeVariantOnServer, which OnSpawn subscribes later.
 */
#include "game/match/rooms/NetworkRoom.h"

#include "game/analytics/MatchAnalytics.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/diagnostics/DebugMode.h"
#include "game/match/rooms/Room.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::MatchAnalytics;

static constexpr auto& CurrentRoom = InstanceSlot<NetworkRoom>;

Ref<NetworkRoom> NetworkRoom::WeaponObjectRoom() { return CurrentRoom(); }

void NetworkRoom::OnSpawn() {
    if (IsClient()) {
        CurrentRoom() = this;
        _weaponObjectEpoch.Changed().Subscribe(*this, [this](auto...) { ClearWeaponObjects(); });
    }
    auto rename = [this] { Object().name = "Room_" + id.Value().ToString(); };
    DebugMode::Log("Заспавнилась новая комната (id = {})", id.Value().View());
    rename();
    id.Changed().Subscribe(*this, [rename](auto...) { rename(); });
    if (!IsClient()) {
        _playerLeave.Subscribe(*this, [this](ClientId client) { RemovePlayerWeaponObjects(client); });
        roomVariantIndex.Changed().Subscribe(*this, [this](auto...) { ChangeVariantOnServer(); });
        return StartServerSide();
    }
    MatchAnalytics::RoomSpawned();
    ClientRoomSpawned().RaiseGuarded("ClientRoomSpawned");
    _clientRoomReadyRaised = false;
    roomVariantIndex.Changed().Subscribe(*this, [this](int32_t, int32_t index) { ChangeVariantOnClient(index); });
    LoadClientRoom(roomVariantIndex.Value()).Forget();
}

void NetworkRoom::OnDespawn() {
    ClearWeaponObjects();
    // The slot may already hold a newer room that spawned before this one ended, and that one must
    // stay.
    if (CurrentRoom() == Ref<NetworkRoom>(this)) CurrentRoom() = nullptr;
    _weaponObjectEpoch.Changed().Unsubscribe(*this);
    _playerLeave.Unsubscribe(*this);
    id.Changed().Unsubscribe(*this);
    roomVariantIndex.Changed().Unsubscribe(*this);
    if (IsClient()) {
        LeaveOnClient();
    } else {
        _serverRoom = nullptr;
    }
}

void NetworkRoom::InitOnServer(Room& room) {
    _serverRoom = &room;
    id.Set(room.ID);
    maxPlayersCount.Set(room.MaxPlayerCount);
    roomVariantIndex.Set(0);
}

void NetworkRoom::UpdatePlayerCountServer(ClientId client, bool leave, int32_t playerCount) {
    // Set before the events, so that their handlers read the new count from the room.
    currentPlayersCount.Set(playerCount);
    (leave ? _playerLeave : _playerJoin).RaiseGuarded(leave ? "playerLeave" : "playerJoin", client);
    _updatePlayerCount.RaiseGuarded("updatePlayerCount", playerCount);
    if (currentPlayersCount.Value() == maxPlayersCount.Value()) OnRoomFullyOccupied();
}

void NetworkRoom::ChangeVariantOnServer() {
    destructibleIndexes.Clear();
    ClearWeaponObjectsOnServer();
    // Taken after the clearing has raised the epoch: from 4 it goes to 5, and IsEpochOfVariant
    // then rejects 4. A later clearing in the same variant makes it 6, and 5 still passes.
    _variantEpoch = WeaponObjectEpoch();
}

void NetworkRoom::ClearWeaponObjectsOnServer() {
    _weaponObjectEpoch.Set(WeaponObjectEpoch() + 1);  // on which each client clears its own
    ClearWeaponObjects();
}
