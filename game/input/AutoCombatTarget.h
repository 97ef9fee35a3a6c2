// An attackable target and its aim points.
#pragma once

#include "engine/scene/SceneObject.h"

class AutoCombatTarget : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::SceneObject>> TargetPoints;  ///< the object itself when there are none

    /// The enabled targets, in registration order.
    static const std::vector<engine::Ref<AutoCombatTarget>>& All();
    static void AddTarget(AutoCombatTarget& target);
    static void RemoveTarget(AutoCombatTarget& target);

    /// Whether it can be targeted; its owner sets this while alive.
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) { _isActive = active; }

    void OnEnable() override;
    void OnDisable() override { RemoveTarget(*this); }

private:
    bool _isActive = false;
};
