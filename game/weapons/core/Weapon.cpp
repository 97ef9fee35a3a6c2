/*
 * Holds a weapon's record and the pair of numbers last set for it, and announces that pair only
 * while the weapon is shown. Init must come first, because Data dereferences the record.
 */
#include "game/weapons/core/Weapon.h"

#include "game/weapons/core/models/WeaponAudio.h"

void Weapon::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    _outputInfo = {.weaponKey = key};
    _weaponData = std::move(data);
}

void Weapon::Show() {
    if (_weaponAudio) _weaponAudio->SetData(Data());
    _isShown = true;
    OnChangeInfo.Raise(_outputInfo);
}

void Weapon::PlaySpecialAudio(const std::string& soundKey) {
    if (_weaponAudio) _weaponAudio->PlaySound(soundKey);
}

void Weapon::ChangeOutputInfo(int key, int value) {
    if (_outputInfo.key == key && _outputInfo.value == value) return;
    _outputInfo.key = key;
    _outputInfo.value = value;
    // A change made while hidden is only stored, and goes out with the next Show.
    if (_isShown) OnChangeInfo.Raise(_outputInfo);
}

float Weapon::ChangeAudio(engine::Ref<engine::AudioSource> source, std::string_view soundKey, bool loop) const {
    if (!source) return 0;
    // Comes before the lookup, so a key without a sound still silences the source.
    source->Stop();
    // Not asked of the shared WeaponAudio, which may already serve the next weapon.
    auto sound = std::ranges::find(Data().audioSetting, soundKey, &WeaponAudioSetting::key);
    // Covers both an unknown key and a setting that has no clip.
    if (sound == Data().audioSetting.end() || !sound->clip) return 0;
    GetClipSetting(*sound).SetInAudio(*source);
    source->loop = loop;
    source->Play();
    return float(sound->clip->length);
}

void Weapon::ThrowMissingSetting(std::string_view block) const {
    throw std::runtime_error(fmt::format("Weapon {} has no {} setting", Key(), block));
}
