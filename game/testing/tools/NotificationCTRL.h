// Shows a message whenever the left Control key goes down, to see what messages look like. For test scenes.
#pragma once

#include "engine/scene/Component.h"

class NotificationCTRL : public engine::Component {
public:
    void OnUpdate() override;
};
