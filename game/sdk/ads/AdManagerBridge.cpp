#include "game/sdk/ads/AdManagerBridge.h"

#include "engine/audio/Audio.h"

namespace Tessaro {

void AdManagerBridge::ShowAd(Callback, Callback onFinished, bool) {
    if (onFinished) onFinished();
}

void AdManagerBridge::ShowRewardAd(Callback, Callback, Callback onFinished, bool) {
    if (onFinished) onFinished();
}

void AdManagerBridge::OnAudioStateChanged(bool isEnabled) {
    _isPauseAudioListener = !isEnabled;
    engine::Audio::SetPaused(_isPauseAudioListener);
}

void AdManagerBridge::OnPauseStateChanged(bool isPaused) { isPaused ? PauseGameplay() : ResumeGameplay(); }

}  // namespace Tessaro
