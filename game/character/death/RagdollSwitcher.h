// Hands a body over from its animation to physics when it dies, and back.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/physics/Rigidbody.h"
#include "engine/tasks/Task.h"

class RagdollSwitcher : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Animator> _animator;  ///< may be missing
    std::vector<engine::Ref<engine::Rigidbody>> _rigidbodies;
    /// Their colliders and joints. These and the bodies are enabled only in ragdoll mode, so that a living body costs
    /// the physics nothing.
    std::vector<engine::Ref<engine::Component>> _parts;
    std::vector<engine::Ref<engine::Component>> _partsOfTheLiving;  ///< enabled only while it is not
    float _discardingForceScale = 8;                                ///< metres a second

    /// The direction in which the next fall throws the body.
    void SetDiscarding(const engine::Vector3& direction) { _discarding = direction; }
    /// On in the next frame, off at once. Either cancels a switch that is pending.
    void SwitchActice(bool enabled);

private:
    engine::Task<> DelaySwitchActiceCoroutine(bool enabled, engine::CancellationToken token);

    engine::CancellationSource _ctsSwitching;
    engine::Vector3 _discarding{0};
};
