/*
 * Looks up a menu sound by its type and plays it as a one-shot with a random pitch, through the
 * instance that Init registered.
 */
#include "game/audio/AudioUiController.h"

#include "engine/Engine.h"
#include "engine/math/Random.h"
#include "engine/text/EnumNames.h"
#include "game/base/inhouse/InstanceSlot.h"

#include <algorithm>

using namespace engine;

static constexpr auto& RegisteredUi = InstanceSlot<AudioUiController>;

Ref<AudioUiController> AudioUiController::Instance() { return RegisteredUi(); }

void AudioUiController::Init() {
    // The first live instance keeps the slot; later ones leave it alone.
    if (!RegisteredUi()) RegisteredUi() = *this;
}

void AudioUiController::PlaySound(UiSoundType type) {
    auto sound = std::ranges::find(_soundSettongs, type, &UiSoundSettong::type);
    // An unlisted type plays nothing; among duplicates the first entry wins.
    if (sound == _soundSettongs.end()) return Log::Error("Sound for type {} was not found", type);
    _audio->pitch = 1 + Random::Shared().Range(-sound->pitchRange, sound->pitchRange);
    _audio->PlayOneShot(sound->clip, sound->volume);
}
