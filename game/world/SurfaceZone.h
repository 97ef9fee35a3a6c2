// Places where the ground is not as usual, such as a pool.
#pragma once

#include "game/world/SurfaceManager.h"
#include "game/world/TriggerZone.h"

class SurfaceZone : public engine::Component {
public:
    // Set by the scene
    SurfaceType _type = SurfaceType::Normal;
    std::vector<engine::Ref<TriggerZone>> _zones;

    void OnCreate() override;
};
