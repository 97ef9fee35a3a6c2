/*
 * Shows touch controls in the layout editor and passes what the user does with them to the stage.
 * Views and handles turn pointer events into calls on the LayoutEditorStage, which changes the
 * layout and then calls SetState or AnimateTo on the view. The inspector raises events instead and
 * knows nothing of the stage. Init has to run before a view or handle gets input, since both call
 * their owner unchecked.
 */
#include "game/menus/controls/LayoutEditorControls.h"

#include "engine/math/Curve.h"
#include "engine/math/Rounding.h"
#include "engine/text/EnumNames.h"
#include "engine/ui/layout/Layout.h"
#include "game/input/layouts/ControlLayoutGeometry.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/menus/controls/LayoutEditorStage.h"
#include "game/ui/settings/SliderCustom.h"

using namespace engine;

// The handle

void LayoutEditorResizeHandle::Init(LayoutEditorStage& owner, LayoutEditorControlView& view) {
    _owner = owner;
    _view = view;
}

float LayoutEditorResizeHandle::DistanceTo(const PointerEvent& event) const {
    return Length(_owner->ToStage(event.position) - _view->Center());
}

void LayoutEditorResizeHandle::OnBeginDrag(PointerEvent& event) {
    // The minimum keeps the division in OnDrag from blowing up when the drag starts near the
    // centre. A start at 5 counts as 20, so at a distance of 30 the scale is 1.5 times the first
    // one.
    _startDistance = std::max(DistanceTo(event), 20.f);
    _startScale = _owner->GetScale(_view->Id());
}

void LayoutEditorResizeHandle::OnDrag(PointerEvent& event) {
    // Computed from the start of the drag and not from the last event, so the stage's rounding of
    // the scale doesn't add up.
    _owner->SetScale(_view->Id(), DistanceTo(event) * _startScale / _startDistance);
}

void LayoutEditorResizeHandle::OnEndDrag(PointerEvent&) { _owner->Edited.Raise(); }

// The view

void LayoutEditorControlView::Init(LayoutEditorStage& owner, const ControlVisual& visual) {
    _owner = owner;
    _id = visual.Id;
    Object().name = "Control " + EnumName(_id);
    _hole->sprite = visual.Hole;
    _hole->color = visual.HoleColor;
    _icon->sprite = visual.Icon;
    _icon->Object().SetActive(visual.Icon != nullptr);
    SetLabel(visual.LabelKey);
    _handle->Init(owner, *this);
    SetSelected(false);
}

void LayoutEditorControlView::SetSelected(bool selected) {
    _selection->SetActive(selected);
    _handle->Object().SetActive(selected);
}

void LayoutEditorControlView::SetLabel(const std::string& key) { LocalizedTextBinding::SetText(_labelText, key); }

void LayoutEditorControlView::SetState(const Vector2& center, float scale, bool hidden, float bottomLimit) {
    // A move still running would overwrite this place in the next OnUpdate.
    _move.reset();
    Place(center, scale);
    SetLook(center, scale, hidden, bottomLimit);
}

void LayoutEditorControlView::AnimateTo(const Vector2& center, float scale, bool hidden, float bottomLimit) {
    // The starting scale is taken from the width on screen, so a move that interrupts another goes
    // on from where the view is now.
    _move = Move{Center(), center, Rect().Width() / ControlLayoutGeometry::BaseSize(_id), scale};
    // The look changes at once, and the label's side is chosen for the destination, not for the
    // way there.
    SetLook(center, scale, hidden, bottomLimit);
}

void LayoutEditorControlView::Place(const Vector2& center, float scale) {
    Rect().SetSize(Vector2(ControlLayoutGeometry::BaseSize(_id) * scale));
    Rect().SetAnchoredPosition(center);
}

void LayoutEditorControlView::SetLook(const Vector2& center, float scale, bool hidden, float bottomLimit) {
    constexpr float labelGap = 8;
    _faceGroup->alpha = hidden ? 0.28f : 1;
    _hiddenOutline->SetActive(hidden);
    _hiddenBadge->SetActive(hidden);
    Rectangle& label = _labelText->Rect();
    const float lowerEdge = center.y - ControlLayoutGeometry::BaseSize(_id) * scale / 2;
    // With a lower edge at 50 and a label 20 high, the label would reach down to 22: it goes below
    // for a limit of 20 and above for one of 30.
    const bool isBelow = lowerEdge - labelGap - label.Height() >= bottomLimit;
    const Vector2 anchor(0.5f, isBelow ? 0 : 1);
    label.SetPlace({anchor, anchor, {0.5f, 1 - anchor.y}, {0, isBelow ? -labelGap : labelGap}, label.Size()});
}

void LayoutEditorControlView::OnUpdate() {
    constexpr float moveSeconds = 0.35f;
    // Runs past the goal and back: a move of 100 units is at 106 after 70% of the time and ends at
    // 100.
    static const Curve overshoot{{{.time = 0, .value = 0, .outTangent = 3}, {0.7f, 1.06f}, {1, 1}}};
    if (!_move) return;
    _move->time += Time::UnscaledDelta();
    // Capped at 1, so that the last step lands exactly on the goal before the move is dropped.
    const float k = overshoot.Evaluate(std::min(_move->time / moveSeconds, 1.f));
    Place(_move->from + (_move->to - _move->from) * k, _move->scaleFrom + (_move->scaleTo - _move->scaleFrom) * k);
    if (_move->time >= moveSeconds) _move.reset();
}

void LayoutEditorControlView::OnPointerClick(PointerEvent&) { _owner->ClickControl(*this); }
void LayoutEditorControlView::OnBeginDrag(PointerEvent& event) { _owner->BeginDragControl(*this, event.position); }
void LayoutEditorControlView::OnDrag(PointerEvent& event) { _owner->DragControl(*this, event.position); }
void LayoutEditorControlView::OnEndDrag(PointerEvent&) { _owner->EndDragControl(); }

// The inspector

void LayoutEditorInspector::OnCreate() {
    _size->OnUpdateValue.Subscribe(*this, [this](float value) {
        // Snaps the slider to whole steps: 47 becomes 45, and listeners get 0.45. The value is set
        // back without notifying, or this handler would call itself.
        const float percent = RoundToEven(value / Step) * Step;
        _size->SetValueWithoutNotify(percent);
        OnScaleChanged.Raise(percent / 100);
    });
    _hidden->changed.Subscribe(*this, [this](bool isOn) { OnHiddenChanged.Raise(isOn); });
    _hold->changed.Subscribe(*this, [this](bool isOn) { OnHoldChanged.Raise(isOn); });
}

void LayoutEditorInspector::Show(const ControlLayoutItem& item, bool canHold) {
    Object().SetActive(true);
    _holdRow->SetActive(canHold);
    SetScale(item.scale);
    // Without notifying, since showing a control must not count as the user's edit of it.
    _hidden->SetIsOnWithoutNotify(item.hidden);
    _hold->SetIsOnWithoutNotify(item.hold);
}

void LayoutEditorInspector::SetScale(float scale) { _size->SetValueWithoutNotify(RoundToEven(scale * 100)); }

void LayoutEditorInspector::PlaceNear(const LayoutEditorControlView& control, const Area& area) {
    constexpr float gap = 30;
    // The inspector may just have been shown or had its hold row switched, and its size is needed
    // below.
    Layout::RebuildChanged();
    Rectangle& rect = Rectangle::Of(Object());
    // For a control at 700 in an area centred on 500 the inspector goes to the left. The clamp
    // below may push it back over the control where there is too little room.
    const float side = control.Center().x > area.Center().x ? -1 : 1;
    const Vector2 beside = control.Center() + Vector2(side * (control.Rect().Width() / 2 + gap + rect.Width() / 2), 0);
    rect.SetAnchoredPosition(ControlLayoutGeometry::ClampCenter(beside, rect.Size(), area));
}
