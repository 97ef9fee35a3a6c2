// Replaces the player camera's audio listener while enabled. The newest override wins.
#pragma once

#include "engine/audio/AudioListener.h"
#include "engine/core/Event.h"

class OverrideAudioListener : public engine::Component {
public:
    /// Null while the camera's listener is in use.
    static engine::Ref<engine::AudioListener> ActiveListener();

    engine::Event<> OnOverride;  ///< when it takes over from another override

    void OnEnable() override;
    void OnDisable() override;
};
