// Places where the ground is not as usual, such as a pool.
#pragma once

#include "game/world/zones/SurfaceManager.h"
#include "game/world/zones/TriggerZone.h"

class SurfaceZone : public engine::Component {
public:
    // Set by the scene
    SurfaceType _type = SurfaceType::Normal;
    std::vector<engine::Ref<TriggerZone>> _zones;

    void OnCreate() override;
};
