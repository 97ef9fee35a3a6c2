/*
 * Hands the view of the toggle that was turned on to ViewChanger, and on enabling marks the
 * current choice without notifying, so that showing the panel doesn't set the view again.
 */
#include "game/character/view/SwitcherViewTypePanel.h"

void SwitcherViewTypePanel::OnCreate() {
    for (const auto& [toggle, type] : {std::pair(_toggleFPS, ViewType::FPS), std::pair(_toggleTPS, ViewType::TPS)}) {
        toggle->changed.Subscribe(*this, [this, type](bool isOn) {
            if (isOn) SetView(type);
        });
    }
}

void SwitcherViewTypePanel::OnEnable() {
    (ViewChanger::SelectedViewType() == ViewType::FPS ? _toggleFPS : _toggleTPS)->SetIsOnWithoutNotify(true);
}
