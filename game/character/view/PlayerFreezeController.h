// Holds the local player in a block of ice: no moving, no turning, frost on the screen.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/base/inhouse/Timer.h"
#include "game/input/ControlStateRequest.h"

class PlayerFreezeController : public engine::Component {
public:
    // Set by the scene
    AudioPlayer::AudioClipSetting _soundFreeze;
    AudioPlayer::AudioClipSetting _soundUnfreeze;

    bool IsFrozen() const { return _isFrozen; }
    /// Lasts `seconds` of real time. Does not extend an active freeze.
    void FreezeIntoIceBlock(float seconds);
    void Unfreeze();
    engine::Event<float> OnFreezeEvent;  ///< with the seconds
    engine::Event<> OnUnfreezeEvent;

    // Frost build-up before a freeze, 0 to 1. Fixed while the player is frozen.
    float FreezeProgress() const { return _freezeProgress; }
    void SetFreezeProgress(float value);
    void AddFreezeProgress(float value) { SetFreezeProgress(_freezeProgress + value); }
    void RemoveFreezeProgress(float value) { SetFreezeProgress(_freezeProgress - value); }

    void OnCreate() override;
    void OnDestroy() override;

private:
    Timer _timerIceBlock;
    ControlStateRequest _controls;
    float _freezeProgress = 0;
    bool _isFrozen = false;
};
