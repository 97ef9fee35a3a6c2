#include "game/sdk/minigames/MinigameButton.h"

#include "engine/scene/Scenes.h"

using MiniGames::MiniGame;

void MinigameButton::OnCreate() {
    _instance = _miniGame->Instantiate().Get<MiniGame>();
    Object().Get<engine::PushButton>()->clicked.Subscribe(*this, [this] {
        // A thumb may have rested here while the other hand opened a game, and the profile keeps one prize at a time.
        const auto isOpen = [](const auto& game) { return game->_miniGameObj->IsActive(); };
        if (std::ranges::none_of(engine::Scenes::FindAll<MiniGame>(), isOpen)) _instance->Open();
    });
}

void MinigameButton::OnDestroy() {
    if (_instance) _instance->Object().Destroy();
}
