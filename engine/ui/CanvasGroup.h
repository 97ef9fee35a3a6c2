// Fades a subtree of widgets, or disables its input.
#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {

class CanvasGroup final : public Component {
public:
    float alpha = 1;               ///< multiplied with that of the groups above
    bool receivesPointers = true;  ///< when off, pointers go through everything in the group
    bool ignoresParentGroups = false;

    bool IsInteractable() const { return _interactable; }
    /// When off, the controls below are greyed and do nothing.
    void SetInteractable(bool interactable);

    /// The combined effect of the groups on an object and its ancestors.
    static float AlphaOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);
    static bool ReceivesPointers(const SceneObject& object);

    void OnParentChange(bool keptWorldPose) override;

private:
    bool _interactable = true;
};

}  // namespace engine
