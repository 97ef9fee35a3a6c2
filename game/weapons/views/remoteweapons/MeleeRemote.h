// Other players' melee weapons. The model and the character's animation show the swing.
#pragma once

#include "game/audio/AudioSourceProxy.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"

class MeleeStandardRemote : public WeaponRemote {};

/// Its engine is heard while it is held, and revs for as long as the run attack lasts.
class ChainsawRemote : public MeleeStandardRemote {
public:
    // Set by the scene
    engine::Ref<AudioSourceProxy> _audioWarming;

    void Show() override;
    void Hide() override;
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;
    void SetMute(bool isMute) override { _audioWarming->AudioSource().mute = isMute; }

    engine::Event<bool> OnSeitchRunAttackEvent;

private:
    /// Returns the length of the clip.
    float ChangeAudio(std::string_view key, bool loop);
    engine::Task<> Rev(bool isOn, engine::CancellationToken token);

    engine::CancellationSource _ctsAudio;
    bool _isRunAttak = false;
};
