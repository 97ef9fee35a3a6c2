// The SDK layer's own canvas: platform-specific buttons, and those of the mini-games, which a player sees after
// agreeing to them once.
#pragma once

#include "engine/ui/controls/PushButton.h"
#include "game/sdk/minigames/MinigameButton.h"
#include "game/sdk/minigames/MinigamesPopupHolder.h"

namespace Tessaro {

class TessaroUIController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _tessaroCanvas;
    engine::Ref<engine::PushButton> _collectionButton;
    engine::Ref<engine::PushButton> _leaderboardButton;
    engine::Ref<engine::PushButton> _socialButton;
    engine::Ref<engine::PushButton> _loginButton;
    engine::Ref<engine::SceneObject> _chatButton;
    engine::Ref<MinigamesPopupHolder> _minigamesPopupHolder;

    bool IsConfirmMinigames() const { return _isConfirmMinigames; }
    /// What suits the platform and the language; none without a TessaroInit.
    void ShowPortalButtons();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;

private:
    void MinigamesPopupHolderOnOnConfirmMinigames();
    void SwitchAllMinigameButtons(bool isEnable);

    std::vector<engine::Ref<MinigameButton>> _minigameButtons;
    bool _isConfirmMinigames = false;
};

}  // namespace Tessaro
