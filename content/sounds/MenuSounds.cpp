/*
 * Makes the short sounds of menus from a few chimed notes each and hands them to the controller
 * that plays them, with a volume for each kind.
 */
#include "content/sounds/MenuSounds.h"

#include "content/sounds/GameMixer.h"
#include "content/sounds/OneShot.h"
#include "engine/audio/Waves.h"

using namespace engine;
using namespace engine::waves;

namespace {

// Frequencies in hertz, rounded to whole numbers.
constexpr float e4 = 330, a4 = 440, e5 = 659, a5 = 880, cis6 = 1109, e6 = 1319;

/// The notes in sequence. `ring` is the half-life of each.
AudioClipPtr Notes(const char* name, float ring, std::initializer_list<float> pitches) {
    constexpr float step = 0.07f;
    std::vector<Wave> notes;
    // The number of notes so far sets the start, so the third begins at 0.14 seconds.
    for (float pitch : pitches) notes.push_back(Later(Chime(pitch, ring), step * float(notes.size())));
    // The last note gets more than six half-lives and fades below 1/64. Popup lasts 3 * 0.07 + 6 *
    // 0.045 = 0.48 seconds.
    const float length = step * float(notes.size()) + 6 * ring;
    return Content::OneShot(name, length, Mix(std::move(notes)));
}

}  // namespace

AudioUiController& Content::AddMenuSounds(SceneObject& object) {
    return object.Add<AudioUiController>([&](AudioUiController& sounds) {
        using enum AudioUiController::UiSoundType;
        sounds._audio = AddSource(object);
        sounds._soundSettongs = {
            {Click, Notes("Click", 0.02f, {a5}), 0.5f, 0.02f},      {Accept, Notes("Accept", 0.045f, {a5, e6}), 0.5f},
            {Choose, Notes("Choose", 0.03f, {cis6}), 0.5f},         {Decline, Notes("Decline", 0.045f, {a4, e4}), 0.5f},
            {Popup, Notes("Popup", 0.045f, {e5, a5, cis6}), 0.45f},
        };
    });
}
