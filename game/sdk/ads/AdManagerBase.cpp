/*
 * Freezes time and sound for an ad and puts both back afterwards. The flag _isCashed decides
 * whether a pause records the current state first or keeps the recorded one.
 */
#include "game/sdk/ads/AdManagerBase.h"

#include "engine/audio/Audio.h"

namespace Tessaro {

namespace {

// One flag for the whole process, shared by all ad managers.
bool& Showing() {
    static bool isShowing = false;
    return isShowing;
}

}  // namespace

bool AdManagerBase::IsShowing() { return Showing(); }

void AdManagerBase::Init() { KeepState(); }

void AdManagerBase::KeepState() {
    _timeScale = engine::Time::Scale();
    _isPauseAudioListener = engine::Audio::IsPaused();
    _isCashed = true;
}

void AdManagerBase::PauseGameplay() {
    engine::Log::Warning("PauseGameplay");
    // Once the state is recorded, a second pause in a row does not overwrite it with the frozen
    // scale of 0.
    if (!_isCashed) KeepState();
    Showing() = true;
    engine::Time::SetScale(0);
    engine::Audio::SetPaused(true);
}

void AdManagerBase::ResumeGameplay() {
    engine::Log::Warning("ResumeGameplay");
    Showing() = false;
    engine::Time::SetScale(_timeScale);
    engine::Audio::SetPaused(_isPauseAudioListener);
}

// The argument only selects this overload. Dropping the record makes the next pause take a new
// one.
void AdManagerBase::ResumeGameplay(bool) {
    ResumeGameplay();
    _isCashed = false;
}

}  // namespace Tessaro
