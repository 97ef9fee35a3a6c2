// Announces a newer version. The player may postpone it.
#pragma once

#include "engine/ui/controls/PushButton.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

class UpdateNoticeWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<engine::PushButton> _updateButton;
    engine::Ref<engine::PushButton> _laterButton;

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    void Open() override;
    void Close() override;

    void OnCreate() override;

private:
    void OnUpdateClicked();
};
