#include "content/sounds/LobbyMusic.h"

#include "engine/assets/Assets.h"
#include "engine/audio/Waves.h"
#include "game/world/audio/LobbyAudioManager.h"

#include <cmath>

using namespace engine;
using namespace engine::waves;

namespace {

constexpr float beat = 0.3f;
constexpr int beatsOfBar = 8, rest = -100;

// Pitches are in semitones above A (220 Hz).
constexpr int chords[][4] = {{0, 7, 12, 16}, {-3, 4, 9, 12}, {-7, 5, 9, 12}, {-5, 7, 11, 14}};  // A, f sharp, D, E
constexpr int figure[beatsOfBar] = {0, 1, 2, 3, 2, 3, 1, 2};  // which notes of the chord follow each other
constexpr int melody[][beatsOfBar] = {
    {28, rest, rest, 24, rest, rest, 19, rest}, {21, rest, rest, 19, rest, rest, rest, rest},
    {17, rest, 21, rest, 24, rest, rest, rest}, {23, rest, rest, rest, 19, rest, rest, rest},
    {24, rest, 28, rest, 31, rest, rest, rest}, {28, rest, rest, rest, 24, rest, rest, rest},
    {21, rest, 24, rest, 21, rest, 17, rest},   {19, rest, rest, rest, rest, rest, rest, rest},
};

float Hertz(int pitch) { return 220 * std::exp2(float(pitch) / 12); }

AudioClipPtr Compose() {
    std::vector<Wave> bass, chimes, lead;
    for (int bar = 0; const auto& notes : melody) {
        const auto& chord = chords[bar++ % std::size(chords)];
        for (int i = 0; i < beatsOfBar; ++i) {
            bass.push_back(i == 0 ? Struck(Tone(Hertz(chord[0] - 12)), 0.7f, 0.2f) : nullptr);
            chimes.push_back(Chime(Hertz(chord[figure[i]]), 0.25f));
            lead.push_back(notes[i] == rest ? nullptr : Chime(Hertz(notes[i]), 0.3f));
        }
    }
    const double length = beat * double(lead.size());
    return AudioClip::Create(
        "Lobby Music", length,
        Mix({Louder(Tune(beat, std::move(bass)), 0.3f), Louder(Tune(beat, std::move(chimes)), 0.22f),
             Louder(Tune(beat, std::move(lead)), 0.3f)}));
}

}  // namespace

void LobbyMusic::Register() { Assets::Register<const AudioClip>(LobbyAudioManager::MusicAddress, {}, Compose); }
