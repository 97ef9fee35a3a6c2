// The widgets that the mini-games share.
#pragma once

#include "engine/audio/AudioSource.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/events/PointerEvent.h"

namespace MiniGames {

/// A key or lever with its own sprite and sound for press and release.
class CustomButton : public engine::Component,
                     public engine::PointerDownHandler,
                     public engine::PointerUpHandler,
                     public engine::PointerEnterHandler,
                     public engine::PointerExitHandler {
public:
    // Set by the scene; all are optional
    engine::SpriteRef _pressedSprite;
    engine::SpriteRef _disabledSprite;
    engine::Ref<engine::AudioSource> _audio;
    engine::AudioClipPtr _downClip, _upClip;

    engine::Event<> OnDown;
    engine::Event<> OnUp;  ///< only for a release over the button

    bool Interactable() const { return _isInteractable; }
    void SetInteractable(bool interactable);

    void OnCreate() override;
    void OnPointerDown(engine::PointerEvent&) override;
    void OnPointerUp(engine::PointerEvent&) override;
    void OnPointerEnter(engine::PointerEvent&) override { _isPointerOver |= _isInteractable; }
    void OnPointerExit(engine::PointerEvent&) override { _isPointerOver = false; }

private:
    void ShowState();
    void Play(const engine::AudioClipPtr& clip);

    engine::Ref<engine::Picture> _image;
    engine::SpriteRef _defaultSprite;
    bool _isInteractable = true;
    bool _isPointerOver = false;
    bool _isPress = false;
};

/// Shows the price of a start; hidden when it is free.
class PaidStartElement : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Label> _paidStartText;
    engine::Ref<engine::Picture> _coinImage;

    int32_t Price() const { return _price; }
    void SetPrice(int32_t price);
    void SetIcon(engine::SpriteRef coinSprite) { _coinImage->sprite = std::move(coinSprite); }

private:
    int32_t _price = 0;
};

/// Offers a start for an ad to a player who cannot pay.
class PanelLaunchFromAd : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _iconCurrency;

    void Show(std::function<void()> callBack, engine::SpriteRef iconCurrency);
    void StartAD();
    void Hide() { Object().SetActive(false); }

private:
    std::function<void()> _action;
};

/// Shows a control only while a rewarded ad is loaded.
class RewardAdOffer : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _control;

    void OnEnable() override { OnUpdate(); }
    void OnUpdate() override;
};

/// Shows what was won, until it is claimed.
class PopupPanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _rewardImage;
    engine::Ref<engine::Label> _rewardText;
    engine::Ref<engine::SceneObject> _content;  ///< grows in
    float _timeAappearanceontent = 0.3f;
    engine::Ref<engine::ParticleSystem> _confetiEffect;
    engine::Ref<engine::Picture> _background;  ///< fades in
    engine::Ref<engine::AudioSource> _audioOpen;

    void Show(engine::SpriteRef sprite, int32_t amount);
    void Hide() { Object().SetActive(false); }

    void OnCreate() override { _opacity = _background->color.a; }

private:
    engine::Routine ShowPopup();
    void Appear(float progress);

    float _opacity = 1;
};

/// A spinning decoration.
class Rotate : public engine::Component {
public:
    // Set by the scene
    engine::Vector3 speed{0};  ///< degrees per second

    void OnUpdate() override;
};

}  // namespace MiniGames
