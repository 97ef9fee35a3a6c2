#include "content/sounds/MenuSounds.h"

#include "content/sounds/GameMixer.h"
#include "engine/audio/Waves.h"

using namespace engine;
using namespace engine::waves;

namespace {

constexpr float e4 = 330, a4 = 440, e5 = 659, a5 = 880, cis6 = 1109, e6 = 1319;

AudioClipPtr Notes(const char* name, std::initializer_list<float> pitches) {
    constexpr float step = 0.07f, ring = 0.05f;
    std::vector<Wave> notes;
    for (float pitch : pitches) notes.push_back(Later(Chime(pitch, ring), step * float(notes.size())));
    return AudioClip::Create(name, step * double(notes.size()) + 6 * ring, Mix(std::move(notes)));
}

}  // namespace

AudioUiController& Content::AddMenuSounds(SceneObject& object) {
    return object.Add<AudioUiController>([&](AudioUiController& sounds) {
        using enum AudioUiController::UiSoundType;
        sounds._audio = AddSource(object);
        sounds._soundSettongs = {
            {Click, Notes("Click", {a5}), 0.5f, 0.02f},    {Accept, Notes("Accept", {a5, e6}), 0.6f},
            {Choose, Notes("Choose", {cis6}), 0.5f},       {Decline, Notes("Decline", {a4, e4}), 0.7f},
            {Popup, Notes("Popup", {e5, a5, cis6}), 0.5f},
        };
    });
}
