// Turns bones of an animated figure towards an object, after the animation has posed them. Stands beside the Animator,
// and rests while that does.
#pragma once

#include "engine/animation/Animator.h"

class AimRig : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::SceneObject>> _bones;

    /// False when there is nothing that could aim.
    bool Build(engine::SceneObject& target) {
        _animator = Object().Get<engine::Animator>();
        if (!_animator || _bones.empty()) return false;
        _target = target;
        return true;
    }

    void OnLateUpdate() override {
        if (!_target || !_animator->IsEnabled()) return;
        for (const auto& bone : _bones) bone->SetRotation(engine::LookRotation(_target->Position() - bone->Position()));
    }

private:
    engine::Ref<engine::Animator> _animator;
    engine::Ref<engine::SceneObject> _target;
};
