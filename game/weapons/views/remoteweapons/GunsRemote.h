// Other players' guns with hit-scan shots. Their traces lead from the muzzle, as it is seen here, to what the shooter's
// eyes see: parallel to their view, a trace would end metres too early on level ground.
#pragma once

#include "game/audio/AudioSourceProxy.h"
#include "game/weapons/views/remoteweapons/WeaponRemote.h"

/// The first vector is the shot's direction.
class TraceGunRemote : public LaunchingWeaponRemote {
public:
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;

protected:
    void Trace(Vectors directions);

private:
    /// The first thing that the shooter's eyes see there. An AWP shoots through bodies, to what is behind them.
    std::optional<engine::RaycastHit> Target(const engine::Vector3& direction) const;
};

class AWPRemote : public TraceGunRemote {};
class ExogunRemote : public TraceGunRemote {};

/// Keeps its bullet holes pooled.
class GunStandardRemote : public TraceGunRemote {
public:
    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;
};

/// After the look direction comes one for each pellet.
class GunShootInPatternRemote : public GunStandardRemote {
public:
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;
};

/// The vectors are the points of the beam.
class EnergyRifleRemote : public LaunchingWeaponRemote {
public:
    void Attack(int32_t attackId, const Attacker& attackKey, Vectors vectors) override;
};

/// Its barrels spin up and down as the owner's weapon state says.
class MinigunRemote : public GunStandardRemote {
public:
    // Set by the scene
    engine::Ref<AudioSourceProxy> _audioWarmingUp;

    /// From 0, standing still, to 1.
    float WarmingUpProgress() const { return _warmingUpProgress; }

    void UpdateWeaponInfo(const WeaponInfo& info) override { _isWarmingUp = info.statesParameter != 0; }

    void OnUpdate() override;
    void OnDisable() override;

private:
    enum class AudioWarmingUpState { CooledDown, HeatingUp, Overheated, CoolingDown };

    void Sound(AudioWarmingUpState state);
    void Play(std::string_view key, bool loop, float fromShare);

    AudioWarmingUpState _audioWarmingUpState = AudioWarmingUpState::CooledDown;
    float _warmingUpProgress = 0;
    bool _isWarmingUp = false;
};
