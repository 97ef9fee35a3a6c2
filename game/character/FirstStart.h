// Reports lobby entry to analytics, and whether it is the first.
#pragma once

#include "engine/scene/Component.h"

class FirstStart : public engine::Component {
public:
    void OnStart() override;
};
