// The offers of the currency page, each of which turns one currency into the other.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/terms/Resource.h"

struct ResourcesExchangeData {
    Resource price;
    Resource product;
};

class ResourcesExchange : public engine::Component {
public:
    // Set by the scene
    std::string _analyticsName;
    ResourcesExchangeData _data;
    engine::Ref<engine::PushButton> _buttonPurchase;  ///< greyed while the player is short
    engine::Ref<engine::Label> _textPurchaseAmount;
    engine::Ref<engine::Label> _textPrice;

    void TryBuy();

    void OnCreate() override;
    void OnUpdate() override;
};

/// Sets its object's label to the value followed by the localised word "bonus".
class ShopCurrencyPanelText : public engine::Component {
public:
    // Set by the scene
    std::string _textValue;

    void OnEnable() override;
};
