// The lobby window that lists the skins earned by ads, one card each.
#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/inhouse/Rotate.h"
#include "game/shop/ShopController.h"
#include "game/shop/offers/RewardSkins.h"
#include "game/ui/Window.h"

/// Needs a PushButton on the same object, which opens the skin in the shop.
class ButtonRewardSkin : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _buttonAd;
    engine::Ref<engine::Label> _buttonCount;
    engine::Ref<engine::Picture> _imageIcon;
    engine::Ref<engine::Label> _textName;
    engine::Ref<engine::Label> _textWeapon;
    engine::Ref<engine::SceneObject> _containerBuy;
    engine::Ref<engine::SceneObject> _containerReceived;

    void Init(AddrUsageHandle<WeaponSkinData> handle);
    const WeaponSkinData& Data() const { return *_skinHandle; }
    void SetCount(int32_t current, int32_t max) { _buttonCount->SetText(RewardSkins::CountText(current, max)); }
    void SetReceived(bool received);

    engine::Event<ButtonRewardSkin&> OnClickWeaponEvent;
    engine::Event<ButtonRewardSkin&> OnClickAdEvent;

    void OnCreate() override;

private:
    AddrUsageHandle<WeaponSkinData> _skinHandle;
};

class RewardSkinWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    const engine::Template* _skinButtonPrefab = nullptr;
    engine::Ref<engine::SceneObject> _skinButtonContainer;
    engine::Ref<engine::Label> _adCount;
    engine::Ref<Rotate> _loadIndicator;
    engine::Ref<engine::SceneObject> _lockPanel;  ///< shown when today's views are used up
    engine::Ref<engine::Label> _unlockTimer;
    RewardSkinsSet _rewardSkinsSet;

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    /// Sends no analytics event.
    void Open() override;
    void OpenFromUi() { OpenTracked(LobbyOpenSource::Ui); }
    void OpenFromScene() { OpenTracked(LobbyOpenSource::Scene); }
    void Close() override;

    void UpdateContent();

private:
    void OpenTracked(LobbyOpenSource source);
    engine::Task<> CreateButtons();
    void UpdateButton(ButtonRewardSkin& card);
    void ShowInShop(const ButtonRewardSkin& card);
    void WatchAd(const ButtonRewardSkin& card);

    std::vector<engine::Ref<ButtonRewardSkin>> _buttons;
    bool _hasBegunLoading = false;
    engine::Subscription _ticked, _refilled;
};
