// Starts Firebase. Its remote values are not loaded yet, so their defaults hold.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/startup/IInitializable.h"

class FirebaseInit : public engine::Component, public IInitializable {
public:
    /// Done, whether it worked or not.
    bool IsInitialized() const override { return _isInitialized; }
    /// Again it does nothing.
    void Init() override;

private:
    engine::Task<> CheckDependencies();

    bool _started = false;
    bool _isInitialized = false;
};
