/*
 * Compares the scale that the pointer state asks for with the one last applied, and closes the gap
 * frame by frame, either by a fixed step or by a share of what is left.
 */
#include "game/ui/widgets/InteractiveCell.h"

#include "engine/frame/Time.h"

using namespace engine;

void InteractiveCellScale::OnEnable() { SetScale(1); }

void InteractiveCellScale::OnUpdate() {
    const float wanted = WantedScale(_pressedScale, _hoveredScale);
    if (wanted != _currentScale) SetScale(MoveTowards(_currentScale, wanted, _sizechangeRate));
}

void InteractiveCellScale::SetScale(float scale) {
    _currentScale = scale;
    _content->SetLocalScale(Vector3(scale));
}

void UiButtonAnimated::OnCreate() {
    _image = Object().Get<Picture>();
    _control = Object().Get<Selectable>();
}

void UiButtonAnimated::OnUpdate() {
    float wanted = WantedScale(_pressedScale, _hoveredScale);
    if (wanted != 1 && _control && !_control->CanBeUsed()) wanted = 1;
    if (wanted == _scale) return;
    const float next = Lerp(_scale, wanted, Time::Delta() * _animationSpeed);
    // Lerp alone may only creep nearer, so a close value snaps to the target and the early return
    // above can end the work.
    SetScale(Same(next, wanted) ? wanted : next);
}

void UiButtonAnimated::OnDisable() {
    InteractiveCell::OnDisable();
    SetScale(1);
}

void UiButtonAnimated::SetScale(float scale) {
    _scale = scale;
    Object().SetLocalScale(Vector3(scale));
    // Negative while shrunk: a size of 200 at scale 0.9 gives -10 for each side. A scale above 1
    // gives 0.
    const Vector2 margin = _image->Rect().Size() * (std::min(scale - 1, 0.0f) / 2);
    _image->pointerMargins = {margin.x, margin.y};
}
