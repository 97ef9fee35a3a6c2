// Shows and sounds what happens to the local player's health.
#pragma once

#include "engine/math/Curve.h"
#include "game/audio/AudioPlayer.h"
#include "game/character/health/HealthScreenIndicator.h"
#include "game/character/health/PlayerHealthBar.h"

class PlayerHealthView : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AudioPlayer> _audioplayer;
    engine::Ref<HealthScreenIndicator> _healthScreenIndicator;
    engine::Ref<PlayerHealthBar> _playerHealthBar;
    engine::Curve _owerFromDamageScreenIndicatorCurve;  ///< how strong the tint is for a damage
    float _regenPower = 0.2f;
    float _healPower = 0.5f;
    AudioPlayer::AudioClipSetting _regenClip;
    AudioPlayer::AudioClipSetting _healClip;

    /// There has to be a player by then.
    void OnStart() override;
};
