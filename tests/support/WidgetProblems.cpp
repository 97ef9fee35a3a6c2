/*
 * Searches a widget tree for labels whose text does not fit and usable controls that a pointer
 * can't reach, and describes each in words. The layout is rebuilt first, so that both checks see
 * current rectangles. PressProblem tests a single control by raycasting at points on it; called
 * directly, it relies on the layout as it is.
 */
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
        // The text being edited in an input field may be longer than the field.
        if (field && field->label == label) continue;
        if (label->Overflows() || label->Lines().breaksWords) {
            problems.push_back(fmt::format("no room for \"{}\" in {}", label->Text(), PathOf(label->Object())));
        }
    }
    for (const Ref<Selectable>& control : root.GetAllInChildren<Selectable>()) {
        if (control->Object().name == "Backdrop") continue;  // covered by its window
        if (!control->CanBeUsed()) continue;
        if (std::string problem = PressProblem(control->Object()); !problem.empty()) problems.push_back(problem);
    }
    return problems;
}

std::string PressProblem(const SceneObject& control) {
    // The middle and a ring of points around it that also lies within round controls.
    constexpr Vector2 points[] = {{0, 0},       {0.9f, 0},     {-0.9f, 0},    {0, 0.9f},     {0, -0.9f},
                                  {0.6f, 0.6f}, {0.6f, -0.6f}, {-0.6f, 0.6f}, {-0.6f, -0.6f}};
    const Rectangle& rectangle = *control.Get<Rectangle>();
    for (const Vector2& point : points) {
        // The points are shares of half the size: in a control 200 wide, 0.9 lies 90 to the right
        // of the middle.
        const Vector2 local = rectangle.Local().Center() + point * rectangle.Local().Size() / 2.f;
        const Vector2 place(control.PointToWorld({local, 0}));
        // Skipped points count as no problem, so a control that is scrolled away entirely passes.
        if (IsScrolledAway(control, place)) continue;
        std::vector<PointerHit> hits;
        Canvas::RaycastAll(place, hits);
        if (hits.empty()) return PathOf(control) + " can't be pressed";
        const SceneObject& pressed = *hits[0].object;
        // Hitting a part of the control, or something that contains it, counts as reaching it. The
        // first point that hits anything else decides the result.
        if (pressed.IsBelow(control) || control.IsBelow(pressed)) continue;
        return fmt::format("{} is covered by {}", PathOf(control), PathOf(pressed));
    }
    return "";
}

}  // namespace engine::test
