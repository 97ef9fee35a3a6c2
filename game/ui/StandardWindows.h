// Windows that need no code of their own: the scene says what they hold and what their buttons do.
#pragma once

#include "engine/ui/controls/PushButton.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

namespace UI {

class StandardWindow : public Window {
public:
    // Set by the scene
    ControlState _state = ControlState::Free;

    engine::Event<> OnOpen;
    engine::Event<> OnClose;

    ControlState State() const override { return _state; }
    void Open() override;
    void Close() override;
};

class StandardWindowHotClose : public StandardWindow, public ICloseButtonHandler {};

/// A yes/no confirmation. The back key closes it without an answer.
class PopUpConfirmation : public PopUp, public ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _buttonYes;
    engine::Ref<engine::PushButton> _buttonNo;

    engine::Event<bool> OnResponse;
    engine::Event<> OnYes;
    engine::Event<> OnNo;

    void OnCreate() override;

private:
    void Response(bool isYes);
};

class PopUpInfo : public PopUp, public ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _buttonOk;

    void OnCreate() override;
};

}  // namespace UI
