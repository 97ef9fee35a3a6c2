// Connects the SDK layer's mini-games to the game: to the profile's balances, and to the UiController's windows.
#pragma once

#include "game/sdk/minigames/MiniGame.h"
#include "game/sdk/minigames/RewardEnum.h"
#include "game/ui/ICloseButtonHandler.h"
#include "game/ui/Window.h"

namespace MiniGames {

class GameControllerBase;

/// Makes the hub charge and credit the profile's balances. The hooks do not save.
void InstallProfileHooks();
/// Credits and saves what an ad has earned after its game is gone.
void CreditLate(RewardEnum type, int32_t amount);
/// Saves price and reward together when a play begins, and what has become of them when it ends.
void SaveEachPlay(GameControllerBase& game);

/// Registers its object as an open window while it is active, for objects that the SDK layer shows and hides.
class HostedWindow : public UI::Window, public UI::ICloseButtonHandler {
public:
    // Set by the scene
    engine::Ref<MiniGame> _game;  ///< optional; keeps the window open during a play

    ControlState State() const override { return ControlState::DontMoveAndRotate; }
    void Close() override;

    void OnEnable() override { Window::Open(); }
    void OnDisable() override { Window::Close(); }

protected:
    bool AutoDisable() const override { return false; }
};

}  // namespace MiniGames
