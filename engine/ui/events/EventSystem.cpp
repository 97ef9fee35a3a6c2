/*
 * Turns touches and mouse buttons into pointer events for the objects under them. A step of the
 * frame loop lets the current system read the devices and call Press, Move, Release or Cancel,
 * which work on the Pointer with the given id. Press picks the targets for click, drag and down;
 * Move updates the hover and may start a drag; LetGo ends a press and may click. CountTap filters
 * quick taps, and Select tracks the selected object, which a press elsewhere clears.
 */
#include "engine/ui/events/EventSystem.h"

#include "engine/draw/Screen.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

/// The minimum drag distance in inches, when the screen's DPI is known.
constexpr float thresholdInches = 0.05f;

}  // namespace

struct EventSystem::Pointer {
    PointerEvent event;
    bool isDown = false;
    std::vector<Ref<SceneObject>> hovered;  ///< the objects that got an enter event, innermost first
};

/// Quick taps on one place.
struct EventSystem::Taps {
    std::optional<Vector2> place;  ///< none while the mouse is captured
    double lastTime = 0, countedTime = 0;
    Ref<SceneObject> hit, target;  ///< what the first has met, and what it would click
    int count = 0;
};

EventSystem::EventSystem() = default;
EventSystem::~EventSystem() = default;

Ref<EventSystem> EventSystem::Current() { return Running().empty() ? nullptr : Running().back(); }

void EventSystem::OnEnable() {
    // The static makes the step register once, however many systems are enabled; RunCurrent looks
    // up the current one each time.
    [[maybe_unused]] static const bool isAdded = FrameLoop::Add("PointerEvents", {"Widgets", RunCurrent});
    Listed::OnEnable();
}

void EventSystem::OnDisable() {
    Listed::OnDisable();
    // Held controls get their up, end-drag and exit events, but no click.
    for (const auto& pointer : _pointers) Cancel(pointer->event.pointerId);
}

void EventSystem::RunCurrent() {
    if (Ref<EventSystem> system = Current()) system->ReadDevices();
}

void EventSystem::ReadDevices() {
    for (const Touch& touch : Input::Touches()) {
        switch (touch.phase) {
            case TouchPhase::Began: Press(touch.id, touch.position); break;
            case TouchPhase::Moved: Move(touch.id, touch.position); break;
            case TouchPhase::Stationary: break;
            case TouchPhase::Ended: Release(touch.id, touch.position); break;
            case TouchPhase::Cancelled: Cancel(touch.id); break;
        }
    }

    constexpr std::pair<Button, PointerButton> buttons[] = {{Button::MouseLeft, PointerButton::Left},
                                                            {Button::MouseRight, PointerButton::Right},
                                                            {Button::MouseMiddle, PointerButton::Middle}};
    Vector2 position = Input::MousePosition();
    if (Input::IsCursorLocked()) {
        // _sawMouse turns false below, so this cancels once and not in every captured frame.
        // _lastUnseen then keeps the mouse out until it moves or its left button goes down.
        for (int i = 0; i < 3 && _sawMouse; ++i) Cancel(MouseId - i);
        _sawMouse = false;
        _lastUnseen = position;
        if (Input::IsHeld(Button::MouseLeft) || Input::WentUp(Button::MouseLeft)) {
            // Clicks while captured count as taps on nothing, with no place yet. A quick click
            // right after the cursor is freed is then dropped if it meets a control that has just
            // appeared.
            _taps = {{.lastTime = Time::Real(), .countedTime = Time::Real()}};
        }
        return;
    }
    // The mouse has no position until it is first used.
    _sawMouse |= position != _lastUnseen || Input::WentDown(Button::MouseLeft);
    if (!_sawMouse) return;
    for (int i = 0; i < 3; ++i) {
        int id = MouseId - i;
        bool wasDown = Get(id).isDown;
        if (i == 0 || wasDown) Move(id, position);
        // Both orders occur within one frame: a held button that goes up and down again ends the
        // old press first, while a button that was up is pressed before it is released.
        if (wasDown && Input::WentUp(buttons[i].first)) Release(id, position);
        if (Input::WentDown(buttons[i].first)) Press(id, Input::MousePressPosition(), buttons[i].second);
        if (!wasDown && Input::WentUp(buttons[i].first)) Release(id, position);
    }
    if (Input::Scroll() != Vector2(0)) Scroll(position, Input::Scroll());
}

EventSystem::Pointer& EventSystem::Get(int pointerId) {
    for (const auto& pointer : _pointers) {
        if (pointer->event.pointerId == pointerId) return *pointer;
    }
    // Every touch has a new id, so the entry of an ended one is reused.
    for (const auto& pointer : _pointers) {
        // Negative ids belong to the mouse buttons, which keep their own entries.
        if (pointerId < 0 || pointer->event.pointerId < 0 || pointer->isDown) continue;
        pointer->event.pointerId = pointerId;
        return *pointer;
    }
    // Allocated one by one, so a Pointer& held by a caller stays valid when the list grows.
    _pointers.push_back(std::make_unique<Pointer>());
    _pointers.back()->event.pointerId = pointerId;
    return *_pointers.back();
}

PointerHit EventSystem::Hit(const Vector2& position) {
    _hits.clear();
    Canvas::RaycastAll(position, _hits);
    return _hits.empty() ? PointerHit{} : _hits.front();
}

bool EventSystem::IsPointerOverWidget(int pointerId) const {
    return std::ranges::any_of(_pointers, [&](const auto& pointer) {
        return pointer->event.pointerId == pointerId && pointer->event.hit.object;
    });
}

/// Quick taps on one place, as wide as a finger, are meant for what was there at the first. Returns which of them this
/// is, or 0 if it meets something that has only appeared since.
int EventSystem::CountTap(const PointerEvent& press) {
    constexpr double timeToSee = 1;  // whoever still taps after that means what is there now
    const double now = Time::Real();
    // At 300 DPI this is 60; below 200 DPI the 40 holds.
    const float width = std::max(40.f, Screen::Dpi() * 0.2f);
    std::erase_if(_taps, [&](const Taps& taps) { return now - taps.lastTime >= RepeatTime; });
    auto taps = std::ranges::find_if(
        _taps, [&](const Taps& other) { return !other.place || Length(press.position - *other.place) < width; });
    if (taps != _taps.end()) {
        taps->lastTime = now;
        if (!taps->place) taps->place = press.position;
        // If what the first has met is still there, then that has missed, or this one is meant for a neighbour.
        const bool isMeant = taps->target == press.clickTarget || now - taps->countedTime >= timeToSee ||
                             Hit(*taps->place).object == taps->hit;
        if (!isMeant) return 0;
    }
    // A new target starts a count of its own; a press on nothing clickable leaves the other series
    // in place.
    if (taps == _taps.end() || taps->target != press.clickTarget) {
        if (press.clickTarget) _taps.clear();  // whoever taps another control has seen what is there now
        taps = _taps.insert(_taps.end(), {press.position, now, now, press.hit.object, press.clickTarget});
    }
    taps->countedTime = now;
    return ++taps->count;
}

void EventSystem::EndTaps() {
    if (!Current()) return;
    // The place and times stay. A quick tap at the same place now compares with nothing, so a
    // control there is ignored until the series runs out or a second has passed since the last
    // counted tap.
    for (Taps& taps : Current()->_taps) taps.hit = taps.target = nullptr;
}

void EventSystem::TakeUpDrag(SceneObject& control) {
    if (!Current()) return;
    for (const auto& pointer : Current()->_pointers) {
        if (!pointer->isDown) continue;
        PointerEvent& event = pointer->event;
        // One that came down while the control was hidden counts too, unless it meant something else.
        if (!event.dragTarget && !event.pressTarget) {
            const auto target = FindHandler<DragHandler>(Current()->Hit(event.pressPosition).object);
            if (target == control) event.dragTarget = target;
        }
        if (event.dragTarget != control) continue;
        // Lets MaybeDrag send a new begin event to the control, if the pointer is already far
        // enough from its press.
        event.isDragging = false;
        Current()->MaybeDrag(*pointer);
    }
}

void EventSystem::Press(int pointerId, const Vector2& position, PointerButton button) {
    Pointer& pointer = Get(pointerId);
    // A press without a release in between ends the old one with no click.
    if (pointer.isDown) LetGo(pointer, false);
    PointerEvent& event = pointer.event;
    // Clears what the last press left; hovered lies outside the event, so Hover still knows what
    // to exit.
    event = PointerEvent{.pointerId = pointerId, .button = button, .position = position, .pressPosition = position};
    event.hit = event.pressHit = Hit(position);
    event.rawPressTarget = event.hit.object;
    event.clickTime = Time::Real();
    pointer.isDown = true;
    Hover(pointer, event.hit.object);

    event.dragTarget = FindHandler<DragHandler>(event.hit.object);
    // Set before the loop, as a handler may clear it: a ScrollView does when the press stops a
    // fast fling.
    event.isEligibleForClick = true;
    for (SceneObject* object = event.dragTarget.Get(); object; object = object->Parent()) {
        Deliver<PossibleDragHandler>(*object, event);
    }
    event.clickTarget = FindHandler<PointerClickHandler>(event.hit.object);
    event.clickCount = event.isEligibleForClick ? CountTap(event) : 0;
    event.isEligibleForClick = event.clickCount > 0;
    // Such a press sends no down event and can't click, but the pointer stays down with its drag
    // target.
    if (!event.isEligibleForClick) {
        event.usesDragThreshold = true;  // it may still become a swipe
        return;
    }

    // Comes before the down event, whose handler may select something itself.
    if (_selected && FindHandler<SelectHandler>(event.hit.object) != _selected) Select(nullptr);
    Ref<SceneObject> target = DeliverUpwards<PointerDownHandler>(event.hit.object, event);
    event.pressTarget = target ? target : event.clickTarget;
}

void EventSystem::Move(int pointerId, const Vector2& position) {
    Pointer& pointer = Get(pointerId);
    PointerEvent& event = pointer.event;
    event.delta = position - event.position;
    event.position = position;
    // Looked up even without movement, since objects may appear or move under a resting mouse.
    event.hit = Hit(position);
    Hover(pointer, event.hit.object);
    if (pointer.isDown && event.delta != Vector2(0)) MaybeDrag(pointer);
}

void EventSystem::MaybeDrag(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    if (!event.dragTarget) return;
    if (!event.isDragging) {
        const float usual = std::max(dragThreshold, Screen::Dpi() * thresholdInches);
        const float threshold = event.usesDragThreshold ? usual : 0;
        const Vector2 way = event.position - event.pressPosition;
        if (Length(way) < threshold) return;
        event.isDragging = true;
        event.isEligibleForClick = false;
        // A pressed button is released when its list starts to scroll.
        if (event.pressTarget && event.pressTarget != event.dragTarget) {
            Deliver<PointerUpHandler>(*event.pressTarget, event);
            event.pressTarget = nullptr;
        }
        // A fast finger is far beyond the threshold by the next frame, and that way counts too.
        const Vector2 position = std::exchange(event.position, event.pressPosition + Normalized(way) * threshold);
        // With a threshold of 10 and a finger already 50 away, the drag begins at 10 and the drag
        // event then carries 50, so 40 of movement are kept.
        if (event.dragTarget) Deliver<BeginDragHandler>(*event.dragTarget, event);
        event.position = position;
    }
    if (event.dragTarget) Deliver<DragHandler>(*event.dragTarget, event);
}

void EventSystem::Release(int pointerId, const Vector2& position) {
    Pointer& pointer = Get(pointerId);
    if (!pointer.isDown) return;
    // Refreshes the hit that decides about the click, and delivers the last bit of a drag.
    if (position != pointer.event.position) Move(pointerId, position);
    LetGo(pointer, true);
    // A lifted finger points at nothing any more, while the mouse goes on hovering.
    if (pointerId < 0) return;
    pointer.event.hit = {};
    Hover(pointer, nullptr);
}

void EventSystem::LetGo(Pointer& pointer, bool mayClick) {
    PointerEvent& event = pointer.event;
    // Set first, so a Cancel from within a handler doesn't let go a second time.
    pointer.isDown = false;
    if (event.pressTarget) Deliver<PointerUpHandler>(*event.pressTarget, event);
    if (mayClick && event.isEligibleForClick && event.clickTarget &&
        FindHandler<PointerClickHandler>(event.hit.object) == event.clickTarget) {
        Deliver<PointerClickHandler>(*event.clickTarget, event);
    }
    if (event.isDragging && event.dragTarget) Deliver<EndDragHandler>(*event.dragTarget, event);
    event.isDragging = event.isEligibleForClick = false;
    event.pressTarget = event.dragTarget = event.rawPressTarget = nullptr;
}

void EventSystem::Cancel(int pointerId) {
    Pointer& pointer = Get(pointerId);
    if (pointer.isDown) LetGo(pointer, false);
    pointer.event.hit = {};
    Hover(pointer, nullptr);
}

void EventSystem::Scroll(const Vector2& position, const Vector2& notches) {
    PointerEvent event{.position = position, .scrollDelta = notches};
    event.hit = Hit(position);
    DeliverUpwards<ScrollHandler>(event.hit.object, event);
}

// A widget stays entered while the pointer is over one of its children.
void EventSystem::Hover(Pointer& pointer, const Ref<SceneObject>& object) {
    auto& hovered = pointer.hovered;
    if ((hovered.empty() ? nullptr : hovered.front()) == object) return;
    auto isAbove = [&](const Ref<SceneObject>& other) { return other && object && object->IsBelow(*other); };
    // When the pointer goes from a label in a button to an icon beside the button, label and
    // button are left, their common panel stays, and the icon is entered.
    while (!hovered.empty() && !isAbove(hovered.front())) {
        Ref<SceneObject> left = hovered.front();
        hovered.erase(hovered.begin());
        if (left) Deliver<PointerExitHandler>(*left, pointer.event);
    }
    std::vector<Ref<SceneObject>> entered;
    for (SceneObject* above = object.Get(); above; above = above->Parent()) {
        if (!hovered.empty() && hovered.front() == Ref<SceneObject>(above)) break;
        entered.emplace_back(above);
    }
    hovered.insert(hovered.begin(), entered.begin(), entered.end());
    // The list is complete by now, so a handler that leads back here finds it up to date.
    for (const Ref<SceneObject>& above : entered) {
        if (above) Deliver<PointerEnterHandler>(*above, pointer.event);
    }
}

void EventSystem::Select(Ref<SceneObject> object) {
    // Calls from within OnDeselect or OnSelect are ignored, and selecting the same object again
    // tells nobody.
    if (_isChangingSelection || object == _selected) return;
    _isChangingSelection = true;
    Ref<SceneObject> old = std::exchange(_selected, object);
    if (old) TellListeners<SelectHandler>(*old, std::mem_fn(&SelectHandler::OnDeselect));
    if (_selected) TellListeners<SelectHandler>(*_selected, std::mem_fn(&SelectHandler::OnSelect));
    _isChangingSelection = false;
}

}  // namespace engine
