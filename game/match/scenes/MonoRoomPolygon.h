// The scene of the shooting range.
#pragma once

#include "game/match/scenes/MonoRoom.h"

class MonoRoomPolygon : public MonoRoom {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _spawnPosition;

protected:
    engine::Task<> Init() override;
    void SetStartPlayerPosition() override;
};
