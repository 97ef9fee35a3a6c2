// Starts each piece of a round's music when the match's clock reaches it.
#pragma once

#include "engine/core/Event.h"
#include "game/audio/AudioPlayer.h"
#include "game/base/terms/ShooterModeStatus.h"

class MusicRoundController : public engine::Component {
public:
    struct MusicSettings {
        int32_t StartTime = 0;  ///< seconds that are left of the round
        AudioPlayer::AudioClipSetting Clip;
    };

    // Set by the scene. An AudioSource is on the same object.
    std::vector<MusicSettings> _musics;

    /// The newest one; none outside of matches.
    static engine::Ref<MusicRoundController> Instance();

    /// Whether it follows the clock. The match's status sets it too.
    void SetActive(bool enabled) { _isActive = enabled; }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnChangeState(ShooterModeStatus state);
    void OnChangeTime(int32_t time);

    engine::Ref<engine::AudioSource> _audioSource;
    std::vector<MusicSettings> _currentMusics;  ///< still to come in this round
    bool _isActive = false;
    engine::Subscription _stateChanged;
    engine::Subscription _timeChanged;
};
