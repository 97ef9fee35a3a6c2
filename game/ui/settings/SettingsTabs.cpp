/*
 * Selecting a tab updates all of them, so whatever the scene left visible is corrected by the
 * first Select in OnCreate.
 */
#include "game/ui/settings/SettingsTabs.h"

void SettingsTabs::OnCreate() {
    for (int i = 0; i < int(_tabs.size()); ++i) {
        _tabs[i].Button->clicked.Subscribe(*this, [this, i] { Select(i); });
    }
    Select(_selected);
}

void SettingsTabs::Select(int index) {
    _selected = index;
    for (int i = 0; i < int(_tabs.size()); ++i) {
        const bool isSelected = i == index;
        _tabs[i].Underline->SetActive(isSelected);
        for (const auto& graphic : _tabs[i].Tinted) graphic->color = isSelected ? _selectedColor : _color;
        // An object listed in two tabs would end up as the later one says.
        for (const auto& object : _tabs[i].Content) object->SetActive(isSelected);
    }
    _scroll->SetNormalizedPosition({0, 1});
}
