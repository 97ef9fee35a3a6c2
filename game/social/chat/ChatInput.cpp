/*
 * Keeps two text fields in step and reports when the player wants to send. On a phone, selecting
 * the first field opens the panel with the second and moves the caret there a frame later;
 * elsewhere, typing is routed to the first field while the row is shown. HideMobileInput closes
 * the panel and also cancels a focus change that is still waiting. OnCreate must run before
 * SetShown, which uses the routing object made there.
 */
#include "game/social/chat/ChatInput.h"

#include "engine/device/DeviceProfile.h"
#include "game/localisation/LocalizedTextBinding.h"

using namespace engine;

void ChatInput::OnCreate() {
    _routeTypingToInput.emplace(*_inputField);
    _inputField->opensScreenKeyboard = false;
    _inputField->selected.Subscribe(*this, [this](auto&) {
        if (DeviceProfile::Current().IsPhone()) RedirectFocusToMobile().Forget();
    });
    _mobileInputField->endedEdit.Subscribe(*this, [this](auto&) { _hasInputEnded = _mobileInputActive; });
    _mobileInputFieldSpace->SetActive(false);

    for (const auto& field : {_inputField, _mobileInputField}) {
        field->restoresOnEscape = false;
        field->changed.Subscribe(*this, [this](const std::string& text) { SetText(text); });
        field->submitted.Subscribe(*this, [this](auto&) {
            if (DeviceProfile::Current().IsPhone()) EnterPressed.Raise();
        });
    }
    for (const auto& button : {_buttobSendMessage, _mobileButtobSendMessage}) {
        button->clicked.Subscribe(*this, [this] { SendClicked.Raise(); });
    }
}

void ChatInput::SetShown(bool shown) {
    _inputFieldSpace->SetActive(shown);
    if (!shown) {
        _routeTypingToInput->Deactivate();
        HideMobileInput();
    } else if (!DeviceProfile::Current().IsPhone()) {
        _routeTypingToInput->Activate();
    }
}

void ChatInput::SetText(const std::string& text) {
    // Setting without notification matters, as a change calls this method and would otherwise
    // start it again.
    _inputField->SetTextWithoutNotify(text);
    _mobileInputField->SetTextWithoutNotify(text);
}

void ChatInput::ShowReader(const std::string& key, const std::string& name) {
    for (const auto& text : _readerTexts) LocalizedTextBinding::SetText(text, key, name);
}

void ChatInput::ShowCooldown(float share) {
    // At 0.4 the cooldown pictures show, filled to 0.4; at 0 the send pictures return.
    for (const auto& image : _buttonSendImages) image->Object().SetActive(share <= 0);
    for (const auto& image : _buttonSendCooldowns) {
        image->Object().SetActive(share > 0);
        image->fillAmount = share;
    }
}

Task<> ChatInput::RedirectFocusToMobile() {
    _mobileInputActive = true;
    _hasInputEnded = false;
    // Hiding or a newer redirect raises the number during the wait, and the older task then gives
    // up.
    const int version = ++_focusVersion;
    _mobileInputFieldSpace->SetActive(true);

    co_await NextFrame(LifetimeToken());
    if (version != _focusVersion) co_return;
    const size_t caret = _inputField->Caret();
    _mobileInputField->Activate();
    _mobileInputField->SetCaret(caret);
}

void ChatInput::OnLateUpdate() {
    // The finger that ended the edit may be on its way to the panel's button.
    if (_hasInputEnded && !IsPointerDown()) HideMobileInput();
}

void ChatInput::OnDisable() {
    if (_mobileInputActive) HideMobileInput();
}

void ChatInput::HideMobileInput() {
    // Cleared before the fields are deactivated, so an endedEdit raised by that does not ask for
    // another close. The frame is noted if the panel was open.
    if (std::exchange(_mobileInputActive, false)) _keyboardDismissedFrame = Time::FrameCount();
    _hasInputEnded = false;
    ++_focusVersion;

    const auto events = EventSystem::Current();
    for (const auto& field : {_inputField, _mobileInputField}) {
        field->Deactivate();
        // The selection is dropped if one of these two fields holds it; another object keeps it.
        if (events && events->Selected() == &field->Object()) events->Select(nullptr);
    }
    _mobileInputFieldSpace->SetActive(false);
}
