#include "game/sdk/minigames/MinigameButton.h"

void MinigameButton::OnCreate() {
    _instance = _miniGame->Instantiate().Get<MiniGames::MiniGame>();
    Object().Get<engine::PushButton>()->clicked.Subscribe(*this, [this] { _instance->Open(); });
}

void MinigameButton::OnDestroy() {
    if (_instance) _instance->Object().Destroy();
}
