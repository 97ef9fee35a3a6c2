// The game's mixer. Every sound source goes through one of its groups, so that the player's volumes apply to it.
#pragma once

#include "engine/audio/AudioSource.h"
#include "game/audio/AudioController.h"

namespace Content {

engine::AudioMixerGroupPtr MixerGroup(AudioMixerGroupType type);

engine::AudioSource& AddSource(engine::SceneObject& object, AudioMixerGroupType type = AudioMixerGroupType::Sound);

AudioController& AddAudioController(engine::SceneObject& object);

}  // namespace Content
