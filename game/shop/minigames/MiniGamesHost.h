// What the game does for the SDK layer's mini-games: it pays for them from the profile, and treats them as windows.
#pragma once

#include "game/sdk/minigames/MiniGame.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

namespace MiniGames {

class GameControllerBase;

/// Starts cost coins, and rewards go into the profile. Nothing is saved yet.
void InstallProfileHooks();
/// Price and reward go into one save, so a process that ends during a play has taken nothing.
void SaveAfterEachPlay(GameControllerBase& game);

/// On an object that the SDK layer switches on and off: while it is on, it counts as an open window.
class HostedWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<MiniGame> _game;  ///< if it is one; it then stays open during a play

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    void Close() override;

    void OnEnable() override { Window::Open(); }
    void OnDisable() override { Window::Close(); }

protected:
    bool AutoDisable() const override { return false; }
};

}  // namespace MiniGames
