#include "content/hud/RoundMusic.h"

#include "content/sounds/GameMixer.h"
#include "content/sounds/OneShot.h"
#include "game/hud/status/MusicRoundController.h"

using namespace engine;
using namespace engine::waves;

namespace {

constexpr int rest = 0;

/// Eight beats in groups of three, three and two, each with a note of the melody. Pitches are in semitones above A
/// (55 Hz).
struct Measure {
    int bass, melody[3];
};
/// A minor, F, C, G, A minor, F, D minor, and E, which leads back to the start.
constexpr Measure phrase[] = {{0, {31, 36, 39}}, {8, {39, 36, 39}}, {3, {34, 39, 43}}, {2, {41, rest, 38}},
                              {0, {39, 38, 36}}, {8, {36, 39, 36}}, {5, {32, 36, 41}}, {7, {38, rest, 35}}};
/// The bass climbs from A to the A of the last chord.
constexpr Measure climb[] = {{0, {24, 27, 31}},  {2, {26, 29, 34}},  {3, {27, 31, 34}},
                             {5, {29, 32, 36}},  {7, {31, 34, 39}},  {8, {32, 36, 39}},
                             {10, {34, 38, 41}}, {11, {35, 38, 43}}, {11, {41, 43, 43}}};

float Hertz(int pitch) { return 55 * std::exp2(float(pitch) / 12); }

/// Its overtones die away first, so that footsteps are heard between the notes.
Wave Bass(int pitch) {
    return Mix({Louder(Struck(Tone(Hertz(pitch)), 0.1f), 0.24f), Louder(Struck(Buzz(Hertz(pitch + 12)), 0.03f), 0.2f)});
}
Wave Kick() { return Louder(Struck(Tone(150, 48, 0.05f), 0.05f), 0.3f); }
Wave Snare() {
    return Mix({Louder(Struck(Tone(260, 180, 0.03f), 0.03f), 0.2f), Louder(Struck(Noise(9000), 0.025f), 0.16f)});
}
Wave Lead(int pitch) { return Louder(Chime(Hertz(pitch), 0.15f), 0.35f); }

/// `drive`: from 0 to 3, how much the bass and the drums add to the melody.
void AddMeasure(std::vector<Wave>& beats, const Measure& measure, int drive) {
    for (int i = 0; i < 8; ++i) {
        std::vector<Wave> notes;
        if (i % 3 == 0) {
            notes.push_back(Bass(measure.bass));
            if (const int pitch = measure.melody[i / 3]; pitch != rest) notes.push_back(Lead(pitch));
        } else if (drive > 0) {
            notes.push_back(Louder(Bass(measure.bass + (drive > 1 ? 12 : 0)), 0.6f));
        }
        if (i % 4 == 0) notes.push_back(Kick());
        if (i % 4 == 2 && drive > 0) notes.push_back(Snare());
        beats.push_back(Louder(Mix(std::move(notes)), 0.6f + 0.1f * float(drive)));
    }
}

AudioClipPtr Compose(const char* name, float seconds, std::vector<Wave> beats) {
    const float beat = seconds / float(beats.size());
    beats.resize(beats.size() + 8);  // a tune repeats, and its end must not ring at the beginning
    return Content::OneShot(name, seconds, Tune(beat, std::move(beats)));
}

AudioClipPtr Tense() {
    std::vector<Wave> beats;
    for (const int drive : {0, 1, 2}) {
        for (const Measure& measure : phrase) AddMeasure(beats, measure, drive);
    }
    return Compose("Round Music", 45, std::move(beats));
}

AudioClipPtr Urgent() {
    std::vector<Wave> beats;
    for (const Measure& measure : climb) AddMeasure(beats, measure, 3);
    std::vector<Wave> chord{Bass(12), Kick()};
    for (const int pitch : {24, 36, 40, 43, 48}) chord.push_back(Louder(Chime(Hertz(pitch), 0.3f), 0.15f));
    beats.push_back(Mix(std::move(chord)));
    beats.resize(beats.size() + 3);  // it rings out
    return Compose("Last Seconds", 15, std::move(beats));
}

}  // namespace

void Content::AddRoundMusic(int startTime) {
    static const auto& tense = *new AudioClipPtr(Tense());
    static const auto& urgent = *new AudioClipPtr(Urgent());
    for (const AudioClipPtr& piece : {tense, urgent}) piece->Load();  // so that one follows the other without a gap
    SceneObject& object = SceneObject::Create("Round Music");
    AddSource(object, AudioMixerGroupType::Music);
    object.Add<MusicRoundController>([&](MusicRoundController& music) {
        music._musics = {{startTime, {.clip = tense, .volume = 0.7f}}, {15, {.clip = urgent, .volume = 0.7f}}};
    });
}
