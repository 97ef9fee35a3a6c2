// Widgets that grow and shrink under the pointer.
#pragma once

#include "engine/ui/Picture.h"
#include "engine/ui/controls/Selectable.h"

/// Knows whether the pointer is over it and presses it.
class InteractiveCell : public engine::Component,
                        public engine::PointerEnterHandler,
                        public engine::PointerExitHandler,
                        public engine::PointerDownHandler,
                        public engine::PointerUpHandler,
                        public engine::PointerClickHandler {
public:
    bool IsHovered() const { return _isHovered; }
    bool IsPressed() const { return _isPressed; }
    engine::Event<> OnClickEvent;

    void OnDisable() override { _isHovered = _isPressed = false; }
    void OnPointerEnter(engine::PointerEvent&) override { _isHovered = true; }
    void OnPointerExit(engine::PointerEvent&) override { _isHovered = false; }
    void OnPointerDown(engine::PointerEvent&) override { _isPressed = true; }
    void OnPointerUp(engine::PointerEvent&) override { _isPressed = false; }
    void OnPointerClick(engine::PointerEvent&) override { OnClickEvent.Raise(); }

protected:
    float WantedScale(float pressed, float hovered) const { return _isPressed ? pressed : _isHovered ? hovered : 1; }

private:
    bool _isHovered = false;
    bool _isPressed = false;
};

/// Scales its content evenly, a step in each frame.
class InteractiveCellScale : public InteractiveCell {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _content;
    float _pressedScale = 0.8f;
    float _hoveredScale = 1.1f;
    float _sizechangeRate = 0.05f;

    void OnEnable() override;
    void OnUpdate() override;

private:
    void SetScale(float scale);

    float _currentScale = 1;
};

/// Scales its whole object with ease-out. The hit area keeps its size while it is shrunk. It doesn't animate if the
/// control on the same object is disabled.
class UiButtonAnimated : public InteractiveCell {
public:
    // Set by the scene
    float _pressedScale = 0.9f;
    float _hoveredScale = 1.05f;
    float _animationSpeed = 20;  ///< per second

    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;

private:
    void SetScale(float scale);

    engine::Ref<engine::Picture> _image;
    engine::Ref<engine::Selectable> _control;  ///< may be missing
    float _scale = 1;
};
