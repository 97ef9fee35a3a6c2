// A gate in the lobby that does what the button of its mode does, or shows why it can't.
#pragma once

#include "game/base/terms/GameModeType.h"
#include "game/world/interaction/InteractObject.h"

class ModeGate : public InteractObject {
public:
    // Set by the scene
    GameModeType _gameMode = GameModeType::None;
    std::string _lockHint;  ///< the key of the text for a player whose profile has not unlocked the mode

protected:
    void OnInteract() override;
};
