// Bends a figure after its animation, so that it looks up or down at a target and keeps its weapon on it however the
// torso sways.
#pragma once

#include "engine/animation/Animator.h"

class AimRig : public engine::Component {
public:
    // Set by the scene. Attach to the figure; no clip may animate the three bones.
    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::SceneObject> _spine;
    engine::Ref<engine::SceneObject> _neck;
    engine::Ref<engine::SceneObject> _shoulders;
    engine::Ref<engine::SceneObject> _target;  ///< straight ahead without one
    float _spineShare = 0.35f;                 ///< of the pitch
    float _neckShare = 0.45f;

    void OnLateUpdate() override;
};
