// Starts Firebase, and with it the events and the remote configuration that come through it.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/base/inhouse/IInitializable.h"

class FirebaseInit : public engine::Component, public IInitializable {
public:
    /// Done, whether it worked or not.
    bool IsInitialized() const override { return _isInitialized; }
    /// Again it does nothing.
    void Init() override;

private:
    engine::Task<> Start();

    bool _started = false;
    bool _isInitialized = false;
};
