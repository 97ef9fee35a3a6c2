/*
 * Follows the first finger that begins a drag and reports its movement through the subclass's
 * Measure. Drag events only store points; OnUpdate compares them with the previous ones and
 * reports once per update.
 */
#include "game/input/touch/TouchTrack.h"

#include "engine/ui/events/EventSystem.h"

using namespace engine;

void TouchTrack::OnBeginDrag(PointerEvent& event) {
    if (_pointerId) return;
    _pointerId = event.pointerId;
    _startPoint = _currentPoint = _lastpoint = event.position;
    Show();
    OnStart.Raise();
}

void TouchTrack::OnDrag(PointerEvent& event) {
    if (event.pointerId == _pointerId) _currentPoint = event.position;
}

void TouchTrack::OnEndDrag(PointerEvent& event) {
    if (event.pointerId == _pointerId) LetGo();
}

void TouchTrack::OnDisable() { Reset(); }

void TouchTrack::Reset() {
    LetGo();
    // Without this the next update would still report the finger's last movement.
    _lastpoint = _currentPoint;
    Report(Vector2(0));
}

/// The finger's last movement counts too: the next update reports it.
void TouchTrack::LetGo() {
    _pointerId.reset();
    // Makes an offset measured from the start, such as the stick's, zero from here on.
    _startPoint = _currentPoint;
    Show();
    OnEnd.Raise();
}

void TouchTrack::OnUpdate() {
    // The flag is cleared even when a drag has already begun, so this is tried once per enabling.
    if (std::exchange(_hasAppeared, false) && !_pointerId) {
        EventSystem::TakeUpDrag(Object());
        _lastpoint = _currentPoint;  // what the finger did meanwhile turns nothing
    }
    const Vector2 moved = Same(_currentPoint, _lastpoint) ? Vector2(0) : _currentPoint - _lastpoint;
    _lastpoint = _currentPoint;
    if (_pointerId) Show();
    Report(Measure(moved));
}

void TouchTrack::Report(const Vector2& offset) {
    _offset = offset;
    OnChange.Raise(offset);
}
