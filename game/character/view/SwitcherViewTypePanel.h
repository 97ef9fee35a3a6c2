// The choice between first and third person in the settings.
#pragma once

#include "engine/ui/controls/Toggle.h"
#include "game/character/view/ViewChanger.h"

class SwitcherViewTypePanel : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::Toggle> _toggleFPS;
    engine::Ref<engine::Toggle> _toggleTPS;

    void SetView(ViewType type) { ViewChanger::SetView(type); }

    void OnCreate() override;
    /// Each scene has a panel of its own, and the choice outlives them.
    void OnEnable() override;
};
