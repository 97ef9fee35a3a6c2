/*
 * Registers samples of the shop pages, the reward window and the offer before a match. They share
 * the player's progress, so each show function calls Prepare first and then opens its window on
 * that known state. Page goes through the ShopController singleton and ignores the root it is
 * given, while the others work on the root itself.
 */
#include "content/shop/AdOffers.h"
#include "content/shop/ShopScreen.h"
#include "game/ads/AdManager.h"
#include "game/profile/DateTimeUts.h"
#include "game/shop/Purchases.h"
#include "game/shop/offers/PreMatchWeaponOffer.h"
#include "game/shop/offers/RewardSkinWindow.h"
#include "game/shop/weapons/ShopWeaponController.h"
#include "tests/windows/WindowList.h"

namespace engine::test {
namespace {

using Shop::Progress;

/// There is no ad here, unless the testers' skip switch is on.
void Prepare(bool hasAds, int32_t viewsLeft) {
    AdManager::SetRewardAdsSkipped(hasAds);
    // Assigns the whole map, so currencies set by an earlier sample do not remain.
    Progress().resource.resources = {{ResourceType::Obolin, 1250}, {ResourceType::Gem, 4}};
    // `viewsLeft` is stored as the collected count without conversion: 7 in the usual case, 0 in
    // ShopNoViews and ShopRewardsUsedUp.
    Progress().rewardSkin = {.collectedCount = viewsLeft, .dateLastUpdate = DateTimeUts::Today()};
    Progress().weaponUnlockedStorage.TryAddSkin({WeaponKey::Knife, "Neon"});
}

WindowSample Page(std::string name, ShopPage page, std::optional<WeaponId> weapon = {}, bool hasAds = true,
                  int32_t viewsLeft = 7) {
    return {std::move(name), [](auto&) -> auto& { return Content::AddShopScreen(); },
            [=](SceneObject&, Frames&) {
                Prepare(hasAds, viewsLeft);
                // The weapon is selected before the page is shown. Samples that name no weapon
                // leave the selection alone.
                if (weapon) ShopController::Instance()->ShopWeaponController().SelectWeapon(*weapon);
                ShopController::Instance()->Show(page, LobbyOpenSource::Ui);
            }};
}

WindowSample Rewards(std::string name, int32_t viewsLeft) {
    return {std::move(name), [](auto&) -> auto& { return Content::AddRewardSkinWindow().Object(); },
            [=](SceneObject& root, Frames& frames) {
                Prepare(true, viewsLeft);
                OpenWindow(root, frames);
            }};
}

void ShowOffer(SceneObject& root, Frames&) {
    Prepare(true, 7);
    // Not awaited: this function returns at once, and WindowList::Show then runs the frames in
    // which the offer can go on.
    root.Get<PreMatchWeaponOffer>()->RunAsync(GameModeType::Deathmatch, {}).Forget();
    root.SetParent(&SceneObject::Create("Sample"));  // or it would outlive the scene
}

const WindowList shopWindows({
    Page("ShopWeapons", ShopPage::Weapons),
    Page("ShopBuy", ShopPage::Weapons, WeaponId{WeaponKey::Remington870, "Standard"}),
    Page("ShopGiven", ShopPage::Weapons, WeaponId{WeaponKey::SCAR, "Burnout"}),
    Page("ShopNoAd", ShopPage::Weapons, WeaponId{WeaponKey::Slingshot, "Neon"}, false),
    Page("ShopNoViews", ShopPage::Weapons, WeaponId{WeaponKey::SubspaceTripmine, "Neon"}, true, 0),
    Page("ShopCharacters", ShopPage::CharacterSkins),
    Page("ShopCurrency", ShopPage::Currency),
    Rewards("ShopRewards", 7),
    Rewards("ShopRewardsUsedUp", 0),
    {"ShopOffer", [](auto&) -> auto& { return Content::AddPreMatchOffer().Object(); }, ShowOffer},
});

}  // namespace
}  // namespace engine::test
