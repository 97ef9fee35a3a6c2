// Visual and audio feedback for the local player's health.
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
    engine::Curve _owerFromDamageScreenIndicatorCurve;  ///< tint strength by damage
    float _regenPower = 0.2f;
    float _healPower = 0.5f;
    AudioPlayer::AudioClipSetting _regenClip;
    AudioPlayer::AudioClipSetting _healClip;

    /// Requires the player to exist.
    void OnStart() override;
};
