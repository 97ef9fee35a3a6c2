/*
 * Builds the page where currencies are exchanged: a row for gems above one for obolin, filled from
 * the Exchange and Daily rows of the price table. An exchange offer becomes a card with a heap of
 * icons, an amount, a price button and, if it has a bonus, a ribbon. Daily rows become cards that
 * are claimed by watching an ad and stand in the obolin row, after its exchange offers.
 */
#include "content/TableRows.h"
#include "content/pictures/Currencies.h"
#include "content/shop/Prices.h"
#include "content/shop/ShopPages.h"
#include "content/shop/ShopParts.h"
#include "game/shop/ResourcesExchange.h"
#include "game/shop/offers/AdAvailability.h"
#include "game/shop/offers/DailyObolin.h"

using namespace engine;
using namespace Content;
using namespace Content::ShopParts;

namespace {

struct ExchangeRow {
    Prices::Terms price;
    Prices::Terms product;
    std::string bonus;
};
// Boost.Describe makes the members listed here visible by name to generic code; a field added to
// the struct has to be listed too.
BOOST_DESCRIBE_STRUCT(ExchangeRow, (), (price, product, bonus))

struct DailyRow {
    int32_t amount = 0;
    int32_t claims = 0;
};
BOOST_DESCRIBE_STRUCT(DailyRow, (), (amount, claims))

constexpr Vector2 cardSize{380, 396};
constexpr Placement buttonPlace = Placement::Side(Anchor::Bottom, 84, {24, 26});
constexpr Placement ribbonPlace = Placement::At(Anchor::TopRight, {-14, -14}, {170, 42});

/// Adds a heap of currency icons, and returns the amount label below it.
Label& FillCard(SceneObject& card, ResourceType currency, size_t heapSize) {
    constexpr Vector2 heap[] = {{0, 0}, {-66, -10}, {66, -10}, {-120, -22}, {120, -22}};
    // Counts down, so the small outer icons come first and the large middle one last. Sizes shrink
    // with the drop: y = 0 gives 124, -10 gives 104, -22 gives 80. A heap is cut at five icons,
    // and a size of 0 adds none.
    for (size_t i = std::min(heapSize, std::size(heap)); i-- > 0;) {
        const Vector2 size(124 + heap[i].y * 2);
        AddSign(card, SpriteOf(currency), Placement::At(Anchor::Center, heap[i] + Vector2(0, 76), size));
    }
    return AddValue(card, "Amount", Placement::Side(Anchor::Bottom, 76, {24, 122}), TextLook::Title, Anchor::Center);
}

Label& AddRibbon(SceneObject& card) {
    SceneObject& ribbon = AddPlate(card, "Ribbon", ribbonPlace, Color::Rgb(0x2F9147), 21).Object();
    return AddValue(ribbon, "Text", Placement::Fill({12, 4}), TextLook::Small, Anchor::Center);
}

void AddExchange(SceneObject& row, const std::string& name, const ExchangeRow& offer) {
    // Read before the card joins the row: the first card gets 1 icon, the second 3, the third 5,
    // and FillCard cuts the fourth's 7 to 5.
    const size_t heapSize = row.Children().size() * 2 + 1;
    SceneObject& card = ui.Panel(row, name, Placement::Sized(cardSize.x, cardSize.y)).Object();
    card.Add<ResourcesExchange>([&](ResourcesExchange& exchange) {
        exchange._analyticsName = name;
        // Has to be set before FillCard runs, since the product's currency is read back from it.
        exchange._data = {offer.price.price, offer.product.price};
        exchange._textPurchaseAmount = FillCard(card, exchange._data.product.type, heapSize);
        const PriceButton buy = AddPriceButton(card, buttonPlace);
        buy.price.SetSizeRange(24, 40);
        exchange._buttonPurchase = buy.button;
        exchange._textPrice = buy.price;
    });
    if (offer.bonus.empty()) return;
    AddRibbon(card).Object().Add<ShopCurrencyPanelText>([&](auto& text) { text._textValue = offer.bonus; });
}

void AddDailyClaim(SceneObject& row, const DailyRow& terms) {
    // Nested, because the ad gate and DailyObolin each hide their own object.
    SceneObject& place = AddArea(row, "Daily", Placement::Sized(cardSize.x, cardSize.y));
    place.Add<RewardAdAvailabilityObjectDisabler>();
    SceneObject& taken = AddPlate(place, "Taken", Placement::Fill(), Style::OverScene, 20).Object();
    AddText(taken, "Shop.Daily.Taken", Placement::Fill(32), TextLook::Muted, Anchor::Center);
    Picture& plate = ui.Panel(place, "Claim", Placement::Fill());
    // Opaque, so that the Taken plate, which fills the same place, does not show through while
    // this card is there.
    plate.color.a = 1;
    SceneObject& card = plate.Object();
    AddText(card, "Shop.Daily", Placement::At(Anchor::TopLeft, {24, -14}, {160, 42}), TextLook::Small);
    card.Add<DailyObolin>([&](DailyObolin& daily) {
        daily._amount = terms.amount;
        daily._maxCollectCount = terms.claims;
        daily._textResourceCount = FillCard(card, ResourceType::Obolin, 1);
        daily._textRewardCount = AddRibbon(card);
        daily._collectButton = AddButton(card, "Shop.WatchAd", buttonPlace);
        GreyWithoutAd(*daily._collectButton);
    });
}

SceneObject& AddRow(SceneObject& page, const char* name, float y) {
    StackLayout& row = ui.Row(page, name, Placement::At(Anchor::Center, {0, y}, {1840, cardSize.y}));
    row.alignment = Anchor::Center;
    row.spacing = 24;
    return row.Object();
}

}  // namespace

SceneObject& Content::AddCurrencyPage(SceneObject& screen) {
    SceneObject& root = AddCanvas(screen, "Currency Page");
    SceneObject& page = AddArea(root, "Page", Placement::Fill({Margin, 90, Margin, BarHeight}));
    // Half a card plus 12 is 396 / 2 + 12 = 210 up, and the other row lies as far down, so the gap
    // between them is 24, like that between cards.
    SceneObject& gems = AddRow(page, "Gems", cardSize.y / 2 + 12);
    SceneObject& obolin = AddRow(page, "Obolin", -cardSize.y / 2 - 12);
    DataFiles::ReadRows<ExchangeRow>(Prices::Table, "Exchange", [&](const std::string& name, const ExchangeRow& offer) {
        AddExchange(offer.product.price.type == ResourceType::Gem ? gems : obolin, name, offer);
    });
    // Has to follow the exchange rows: a daily card already in the row would count as a child and
    // enlarge the heaps.
    DataFiles::ReadRows<DailyRow>(Prices::Table, "Daily",
                                  [&](auto&, const DailyRow& row) { AddDailyClaim(obolin, row); });
    AddText(root, "Shop.EarnHint", Placement::Side(Anchor::Bottom, 44, {Margin, 30}), TextLook::Normal, Anchor::Center);
    return root;
}
