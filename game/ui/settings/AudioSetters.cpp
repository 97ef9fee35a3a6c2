/*
 * A change by the player goes to the AudioController, and enabling a widget reads the value back,
 * without notifying, so that showing a setting does not write it again.
 */
#include "game/ui/settings/AudioSetters.h"

#include "game/audio/AudioController.h"

void AudioVilumeSlider::OnCreate() {
    _slider->OnUpdateValue.Subscribe(*this, [this](float volume) { AudioController::SetVolume(_type, volume); });
}

void AudioVilumeSlider::OnEnable() { _slider->SetValueWithoutNotify(AudioController::GetDataVolume(_type)); }

void AudioSwitch::OnCreate() {
    _toggle->changed.Subscribe(*this, [this](bool on) { AudioController::SetEnabled(_type, on); });
}

void AudioSwitch::OnEnable() { _toggle->SetIsOnWithoutNotify(AudioController::GetDataEnabled(_type)); }
