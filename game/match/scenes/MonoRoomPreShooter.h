// The waiting room of both match modes: players gather, vote on the map and watch the countdown.
#pragma once

#include "game/base/terms/ShooterModeStatus.h"
#include "game/match/scenes/MonoRoom.h"

class MapSelectorWindow;
class NetworkRoomShooter;
class WaitMatchPanel;

class MonoRoomPreShooter : public MonoRoom {
public:
    // Set by the scene
    MapSpawnPoints::Points _spawnPoints;  ///< for a scene without a map
    engine::Ref<WaitMatchPanel> _waitMatchPanel;
    engine::Ref<MapSelectorWindow> _mapSelectorWindow;

    const MapSpawnPoints::Points& GetSpawnPoints() const;
    /// Casts or withdraws the vote for a room variant.
    void SelectRoom(int32_t index, bool value);
    void UpdateVotes();
    engine::Task<> RespawnAfterDeath();

protected:
    engine::Task<> Init() override;
    void SetStartPlayerPosition() override;

private:
    void ShowPlayerCount(int32_t count);
    void ShowStatus(ShooterModeStatus status);

    engine::Ref<NetworkRoomShooter> _roomShooter;
};
