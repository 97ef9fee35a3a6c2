// Routes its object's audio source through a mixer group. The last call wins.
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/audio/AudioMixerGroupType.h"

class AssignMixerGroupSeter : public engine::Component {
public:
    // Set by the scene
    AudioMixerGroupType _type = AudioMixerGroupType::Master;

    void SetGroup(AudioMixerGroupType type);

    void OnCreate() override { SetGroup(_type); }
};
