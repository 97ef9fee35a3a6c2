// Sound synthesis: a few waveforms, and ways to shape and mix them.
#pragma once

#include "engine/audio/AudioClip.h"

namespace engine::waves {

/// A tone that glides from one pitch to another, in hertz, and stays there.
Wave Tone(float from, float to, float seconds);
inline Wave Tone(float hertz) { return Tone(hertz, hertz, 1); }
/// A rough tone, like a motor.
Wave Buzz(float hertz);
/// For wind, steps and shots. The lower the pitch, the duller.
Wave Noise(float hertz = 20000);

/// Rises within `attack` seconds, then halves every `halfLife` seconds.
Wave Struck(Wave wave, float halfLife, float attack = 0.002f);
/// A soft note, like a struck wooden bar.
Wave Chime(float hertz, float halfLife);
/// A gunshot or an explosion: a crack of that loudness, a burst that halves every `halfLife` seconds over a thump of
/// that pitch, and the echo. The lower and longer, the larger.
Wave Blast(float crack, float hertz, float halfLife);
Wave Louder(Wave wave, float factor);
Wave Later(Wave wave, float seconds);
/// Fades out just before `seconds`.
Wave Until(Wave wave, float seconds);
/// Cross-fades into its own start at `seconds`, so that it loops seamlessly.
Wave Endless(Wave wave, float seconds);
/// A looping tune: one note per beat, each of which may ring for a few more beats.
Wave Tune(float beat, std::vector<Wave> notes);
/// The sum, clamped to -1..1.
Wave Mix(std::vector<Wave> waves);

}  // namespace engine::waves
