// The small parts of the chat window.
#pragma once

#include "engine/ui/Picture.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/PushButton.h"
#include "game/base/inhouse/MinMax.h"

class ChatTab : public engine::Component, public engine::PointerClickHandler {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _indicatroNew;
    engine::Ref<engine::PushButton> _buttonClose;
    engine::Ref<engine::Label> _nameText;
    engine::Ref<engine::Picture> _frame;
    engine::Color _frameColorSelect;
    engine::Color _frameColorUnselect;
    MinMax _maxSizeInterval{75, 120};

    std::string Key;

    void Init(const std::string& key, const std::string& name, bool isCanClose);
    void Select();
    void SelectVisual() { _frame->color = _frameColorSelect; }
    void Unselect() { _frame->color = _frameColorUnselect; }
    void SetName(const std::string& name) { _nameText->SetText(name); }
    /// Changes both the key and the label.
    void Rename(const std::string& name);
    void SetActive(bool active) { Object().SetActive(active); }
    bool IsActive() const { return Object().IsActive(); }
    void SetActiveIndicatroNew(bool active) { _indicatroNew->SetActive(active); }
    void Close() { OnCloseEvent.Raise(Key); }
    float Width() const { return engine::Rectangle::Of(Object()).Width(); }
    void SetWidth(float width) { engine::Rectangle::Of(Object()).SetWidth(_maxSizeInterval.Clamp(width)); }

    engine::Event<std::string> OnSelectEvent;
    engine::Event<std::string> OnCloseEvent;

    void OnCreate() override;
    void OnPointerClick(engine::PointerEvent&) override { Select(); }
};

/// Makes the button on its object open and close the chat.
class ChatSwitchButton : public engine::Component {
public:
    void OnCreate() override;
};

/// The area behind the open chat.
class ChatBackground : public engine::Component, public engine::PointerDownHandler {
public:
    engine::Event<> Pressed;

    void OnPointerDown(engine::PointerEvent&) override { Pressed.Raise(); }
};

/// While active, sends typed text to its input field if no field has the focus.
class RouteTypingToInput {
public:
    explicit RouteTypingToInput(engine::InputField& input);
    RouteTypingToInput(const RouteTypingToInput&) = delete;

    void Activate();
    void Deactivate() { _typing.End(); }
    /// Gives the field the focus, with the caret at the end.
    void Selected();

private:
    void OnTextInput(const std::string& text);

    engine::Ref<engine::InputField> _input;
    engine::Subscription _typing;
};

/// Lifts its object above the on-screen keyboard.
class MobileKeyboardPosition : public engine::Component {
public:
    // Set by the scene
    float _offset = 10;  ///< the gap to the keyboard

    /// In pixels; 0 while there is none.
    static float GetKeyboardHeight();
    void UpdatePosition(float keyboardHeight);

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    engine::Ref<engine::Rectangle> _target;
    engine::Vector2 _originalPosition{0};
};

/// Whether a finger or the left mouse button is down.
bool IsPointerDown();
