// What a fight sounds like apart from the weapons: hits that land, health that returns, ice, ringing ears.
#pragma once

#include "game/audio/AudioPlayer.h"

struct CombatSounds {
    AudioPlayer::AudioMultiClipsSetting hit, headShot;
    AudioPlayer::AudioClipSetting kill;
    AudioPlayer::AudioClipSetting regeneration, heal;
    AudioPlayer::AudioClipSetting freeze, unfreeze;
    engine::AudioClipPtr ringing;  ///< repeats

    static const CombatSounds& Get();
};
