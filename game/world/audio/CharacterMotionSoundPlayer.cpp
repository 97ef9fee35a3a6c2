/*
 * Plays the clip that matches the current surface, at a scaled volume.
 */
#include "game/world/audio/CharacterMotionSoundPlayer.h"

#include <algorithm>

void CharacterMotionSoundPlayer::Play(const SurfaceClips& sounds, float volume) {
    auto sound = std::ranges::find(sounds, _surfaceType, &SurfaceClip::type);
    // An unlisted surface uses the first entry, so the list can't be empty.
    auto setting = (sound != sounds.end() ? *sound : sounds.at(0)).clips.GetAudioClipSetting();
    // Changes a copy; the stored volume stays.
    setting.volume *= volume;
    _audioPlayer->PlayClip(setting, true);
}
