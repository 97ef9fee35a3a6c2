/*
 * Keeps the mixer's volumes in step with the player's saved settings and with temporary mutes. The
 * setters store and save a value, then push it to the mixer through Update; Init does the same
 * push for every control once the mixer is known. The mixer, its groups and the master mute count
 * are shared by the whole process, so they outlast any single controller. Before Init, settings
 * are still saved, but no volume is pushed.
 */
#include "game/audio/AudioController.h"

#include "engine/Engine.h"
#include "engine/text/EnumNames.h"
#include "game/audio/AudioMixerControll.h"
#include "game/profile/DataBase.h"

#include <algorithm>
#include <map>

using engine::Log;

namespace {

struct State {
    std::shared_ptr<engine::AudioMixer> audioMixer;
    std::map<AudioMixerGroupType, engine::AudioMixerGroupPtr> audioMixerGroups;
    int muteMasterCount = 0;
};

State& Get() {
    // Never freed, so it stays valid for calls made while other static objects are being destroyed
    // at exit.
    static auto& state = *new State;
    return state;
}

/// What the player can set for a group, and the mixer's name for its volume.
struct Control {
    AudioMixerGroupType type;
    bool AudioData::* enabled;
    float AudioData::* volume;
    std::string_view parameter;
};
// The member pointers let Set and Update handle all groups without a switch. A type without a row
// here is logged by Find and has no setting.
constexpr Control controls[] = {
    {AudioMixerGroupType::Master, &AudioData::masterEnabled, &AudioData::masterVolume, "MasterVolume"},
    {AudioMixerGroupType::Sound, &AudioData::soundEnabled, &AudioData::soundVolume, "SoundVolume"},
    {AudioMixerGroupType::Music, &AudioData::musicEnabled, &AudioData::musicVolume, "MusicVolume"},
    {AudioMixerGroupType::Environment, &AudioData::environmentEnabled, &AudioData::environmentVolume,
     "EnvironmentVolume"},
};

const Control* Find(AudioMixerGroupType type) {
    const auto* found = std::ranges::find(controls, type, &Control::type);
    if (found != std::end(controls)) return found;
    Log::Error("The value of {} is not processed", type);
    return nullptr;
}

PlayerSettings& Settings() { return DataBase::PlayerData().settings; }

void SetMixerVolume(const Control& control, float volume) {
    if (auto& mixer = Get().audioMixer) AudioMixerControll::SetSoundVolume(volume, control.parameter, *mixer);
}

/// Applies the player's volume to the group, unless it is muted.
void Update(const Control& control) {
    const bool isMuted = control.type == AudioMixerGroupType::Master && Get().muteMasterCount > 0;
    const AudioData& saved = Settings().audio;
    // Switching a group off does not touch its saved volume: with 0.7 saved, the mixer gets 0, and
    // switching it on again brings back 0.7. Because the master mute is tested here, changing the
    // master volume during a mute saves the value but stays silent.
    SetMixerVolume(control, saved.*control.enabled && !isMuted ? saved.*control.volume : 0);
}

template <class T>
void Set(AudioMixerGroupType type, T AudioData::* Control::* member, T value) {
    // The member argument names a column of the table, and control->*member then gives the
    // settings field to write. For Music and &Control::volume that is musicVolume.
    const Control* control = Find(type);
    if (!control) return;
    Settings().audio.*(control->*member) = value;
    Settings().Save();
    Update(*control);
}

}  // namespace

void AudioController::SetEnabled(AudioMixerGroupType type, bool enabled) { Set(type, &Control::enabled, enabled); }
void AudioController::SetVolume(AudioMixerGroupType type, float volume) { Set(type, &Control::volume, volume); }

bool AudioController::GetDataEnabled(AudioMixerGroupType type) {
    const Control* control = Find(type);
    return control && Settings().audio.*control->enabled;
}

float AudioController::GetDataVolume(AudioMixerGroupType type) {
    const Control* control = Find(type);
    return control ? Settings().audio.*control->volume : 0;
}

void AudioController::SetMute(AudioMixerGroupType type, bool mute) {
    if (type == AudioMixerGroupType::Master) {
        int& count = Get().muteMasterCount;
        // If an ad and a lost focus both mute, the count is 2. The first unmute leaves 1, so mute
        // becomes true again below and the sound stays off; the second leaves 0 and restores the
        // volume. The lower bound keeps a surplus unmute from cancelling a later mute.
        count = std::max(0, count + (mute ? 1 : -1));
        mute = count > 0;
    }
    const Control* control = Find(type);
    // The count has already changed here, so a master mute made before Init is kept and takes
    // effect in Init's Update.
    if (!control || !Get().audioMixer) return;
    if (mute) {
        SetMixerVolume(*control, 0);
    } else {
        Update(*control);
    }
}

engine::AudioMixerGroupPtr AudioController::GetMixerGroup(AudioMixerGroupType type) {
    // Init fills this map, so every lookup before it ends in the error below.
    auto found = Get().audioMixerGroups.find(type);
    if (found != Get().audioMixerGroups.end()) return found->second;
    Log::Error("The mixer has no group for {}", type);
    return nullptr;
}

bool AudioController::IsInitialized() const { return Get().audioMixer != nullptr; }

void AudioController::Init() {
    // The state belongs to the process, so a controller created later keeps the first mixer and
    // its groups.
    if (IsInitialized()) return;
    Get().audioMixer = _audioMixerReference;
    for (const auto& [type, path] : _groupPaths) {
        if (auto group = _audioMixerReference->FindGroup(path)) {
            Get().audioMixerGroups[type] = group;
        } else {
            Log::Warning("The group {} was not found in the mixer.", path);
        }
    }
    // Volumes are set by parameter name, not through the groups found above, so a missing group
    // does not stop its volume from being applied.
    for (const Control& control : controls) Update(control);
}

void AudioController::OnFocus(bool focused) {
    if (IsInitialized()) SetMute(AudioMixerGroupType::Master, !focused);
}
