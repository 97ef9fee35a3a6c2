/*
 * Composes the lobby's music from a table of chords and melodies. Compose walks through the bars
 * and fills three lists, for bass, chimes and lead, with one entry per beat, then strings each
 * list together and mixes the three. Register only leaves a loader behind, so the costly composing
 * waits until the music is first requested.
 */
#include "content/sounds/LobbyMusic.h"

#include "engine/assets/Assets.h"
#include "engine/audio/Waves.h"
#include "game/world/audio/LobbyAudioManager.h"

#include <cmath>

using namespace engine;
using namespace engine::waves;

namespace {

constexpr float beat = 0.3f;
// A rest is 0 so that the beats omitted at the end of a melody, which C++ sets to zero, are
// silent. In exchange a melody can't use pitch 0, the A at 220 Hz. Chords can, as they aren't
// compared with it.
constexpr int beatsOfBar = 8, rest = 0;

// Pitches are in semitones above A (220 Hz).
using Chord = int[4];
// The first note also serves as the bass, an octave lower, so it has to be the root.
constexpr Chord aMajor = {0, 7, 12, 16}, fSharpMinor = {-3, 4, 9, 12}, dMajor = {-7, 5, 9, 12},
                eMajor = {-5, 7, 11, 14};
constexpr int figure[beatsOfBar] = {0, 1, 2, 3, 2, 3, 1, 2};  // which notes of the chord follow each other

constexpr struct {
    // A reference, because an array member can't be initialised from another array.
    const Chord& chord;
    int melody[beatsOfBar];
} bars[] = {
    // A tune
    {aMajor, {28, rest, rest, 24, rest, rest, 19}},
    {fSharpMinor, {21, rest, rest, 16}},
    {dMajor, {17, rest, 21, rest, 24}},
    {eMajor, {23, rest, rest, rest, 19}},
    {aMajor, {24, rest, 28, rest, 31}},
    {fSharpMinor, {28, rest, rest, rest, 24}},
    {dMajor, {21, rest, 24, rest, 21, rest, 17}},
    {eMajor, {19}},
    // Its accompaniment alone
    {aMajor, {}},
    {fSharpMinor, {}},
    {dMajor, {}},
    {eMajor, {}},
    // An answer further down
    {aMajor, {16, rest, rest, 19, rest, rest, 24}},
    {fSharpMinor, {21, rest, rest, rest, 16}},
    {dMajor, {17, rest, 21, rest, 17, 12}},
    {eMajor, {14, rest, rest, rest, 19}},
    // A second tune
    {dMajor, {21, rest, rest, rest, 24, rest, 21}},
    {aMajor, {19, rest, rest, rest, rest, rest, 16}},
    {eMajor, {19, rest, rest, rest, 23, rest, 19}},
    {fSharpMinor, {21}},
    {dMajor, {24, rest, rest, rest, 29, rest, 24}},
    {aMajor, {28, rest, rest, rest, rest, rest, 24}},
    {fSharpMinor, {21, rest, rest, rest, 24, rest, 21}},
    {eMajor, {23, rest, rest, rest, 26}},
};

// Twelve semitones double the frequency: 12 gives 440 Hz and -12 gives 110 Hz.
float Hertz(int pitch) { return 220 * std::exp2(float(pitch) / 12); }

/// A softer echo comes two beats later.
Wave Lead(float hertz) { return Mix({Chime(hertz, 0.3f), Later(Louder(Struck(Tone(hertz), 0.2f), 0.2f), 2 * beat)}); }

AudioClipPtr Compose() {
    const Wave shaker = Louder(Struck(Noise(), 0.015f, 0.015f), 0.3f);
    std::vector<Wave> bass, chimes, lead;
    for (const auto& [chord, notes] : bars) {
        for (int i = 0; i < beatsOfBar; ++i) {
            const bool isAccent = i % 3 == 0;  // groups of three, three and two beats
            // The bass sounds once a bar and is cut off after 2.4 seconds, when the next one
            // enters. The other beats get a null wave, which keeps the list at one entry per beat
            // and in step with the other two.
            bass.push_back(i == 0 ? Until(Struck(Tone(Hertz(chord[0] - 12)), 0.7f, 0.2f), beat * beatsOfBar) : nullptr);
            const Wave chime = Chime(Hertz(chord[figure[i]]), isAccent ? 0.25f : 0.07f);
            chimes.push_back(Louder(Mix({chime, shaker}), isAccent ? 1 : 0.6f));
            lead.push_back(notes[i] == rest ? nullptr : Lead(Hertz(notes[i])));
        }
    }
    // 24 bars of 8 beats at 0.3 seconds make 57.6 seconds. This has to be read before the lists
    // are moved from below.
    const double length = beat * double(lead.size());
    return AudioClip::Create(
        "Lobby Music", length,
        Mix({Louder(Tune(beat, std::move(bass)), 0.3f), Louder(Tune(beat, std::move(chimes)), 0.28f),
             Louder(Tune(beat, std::move(lead)), 0.3f)}));
}

}  // namespace

void LobbyMusic::Register() {
    Assets::Register<const AudioClip>(LobbyAudioManager::MusicAddress, {}, [] {
        static const auto& music = *new AudioClipPtr(Compose());  // kept: generating its samples takes seconds
        return music;
    });
}
