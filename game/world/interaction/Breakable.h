// A map object that breaks after enough damage. Its NetworkDestructible notifies the room.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

class Breakable : public engine::Component {
public:
    // Set by the scene. A HitBoxesOwner is on the same object.
    float _health = 60;

    /// Also raised when another player breaks it, but not for objects broken before this client joined, nor on scene
    /// unload.
    engine::Event<> OnBreakEvent;

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    std::optional<double> _startTime;
};
