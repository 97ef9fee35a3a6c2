/*
 * Fills an offer's labels from _data, polls the balance on every update to grey its button, and
 * carries out the exchange when it is clicked.
 */
#include "game/shop/ResourcesExchange.h"

#include "engine/ui/events/EventSystem.h"
#include "game/localisation/LocalizedTextBinding.h"
#include "game/shop/Purchases.h"

using namespace engine;
using Shop::Progress;

void ResourcesExchange::OnCreate() {
    _textPrice->SetText(fmt::format("{0} <size=120%><sprite name={1}></size>", _data.price.amount, _data.price.type));
    _textPurchaseAmount->SetText(fmt::format("{0}", _data.product.amount));
    _buttonPurchase->clicked.Subscribe(*this, [this] {
        TryBuy();
        EventSystem::EndTaps();  // a double tap buys once
    });
}

void ResourcesExchange::OnUpdate() { _buttonPurchase->SetInteractable(Progress().resource.HasEnough(_data.price)); }

void ResourcesExchange::TryBuy() {
    // Checked first: ResourceData::Add would reject this amount after the price was spent.
    if (_data.product.amount < 1) return Log::Error("[ResourcesExchange] Offer '{}' gives nothing", _analyticsName);
    // Decides on the balance at this moment, whatever the button showed at the last update.
    if (!Progress().resource.TrySpend(_data.price)) return;
    Progress().resource.Add(_data.product);
    // Saved after both changes, so that the profile is not stored with the price gone and the
    // product absent.
    Progress().Save();
    Shop::ReportPurchase(_data.price, _analyticsName, _analyticsName);
}

void ShopCurrencyPanelText::OnEnable() {
    // The callback holds a copy of _textValue, so a later change to the field shows only after the
    // next OnEnable.
    LocalizedTextBinding::SetText(Object().Get<Label>(),
                                  [value = _textValue] { return value + " " + LocalizationManager::GetText("bonus"); });
}
