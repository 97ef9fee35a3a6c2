// A touch button, held or toggled. Reports press, hold and release like a key, each in the frame it happens.
#pragma once

#include "engine/ui/Picture.h"
#include "engine/ui/events/PointerEvent.h"
#include "game/input/InputRecords.h"

class ButtonUICustom : public engine::Component, public engine::PointerDownHandler, public engine::PointerUpHandler {
public:
    enum class Transition { None = 0, ColorTint = 1, SpriteSwap = 2, ObjectSwap = 3 };

    // Set by the scene
    bool _toggleHoldMode = false;  ///< each press switches
    Transition _transition = Transition::ColorTint;
    engine::Ref<engine::Picture> _imageView;  ///< the picture on the same object when none is set
    engine::Color _presedColor{0.8f, 0.8f, 0.8f, 1};
    engine::SpriteRef _presedSprite;
    engine::Ref<engine::SceneObject> _defaultObject;
    engine::Ref<engine::SceneObject> _presedObject;

    const ::InputButton& InputButton() const { return _inputButton; }
    bool IsPressed() const { return _isPressed; }
    /// Forces a release, even while touched.
    void Reset() { ChangePressed(false); }

    bool IsToggleMode() const { return _toggleHoldMode; }
    /// Changing the mode releases the button.
    void SetToggleMode(bool toggle);

    /// On the release of a held button, and on the press that switches a toggled one on.
    engine::Event<> OnClickEvent;
    engine::Event<> OnPressEvent;
    engine::Event<> OnHoldEvent;  ///< every frame
    engine::Event<> OnReleaseEvent;
    engine::Event<::InputButton> OnChabgeEvent;

    void OnCreate() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnPointerDown(engine::PointerEvent& event) override;
    void OnPointerUp(engine::PointerEvent& event) override;

protected:
    virtual void ChangePressed(bool pressed);

private:
    void ShowState();

    ::InputButton _inputButton;
    bool _isPressed = false;
    bool _owesRelease = false;  ///< let go in the frame of the press: released at the end of that frame
    engine::Color _defaultColor;
    engine::SpriteRef _defaultSprite;
};
