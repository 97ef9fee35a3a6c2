/*
 * These widgets turn player input, prices, rewards and ad state into sprites, text, sounds and
 * active flags on scene objects. Input handlers and setters store a small state first and then
 * redraw from it, while the animated widgets advance by frame time.
 */
#include "game/shop/minigames/MiniGameWidgets.h"

#include "game/sdk/TessaroInit.h"

using namespace engine;
using Tessaro::TessaroInit;

namespace MiniGames {

void CustomButton::OnCreate() {
    _image = Object().Get<Picture>();
    // Keeps the scene's sprite before ShowState can replace it, as it is the fallback for every
    // state.
    _defaultSprite = _image->sprite;
    ShowState();
}

void CustomButton::SetInteractable(bool interactable) {
    _isInteractable = interactable;
    // This may be called before OnCreate has found the picture; OnCreate then shows the stored
    // state.
    if (_image) ShowState();
}

void CustomButton::OnPointerDown(PointerEvent&) {
    if (!_isInteractable) return;
    // The pointer may have entered while the button was disabled.
    _isPress = _isPointerOver = true;
    ShowState();
    Play(_downClip);
    OnDown.Raise();
}

// Acts only on a press that was accepted, even if the button has been disabled since. A release
// outside restores the sprite and plays the sound but does not raise OnUp.
void CustomButton::OnPointerUp(PointerEvent&) {
    if (!std::exchange(_isPress, false)) return;
    ShowState();
    Play(_upClip);
    if (_isPointerOver) OnUp.Raise();
}

// A press takes precedence over the disabled look, and a missing sprite falls back to the default
// one.
void CustomButton::ShowState() {
    if (_isPress && _pressedSprite) {
        _image->sprite = _pressedSprite;
    } else {
        _image->sprite = !_isInteractable && _disabledSprite ? _disabledSprite : _defaultSprite;
    }
}

void CustomButton::Play(const AudioClipPtr& clip) {
    if (!_audio) return;
    // Without a clip, the source plays whichever one it already holds.
    if (clip) _audio->clip = clip;
    _audio->Play();
}

void PaidStartElement::SetPrice(int32_t price) {
    _price = price;
    _paidStartText->SetText(std::to_string(price));
    Object().SetActive(price > 0);
}

void PanelLaunchFromAd::Show(std::function<void()> callBack, SpriteRef iconCurrency) {
    _action = std::move(callBack);
    _iconCurrency->sprite = std::move(iconCurrency);
    Object().SetActive(true);
}

void PanelLaunchFromAd::StartAD() {
    TessaroInit::Instance()->AdManager().ShowRewardAd(_action, {}, {}, true);
    Hide();
}

void RewardAdOffer::OnUpdate() { _control->SetActive(TessaroInit::Instance()->AdManager().IsRewardLoaded()); }

void PopupPanel::Show(SpriteRef sprite, int32_t amount) {
    _rewardImage->sprite = std::move(sprite);
    _rewardText->SetText(std::to_string(amount));
    Object().SetActive(true);
    _audioOpen->Play();
    StartRoutine(ShowPopup());
}

Routine PopupPanel::ShowPopup() {
    _confetiEffect->Play();
    for (float progress = 0; progress < 1; progress += Time::Delta() / _timeAappearanceontent) {
        Appear(progress);
        co_yield {};
    }
    // The loop ends before it draws a progress of 1, so the full size and opacity are set here.
    Appear(1);
}

// Scales the opacity recorded in OnCreate: with 0.6 in the scene, a progress of 0.5 gives an alpha
// of 0.3.
void PopupPanel::Appear(float progress) {
    _content->SetLocalScale(Vector3(progress));
    _background->color.a = _opacity * progress;
}

void Rotate::OnUpdate() { Object().SetLocalRotation(Object().LocalRotation() * Euler(speed * Time::Delta())); }

}  // namespace MiniGames
