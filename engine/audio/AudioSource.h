// Plays sounds at its object's position, or non-positionally.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/math/Curve.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class AudioOutput;

/// How volume falls off with distance: logarithmically, linearly to zero, or by a curve over metres.
enum class RolloffMode { Logarithmic, Linear, Custom };

class AudioSource : public Component {
public:
    // Set by the scene. All but the clip also act on what is playing.
    AudioClipPtr clip;
    AudioMixerGroupPtr output;
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool mute = false;
    bool playOnEnable = false;
    float spatialBlend = 0;  ///< 0: non-positional; 1: fully 3D
    float minDistance = 1;   ///< up to here it is at full volume
    float maxDistance = 500;
    RolloffMode rolloffMode = RolloffMode::Logarithmic;
    Curve customRolloff;

    /// From the beginning. Nothing happens without a clip or on an inactive object.
    void Play();
    /// Plays on top of whatever else this source plays, at the current pitch.
    void PlayOneShot(AudioClipPtr clip, float volumeScale = 1);
    /// Stops the clip and all one-shots.
    void Stop();
    void Pause();
    void UnPause();

    /// The clips playing now: the one that Play started, then the one-shots.
    std::vector<AudioClipPtr> Sounding() const;

    // Ignores one-shots.
    bool IsPlaying() const { return _main && !_isPaused; }
    bool IsPaused() const { return _main && _isPaused; }
    /// 0 when it has ended. Seeking works while it plays or is paused.
    float PlayTime() const { return _main ? static_cast<float>(_main->time) : 0; }
    void SetPlayTime(float seconds);

    /// The volume factor at this distance.
    float Rolloff(float distance) const;

    void OnEnable() override;
    void OnDisable() override { Stop(); }

private:
    struct Voice {
        AudioClipPtr clip;
        float pitch;
        float volume;
        double time = 0;
        std::shared_ptr<AudioOutput> output = nullptr;  ///< none while there is no device
    };

    void List();
    static void AdvanceAll();
    static void UpdateAllOutputs();
    void Advance(double seconds);
    void UpdateOutputs();

    std::optional<Voice> _main;
    std::vector<Voice> _oneShots;
    bool _isPaused = false;
};

}  // namespace engine
