/*
 * Shows a card for each loaded skin of the reward type, with its points, whether it is owned and
 * the views left today. The first Open starts CreateButtons, which loads the skins and builds the
 * cards once. UpdateContent then refreshes them on opening, after a rewarded ad and when the views
 * are refilled. Cards merely raise events; the window reacts by opening the shop or starting an
 * ad.
 */
#include "game/shop/offers/RewardSkinWindow.h"

#include "game/localisation/LocalizedTextBinding.h"
#include "game/shop/Purchases.h"
#include "game/shop/weapons/ShopWeaponController.h"

using namespace engine;
using Project::Scripts::Analytics::Facades::LobbyAnalytics;
using Shop::Progress;

void ButtonRewardSkin::OnCreate() {
    Object().Get<PushButton>()->clicked.Subscribe(*this, [this] { OnClickWeaponEvent.Raise(*this); });
    _buttonAd->clicked.Subscribe(*this, [this] { OnClickAdEvent.Raise(*this); });
}

void ButtonRewardSkin::Init(AddrUsageHandle<WeaponSkinData> handle) {
    // Stored first, because Data() in the lines below reads through this handle.
    _skinHandle = std::move(handle);
    _imageIcon->sprite = Data().sprite;
    LocalizedTextBinding::SetText(_textName, Data().key);
    LocalizedTextBinding::SetText(_textWeapon, EnumName(Data().weaponKey));
}

void ButtonRewardSkin::SetReceived(bool received) {
    _containerReceived->SetActive(received);
    _containerBuy->SetActive(!received);
}

void RewardSkinWindow::Open() {
    Window::Open();
    UpdateContent();
    // The flag is set before loading ends, so closing and reopening the window meanwhile does not
    // build the cards twice.
    if (!std::exchange(_hasBegunLoading, true)) CreateButtons().Forget();
    Timer* refill = RewardSkins::Timer();
    if (!refill) return;
    _ticked = refill->OnTimerTickEvent.Subscribe([this](Timer& timer) { _unlockTimer->SetText(timer.TimeString()); });
    _refilled = refill->OnTimeoutEvent.Subscribe([this] { UpdateContent(); });
}

void RewardSkinWindow::OpenTracked(LobbyOpenSource source) {
    Open();
    LobbyAnalytics::RewardSkinsOpened(source);
}

void RewardSkinWindow::Close() {
    // Read before the base class closes the window, so that closing one that is not open sends no
    // event.
    const bool wasOpen = IsActive();
    Window::Close();
    _ticked.End();
    _refilled.End();
    if (wasOpen) LobbyAnalytics::RewardSkinsClosed();
}

Task<> RewardSkinWindow::CreateButtons() {
    _loadIndicator->Reset();
    _loadIndicator->Object().SetActive(true);
    const auto skins = co_await WithCancellation(_rewardSkinsSet.GetAllSkinsAsync(), LifetimeToken());
    for (const auto& skin : skins) {
        if (skin->unlockType != SkinUnlockType::Reward) continue;
        const Ref card = _skinButtonPrefab->Instantiate(_skinButtonContainer.Get()).Get<ButtonRewardSkin>();
        card->OnClickWeaponEvent.Subscribe(*this, [this](ButtonRewardSkin& clicked) { ShowInShop(clicked); });
        card->OnClickAdEvent.Subscribe(*this, [this](ButtonRewardSkin& clicked) { WatchAd(clicked); });
        card->Init(skin);
        _buttons.push_back(card);
    }
    // Init leaves the points and the received state unset; this fills them in for the new cards.
    UpdateContent();
    _loadIndicator->Object().SetActive(false);
}

void RewardSkinWindow::UpdateContent() {
    for (const auto& card : _buttons) UpdateButton(*card);
    _lockPanel->SetActive(!RewardSkins::HasViewsLeft());
    _adCount->SetText(RewardSkins::CountText(RewardSkins::ViewsLeft(), RewardSkinData::MAX_AD_COUNT));
}

void RewardSkinWindow::UpdateButton(ButtonRewardSkin& card) {
    const WeaponSkinData& skin = card.Data();
    // Comes before the state is read, so a skin unlocked here appears as received at once.
    RewardSkins::CatchUp(skin);
    card.SetCount(RewardSkins::GetInfo(skin.Id()).count, skin.rewardCount);
    card.SetReceived(Progress().weaponUnlockedStorage.HaveWeapon(skin.Id()));
}

void RewardSkinWindow::ShowInShop(const ButtonRewardSkin& card) {
    // Selected before the page is shown: its Fill then finds a displayed weapon and does not pick
    // the first one instead.
    ShopController::Instance()->ShopWeaponController().SelectWeapon(card.Data().Id());
    ShopController::Instance()->Show(ShopPage::Weapons, LobbyOpenSource::Ui);
}

void RewardSkinWindow::WatchAd(const ButtonRewardSkin& card) {
    // The ad can outlast the window, so the callback checks a Ref instead of capturing this.
    RewardSkins::TryEarn(card.Data(), [self = Ref(*this)] {
        if (self) self->UpdateContent();
    });
}
