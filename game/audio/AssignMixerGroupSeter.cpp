/*
 * Points the object's audio source at a mixer group, or leaves it unchanged if none is found.
 */
#include "game/audio/AssignMixerGroupSeter.h"

#include "engine/audio/AudioSource.h"
#include "game/audio/AudioController.h"

void AssignMixerGroupSeter::SetGroup(AudioMixerGroupType type) {
    if (auto group = AudioController::GetMixerGroup(type)) Object().Get<engine::AudioSource>()->output = group;
}
