// The short sounds of menus.
#pragma once

#include "engine/audio/AudioSource.h"
#include "game/base/inhouse/IInitializable.h"

#include <boost/describe/enum.hpp>

class AudioUiController : public engine::Component, public IInitializable {
public:
    enum class UiSoundType { Click = 0, Accept = 1, Choose = 2, Decline = 3, Popup = 4 };
    BOOST_DESCRIBE_NESTED_ENUM(UiSoundType, Click, Accept, Choose, Decline, Popup)

    struct UiSoundSettong {
        UiSoundType type = UiSoundType::Click;
        engine::AudioClipPtr clip;
        float volume = 1;
        float pitchRange = 0;  ///< random pitch variation, plus or minus
    };

    // Set by the scene
    engine::Ref<engine::AudioSource> _audio;
    std::vector<UiSoundSettong> _soundSettongs;

    /// Null until app startup initialises it.
    static engine::Ref<AudioUiController> Instance();

    void PlaySound(UiSoundType type);

    bool IsInitialized() const override { return bool(Instance()); }
    void Init() override;
};
