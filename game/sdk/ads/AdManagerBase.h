// The base of all platforms' ad managers: pauses the game while a portal shows an ad, and restores it afterwards.
#pragma once

#include "game/sdk/Platform.h"
#include "game/sdk/ads/IAdManager.h"

namespace Tessaro {

class AdManagerBase : public IAdManager {
public:
    explicit AdManagerBase(Platform platform) : _platform(platform) {}

    void Init() override;

    /// Gameplay is paused for an ad.
    static bool IsShowing();
    /// Whether the portal has sticky banners.
    bool IsCanShowSticky() const { return _platform < Platform::CRAZY_GAMES; }

    void PauseGameplay();
    /// The next pause returns to the same state as this one.
    void ResumeGameplay();
    /// The next pause returns to the state that it finds.
    void ResumeGameplay(bool);

protected:
    void KeepState();

    float _timeScale = 1;
    bool _isPauseAudioListener = false;
    bool _isCashed = true;  ///< the two above are what to return to

private:
    Platform _platform;
};

}  // namespace Tessaro
