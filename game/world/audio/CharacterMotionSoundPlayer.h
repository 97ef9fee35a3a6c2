// The sounds of steps, jumps and landings, by surface type.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/world/zones/SurfaceManager.h"

class CharacterMotionSoundPlayer : public engine::Component {
public:
    struct SurfaceClip {
        SurfaceType type = SurfaceType::Normal;
        AudioPlayer::AudioMultiClipsSetting clips;
    };
    /// A surface that is missing sounds like the first one.
    using SurfaceClips = std::vector<SurfaceClip>;

    // Set by the scene
    SurfaceClips _footsteps;
    SurfaceClips _jump;
    SurfaceClips _landing;
    SurfaceClips _climbing;

    void Init(engine::Ref<AudioPlayer> audioPlayer) { _audioPlayer = audioPlayer; }
    void SetSurface(SurfaceType surface) { _surfaceType = surface; }

    void PlayFootstep() { Play(_footsteps); }
    void PlayJump() { Play(_jump); }
    void PlayLanding(float volume) { Play(_landing, volume); }
    void PlayClimbing() { Play(_climbing); }

private:
    void Play(const SurfaceClips& sounds, float volume = 1);

    engine::Ref<AudioPlayer> _audioPlayer;
    SurfaceType _surfaceType = SurfaceType::Normal;
};
