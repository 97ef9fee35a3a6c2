/*
 * Edits a ControlLayout in place through one view per control. Edit comes first, as it stores the
 * layout and creates the views; RefreshViews then places them from the layout's items. Clicks,
 * drags, the resize handle and the inspector all end in a change to an item, a SetState on its
 * view and the Edited event. The selected view is shared by all of them: the inspector's changes
 * apply to it, and beginning a drag replaces it. Positions are in stage units from the lower left
 * corner.
 */
#include "game/menus/controls/LayoutEditorStage.h"

#include "engine/draw/Screen.h"
#include "engine/math/Rounding.h"
#include "game/input/layouts/ControlLayoutGeometry.h"

using namespace engine;
using Geometry = ControlLayoutGeometry;

static Vector2 SizeOf(const ControlLayoutItem& item) { return Vector2(Geometry::BaseSize(item.id) * item.scale); }

// Shows the guide only if the control really sits on the line it snapped to. If it snapped to 500
// but the clamp held it at 480, the guide stays hidden. The tolerance only absorbs float rounding.
static void ShowGuide(Rectangle& guide, std::optional<float> snapped, const Vector2& center, int axis) {
    // The edge of the area may have kept the control from where it snapped to.
    guide.Object().SetActive(snapped && std::abs(center[axis] - *snapped) <= 1e-6f * std::abs(*snapped));
    guide.SetAnchoredPosition(axis == 0 ? Vector2(center.x, 0) : Vector2(0, center.y));
}

// Keeps a pointer to the layout, which therefore has to outlive the editing. Call it once: each
// call adds another set of views and subscriptions.
void LayoutEditorStage::Edit(ControlLayout& work) {
    _work = &work;
    for (const ControlVisual& visual : _controls) {
        _views.push_back(_controlTemplate->Instantiate(_controlsParent.Get()).Get<LayoutEditorControlView>());
        _views.back()->Init(*this, visual);
    }
    _inspector->OnScaleChanged.Subscribe(*this, [this](float scale) {
        if (_selected) SetScale(_selected->Id(), scale);
    });
    _inspector->OnHiddenChanged.Subscribe(*this, [this](bool isOn) { SetFlag(&ControlLayoutItem::hidden, isOn); });
    _inspector->OnHoldChanged.Subscribe(*this, [this](bool isOn) { SetFlag(&ControlLayoutItem::hold, isOn); });
}

// The id must be one of those in _controls, since the result of the search is dereferenced
// unchecked.
LayoutEditorControlView& LayoutEditorStage::View(ControlId id) const {
    return **std::ranges::find_if(_views, [id](const auto& view) { return view->Id() == id; });
}

// The part of the stage where controls may lie. Screen pixels are divided by the canvas scale: 100
// pixels beyond the safe area at a scale of 2 take 50 units. At the top, the larger of the unsafe
// strip and the top bar counts, not their sum.
Area LayoutEditorStage::Area() const {
    const float scale = Canvas::Of(Object())->ScaleFactor();
    const engine::Area safe = Screen::SafeArea();
    const Vector2 beyond = (Screen::Size() - safe.max) / scale;
    return {safe.min / scale + EdgePadding,
            StageSize() - Vector2(beyond.x + EdgePadding, std::max(beyond.y, TopBarHeight))};
}

Vector2 LayoutEditorStage::ToStage(const Vector2& screen) const {
    const Rectangle& stage = Rectangle::Of(Object());
    // Local coordinates start at the stage's pivot; taking off the lower left corner moves the
    // origin there.
    return stage.ScreenToLocal(screen).value_or(Vector2(0)) - stage.Local().min;
}

void LayoutEditorStage::RefreshViews(bool animate) {
    _layoutSize = StageSize();
    // Before the stage has a width nothing can be placed. OnLateUpdate calls again once the size
    // changes.
    if (!_work || _layoutSize.x <= 0) return;
    const engine::Area area = Area();
    for (const auto& view : _views) {
        const ControlLayoutItem* item = _work->Find(view->Id());
        // A control that the layout doesn't contain keeps its view, only switched off, so another
        // layout can bring it back.
        view->Object().SetActive(item != nullptr);
        if (!item) continue;
        const Vector2 center = Geometry::Center(*item, _layoutSize, SizeOf(*item), area);
        if (animate) {
            view->AnimateTo(center, item->scale, item->hidden, area.min.y);
        } else {
            view->SetState(center, item->scale, item->hidden, area.min.y);
        }
    }
    PlaceInspector();
}

void LayoutEditorStage::OnLateUpdate() {
    // Places are worked out from the stage's size, so a resized stage needs them anew, without
    // animation.
    if (!Same(StageSize(), _layoutSize)) RefreshViews(false);
}

// Selecting

void LayoutEditorStage::Select(LayoutEditorControlView& view, bool showInspector) {
    // Clears the old selection first, which also closes the inspector and raises Touched. So
    // selecting raises Touched too, even for the view already selected.
    Deselect();
    _selected = view;
    view.SetSelected(true);
    // Makes the view the last of its siblings, so that it lies on top where controls overlap.
    view.Object().SetSiblingIndex(int(_views.size()) - 1);
    _hint->SetActive(false);
    const ControlLayoutItem* item = _work->Find(view.Id());
    if (!showInspector || !item) return;
    _inspector->Show(*item, view.Id() == ControlId::AltAction || view.Id() == ControlId::Crouch);
    PlaceInspector();
}

void LayoutEditorStage::Deselect() {
    if (_selected) _selected->SetSelected(false);
    _selected = nullptr;
    _inspector->Hide();
    _hint->SetActive(true);
    Touched.Raise();
}

void LayoutEditorStage::ClickControl(LayoutEditorControlView& view) { Select(view, true); }

void LayoutEditorStage::OnPointerClick(PointerEvent& event) {
    // A click inside the inspector must keep the selection, or its settings would lose their
    // control.
    if (!event.hit.object || !event.hit.object->IsBelow(_inspector->Object())) Deselect();
}

void LayoutEditorStage::PlaceInspector() {
    if (_selected && _inspector->IsShown()) _inspector->PlaceNear(*_selected, Area());
}

// Dragging

void LayoutEditorStage::BeginDragControl(LayoutEditorControlView& view, const Vector2& screen) {
    // Leaves the inspector closed, so it isn't in the way of the drag.
    Select(view, false);
    // Keeps the grabbed point under the pointer; without it the control's centre would jump there.
    _dragOffset = view.Center() - ToStage(screen);
}

void LayoutEditorStage::DragControl(LayoutEditorControlView& view, const Vector2& screen) {
    ControlLayoutItem* item = _work->Find(view.Id());
    if (!item) return;
    const Vector2 wanted = ToStage(screen) + _dragOffset;
    // Each axis snaps on its own, and only an axis without a snap target falls back to the grid.
    // The clamp comes last, so neither can push the control out of the area.
    const std::optional<float> snapX = SnapTarget(wanted.x, view, 0), snapY = SnapTarget(wanted.y, view, 1);
    const auto onGrid = [](float value) { return RoundToEven(value / GridStep) * GridStep; };
    const Vector2 target(snapX.value_or(onGrid(wanted.x)), snapY.value_or(onGrid(wanted.y)));
    const Vector2 center = Geometry::ClampCenter(target, SizeOf(*item), Area());
    Geometry::WriteCenter(*item, center, StageSize());
    view.SetState(center, item->scale, item->hidden, Area().min.y);
    ShowGuide(*_verticalGuide, snapX, center, 0);
    ShowGuide(*_horizontalGuide, snapY, center, 1);
}

void LayoutEditorStage::EndDragControl() {
    _verticalGuide->Object().SetActive(false);
    _horizontalGuide->Object().SetActive(false);
    Edited.Raise();
}

/// The nearest of the stage's centre line and the other controls' centres, if one is near enough.
std::optional<float> LayoutEditorStage::SnapTarget(float value, const LayoutEditorControlView& dragged,
                                                   int axis) const {
    std::optional<float> best;
    const auto consider = [&](float candidate) {
        const float distance = std::abs(candidate - value);
        // The first candidate has to be within SnapDistance, later ones strictly nearer than the
        // best. For a value of 100, 104 gives way to 97, but not to 96. As the centre line is
        // considered first, it wins a tie.
        if (best ? distance < std::abs(*best - value) : distance <= SnapDistance) best = candidate;
    };
    consider(StageSize()[axis] / 2);
    for (const auto& view : _views) {
        if (view.Get() != &dragged && view->Object().IsActive()) consider(view->Center()[axis]);
    }
    return best;
}

// Resizing and switching

float LayoutEditorStage::GetScale(ControlId id) const {
    const ControlLayoutItem* item = _work->Find(id);
    return item ? item->scale : 1;
}

// Serves both the handle and the inspector, so the rounding and limits are the same for both.
void LayoutEditorStage::SetScale(ControlId id, float scale) {
    ControlLayoutItem* item = _work->Find(id);
    if (!item) return;
    // Rounds to twentieths: 1.13 becomes 22.6, then 23, then 1.15.
    item->scale = std::clamp(RoundToEven(scale * 20) / 20, ControlLayoutItem::MinScale, ControlLayoutItem::MaxScale);
    LayoutEditorControlView& view = View(id);
    const Vector2 center = Geometry::ClampCenter(view.Center(), SizeOf(*item), Area());
    // A larger control may stick out of the area and be moved back in. Only then is the position
    // written; otherwise the stored one stays as it was.
    if (!Same(center, view.Center())) Geometry::WriteCenter(*item, center, StageSize());
    view.SetState(center, item->scale, item->hidden, Area().min.y);
    // Shows the rounded and limited value. This raises no OnScaleChanged, so it doesn't lead back
    // here.
    if (_inspector->IsShown()) _inspector->SetScale(item->scale);
    // The control's width has changed, and the inspector keeps its distance from the edge.
    PlaceInspector();
    Edited.Raise();
}

// Takes the member to set, so that both toggles share one path. Without a selection it does
// nothing.
void LayoutEditorStage::SetFlag(bool ControlLayoutItem::* flag, bool value) {
    ControlLayoutItem* item = _selected ? _work->Find(_selected->Id()) : nullptr;
    if (!item) return;
    item->*flag = value;
    _selected->SetState(_selected->Center(), item->scale, item->hidden, Area().min.y);
    Edited.Raise();
}
