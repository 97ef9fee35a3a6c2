// The audio player that all weapons of a player share. It knows the sounds of the weapon that was shown last.
#pragma once

#include "game/audio/AudioPlayer.h"
#include "game/weapons/core/data/WeaponData.h"

/// Without a rolloff curve, so the player makes one for the distance.
AudioPlayer::AudioClipSetting GetClipSetting(const WeaponAudioSetting& sound);

class WeaponAudio : public AudioPlayer {
public:
    void SetData(const WeaponData& data);

    /// Shots overlap, and cut a reload short; any other sound replaces the one before. An unknown key is silent.
    void PlaySound(std::string_view key);
    /// Ends all but the shots.
    void StopHandling() { _audio->Stop(); }
    /// Null when there is none. Valid until the next SetData.
    const WeaponAudioSetting* FindAudioSetting(std::string_view key) const;
    /// Empty when there is none, which is an error unless the weapon has no sounds at all.
    WeaponAudioSetting GetAudioSetting(std::string_view key) const;

private:
    std::vector<WeaponAudioSetting> _audioSettings;
};
