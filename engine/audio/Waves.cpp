/*
 * Builds sounds as functions from a time in seconds to a sample. Tone, Buzz and Noise generate;
 * the others wrap the waves they are given, so calls nest freely. Nothing is computed until the
 * finished wave is asked for a time, and the lambdas keep no state between calls, so times may
 * come in any order.
 */
#include "engine/audio/Waves.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine::waves {

namespace {

// Deterministic noise, so that a clip always sounds the same. Like a tone it begins at 0, and so without a click.
float Scatter(int64_t step) {
    uint64_t x = static_cast<uint64_t>(step) * 0x9E3779B97F4A7C15u;
    x = (x ^ x >> 32) * 0xD6E8FEB86659FD93u;
    // The shift leaves a signed 24-bit number, so the result runs from -1 to just below 1.
    return float(int64_t(x) >> 40) / float(1 << 23);
}

}  // namespace

Wave Tone(float from, float to, float seconds) {
    return [=](double time) {
        double gliding = std::min(time, double(seconds));
        // Counts the turns so far, the integral of the pitch, so the phase doesn't jump when the
        // glide ends. From 120 to 40 Hz in 0.04 s makes 4.8 - 1.6 = 3.2 turns. `seconds` must be
        // above 0, as it divides.
        double turns = from * gliding + (to - from) * gliding * gliding / (2 * seconds) + to * (time - gliding);
        return float(std::sin(2 * std::numbers::pi * turns));
    };
}

Wave Buzz(float hertz) {
    // A sawtooth that starts at 0: a quarter turn gives 0.5, three quarters give -0.5.
    return [=](double time) { return float(2 * (time * hertz - std::round(time * hertz))); };
}

Wave Noise(float hertz) {
    return [=](double time) {
        // Draws `hertz` random values per second and glides between neighbours.
        double step = std::floor(time * hertz);
        return std::lerp(Scatter(int64_t(step)), Scatter(int64_t(step) + 1), float(time * hertz - step));
    };
}

Wave Struck(Wave wave, float halfLife, float attack) {
    const float silence = 16 * halfLife;  // what is left then is below one step of a 16-bit sample
    return [=](double time) {
        if (time > silence) return 0.0f;
        float rise = std::min(float(time) / attack, 1.0f);
        return wave(time) * rise * std::exp2(-float(time) / halfLife);
    };
}

Wave Chime(float hertz, float halfLife) {
    // A bar has its first overtone two octaves up, and it dies away sooner.
    return Mix({Louder(Struck(Tone(hertz), halfLife), 0.6f), Louder(Struck(Tone(hertz * 4), halfLife / 4), 0.15f)});
}

Wave Blast(float crack, float hertz, float halfLife) {
    const Wave echo = Struck(Noise(hertz * 30), halfLife * 6, 0.03f);
    const Wave parts = Mix(
        {Louder(Struck(Noise(), 0.004f, 0.0002f), crack), Louder(Struck(Noise(hertz * 80), halfLife, 0.0005f), 0.28f),
         Louder(Struck(Noise(hertz * 20), halfLife * 2), 0.22f),
         Louder(Struck(Tone(hertz * 3, hertz, 0.04f), halfLife * 2), 0.16f), Later(Louder(echo, 0.06f), 0.03f)});
    return [=](double time) { return std::tanh(3 * parts(time)); };  // saturated, so dense and full of overtones
}

Wave Louder(Wave wave, float factor) {
    return [=](double time) { return wave(time) * factor; };
}

Wave Later(Wave wave, float seconds) {
    // The inner wave is never asked for a time before its start.
    return [=](double time) { return time < seconds ? 0 : wave(time - seconds); };
}

Wave Until(Wave wave, float seconds) {
    constexpr float fade = 0.05f;
    // With `seconds` at 1, the factor is 0.5 at 0.975 s and 0 from 1 s on.
    return [=](double time) { return wave(time) * std::clamp((seconds - float(time)) / fade, 0.0f, 1.0f); };
}

Wave Endless(Wave wave, float seconds) {
    constexpr float overlap = 0.5f;
    return [=](double time) {
        const float passed = float(time) - (seconds - overlap);
        // At `seconds` this reaches wave(0), where the loop begins again. The wave is asked for
        // times down to -0.5 s, so it must give usable samples there, as Noise does.
        return passed > 0 ? std::lerp(wave(time), wave(time - seconds), passed / overlap) : wave(time);
    };
}

Wave Tune(float beat, std::vector<Wave> notes) {
    constexpr int ringing = 8;
    return [=, notes = std::move(notes)](double time) {
        const int now = int(time / beat), count = int(notes.size());
        float sum = 0;
        for (int back = 0; back < std::min(ringing, count); ++back) {
            // Adding `count` keeps the index from going negative: in the first beat of 8 notes, 3
            // back is note 5, so the end of the tune already rings into its beginning. Without
            // notes the loop doesn't run, and nothing is divided by 0.
            const Wave& note = notes[(now - back + count) % count];
            if (note) sum += note(time - double(now - back) * beat);
        }
        return sum;
    };
}

Wave Mix(std::vector<Wave> waves) {
    return [waves = std::move(waves)](double time) {
        float sum = 0;
        for (const Wave& wave : waves) sum += wave(time);
        return std::clamp(sum, -1.0f, 1.0f);
    };
}

}  // namespace engine::waves
