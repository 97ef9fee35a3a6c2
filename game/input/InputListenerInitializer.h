// Chooses the source of input that fits the device.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/inhouse/IInitializable.h"

class InputListenerInitializer : public engine::Component, public IInitializable {
public:
    bool IsInitialized() const override;
    void Init() override;
};
