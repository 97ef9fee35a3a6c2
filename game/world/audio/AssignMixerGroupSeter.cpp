/*
 * Routes the object's audio source to a mixer group; without such a group its output stays
 * unchanged.
 */
#include "game/world/audio/AssignMixerGroupSeter.h"

#include "engine/audio/AudioSource.h"
#include "game/world/audio/AudioController.h"

void AssignMixerGroupSeter::SetGroup(AudioMixerGroupType type) {
    if (auto group = AudioController::GetMixerGroup(type)) Object().Get<engine::AudioSource>()->output = group;
}
