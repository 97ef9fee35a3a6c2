/*
 * Gives a scene the object that holds its sound effects, and the template from which its
 * controller makes them.
 */
#include "content/sounds/WorldSounds.h"

#include "content/sounds/GameMixer.h"
#include "game/audio/SoundEffectsController.h"
#include "game/world/audio/Sound3D.h"

using namespace engine;

static const Template sound("Sound", [](SceneObject& root) {
    Content::AddSource(root);
    root.Add<AudioSourceProxy>();
    root.Add<Sound3D>();
    root.Add<SoundEffect>();
});

void Content::AddWorldSounds() {
    SceneObject& pool = SceneObject::Create("Sounds");
    pool.Add<SoundEffectsController>([&](SoundEffectsController& sounds) {
        // The controller keeps a pointer, so the template is static and outlives the scene.
        sounds._soundPrefab = &sound;
        sounds._audioContainer = pool;
    });
}
