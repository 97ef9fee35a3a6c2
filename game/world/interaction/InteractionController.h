// Whether the player may use things in the world, such as a door or a basket of weapons.
#pragma once

#include "engine/core/Event.h"

class InteractionController {
public:
    /// For the whole process. Off until a scene lets the player act.
    static bool IsActive();
    static void SetActive(bool active);
    static engine::Event<>& OnChangeActiveEvent();
};
