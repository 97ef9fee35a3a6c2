#include "content/hud/RoundMusic.h"

#include "content/sounds/GameMixer.h"
#include "engine/audio/Waves.h"
#include "game/hud/status/MusicRoundController.h"

using namespace engine;
using namespace engine::waves;

namespace {

// Semitones above A (110 Hz).
constexpr int bassLine[] = {0, 0, 12, 0, 0, 10, 0, 7, -2, -2, 10, -2, -4, -4, 8, 7};
constexpr int keys[] = {0, 0, 3, 5};  // in which the line follows itself

AudioClipPtr Compose(const char* name, float beat) {
    std::vector<Wave> bass, drums;
    for (const int key : keys) {
        for (int step = 0; const int pitch : bassLine) {
            const float hertz = 110 * std::exp2(float(key + pitch) / 12);
            bass.push_back(Struck(Mix({Louder(Buzz(hertz * 2), 0.6f), Louder(Tone(hertz), 0.4f)}), beat / 3));
            drums.push_back(step++ % 2 ? Louder(Struck(Noise(), 0.012f), 0.5f)
                                       : Louder(Struck(Tone(130, 45, 0.09f), 0.05f), 0.6f));
        }
    }
    return AudioClip::Create(
        name, beat * std::size(keys) * std::size(bassLine),
        Mix({Louder(Tune(beat, std::move(bass)), 0.4f), Louder(Tune(beat, std::move(drums)), 0.5f)}));
}

}  // namespace

void Content::AddRoundMusic(int startTime) {
    static const auto& tense = *new AudioClipPtr(Compose("Round Music", 0.25f));
    static const auto& urgent = *new AudioClipPtr(Compose("Last Seconds", 0.1875f));
    for (const AudioClipPtr& piece : {tense, urgent}) piece->Load();  // so that one follows the other without a gap
    SceneObject& object = SceneObject::Create("Round Music");
    AddSource(object, AudioMixerGroupType::Music).loop = true;
    object.Add<MusicRoundController>([&](MusicRoundController& music) {
        music._musics = {{startTime, {.clip = tense, .volume = 0.45f}}, {15, {.clip = urgent, .volume = 0.6f}}};
    });
}
