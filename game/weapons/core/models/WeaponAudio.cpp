/*
 * Plays the sounds of a weapon by key. SetData replaces the whole list and loads the clips, and
 * the other methods search that list, where the first entry with a matching key wins. A missing
 * key gives a null pointer or an empty setting, depending on the method.
 */
#include "game/weapons/core/models/WeaponAudio.h"

AudioPlayer::AudioClipSetting GetClipSetting(const WeaponAudioSetting& sound) {
    return {.clip = sound.clip, .volume = sound.volume, .pitchRange = sound.pitchRange, .distance = sound.distance};
}

void WeaponAudio::SetData(const WeaponData& data) {
    _audioSettings = data.audioSetting;
    for (const WeaponAudioSetting& sound : _audioSettings) {
        if (sound.clip) sound.clip->Load();
    }
}

void WeaponAudio::PlaySound(std::string_view key) {
    const WeaponAudioSetting *sound = FindAudioSetting(key), *reload = FindAudioSetting("Reload");
    if (!sound) return;
    const bool isShot = key == "Attack";
    // Stops the player only while the reload is its current clip, so a shot does not cut off other
    // sounds.
    if (isShot && reload && _audio->clip == reload->clip) StopHandling();
    PlayClip(GetClipSetting(*sound), isShot);
}

const WeaponAudioSetting* WeaponAudio::FindAudioSetting(std::string_view key) const {
    auto found = std::ranges::find(_audioSettings, key, &WeaponAudioSetting::key);
    return found == _audioSettings.end() ? nullptr : &*found;
}

WeaponAudioSetting WeaponAudio::GetAudioSetting(std::string_view key) const {
    if (const WeaponAudioSetting* sound = FindAudioSetting(key)) return *sound;
    if (!_audioSettings.empty()) {
        engine::Log::Error("Sound Special at {} is not assigned to action {}", Object().name, key);
    }
    return {};
}
