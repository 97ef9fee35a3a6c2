/*
 * Follows the value of the SwitchingComponent: each change places the panel between its two points
 * and dims the backdrop, and the end of a change switches the object off if Hide began it.
 */
#include "game/ui/widgets/SwitchingPanel.h"

void SwitchingPanel::OnCreate() {
    _switching = Object().Get<SwitchingComponent>();
    _switching->OnChangeValueEvent.Subscribe(*this, [this](float value) { UpdateSwitching(value); });
    _switching->OnEndChangeEvent.Subscribe(*this, [this] { EndClosing(); });
    // Must be read before UpdateSwitching first overwrites it. A backdrop of 0.6 gets 0.3 at value
    // 0.5.
    if (_background) _backgroundAlpha = _background->color.a;
    _switching->OffForce();
}

void SwitchingPanel::Show() {
    Object().SetActive(true);
    _isClosing = false;
    _switching->On();
}

void SwitchingPanel::Hide() {
    // Before OnCreate there is no slide to wait for.
    if (!_switching) return Object().SetActive(false);
    _isClosing = true;
    _switching->Off();
}

void SwitchingPanel::ForceShow() {
    Object().SetActive(true);
    _isClosing = false;
    _switching->OnForce();
}

void SwitchingPanel::ForceHide() { _switching->OffForce(); }

void SwitchingPanel::EndClosing() {
    // Clears the request as it is read, so the end of an opening leaves the object on.
    if (std::exchange(_isClosing, false)) Object().SetActive(false);
}

void SwitchingPanel::UpdateSwitching(float value) {
    const engine::Vector3 place = engine::Lerp(_hidePoint->Position(), _showPoint->Position(), value);
    _panel->SetPosition({place.x, place.y, 0});
    if (_background) _background->color.a = value * _backgroundAlpha;
}
