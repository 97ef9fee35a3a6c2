// A weapon in the hands of the local player.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/weapons/core/Attack.h"

class WeaponOwner : public engine::Component {
public:
    /// Before the attack can hit anybody.
    engine::Event<WeaponSpace::Attack&> OnCreateAttackEvent;
};
