// Fades a part of the widget tree, or takes it out of the player's hands.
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

    /// What the groups above an object, and on it, come to.
    static float AlphaOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object);
    static bool ReceivesPointers(const SceneObject& object);

    void OnParentChange(bool keptWorldPose) override;

private:
    bool _interactable = true;
};

}  // namespace engine
