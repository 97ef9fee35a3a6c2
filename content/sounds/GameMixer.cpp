/*
 * Builds the game's one mixer on first use and connects sources and the audio controller to it. A
 * table leads from each group type to a path, and the mixer has a group at each of these paths.
 */
#include "content/sounds/GameMixer.h"

using namespace engine;

namespace {

// Each type that is passed to MixerGroup needs an entry here, and its path must be spelled as in
// Mixer below.
const std::vector<AudioController::MixerGroupPath> groups = {
    {AudioMixerGroupType::Master, "Master"},
    {AudioMixerGroupType::Sound, "Master/Sound"},
    {AudioMixerGroupType::Music, "Master/Music"},
    {AudioMixerGroupType::Environment, "Master/Environment"},
    {AudioMixerGroupType::EnvironmentAmbient, "Master/Environment/Ambient"},
    {AudioMixerGroupType::EnvironmentSound, "Master/Environment/Sound"},
};

const std::shared_ptr<AudioMixer>& Mixer() {
    // Never freed, so the mixer remains usable while other static objects are being destroyed.
    static const auto& mixer = *[] {
        auto made = std::make_shared<AudioMixer>("Game");
        made->Add("Master", "MasterVolume");
        made->Add("Master/Sound", "SoundVolume");
        made->Add("Master/Music", "MusicVolume");
        made->Add("Master/Environment", "EnvironmentVolume");
        // These two have no volume parameter of their own and follow that of their parent.
        made->Add("Master/Environment/Ambient").Add("Master/Environment/Sound");
        return new std::shared_ptr(made);
    }();
    return mixer;
}

}  // namespace

AudioMixerGroupPtr Content::MixerGroup(AudioMixerGroupType type) {
    return Mixer()->FindGroup(std::ranges::find(groups, type, &AudioController::MixerGroupPath::type)->path);
}

AudioSource& Content::AddSource(SceneObject& object, AudioMixerGroupType type) {
    return object.Add<AudioSource>([type](AudioSource& source) { source.output = MixerGroup(type); });
}

AudioController& Content::AddAudioController(SceneObject& object) {
    return object.Add<AudioController>([](AudioController& controller) {
        controller._audioMixerReference = Mixer();
        controller._groupPaths = groups;
    });
}
