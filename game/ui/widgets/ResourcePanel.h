// Shows how much the player has of a currency.
#pragma once

#include "engine/ui/Label.h"
#include "game/base/terms/Resource.h"

class ResourcePanel : public engine::Component {
public:
    // Set by the scene
    ResourceType _type{};
    engine::Ref<engine::Label> _textAmmount;

    void OnEnable() override;
    void OnDisable() override { _changed.End(); }

private:
    void UpdateView();

    engine::Subscription _changed;
};
