/*
 * Keeps the engine sound of another player's chainsaw in step with its use. Show starts the idle
 * loop, the alternative attack turns the run attack on or off, and Rev plays a transition clip
 * before the matching loop. They share one audio source, so a pending Rev is cancelled before the
 * next begins.
 */
#include "game/weapons/views/remoteweapons/MeleeRemote.h"

#include "game/weapons/core/WeaponOwner.h"
#include "game/weapons/core/models/WeaponAudio.h"

using namespace engine;

void ChainsawRemote::Show() {
    MeleeStandardRemote::Show();
    ChangeAudio("Idle", true);
}

void ChainsawRemote::Hide() {
    MeleeStandardRemote::Hide();
    _ctsAudio.Cancel();  // by its end the shared audio would hold another weapon's sounds
    _isRunAttak = false;
    OnChangeAttackHoldEvent.Raise(false);
}

void ChainsawRemote::Attack(int32_t attackId, const Attacker&, Vectors vectors) {
    if (attackId != WeaponOwner::AltAttackId) {
        OnChangeAttackHoldEvent.Raise(false);
        return OnAttackEvent.Raise();
    }
    const bool isOn = !vectors.empty() && vectors[0].x == 1;
    // A repeated state must not restart the transition clip.
    if (isOn == std::exchange(_isRunAttak, isOn)) return;
    _ctsAudio.Cancel();
    _ctsAudio = CancellationSource::Linked({LifetimeToken()});
    Rev(isOn, _ctsAudio.Token()).Forget();
    OnChangeAttackHoldEvent.Raise(isOn);
    OnSeitchRunAttackEvent.Raise(isOn);
}

Task<> ChainsawRemote::Rev(bool isOn, CancellationToken token) {
    const float length = ChangeAudio(isOn ? "Start" : "End", false);
    const float overlap = isOn ? 0.02f : 0;
    // A start clip of 1.5 seconds hands over after 1.48. Without a clip the length is 0, and the
    // clamp keeps the delay from going negative.
    co_await Delay(std::max(length - overlap, 0.0f), token);
    ChangeAudio(isOn ? "Active" : "Idle", true);
}

float ChainsawRemote::ChangeAudio(std::string_view key, bool loop) {
    const WeaponAudioSetting sound = _weaponAudio->GetAudioSetting(key);
    _audioWarming->Stop();
    if (!sound.clip) return 0;
    GetClipSetting(sound).SetInAudio(*_audioWarming);
    _audioWarming->AudioSource().loop = loop;
    _audioWarming->Play();
    return float(sound.clip->length);
}
