// Something that can be fought, and the points on it that can be aimed at.
#pragma once

#include "engine/scene/SceneObject.h"

class AutoCombatTarget : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::SceneObject>> TargetPoints;  ///< the object itself when there are none

    /// Those that are enabled, in the order in which they came.
    static const std::vector<engine::Ref<AutoCombatTarget>>& All();
    static void AddTarget(AutoCombatTarget& target);
    static void RemoveTarget(AutoCombatTarget& target);

    /// Whether it may be chosen: its owner says so while it lives.
    bool IsActive() const { return _isActive; }
    void SetActive(bool active) { _isActive = active; }

    void OnEnable() override;
    void OnDisable() override { RemoveTarget(*this); }

private:
    bool _isActive = false;
};
