/*
 * Collects the topmost objects of changed layout trees and lays out each tree in two full passes,
 * widths before heights. Within a pass a parent comes before its children, so a group knows its
 * own size when it places them. The root in the shared state keeps a running layout from queueing
 * its own tree again.
 */
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

struct State {
    std::vector<Ref<Rectangle>> changed;
    std::vector<Ref<Rectangle>> inWork;
    const SceneObject* root = nullptr;  ///< of the tree that is being laid out
};

State& Get() {
    static auto& state = *new State;
    return state;
}

bool IsArranged(const SceneObject& object) {
    Ref<Rectangle> rectangle = object.Get<Rectangle>();
    return rectangle && rectangle->HasLayout();
}

void Arrange(SceneObject& object, Axis axis) {
    if (IsArranged(object)) {
        if (Ref<ContentFitter> fitter = object.Get<ContentFitter>(); fitter && fitter->Fits(axis)) {
            Rectangle& rectangle = Rectangle::Of(object);
            float size = Layout::Measure(object, axis);
            if (axis == Axis::X) rectangle.SetWidth(size);
            if (axis == Axis::Y) rectangle.SetHeight(size);
        }
        // Comes after the fitter, since the group divides the size that the object has by now.
        if (Ref<LayoutGroup> group = object.Get<LayoutGroup>(); group && group->IsEnabled()) group->Arrange(axis);
    }
    for (SceneObject* child : object.Children()) {
        if (child->IsActive()) Arrange(*child, axis);
    }
}

}  // namespace

void LayoutGroup::OnParentChange(bool) { Rect().SetHasLayout(); }
void LayoutGroup::OnEnable() { Layout::MarkChanged(Object()); }
void ContentFitter::OnParentChange(bool) { Rectangle::Of(Object()).SetHasLayout(); }

float Layout::Measure(const SceneObject& object, Axis axis) {
    if (Ref<LayoutElement> element = object.Get<LayoutElement>()) {
        const std::optional<float>& wanted = axis == Axis::X ? element->width : element->height;
        // A fixed size wins over what the object's source would report; an axis left unset falls
        // through to it.
        if (wanted) return *wanted;
    }
    if (Ref<LayoutSource> source = object.Get<LayoutSource>()) return source->Measure(axis);
    Ref<Rectangle> rectangle = object.Get<Rectangle>();
    return rectangle ? Along(rectangle->Size(), axis) : 0;
}

// Climbs only while each parent has a layout, so one entry covers the whole unbroken chain.
// Nothing is queued when neither the object nor its parent has a layout.
void Layout::MarkChanged(SceneObject& object) {
    SceneObject* root = IsArranged(object) ? &object : nullptr;
    for (SceneObject* parent = object.Parent(); parent && IsArranged(*parent); parent = parent->Parent()) root = parent;
    State& state = Get();
    if (!root || root == state.root) return;
    Ref<Rectangle> rectangle = root->Get<Rectangle>();
    if (std::ranges::find(state.changed, rectangle) == state.changed.end()) state.changed.push_back(rectangle);
}

void Layout::RebuildNow(SceneObject& object) {
    // The previous root is put back at the end, so a rebuild within another leaves the outer one's
    // guard in force.
    const SceneObject* outer = std::exchange(Get().root, &object);
    Arrange(object, Axis::X);
    Arrange(object, Axis::Y);
    Get().root = outer;
}

void Layout::RebuildChanged() {
    State& state = Get();
    // One layout may resize the next; two that never settle must not hang the frame.
    for (int round = 0; round < 8 && !state.changed.empty(); ++round) {
        // Swapped out first, since a layout may mark other trees while this list is walked. What
        // is still marked after the last round waits for the next call.
        std::swap(state.changed, state.inWork);
        for (const Ref<Rectangle>& rectangle : state.inWork) {
            if (rectangle) RebuildNow(rectangle->Object());
        }
        state.inWork.clear();
    }
}

}  // namespace engine
