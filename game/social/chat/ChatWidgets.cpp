/*
 * Holds the chat's small widgets: tabs that report selection by event, a button that toggles the
 * window, typing routed into one input field, and a rectangle lifted above the on-screen keyboard.
 * The lift is worked out anew in every late update from a resting position stored at creation.
 */
#include "game/social/chat/ChatWidgets.h"

#include "engine/device/Android.h"
#include "engine/draw/Screen.h"
#include "game/social/chat/ChatUi.h"

using namespace engine;

void ChatTab::OnCreate() {
    _buttonClose->clicked.Subscribe(*this, [this] { Close(); });
}

void ChatTab::Init(const std::string& key, const std::string& name, bool isCanClose) {
    Key = key;
    SetName(name);
    _buttonClose->Object().SetActive(isCanClose);
}

void ChatTab::Select() {
    // ChatUi answers the event with SelectVisual, not Select, so the event doesn't raise itself
    // again.
    SelectVisual();
    OnSelectEvent.Raise(Key);
}

void ChatTab::Rename(const std::string& name) {
    Key = name;
    SetName(name);
}

void ChatSwitchButton::OnCreate() { Object().Get<PushButton>()->clicked.Subscribe(*this, ChatUi::TrySwitch); }

// Typing

RouteTypingToInput::RouteTypingToInput(InputField& input) : _input(input) { input.selectsAllOnFocus = false; }

void RouteTypingToInput::Activate() {
    // A held subscription marks the routing as active; a second one would add each typed text
    // twice.
    if (_typing) return;
    _typing = Input::TextTyped().Subscribe([this](const std::string& text) { OnTextInput(text); });
    Selected();
}

void RouteTypingToInput::Selected() {
    _input->Activate();
    _input->SetCaret(std::string::npos);
}

void RouteTypingToInput::OnTextInput(const std::string& text) {
    const auto events = EventSystem::Current();
    const auto field = events && events->Selected() ? events->Selected()->Get<InputField>() : nullptr;
    // A focused field takes the text itself, and adding it here would double it.
    if (field && field->IsFocused()) return;
    _input->SetText(_input->Text() + text);
    Selected();
}

// The on-screen keyboard

bool IsPointerDown() {
    return Input::IsHeld(Button::MouseLeft) ||
           std::ranges::any_of(Input::Touches(), [](const Touch& touch) { return touch.phase < TouchPhase::Ended; });
}

float MobileKeyboardPosition::GetKeyboardHeight() {
    try {
        if (!Android::HasActivity()) return 0;
        // Below level 30, with a screen 2000 high, 250 is under the limit of 300 and counts as 0,
        // while 800 is kept. A failure also gives 0, the same as no keyboard.
        const auto height = float(Android::KeyboardHeight());
        // Older systems only tell how much of the window is covered, which may be a navigation bar.
        return Android::ApiLevel() < 30 && height < 0.15f * Screen::Height() ? 0 : height;
    } catch (const std::exception& error) {
        Log::Exception(error, "[MobileKeyboardPosition]");
        return 0;
    }
}

void MobileKeyboardPosition::OnCreate() {
    _target = Rectangle::Of(Object());
    _originalPosition = _target->AnchoredPosition();
}

void MobileKeyboardPosition::OnLateUpdate() {
    if (const float height = GetKeyboardHeight(); height > 0) return UpdatePosition(height);
    // A button must not slip away under the finger that is pressing it.
    if (!IsPointerDown()) _target->SetAnchoredPosition(_originalPosition);
}

void MobileKeyboardPosition::UpdatePosition(float keyboardHeight) {
    // Back to rest before measuring, or the last lift would enter into the new one and the target
    // would jump between frames.
    _target->SetAnchoredPosition(_originalPosition);
    SceneObject& parent = *Object().Parent();
    const Ref<Canvas> canvas = Canvas::Of(parent);
    const auto edge = Rectangle::Of(parent).ScreenToLocal({Screen::Width() / 2, keyboardHeight},
                                                          canvas ? canvas->ViewCamera().Get() : nullptr);
    if (!edge) return;

    // Both heights are in the parent's space. An edge at -300, a corner at -450 and an offset of
    // 10 give a lift of 160. A target already above the keyboard gets a negative lift, which
    // becomes 0.
    const float lift = edge->y - parent.PointToLocal(_target->WorldCorners()[0]).y + _offset;
    _target->SetAnchoredPosition(_originalPosition + Vector2(0, std::max(lift, 0.f)));
}
