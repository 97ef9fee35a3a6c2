// Confirms the local player's hits: a marker at the crosshair, and a sound a moment later.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/audio/AudioPlayer.h"
#include "game/character/health/HitMarker.h"
#include "game/weapons/core/WeaponsController.h"
#include "game/world/KillManager.h"

class OwnerShooterHitController : public engine::Component {
public:
    // Set by the scene
    engine::Ref<AudioPlayer> _audioPlayer;
    engine::Ref<WeaponsController> _weaponsController;
    engine::Ref<HitMarker> _normalMarker;
    engine::Ref<HitMarker> _critMarker;
    AudioPlayer::AudioMultiClipsSetting _hit;
    AudioPlayer::AudioMultiClipsSetting _hitCrit;
    AudioPlayer::AudioClipSetting _hitKill;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { _kills = {}; }
    void OnUpdate() override;

private:
    /// In ascending priority.
    enum class HitType { Normal = 0, Crit = 1, Die = 2 };

    AudioPlayer::AudioClipSetting SoundOf(HitType type) const;
    engine::Routine PlaySoon(AudioPlayer::AudioClipSetting sound);

    std::optional<HitType> _hitOfFrame;  ///< the best one
    engine::Subscription _kills;
    PlayerKillInfo _killInfo;
    double _killShownUntil = 0;
};
