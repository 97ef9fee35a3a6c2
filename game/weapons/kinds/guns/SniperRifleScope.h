// Sits on the sniper rifle's first-person model, and swaps that model for the scope overlay.
#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"

namespace engine {
class Animator;
}
namespace WeaponSpace {
class AWP;
}

class SniperRifleScope : public engine::Component, public engine::AnimationEventHandler {
public:
    // Set by the scene
    engine::Ref<engine::Animator> _animator;  ///< of the scope's picture, with the bool "IsAiming"
    float _delayToHideModel = 0.05f;
    float _delayToShowModel = 0.05f;
    std::vector<engine::Ref<engine::SceneObject>> _models;  ///< hidden while aiming

    void Init(WeaponSpace::AWP& sniperRifle);
    /// For the events of the scope's animation.
    void A_SetFullAim(bool enabled) { _isFullAim = enabled; }

    bool OnAnimationEvent(std::string_view name, const engine::AnimationArgument& argument) override;
    void OnEnable() override;
    void OnDisable() override { _ctsSwitching.Cancel(); }

private:
    bool IsAiming() const;
    void SwitchModel(bool enabled);
    void OnSwitchAimingHandler(bool enabled);
    engine::Task<> SwitchAiming(bool enabled, engine::CancellationToken token);

    engine::Ref<WeaponSpace::AWP> _rifle;
    engine::CancellationSource _ctsSwitching;
    bool _isFullAim = false;
};
