#include "tests/support/WidgetProblems.h"

#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/controls/InputField.h"

#include <fmt/format.h>

namespace engine::test {

namespace {

std::string PathOf(const SceneObject& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.name : object.name;
}

bool IsScrolledAway(const SceneObject& object, const Vector2& point) {
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) {
        if (above->Get<Mask>() && !above->Get<Rectangle>()->Contains(point)) return true;
    }
    return false;
}

}  // namespace

std::vector<std::string> WidgetProblems(const SceneObject& root) {
    Layout::RebuildChanged();
    std::vector<std::string> problems;
    for (const Ref<Label>& label : root.GetAllInChildren<Label>()) {
        Ref<InputField> field = label->Object().GetInParents<InputField>();
        if (field && field->label == label) continue;
        if (label->Overflows() || label->Lines().breaksWords) {
            problems.push_back(fmt::format("no room for \"{}\" in {}", label->Text(), PathOf(label->Object())));
        }
    }
    for (const Ref<Selectable>& control : root.GetAllInChildren<Selectable>()) {
        const SceneObject& object = control->Object();
        if (object.name == "Backdrop") continue;  // covered by its window
        Vector2 center = object.Get<Rectangle>()->WorldCenter();
        if (!control->CanBeUsed() || IsScrolledAway(object, center)) continue;
        std::vector<PointerHit> hits;
        Canvas::RaycastAll(center, hits);
        if (hits.empty()) {
            problems.push_back(PathOf(object) + " can't be pressed");
        } else if (!hits[0].object->IsBelow(object)) {
            problems.push_back(fmt::format("{} is covered by {}", PathOf(object), PathOf(*hits[0].object)));
        }
    }
    return problems;
}

}  // namespace engine::test
