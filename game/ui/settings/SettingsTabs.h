// Divides the settings into pages, one of which is open.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/controls/PushButton.h"
#include "engine/ui/controls/ScrollView.h"

class SettingsTabs : public engine::Component {
public:
    struct Tab {
        engine::Ref<engine::PushButton> Button;
        engine::Ref<engine::SceneObject> Underline;
        std::vector<engine::Ref<engine::Graphic>> Tinted;
        std::vector<engine::Ref<engine::SceneObject>> Content;
    };

    // Set by the scene
    engine::Ref<engine::ScrollView> _scroll;
    std::vector<Tab> _tabs;
    int _selected = 0;
    engine::Color _selectedColor;
    engine::Color _color{0.66f, 0.62f, 0.73f, 1};

    void Select(int index);

    void OnCreate() override;
};
