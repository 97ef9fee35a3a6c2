/*
 * Takes payment for shop items, unlocks weapon skins, and sends the notices and analytics that
 * follow. A purchase starts with PayOrShowExchange, and only a true result may lead on to
 * unlocking, saving and reporting.
 */
#include "game/shop/Purchases.h"

#include "game/analytics/PurchaseAnalytics.h"
#include "game/app/connection/NoticeQueue.h"
#include "game/localisation/LocalizationManager.h"
#include "game/profile/AnalyticsSave.h"
#include "game/sdk/Analytics.h"
#include "game/shop/ShopController.h"

using Project::Scripts::Analytics::Facades::PurchaseAnalytics;

bool Shop::CanPressBuy(const Resource& price) {
    return price.type == ResourceType::Gem || Progress().resource.HasEnough(price);
}

bool Shop::PayOrShowExchange(const Resource& price) {
    if (Progress().resource.TrySpend(price)) return true;
    ShopController::Instance()->Show(ShopPage::Currency, LobbyOpenSource::Ui);
    return false;
}

void Shop::GiveSkin(const WeaponId& skin) {
    WeaponUnlockedStorageData& owned = Progress().weaponUnlockedStorage;
    // Asked before AddSkin, after which the weapon would count as owned and its first skin would
    // be neither equipped nor announced as a new weapon.
    const bool isFirst = !owned.HaveWeapon(skin.weaponKey);
    if (isFirst) Progress().weaponSelectStorage.SetSelectSkin(skin);
    owned.AddSkin(skin);
    const std::string weapon = engine::EnumName(skin.weaponKey);
    isFirst ? Announce("Shop.NewWeapon", {weapon}) : Announce("Shop.NewSkin", {weapon, skin.skinKey});
}

void Shop::Announce(const char* textKey, std::vector<std::string> nameKeys) {
    // The names are looked up when the callback runs, and joined with spaces. It owns the keys but
    // holds textKey as a bare pointer, so pass a string literal or other text that outlives the
    // notice.
    Project::App::NoticeQueue::Send([textKey, keys = std::move(nameKeys)] {
        std::string names;
        for (const std::string& key : keys) names += (names.empty() ? "" : " ") + LocalizationManager::GetText(key);
        return LocalizationManager::GetText(textKey, names);
    });
}

std::string Shop::ProductId(const WeaponId& skin) { return fmt::format("{0}_{1}", skin.weaponKey, skin.skinKey); }

void Shop::ReportPurchase(const Resource& price, const std::string& productId, const std::string& productName) {
    const bool isHard = price.type == ResourceType::Gem;
    // Gems are reported as hard and Obolin as soft; a price of another type is dropped.
    if (!isHard && price.type != ResourceType::Obolin) return;
    Analytics::SendEvent(isHard ? AnalyticsEventName::HardPurchase : AnalyticsEventName::SoftPurchase, productId);
    PurchaseAnalytics::PurchaseCompleted(productId, productName, isHard ? "hard" : "soft");
}

void Shop::ReportFirst(const std::string& what, void (*report)()) {
    // When SaveEvent refuses the marker, neither of the two reports is sent.
    if (!AnalyticsSave::SaveEvent("FIRST_" + what)) return;
    Analytics::SendEvent("FIRST", what);
    report();
}
