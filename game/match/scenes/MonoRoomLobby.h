// The scene of the lobby.
#pragma once

#include "game/match/scenes/MonoRoom.h"

class MonoRoomLobby : public MonoRoom {
public:
    // Set by the scene
    float _randomSpawnRadius = 2;
    engine::Ref<engine::SceneObject> _spawnPosirion;

    void OnStart() override;

protected:
    bool HasShooters() const override { return false; }
    void SetStartPlayerPosition() override { PlacePlayer().Forget(); }

private:
    engine::Task<> PlacePlayer();
};
