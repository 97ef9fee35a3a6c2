// Hears in place of the player's camera while it is enabled. Of several the newest does.
#pragma once

#include "engine/audio/AudioListener.h"

class OverrideAudioListener : public engine::Component {
public:
    /// None while the camera hears.
    static engine::Ref<engine::AudioListener> ActiveListener();

    void OnEnable() override;
    void OnDisable() override;
};
