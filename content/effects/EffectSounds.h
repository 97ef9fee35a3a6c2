// The sounds of impacts, explosions and things in flight. Each clip is made once.
#pragma once

#include "game/audio/AudioPlayer.h"

namespace EffectSounds {

using Sound = AudioPlayer::AudioClipSetting;

// Impacts
Sound BulletImpact();
Sound ArrowImpact();
Sound StoneImpact();
Sound Splat();
Sound Frost();
Sound Clink();  ///< of a grenade that bounces

// Bursts
Sound Explosion();
Sound EnergyBlast();
Sound Bang();
Sound BottleBurst();
Sound Hiss();
Sound Warp();
Sound MineArmed();

// Loops
Sound Fire();
Sound Rocket();
Sound Hum();

/// A source on the object that repeats the sound once it is played.
engine::AudioSource& AddLoop(engine::SceneObject& object, const Sound& sound);

}  // namespace EffectSounds
