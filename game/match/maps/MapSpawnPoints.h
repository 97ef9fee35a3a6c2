// Where players appear on a map.
#pragma once

#include "engine/scene/SceneObject.h"

class MapSpawnPoints : public engine::Component {
public:
    using Points = std::vector<engine::Ref<engine::SceneObject>>;

    // Set by the scene
    Points teamOneSpawnPoints;
    Points teamTwoSpawnPoints;
    Points deathmatchSpawnPoints;
};
