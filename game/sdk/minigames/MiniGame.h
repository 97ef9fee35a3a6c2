// The window of a mini-game. Each game derives its own, which adds the board and the rules.
#pragma once

#include "engine/ui/controls/PushButton.h"

namespace MiniGames {

class MiniGame : public engine::Component {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _miniGameObj;  ///< all that can be seen of it
    engine::Ref<engine::PushButton> _exitButton;

    /// Begins hidden.
    virtual void Init();
    virtual void Open() { _miniGameObj->SetActive(true); }
    virtual void Hide() { _miniGameObj->SetActive(false); }

    // Blocks leaving between the start of a play and its reward.
    virtual void OnStartGame() { _exitButton->SetInteractable(false); }
    virtual void OnEndGame() { _exitButton->SetInteractable(true); }
};

}  // namespace MiniGames
