/*
 * Tests the shop from the tap to the profile: buying and equipping weapon and character skins,
 * exchanging Obolin for gems, previewing models and moving between pages. The fixture installs a
 * storage that keeps each saved document, and its own Tap compares the profile with those
 * documents, so a change that isn't saved fails in whichever test makes it. Purchases are checked
 * by the balance, ownership, analytics and the error log. The last test needs no lobby: it checks
 * the price table itself.
 */
#include "content/TableRows.h"
#include "content/scenes/LobbyScene.h"
#include "content/shop/Prices.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/profile/saving/PlayerProgressWriter.h"
#include "game/shop/ResourcesExchange.h"
#include "game/shop/ShopPreview.h"
#include "game/shop/weapons/ShopWeaponController.h"
#include "game/shop/weapons/SkinSelector.h"
#include "game/skins/WeaponSkinSetter.h"
#include "game/weapons/core/loadout/NewPlayerBonusManager.h"
#include "tests/game/shop/ShopFixture.h"
#include "tests/game/support/StuckStorage.h"

namespace engine::test {

using enum WeaponKey;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;

class ShopTest : public ShopFixture {
protected:
    ShopTest() {
        // The storage is a member, so it already exists here. It has to be installed before the
        // first tap, which is when Tap starts looking for saved documents.
        PlayerSaveService::Install(std::make_shared<PlayerSaveService>(storage));
        Tap("Shop.Title");
    }

    static std::string Profile() { return PlayerProgressWriter::BuildDocumentJson(Progress()); }
    /// What it changes has to be saved.
    void Tap(std::string_view what) {
        // Hides the fixture's Tap and adds a check: either the tap left the profile as it was, or
        // some saved document equals the profile as it is now. DoubleTap and direct clicks aren't
        // checked this way.
        const std::string before = Profile();
        ShopFixture::Tap(what);
        EXPECT_TRUE(Profile() == before || std::ranges::count(storage->saved, Profile())) << what << " isn't saved";
    }

    static int32_t PriceOf(const WeaponId& skin) { return Prices::OfWeaponSkin(skin).price.amount; }
    // The model's object bears the weapon's name, which shows what is previewed apart from what is
    // highlighted.
    static std::string ModelOnShow() { return Scenes::FindFirst<WeaponSkinSetter>()->Object().name; }
    long Reports(std::string_view name) { return std::ranges::count(seen.events, name, &AnalyticsEvent::eventName); }

    const std::shared_ptr<StuckStorage> storage = std::make_shared<StuckStorage>();
};

TEST_F(ShopTest, TheFirstSkinBringsTheWeaponAndALaterOneWaitsToBeEquipped) {
    // Enough for two standard skins, so a purchase made twice would show in the balance.
    Give(PriceOf({M16, "Standard"}) * 2, PriceOf({M16, "Gold"}));
    Tap("M16");
    // Kept, because the button is gone after the first click and couldn't be found again for the
    // second.
    const Ref buy = Button("Shop.Buy");
    buy->Click();
    buy->Click();
    EXPECT_EQ(Obolin(), PriceOf({M16, "Standard"}));
    EXPECT_TRUE(Owns({M16, "Standard"}) && Wears({M16, "Standard"}));
    // The first skin of a weapon is put on at once, so there is nothing left to buy or equip.
    EXPECT_FALSE(Button("Shop.Buy") || Button("Shop.Equip"));
    frames.Run(5);
    EXPECT_TRUE(Shows("M16 is yours! Pick it when your next match starts."));

    Tap("Gold");
    DoubleTap("Shop.Buy");
    EXPECT_EQ(Gems(), 0);
    // A later skin is only unlocked; the weapon keeps "Standard" until the player equips the new
    // one.
    EXPECT_TRUE(Owns({M16, "Gold"}) && Wears({M16, "Standard"}));
    Tap("Shop.Equip");
    EXPECT_TRUE(Wears({M16, "Gold"}));
    EXPECT_EQ(Reports("purchase_completed"), 2);
    // Two purchases are reported, but just one of them as the first.
    EXPECT_EQ(Reports("first_purchase"), 1);
    EXPECT_THAT(log.Errors(), IsEmpty());

    // Called directly, since the button is no longer offered for an owned skin. The repeat must be
    // refused with an error.
    Scenes::FindFirst<Shop::SkinSelector>()->BuyFocusedSkin();
    EXPECT_THAT(log.Errors(), ElementsAre(HasSubstr("'M16 | Gold', but it has already been acquired")));
}

TEST_F(ShopTest, TooFewObolinGreyTheButtonAndTooFewGemsLeadToTheExchange) {
    // One short in both currencies: the smallest lack that must still stop a purchase.
    Give(PriceOf({M16, "Standard"}) - 1, PriceOf({M16, "Gold"}) - 1);
    const auto before = Progress().resource.resources;
    Tap("M16");
    EXPECT_FALSE(Button("Shop.Buy")->IsInteractable());
    Tap("Gold");
    // For gems the button stays usable and leads to the exchange, where the taps below buy the
    // missing ones.
    DoubleTap("Shop.Buy");
    EXPECT_EQ(Progress().resource.resources, before);
    EXPECT_FALSE(Progress().weaponUnlockedStorage.HaveWeapon(M16));

    Tap("gems_small");
    Tap("gems_small");  // one too many
    // One exchange costs 550 Obolin and gives 5 gems. The second tap finds too little Obolin and
    // changes nothing.
    EXPECT_EQ(Obolin(), before.at(ResourceType::Obolin) - 550);
    EXPECT_EQ(Gems(), before.at(ResourceType::Gem) + 5);
    Tap("World.Weapons");
    Tap("Shop.Buy");
    EXPECT_TRUE(Owns({M16, "Gold"}) && Wears({M16, "Gold"})) << "the page kept its weapon and skin";
}

TEST_F(ShopTest, ALentWeaponSaysSoUntilTheFirstSkinIsBought) {
    Progress().simpleStorage.Set(NewPlayerBonusManager::GRANTED_WEAPONS_KEY, std::vector<WeaponId>{{M16, "Standard"}});
    // The bonus list and the temporary skin are both set, as for a weapon lent to a new player.
    Progress().weaponUnlockedStorage.AddTemporarySkin({M16, "Standard"});
    Give(0, PriceOf({M16, "Gold"}));
    // The note is hidden at first, so the search includes inactive objects.
    const Label& note = *Scenes::FindFirst<Shop::SkinSelector>(true)->_lentNote;
    Tap("SCAR");
    EXPECT_FALSE(note.Object().IsActive());
    Tap("M16");
    EXPECT_TRUE(note.Object().IsActive());
    EXPECT_THAT(note.Text(), StartsWith("Lent to you until "));
    Tap("Gold");
    Tap("Shop.Buy");
    // Buying any skin of the weapon ends the lending note, although the lent skin was another one.
    EXPECT_FALSE(note.Object().IsActive());
}

TEST_F(ShopTest, TheBuyButtonFollowsTheBalance) {
    for (const auto [page, item] : {std::pair{"World.Weapons", "M16"}, {"Shop.Characters", "Crimson"}}) {
        Give(0, 0);
        Tap(page);
        Tap(item);
        EXPECT_FALSE(Button("Shop.Buy")->IsInteractable()) << page;
        // No tap or frame follows, so the button has to react to the change of balance itself.
        Progress().resource.Add(ResourceType::Obolin, 5000);
        EXPECT_TRUE(Button("Shop.Buy")->IsInteractable()) << page;
    }
}

TEST_F(ShopTest, AnExchangeThatGivesNothingTakesNothing) {
    Give(5000, 0);
    Tap("Shop.Currency");
    const auto exchange = Scenes::FindFirst<ResourcesExchange>();
    // Makes an offer that would cost Obolin and give nothing; it must be refused before the price
    // is taken.
    exchange->_data.product.amount = 0;
    exchange->TryBuy();
    EXPECT_EQ(Obolin(), 5000);
}

TEST_F(ShopTest, ADoubleTapExchangesOnce) {
    Give(5000, 0);
    Tap("Shop.Currency");
    DoubleTap("gems_small");
    EXPECT_EQ(Obolin(), 5000 - 550);
}

TEST_F(ShopTest, WhatIsHighlightedIsShownAndBoughtHoweverFastThePlayerTaps) {
    Give(10000, 0);
    Tap("M16");
    // Both clicks come without a frame between them, so the AWP model may still be loading when
    // M16 is chosen. The later choice has to win, both on show and in the purchase.
    Button("AWP")->Click();
    Button("M16")->Click();
    frames.Run(20);
    EXPECT_EQ(ModelOnShow(), "M16");
    Tap("Shop.Buy");
    EXPECT_TRUE(Owns({M16, "Standard"}));
    EXPECT_FALSE(Owns({AWP, "Standard"}));

    Button("AWP")->Click();
    // The skin is chosen while the weapon's own selection is still under way, and must not be
    // replaced by the standard one when that finishes.
    ShopController::Instance()->ShopWeaponController().SelectWeapon({AWP, "Frost"});
    frames.Run(20);
    Tap("Shop.Buy");
    EXPECT_TRUE(Owns({AWP, "Frost"}));
    EXPECT_THAT(log.Errors(), IsEmpty());

    ShopController::Instance()->ShopWeaponController().SelectWeapon({Spray, "Standard"});  // in no catalogue
    frames.Run(2);
    // A weapon that can't be found leaves the previous model in place.
    EXPECT_EQ(ModelOnShow(), "AWP");
}

TEST_F(ShopTest, ACharacterIsBoughtAndThenWorn) {
    const int32_t price = Prices::OfCharacterSkin("Bandit").price.amount;
    // Exactly the price of one skin, so every later purchase in this test lacks money.
    Give(price, 0);
    Tap("Shop.Characters");
    EXPECT_FALSE(Button("Shop.Buy") || Button("Shop.Wear")) << "the worn skin is in focus";
    Tap("Terrorists");
    // Bandit comes into focus with the "Terrorists" tab, without being tapped.
    Tap("Shop.Buy");
    EXPECT_EQ(Obolin(), 0);
    // Unlike the first skin of a weapon, a bought character isn't worn until the player says so.
    EXPECT_EQ(Progress().characterSkins.selectSkinKey, "Standard");
    Tap("Shop.Wear");
    EXPECT_EQ(Progress().characterSkins.selectSkinKey, "Bandit");

    Tap("Rebel");
    EXPECT_FALSE(Button("Shop.Buy")->IsInteractable());
    Tap("Smuggler");
    Tap("Shop.Buy");
    // This skin's button still works without the money and leads to the exchange, while nothing is
    // unlocked.
    EXPECT_TRUE(Button("gems_small"));
    EXPECT_THAT(Progress().characterSkins.unlockedSkins, ElementsAre("Standard", "Bandit"));
    EXPECT_THAT(log.Errors(), IsEmpty());
}

TEST_F(ShopTest, OnlyTheLastPageIsReportedClosed) {
    Tap("Shop.Currency");
    // Throws away the events of the pages opened so far, so that what follows is due to
    // "Shop.Back" alone.
    seen.TakeNames();
    Tap("Shop.Back");
    // The weapon page was left earlier, when the currency page opened, and mustn't be reported
    // now.
    EXPECT_THAT(seen.TakeNames(), ElementsAre(HasSubstr("currency")));
    EXPECT_TRUE(Button("Lobby.Play"));
}

TEST_F(ShopTest, OnlyADragBesideTheWidgetsTurnsTheModel) {
    const auto drag = [&](const Vector2& from) {
        Finger finger(frames);
        finger.Press(from);
        // Nine hundredths of the screen's width to the left turn the model by 90 degrees, that is,
        // ten degrees for each hundredth.
        finger.MoveBy({Screen::Width() * -0.09f, 0});
        finger.Lift();
        frames.Run(40);
        return Scenes::FindFirst<ShopRotateObj>()->_weaponMocelRotateCenter->EulerAngles().y;
    };
    // Has to come first: the angle isn't reset between drags, so a turn here would also spoil the
    // second result.
    EXPECT_NEAR(drag(Finger::CenterOf(Button("M16")->Object())), 0, 0.5f);
    EXPECT_NEAR(drag(Screen::Size() / 2.f), 90, 0.5f);
}

TEST_F(ShopTest, TheMarketsStallsLeadToThePagesAndTheRewards) {
    stage.Load([] {});
    stage.Load(Content::BuildOfflineLobbyScene);
    // For each stall: where the player stands along z, the name of the button that pops up there,
    // and a text that its page must show.
    const std::tuple<float, const char*, const char*> stalls[] = {
        {-2.9f, "Shop.Characters", "Crimson"}, {1.5f, "World.Weapons", "Stats"}, {5.9f, "Shop.Rewards", "Neon"}};
    for (const auto& [z, prompt, text] : stalls) {
        PlayerComponents::Instance()->_ownerController->ForceSetPosition({-17.2f, 0.1f, z}, -90, 0);
        // Gives the prompt time to appear after the player has been moved.
        frames.Run(30);
        for (const auto& shown : Scenes::FindAll<PopUpInteractions>()) {
            const auto button = shown->Object().GetInChildren<PushButton>();
            if (button && button->Object().name == prompt) button->Click();
        }
        frames.Run(60);
        EXPECT_TRUE(Shows(text)) << prompt;
        // The rewards needn't have a way back of this kind, so it is used only where there is one.
        if (Button("Shop.Back")) Tap("Shop.Back");
    }
}

TEST(Prices, NoSkinUndercutsItsWeaponAndNoExchangeMakesMoney) {
    // Brings terms to one unit, Obolin: a view counts as 150 and a gem as 100. So 4 views are
    // worth 600 and 10 gems 1000.
    const auto worth = [](const Prices::Terms& terms) {
        return terms.rewardCount * 150 + terms.price.amount * (terms.price.type == ResourceType::Gem ? 100 : 1);
    };
    using Skins = std::map<std::string, Prices::Terms>;
    DataFiles::ReadRows<Skins>(Prices::Table, "Weapons", [&](const std::string& weapon, const Skins& skins) {
        for (const auto& [skin, terms] : skins) {
            // Skins that are neither bought nor earned by views have no price to compare.
            if (terms.unlockType == SkinUnlockType::Other) continue;
            // A cheaper skin would be a way round the weapon's price, since the first skin brings
            // the weapon with it. A weapon with no "Standard" row ends the test with an exception.
            EXPECT_GE(worth(terms), worth(skins.at("Standard"))) << weapon << " " << skin;
        }
    });

    std::map<ResourceType, double> bestRate;
    for (const Json table = DataFiles::ReadTable(Prices::Table); const Json& offer : table["Exchange"]) {
        const Resource price = Prices::Terms::Parse(offer["Price"].get<std::string>()).price;
        const Resource product = Prices::Terms::Parse(offer["Product"].get<std::string>()).price;
        // The most that one unit of each currency can buy: 5 gems for 550 Obolin make about
        // 0.0091.
        bestRate[price.type] = std::max(bestRate[price.type], double(product.amount) / price.amount);
    }
    // Multiplying the best rates follows one unit there and back. At 0.0091 gems for an Obolin, a
    // gem may bring back at most 109 Obolin; 110 would return everything and fail.
    EXPECT_LT(bestRate.at(ResourceType::Gem) * bestRate.at(ResourceType::Obolin), 1);
}

}  // namespace engine::test
