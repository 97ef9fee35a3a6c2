/*
 * Builds two places that offer something for watching an ad: a window with a grid of reward skins,
 * and a pre-match screen with a single weapon. The first gets a card template and a set of skins
 * picked by their price terms, the second a hidden canvas with one panel on it. Both grey their ad
 * buttons through GreyWithoutAd. The builders lay out the parts and write them into the fields of
 * the window components, which run them from then on.
 */
#include "content/shop/AdOffers.h"

#include "content/shop/Prices.h"
#include "content/shop/ShopParts.h"
#include "content/weapons/WeaponSkins.h"
#include "engine/draw/Patterns.h"
#include "game/base/inhouse/DontDestroy.h"
#include "game/shop/offers/AdAvailability.h"
#include "game/shop/offers/PreMatchWeaponOffer.h"
#include "game/shop/offers/RewardSkinWindow.h"

using namespace engine;
using namespace Content;
using namespace Content::ShopParts;

namespace {

const Template rewardCard("Reward", [](SceneObject& root) {
    MakeButton(root, {0, 0}, Style::Card);
    root.Add<ButtonRewardSkin>([&](ButtonRewardSkin& card) {
        card._textWeapon = AddValue(root, "Weapon", Placement::Side(Anchor::Top, 38, {16, 10}), TextLook::Normal);
        card._textName = AddValue(root, "Name", Placement::Side(Anchor::Top, 30, {16, 46}), TextLook::Muted);
        card._imageIcon = AddSign(root, SpriteRef(), Placement::Fill({20, 100, 20, 74}));
        const Placement foot = Placement::Side(Anchor::Bottom, 68, {16, 20});
        PushButton& ad = ui.Button(root, "Shop.WatchAd", "", foot);
        ad.Object().Get<Picture>()->color = Color::Rgb(0x2E8BE6);
        // Adds a second condition to the one for ads: the button also depends on HasViewsLeft,
        // passed as a function so that it can be asked again later.
        GreyWithoutAd(ad)._isAllowed = RewardSkins::HasViewsLeft;
        card._buttonAd = ad;
        card._buttonCount = LabelOf(ad);
        card._containerBuy = ad.Object();
        // Takes the same foot as the ad button, so the two would overlap if both were shown; the
        // card gets each as a container of its own.
        card._containerReceived = AddPlate(root, "Received", foot, Color::Rgb(0x2F9147)).Object();
        AddText(*card._containerReceived, "Shop.Received", Placement::Fill(8), TextLook::Normal, Anchor::Center);
    });
});

/// Those that take the fewest ads come first.
RewardSkinsSet AllRewardSkins() {
    // Sorted by the number of ads, while skins with equal numbers keep the order in which they
    // were found. Counts of 3, 1 and 3 come out as 1, then the first 3, then the second. A plain
    // map would drop the second.
    std::multimap<int32_t, WeaponSkinDataReferences> byViews;
    for (const auto& member : MembersOf<WeaponKey>()) {
        const auto weapon = WeaponKey(member.value);
        for (const WeaponSkinDataReferences& skin : WeaponSkins::Of(weapon)) {
            const Prices::Terms& terms = Prices::OfWeaponSkin({weapon, skin.key});
            if (terms.unlockType == SkinUnlockType::Reward) byViews.emplace(terms.rewardCount, skin);
        }
    }
    RewardSkinsSet set;
    for (const auto& [views, skin] : byViews) set._skinReferences.push_back(skin);
    return set;
}

PreMatchWeaponOfferWindow& AddOfferWindow(SceneObject& screen) {
    SceneObject& panel = ui.Panel(screen, "Offer", Placement::Sized(1000, 820)).Object();
    panel.Add<CanvasGroup>();
    AddText(panel, "Shop.Offer", Placement::Side(Anchor::Top, 76, {48, 40}), TextLook::Title, Anchor::Center);
    AddText(panel, "Shop.Offer.About", Placement::Side(Anchor::Top, 48, {48, 120}), TextLook::Normal, Anchor::Center);
    AddPlate(panel, "Glow", Placement::Fill({0, 130, 0, 100}), Color::Rgb(0xB7A4FF, 0.7f))
        .SetImage(Patterns::SoftDot());
    return panel.Add<PreMatchWeaponOfferWindow>([&](PreMatchWeaponOfferWindow& window) {
        window._switching._switchTime = 0.2f;
        window._weaponImage = AddSign(panel, SpriteRef(), Placement::At(Anchor::Center, {0, 24}, {580, 290}));
        window._weaponName =
            AddValue(panel, "Name", Placement::Side(Anchor::Bottom, 76, {48, 184}), TextLook::Title, Anchor::Center);
        // Of the panel's width of 1000, this button covers 48 to 488 and the confirm button 512 to
        // 952, which leaves a gap of 24.
        window._buttonClose =
            AddButton(panel, "Shop.Offer.Skip", Placement::At(Anchor::BottomLeft, {48, 54}, {440, 100}));
        window._buttonConfirm = AddButton(
            panel, "Shop.WatchAd", Placement::At(Anchor::BottomRight, {-48, 54}, {440, 100}), ButtonLook::Accent);
        GreyWithoutAd(*window._buttonConfirm);
    });
}

}  // namespace

RewardSkinWindow& Content::AddRewardSkinWindow() {
    const WindowFrame frame = AddWindowFrame("Reward Skins", "Shop.Rewards", {1380, 980});
    // Ends 190 short of the right edge, which leaves room for the view counter, 180 wide, and a
    // gap of 10.
    const Placement head = Placement::Side(Anchor::Top, 60, {0, 0, 190, 0});
    AddText(frame.body, "Shop.Rewards.About", head, TextLook::Small);
    const CardGrid list = AddCardGrid(frame.body, Placement::Fill({0, 0, -18, 84}), {308, 290}, 4);
    return frame.Add<RewardSkinWindow>([&](RewardSkinWindow& window) {
        window._skinButtonPrefab = &rewardCard;
        window._skinButtonContainer = list.cells;
        window._rewardSkinsSet = AllRewardSkins();
        window._loadIndicator = AddSpinner(frame.body);
        window._adCount = AddValue(frame.body, "Views", Placement::At(Anchor::TopRight, {0, 0}, {180, 60}),
                                   TextLook::Heading, Anchor::Right);
        // Uses the placement of the explanation, so when shown it covers that text and leaves the
        // counter visible.
        SceneObject& lock = AddPlate(frame.body, "Used Up", head, Color::Rgb(0x3E3078)).Object();
        window._lockPanel = lock;
        AddText(lock, "Shop.MoreAdsIn", Placement::Part({0, 0}, {0.55f, 1}, 8), TextLook::Normal, Anchor::Right);
        window._unlockTimer = AddValue(lock, "Timer", Placement::Part({0.55f, 0}, {1, 1}, {8, 4}), TextLook::Heading);
    });
}

PreMatchWeaponOffer& Content::AddPreMatchOffer() {
    SceneObject& root = SceneObject::Create("Weapon Offer");
    root.Add<DontDestroy>();
    SceneObject& screen = AddCanvas(root, "Screen", Style::Popups);
    // The offer component goes on the root and not on this screen, so it stays active while the
    // screen is hidden.
    screen.SetActive(false);
    // Opaque, since the lobby is already unloaded when the offer shows.
    Picture& ground = AddPlate(screen, "Ground", Placement::Fill(), Color::Rgb(0x33265E), 0);
    ground.plate.bottomShade = {0.4f, 0.4f, 0.45f, 1};
    ground.catchesPointers = true;
    return root.Add<PreMatchWeaponOffer>([&](PreMatchWeaponOffer& offer) {
        offer._screen = screen;
        offer._window = AddOfferWindow(screen);
    });
}
