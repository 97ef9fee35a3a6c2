// Graphics quality and frame rate widgets.
#pragma once

#include "game/ui/settings/SliderCustom.h"

class FrameRateSetter : public engine::Component {
public:
    // Set by the scene
    engine::Ref<SliderCustom> _slider;

    void OnCreate() override;
    void OnEnable() override;
};

/// A row of buttons, of which the chosen one stands out.
class QualitySelector : public engine::Component {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::PushButton>> _selectorList;  ///< from the lowest quality up
    engine::Color _selectedColor{1, 0.871f, 0.29f, 1};
    engine::Color _selectedTextColor{0.23f, 0.145f, 0, 1};
    engine::Color _color{0, 0, 0, 0.5f};
    engine::Color _textColor;

    void OnCreate() override;
    void OnEnable() override;

private:
    void ShowSelected(int quality);
};
