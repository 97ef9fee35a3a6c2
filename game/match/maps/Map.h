// Marks a root object of a scene as a map.
#pragma once

#include "game/match/maps/MapSpawnPoints.h"

class Map : public engine::Component {
public:
    // Set by the scene
    engine::Ref<MapSpawnPoints> _mapSpawnPoints;  ///< looked for in the children when none are set

    const engine::Ref<MapSpawnPoints>& mapSpawnPoints() const { return _mapSpawnPoints; }

    void OnCreate() override {
        if (!_mapSpawnPoints) _mapSpawnPoints = Object().GetInChildren<MapSpawnPoints>(true);
        if (!_mapSpawnPoints) engine::Log::Error("Map: MapSpawnPoints is not set");
    }
};
