// A thing of a map that goes to pieces when it has taken enough damage. Its NetworkDestructible tells the room.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"

class Breakable : public engine::Component {
public:
    // Set by the scene. A HitBoxesOwner stands on the same object.
    float _health = 60;

    /// Also when another player broke it, but not for what was broken before this client came, nor with the scene.
    engine::Event<> OnBreakEvent;

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

private:
    std::optional<double> _startTime;
};
