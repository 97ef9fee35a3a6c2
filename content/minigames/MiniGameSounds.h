// The mini-games' sound clips.
#pragma once

#include "engine/audio/AudioClip.h"

// Holds the clips that the mini-games' windows share, all built together by the first call of Get.
struct MiniGameSounds {
    engine::AudioClipPtr keyDown, keyUp, lever;
    engine::AudioClipPtr reelStep, reelStops[2];
    engine::AudioClipPtr wheelOpen, wheelTick;
    engine::AudioClipPtr knifeThrow, knifeHit;
    engine::AudioClipPtr peg, coinLanded;
    engine::AudioClipPtr fanfare;

    static const MiniGameSounds& Get();
};
