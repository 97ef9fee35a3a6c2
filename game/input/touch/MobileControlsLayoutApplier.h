// Puts the controls of a touch screen where the player's layout wants them, whatever shape the screen has.
#pragma once

#include "game/input/touch/ButtonUICustom.h"
#include "game/input/touch/Joystick.h"
#include "game/profile/records/MobileControlsData.h"

class MobileControlsLayoutApplier : public engine::Component {
public:
    struct Binding {
        ControlId Id;
        engine::Ref<ButtonUICustom> Button;
    };

    // Set by the scene
    engine::Ref<engine::Rectangle> _panel;  ///< the controls' parent
    engine::Ref<engine::Rectangle> _joystickZone;
    engine::Ref<engine::Rectangle> _rotationZone;  ///< may be missing
    engine::Ref<Joystick> _joystick;
    std::vector<Binding> _buttons;

    /// The dead strip between the zones, on each side of the centre.
    static constexpr float ZoneInset = 20;

    void OnStart() override;
    void OnLateUpdate() override;

private:
    void CaptureBase();
    void Apply();
    void ApplyButton(ButtonUICustom& button, const ControlLayoutItem& item);
    void ApplyJoystick(const ControlLayoutItem& item);

    // As the scene made them, since layouts scale them.
    engine::Vector2 _baseIndicatorSize{0};
    float _baseScreenFraction = 0;

    bool _isStarted = false;
    engine::Vector2 _appliedPanelSize{0};
};
