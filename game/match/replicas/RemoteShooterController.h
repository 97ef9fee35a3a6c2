// The body of another player in a match. It interpolates towards the replicated position, and is what the local
// player's weapons hit: a hit shows at once and is reported to the server, which decides.
#pragma once

#include "engine/scene/Listed.h"
#include "engine/tasks/Task.h"
#include "game/character/OwnerShooterController.h"
#include "game/character/health/VitalSigns.h"

class AnimationControllerRemote;
class AutoCombatTarget;
class CharacterMotionSoundPlayer;
class CharacterSkinSetterTPS;
class EnemyDieEffect;
class HitBlink;
class HitBoxesOwner;
class NetworkPlayerInfo;
class PlayerStateControllerRemote;
class RagdollSwitcher;
class RemoteSoundsController;
class TextDMG;
class WeaponControllerRemote;
enum class SurfaceType;
struct Attacker;
struct NetworkWeaponId;
struct PlayerMotionData;
struct PlayerState;
struct WeaponInfo;

class RemoteShooterController : public engine::Listed<RemoteShooterController> {
public:
    /// A sample that is further than this from the last one is a respawn or a portal: the body jumps there. A late
    /// sample may be further. So may any, by the length of the last step: the server sometimes passes on two as one.
    static constexpr float SnapshotTeleportDistance = 0.7f;

    // Set by the scene
    float _lerpValue = 10;  ///< interpolation rate, as a fraction per second
    float _fakeDeathDuration = 0.5f;
    engine::Ref<engine::SceneObject> _rotateHead;
    engine::Ref<engine::SceneObject> _rotateBody;
    engine::Ref<engine::SceneObject> _model;
    engine::Ref<engine::SceneObject> _cameraView;  ///< through which a dead player watches this one
    engine::Ref<HitBoxesOwner> _hitBoxesOwner;
    engine::Ref<AutoCombatTarget> _autoCombatTarget;
    engine::Ref<CharacterMotionSoundPlayer> _characterMotionSoundPlayer;
    engine::Ref<RemoteSoundsController> _soundsController;
    engine::Ref<WeaponControllerRemote> _weaponController;
    engine::Ref<AnimationControllerRemote> _animation;
    engine::Ref<RagdollSwitcher> _ragdollSwitcher;
    engine::Ref<TextDMG> _textDMG;
    engine::Ref<EnemyDieEffect> _dieEffect;
    engine::Ref<HitBlink> _hitBlink;
    engine::Ref<CharacterSkinSetterTPS> _skinSetter;
    engine::Ref<NetworkPlayerInfo> _playerInfo;
    engine::Ref<PlayerStateControllerRemote> _stateController;

    static engine::Event<RemoteShooterController&>& OnCreateRemoteShooterEvent();

    void Init(PlayerNetworkShooter& shooter);
    void Destroy() { Object().Destroy(); }

    bool IsAlive() const { return _isAlive; }
    /// To the local player, who can't hurt others either while immortal or without a line to the server.
    bool IsImmortal() const;
    const VitalSigns& ServerVitalSigns() const { return _serverVitalSigns; }
    /// Also for a death that this client only predicts.
    engine::Event<> OnDieEvent;

    // Motion
    void SI_ChangePlayerData(const PlayerMotionData& previous, const PlayerMotionData& now);
    void SI_ForceSetPosition(const engine::Vector3& position, float bodyRotateY, float headRotateX);
    void SI_SetSurface(SurfaceType surface);

    // Life
    void SI_SetServerHealth(float value);
    void SI_RestoreLocalHealthTo(float value) { _localVitalSigns.SetHealth(value); }
    void SI_ApplayDamage(float damage, const engine::Vector3& position, uint64_t fromId, WeaponKey weaponKey,
                         DamageType damageType);
    void SI_SetImmortal(bool immortal);
    void SI_Die();
    void Revival();
    void SI_Revival() { Revival(); }

    // Weapons
    void SI_SetWeaponSet(std::span<const NetworkWeaponId> set);
    void SI_ChangeWeapon(int32_t index, bool force);
    void SI_SetWeaponInfo(const WeaponInfo& info);
    void SI_Attack(WeaponKey weapon, int32_t attackId, const Attacker& attacker,
                   const std::vector<engine::Vector3>& vectors);
    void SI_Recharge();

    // Looks
    void SI_SetSkin(int32_t skinIndex);
    void SI_SetVisible(bool visible);
    void SI_SetActivePlayerInfo(bool active);
    void SetUpPlayerState(std::span<const PlayerState> states);
    void OnUpdatePlayerState(std::span<const PlayerState> states) { SetUpPlayerState(states); }
    void SwitchCameraView(bool enabled) { _cameraView->SetActive(enabled); }

    // To the player's own client, through the server
    void KnockBack(const engine::Vector3& velocity, bool isOverrideForce);
    void SetFreeze(float seconds);
    void SendRemoteMessage(int32_t id, const std::vector<engine::Vector3>& data);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    static void MoveAll();
    void Move();
    void Turn();
    float TimeSample();
    void TakeDamage(AttackResult attack);
    void Report(const AttackResult& attack);
    engine::Routine FakeDeath();
    bool StopFakeDeath();
    void Die();
    /// Only the body and its weapon.
    void Fall(const engine::Vector3& direction);
    void SetAlive(bool isAlive);
    void UpdateVulnerability();
    void FollowLocalPlayer();
    /// Cancels the source's current task and returns a token for the next.
    engine::CancellationToken Renew(engine::CancellationSource& source) const;
    engine::Task<> SetWeaponSet(std::vector<NetworkWeaponId> set, engine::CancellationToken token);
    engine::Task<> ChangeWeapon(int32_t index, bool force, engine::CancellationToken token);

    engine::Ref<PlayerNetworkShooter> _remoteNetworkShooter;
    uint64_t _remoteClientID = 0;

    engine::Vector3 _positionTarget{0};
    engine::Vector2 _lookTarget{0};  ///< pitch of the head, yaw of the body
    engine::Vector2 _look{0};        ///< as shown
    double _sampledAt = 0;
    float _backlog = 0;   ///< seconds of motion that no sample has accounted for
    float _lastStep = 0;  ///< metres between the last samples; 0 after a jump

    VitalSigns _serverVitalSigns;
    VitalSigns _localVitalSigns;  ///< as this client predicts it from its own hits
    DamageReceivedInfo _lastDamageinfo;
    bool _isAlive = false;
    bool _isImmortal = false;
    engine::RoutineId _fakeDeath = 0;

    bool _isRearming = false;  ///< a new loadout has come and is not built yet
    double _nextRearming = 0;
    engine::CancellationSource _ctsSetWeapons;
    engine::CancellationSource _ctsSetCurrentWeapons;
};
