/*
 * Puts one clip on all the sources of the scene together, and takes it off again.
 */
#include "game/world/audio/MusicEnvironment.h"

void MusicEnvironment::Play(const engine::AudioClipPtr& clip) {
    for (const auto& audio : _audios) {
        audio->AudioSource().clip = clip;
        audio->Play();
    }
}

void MusicEnvironment::Stop() {
    for (const auto& audio : _audios) {
        // On teardown a source may be gone before this.
        if (!audio) continue;
        audio->Stop();
        audio->AudioSource().clip = nullptr;
    }
}
