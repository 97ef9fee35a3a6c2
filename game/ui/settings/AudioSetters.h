// Volume and mute widgets for a mixer group.
#pragma once

#include "engine/ui/controls/Toggle.h"
#include "game/audio/AudioMixerGroupType.h"
#include "game/ui/settings/SliderCustom.h"

class AudioVilumeSlider : public engine::Component {
public:
    // Set by the scene
    AudioMixerGroupType _type = AudioMixerGroupType::Master;
    engine::Ref<SliderCustom> _slider;  ///< from 0 to 1

    void OnCreate() override;
    void OnEnable() override;
};

class AudioSwitch : public engine::Component {
public:
    // Set by the scene
    AudioMixerGroupType _type = AudioMixerGroupType::Master;
    engine::Ref<engine::Toggle> _toggle;

    void OnCreate() override;
    void OnEnable() override;
};
