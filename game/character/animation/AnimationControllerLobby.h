// In the lobby the body turns to where it walks, so it always walks forwards.
#pragma once

#include "game/character/animation/AnimationControllerOutside.h"

class AnimationControllerLobby : public AnimationControllerOutside {
public:
    // Set by the scene
    float _rotationRate = 0.2f;  ///< how fast it turns, as a fraction per second
    engine::Ref<engine::SceneObject> _bodyModel;

protected:
    void UpdateMotion() override;
};
