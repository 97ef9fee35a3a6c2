/*
 * Compares a player's latest states with the ids already shown and switches effects only where the
 * two differ, so a repeated state does not restart its sound.
 */
#include "game/match/replicas/RemoteStates.h"

#include "game/audio/SoundEffectsController.h"
#include "game/match/players/PlayerState.h"

void IceBlockEffectRemote::SetActive(bool on) {
    _iceBlockModel->SetActive(on);
    // Speed 0 holds the body in its current pose until the ice goes.
    _animator->speed = on ? 0 : 1;
    if (const auto sounds = SoundEffectsController::Instance()) {
        sounds->PlayAudio(on ? _soundFreeze : _soundUnfreeze, Object().Position());
    }
}

void PlayerStateControllerRemote::SetUpPlayerState(std::span<const PlayerState> states) {
    // With 1 and 2 shown and 2 and 3 received, 1 is hidden and dropped, 2 is left alone and 3 is
    // shown.
    std::erase_if(_currentStates, [&](int32_t id) {
        const bool isOver = std::ranges::count(states, id, &PlayerState::Id) == 0;
        if (isOver) Show(id, false);
        return isOver;
    });
    for (const PlayerState& state : states) {
        if (std::ranges::count(_currentStates, state.Id) > 0) continue;
        Show(state.Id, true);
        _currentStates.push_back(state.Id);
    }
}

void PlayerStateControllerRemote::Show(int32_t state, bool on) {
    if (state == PlayerState::Frozen) _vfxControllerRemote->_iceBlockEffectRemote->SetActive(on);
}
