/*
 * Runs a freeze from start to thaw. FreezeIntoIceBlock raises the flag, shows full frost, starts
 * the timer and holds the controls; Unfreeze takes it all back, on the timeout or when called
 * early. Both check _isFrozen first, so a repeated call does nothing and the events come in pairs.
 */
#include "game/character/view/PlayerFreezeController.h"

#include "game/audio/SoundEffectsController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/ViewShooterVFX.h"

static void ShowFrost(float progress) {
    if (const auto player = PlayerShooterComponents::Instance()) {
        player->_viewShooterVFXController->Freeze().SetProgress(progress);
    }
}

void PlayerFreezeController::OnCreate() {
    _timerIceBlock.OnTimeoutEvent.Subscribe(*this, [this] { Unfreeze(); });
}

void PlayerFreezeController::OnDestroy() {
    _timerIceBlock.Dispose();
    _controls.Release();
}

void PlayerFreezeController::FreezeIntoIceBlock(float seconds) {
    if (_isFrozen) return;
    _timerIceBlock.SetTime(seconds);
    _isFrozen = true;
    // Goes around SetFreezeProgress, so _freezeProgress keeps its build-up value until the thaw
    // sets it to 0.
    ShowFrost(1);
    _timerIceBlock.Start();
    if (const auto sounds = SoundEffectsController::Instance()) sounds->PlayAudio(_soundFreeze, Object().Position());
    _controls.Hold(ControlState::DontMoveAndRotate, false);
    OnFreezeEvent.Raise(seconds);
}

void PlayerFreezeController::Unfreeze() {
    // The flag must fall before the frost is cleared: SetFreezeProgress returns early while it is
    // set, and the frost would stay on the screen.
    if (!std::exchange(_isFrozen, false)) return;
    _timerIceBlock.Stop();
    SetFreezeProgress(0);
    if (const auto sounds = SoundEffectsController::Instance()) sounds->PlayAudio(_soundUnfreeze, Object().Position());
    _controls.Release();
    OnUnfreezeEvent.Raise();
}

void PlayerFreezeController::SetFreezeProgress(float value) {
    if (_isFrozen) return;
    _freezeProgress = std::clamp(value, 0.f, 1.f);
    ShowFrost(_freezeProgress);
}
