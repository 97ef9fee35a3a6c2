// Plays sounds at its object, or straight into the ear.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioMixer.h"
#include "engine/math/Curve.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class AudioOutput;

/// How the volume falls with the distance: as in nature, evenly down to nothing, or by a curve over metres.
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
    float spatialBlend = 0;  ///< 0: everywhere the same; 1: comes from the object
    float minDistance = 1;   ///< up to here it is at full volume
    float maxDistance = 500;
    RolloffMode rolloffMode = RolloffMode::Logarithmic;
    Curve customRolloff;

    /// From the beginning. Nothing happens without a clip or on an inactive object.
    void Play();
    /// Beside everything else that plays here; the pitch is that of now.
    void PlayOneShot(AudioClipPtr clip, float volumeScale = 1);
    /// Ends all of it.
    void Stop();
    void Pause();
    void UnPause();

    /// All that is heard from here now: what Play started, then the one-shots.
    std::vector<AudioClipPtr> Sounding() const;

    // Of what Play started.
    bool IsPlaying() const { return _main && !_isPaused; }
    bool IsPaused() const { return _main && _isPaused; }
    /// 0 when it has ended. Seeking works while it plays or is paused.
    float PlayTime() const { return _main ? static_cast<float>(_main->time) : 0; }
    void SetPlayTime(float seconds);

    /// What the distance leaves of the volume.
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
