// Buttons that may also work as a thumb-stick: the icon follows the finger, and the view turns with it. What they
// report as a button stays the same.
#pragma once

#include "game/input/touch/ButtonUICustom.h"
#include "game/input/touch/TouchPad.h"

class ButtonJoystick : public ButtonUICustom, public engine::DragHandler {
public:
    // Set by the scene
    engine::Ref<engine::Rectangle> _moveIcon;
    engine::Ref<engine::SceneObject> _bgIcon;  ///< the ring, shown while a finger is on it
    float _maxOffset = 0;                      ///< how far the icon goes from the middle, in the button's own units
    engine::Ref<LookTrack> _lookTrack;         ///< on the same object; missing on buttons that never turn the view

    void SetActiveJoystick(bool active);
    /// For a button of another size.
    void SetTravelScale(float scale) { _travelScale = scale; }

    void OnDrag(engine::PointerEvent& event) override;

protected:
    void ChangePressed(bool pressed) override;

private:
    void ShowJoystick();

    bool _isAcriveJoystick = false;
    float _travelScale = 1;
};

/// Shows the current weapon's action for this button.
class ControllButton : public ButtonJoystick {
public:
    // Set by the scene
    engine::Ref<engine::Picture> _imageHole;
    engine::Ref<engine::Picture> _imageIcon;
    engine::Ref<engine::Picture> _imageIconPressed;

    /// Null restores the button's default.
    void SetIcon(const engine::SpriteRef& hole, const engine::SpriteRef& icon);

    void OnCreate() override;

private:
    engine::SpriteRef _iconHoleDefault;
    engine::SpriteRef _iconIconDefault;
};
