// The chat's input row. On phones, selecting its field moves the focus to a second field, on a panel that can rise
// above the on-screen keyboard. Both always hold the same text.
#pragma once

#include "game/social/chat/ChatWidgets.h"

class ChatInput : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _inputFieldSpace;
    engine::Ref<engine::InputField> _inputField;
    engine::Ref<engine::PushButton> _buttobSendMessage;
    engine::Ref<engine::SceneObject> _mobileInputFieldSpace;
    engine::Ref<engine::InputField> _mobileInputField;
    engine::Ref<engine::PushButton> _mobileButtobSendMessage;
    std::vector<engine::Ref<engine::Picture>> _buttonSendImages;
    std::vector<engine::Ref<engine::Picture>> _buttonSendCooldowns;
    std::vector<engine::Ref<engine::Label>> _readerTexts;

    void SetShown(bool shown);
    const std::string& Text() const { return _inputField->Text(); }
    void SetText(const std::string& text);
    /// Says who will read the message.
    void ShowReader(const std::string& key, const std::string& name);
    /// The remaining fraction of the cooldown between messages.
    void ShowCooldown(float share);

    void HideMobileInput();
    /// Also true in the frame in which it closed.
    bool IsKeyboardUp() const { return _mobileInputActive || _keyboardDismissedFrame == engine::Time::FrameCount(); }

    engine::Event<> SendClicked;
    engine::Event<> EnterPressed;  ///< on a phone's keyboard; on others that is the chat key

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDisable() override;

private:
    engine::Task<> RedirectFocusToMobile();

    std::optional<RouteTypingToInput> _routeTypingToInput;
    bool _mobileInputActive = false;
    bool _hasInputEnded = false;
    int64_t _keyboardDismissedFrame = -1;
    int _focusVersion = 0;  ///< used to drop superseded focus changes
};
