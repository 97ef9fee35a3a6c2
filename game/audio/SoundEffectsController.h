// The short sounds of a scene that belong to no character: impacts, explosions, portals.
#pragma once

#include "engine/scene/Template.h"
#include "game/audio/SoundEffect.h"

#include <deque>

class SoundEffectsController : public engine::Component {
public:
    // Set by the scene
    const engine::Template* _soundPrefab = nullptr;  ///< carries a SoundEffect
    engine::Ref<engine::SceneObject> _audioContainer;
    int _startCount = 20;

    /// The newest one; none without a scene that has one.
    static engine::Ref<SoundEffectsController> Instance();

    void PlayAudio(const AudioPlayer::AudioClipSetting& setting, const engine::Vector3& position);
    /// Everywhere the same.
    void PlayLocalAudio(const AudioPlayer::AudioClipSetting& setting);

    void OnCreate() override;
    void OnDestroy() override;

private:
    SoundEffect& GetAudio();
    SoundEffect& Create();

    std::deque<engine::Ref<SoundEffect>> _pool;  ///< idle effects, oldest first
};
