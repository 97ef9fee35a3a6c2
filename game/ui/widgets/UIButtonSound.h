// Plays a sound when a control is pressed.
#pragma once

#include "engine/ui/events/PointerEvent.h"
#include "game/audio/AudioUiController.h"

class UIButtonSound : public engine::Component, public engine::PointerDownHandler {
public:
    // Set by the scene
    AudioUiController::UiSoundType _type = AudioUiController::UiSoundType::Click;

    void OnPointerDown(engine::PointerEvent& event) override;
};
