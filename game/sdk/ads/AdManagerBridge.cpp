/*
 * Ends each requested ad at once and lets the portal's own signals drive pause and sound through
 * the base class.
 */
#include "game/sdk/ads/AdManagerBridge.h"

#include "engine/audio/Audio.h"
#include "game/sdk/TessaroInit.h"

namespace Tessaro {

void AdManagerBridge::ShowAd(Callback, Callback onFinished, bool) {
    if (onFinished) onFinished();
}

// Only onFinished is called; no reward is given because no ad was shown.
void AdManagerBridge::ShowRewardAd(Callback, Callback, Callback onFinished, bool) {
    if (onFinished) onFinished();
}

bool AdManagerBridge::IsRewardAvailable() const { return TessaroInit::OverrideRewardAdAvailability(true); }
bool AdManagerBridge::IsInterstitialAvailable() const { return TessaroInit::OverrideInterstitialAdAvailability(true); }

// Also updates the state that ResumeGameplay restores, so a change of sound during a pause
// outlasts it.
void AdManagerBridge::OnAudioStateChanged(bool isEnabled) {
    _isPauseAudioListener = !isEnabled;
    engine::Audio::SetPaused(_isPauseAudioListener);
}

// Uses the plain resume, which keeps the recorded state for the next pause.
void AdManagerBridge::OnPauseStateChanged(bool isPaused) { isPaused ? PauseGameplay() : ResumeGameplay(); }

}  // namespace Tessaro
