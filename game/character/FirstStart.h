// Tells the analytics that the player has come to the lobby, and when it is for the first time.
#pragma once

#include "engine/scene/Component.h"

class FirstStart : public engine::Component {
public:
    void OnStart() override;
};
