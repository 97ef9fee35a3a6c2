/*
 * Works out what the groups on an object and its ancestors do to it, walking up the tree at each
 * query, so no cached result can go stale. Alpha is multiplied over the whole walk, while the two
 * switches end it at the first group that is off.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Selectable.h"

namespace engine {

namespace {

/// From the object upwards, until the visitor returns false or a group ignores its parents.
template <class Visit>
void ForEachGroup(const SceneObject& object, Visit visit) {
    for (const SceneObject* place = &object; place; place = place->Parent()) {
        Ref<CanvasGroup> group = place->Get<CanvasGroup>();
        // A disabled group has no effect at all, so its ignoresParentGroups does not stop the walk
        // either.
        if (!group || !group->IsEnabled()) continue;
        if (!visit(*group) || group->ignoresParentGroups) return;
    }
}

}  // namespace

float CanvasGroup::AlphaOf(const SceneObject& object) {
    float alpha = 1;
    ForEachGroup(object, [&](const CanvasGroup& group) {
        alpha *= group.alpha;
        return true;
    });
    return alpha;
}

bool CanvasGroup::IsInteractable(const SceneObject& object) {
    bool interactable = true;
    // The assignment is also the visitor's result: false ends the walk, so no group further up can
    // turn it back on.
    ForEachGroup(object, [&](const CanvasGroup& group) { return interactable = group._interactable; });
    return interactable;
}

bool CanvasGroup::ReceivesPointers(const SceneObject& object) {
    bool receives = true;
    ForEachGroup(object, [&](const CanvasGroup& group) { return receives = group.receivesPointers; });
    return receives;
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (_interactable == interactable) return;
    _interactable = interactable;
    for (const Ref<Selectable>& control : Object().GetAllInChildren<Selectable>()) control->ShowState();
}

// The painter's nodes refer to their groups, so they have to be collected again.
void CanvasGroup::OnParentChange(bool) { Canvas::MarkTreeChanged(); }

}  // namespace engine
