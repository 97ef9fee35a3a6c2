// Game volume: the player's setting for each mixer group, and temporary muting.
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

    // The player's setting: applied immediately and saved on this device.
    static void SetEnabled(AudioMixerGroupType type, bool enabled);
    static void SetVolume(AudioMixerGroupType type, float volume);
    static bool GetDataEnabled(AudioMixerGroupType type);
    static float GetDataVolume(AudioMixerGroupType type);

    /// Temporary mute, e.g. during an ad. Counted for the master group: each mute needs a matching unmute.
    static void SetMute(AudioMixerGroupType type, bool mute);

    /// Null, and an error in the log, when the mixer has no such group.
    static engine::AudioMixerGroupPtr GetMixerGroup(AudioMixerGroupType type);

    /// Once for the whole process.
    bool IsInitialized() const override;
    void Init() override;

    void OnFocus(bool focused) override;
};
