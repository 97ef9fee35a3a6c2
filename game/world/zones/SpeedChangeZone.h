// Places where the local player is faster or slower. Leaving any of its parts ends the effect.
#pragma once

#include "game/world/zones/PlayerSpeedChanger.h"
#include "game/world/zones/TriggerZone.h"

class SpeedChangeZone : public engine::Component {
public:
    // Set by the scene
    PlayerSpeedChanger _speedChanger;
    std::vector<engine::Ref<TriggerZone>> _zones;

    void OnCreate() override;
};
