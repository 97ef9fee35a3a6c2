/*
 * Switches between the shop's pages, opens and closes its screen, and reports visits. Show
 * activates one page and deactivates the others, opens the screen, then raises OnShowPage and
 * sends the analytics. The screen's close event leads to ReportClosed. OnCreate must run before
 * Show, since it fills the instance slot and sets up the weapon and character pages.
 */
#include "game/shop/ShopController.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/sdk/TessaroInit.h"
#include "game/shop/CameraToUI.h"
#include "game/shop/Purchases.h"
#include "game/shop/characters/CharacterSkinsSelector.h"
#include "game/shop/weapons/ShopWeaponController.h"

using namespace engine;
using namespace Project::Scripts::Analytics::Facades;
using Tessaro::TessaroInit;

// Show calls this on a page switch too, so the backdrop is captured anew each time.
void ShopScreen::Open() {
    ScreenUI::Open();
    _cameraToUIBg->CaptureFrame();
    TessaroInit::Instance()->AdManager().HideAdvancedBanners();
}

void ShopScreen::Close() {
    ScreenUI::Close();
    _cameraToUIBg->ReleaseFrame();
    TessaroInit::Instance()->AdManager().ShowAdvancedBanners(false);
}

static constexpr auto& Registered = InstanceSlot<ShopController>;

Ref<ShopController> ShopController::Instance() { return Registered(); }

Shop::ShopWeaponController& ShopController::ShopWeaponController() const { return *_shopWeaponController; }

void ShopController::OnCreate() {
    Registered() = this;
    _shopWeaponController->Init();
    _characterSkinsSelector->Init();
    _shopScreen->OnCloseScreen.Subscribe(*this, [this](UI::ScreenUI&) { ReportClosed(); });
}

void ShopController::Show(ShopPage page, LobbyOpenSource source) {
    _currentPage = page;
    _shopWeaponController->SetActive(page == ShopPage::Weapons);
    _shopCurrencyObj->SetActive(page == ShopPage::Currency);
    _characterSkinsSelector->SetActive(page == ShopPage::CharacterSkins);
    _shopScreen->Open();
    OnShowPage.Raise(page);
    LobbyAnalytics::ShopOpened(page, source);
    Shop::ReportFirst("OPEN_SHOP", FirstTimeAnalytics::ShopOpened);
}

void ShopController::ReportClosed() {
    // Clears the page while reading it, so a second close event reports nothing. After Weapons and
    // then Currency, one closing is reported, for Currency.
    if (const auto page = std::exchange(_currentPage, {})) LobbyAnalytics::ShopClosed(*page);
}

void ShowShopButton::OnCreate() {
    // The instance is looked up at the click, so the controller may be created after this button.
    Object().Get<PushButton>()->clicked.Subscribe(
        *this, [this] { ShopController::Instance()->Show(_page, LobbyOpenSource::Ui); });
}
