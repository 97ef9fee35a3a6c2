// How loud the game is: what the player chose for each group of the mixer, and moments in which all is silent.
#pragma once

#include "engine/audio/AudioMixer.h"
#include "engine/scene/SceneObject.h"
#include "game/audio/AudioMixerGroupType.h"
#include "game/base/inhouse/IInitializable.h"

class AudioController : public engine::Component, public IInitializable {
public:
    struct MixerGroupPath {
        AudioMixerGroupType type;
        std::string path;
    };

    // Set by the scene
    std::shared_ptr<engine::AudioMixer> _audioMixerReference;
    std::vector<MixerGroupPath> _groupPaths;

    // The player's choice: acts at once and is kept with the settings of this device.
    static void SetEnabled(AudioMixerGroupType type, bool enabled);
    static void SetVolume(AudioMixerGroupType type, float volume);
    static bool GetDataEnabled(AudioMixerGroupType type);
    static float GetDataVolume(AudioMixerGroupType type);

    /// Silence for a while, such as that of an advertisement. Who asks for it of the master group ends it as often.
    static void SetMute(AudioMixerGroupType type, bool mute);

    /// Null, and an error in the log, when the mixer has no such group.
    static engine::AudioMixerGroupPtr GetMixerGroup(AudioMixerGroupType type);

    /// Once for the whole process.
    bool IsInitialized() const override;
    void Init() override;

    void OnFocus(bool focused) override;
};
