// The local player in a match and in the scenes for one player: connects body, weapons, view, death and the networked
// shooter.
#pragma once

#include "engine/core/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/base/terms/Damage.h"
#include "game/base/terms/WeaponKey.h"

class AnimationControllerOutside;
class OwnerController;
class OwnerDieCameraHandler;
class PlayerModelDeathControll;
class PlayerNetworkShooter;
class ViewChanger;
class WeaponsController;
struct AttackResult;

/// The last hit that a body took.
struct DamageReceivedInfo {
    uint64_t damageDillerNetcodeID = 0;
    WeaponKey weaponKey = WeaponKey::None;
    DamageType damageType = DamageType::Default;
    engine::Vector3 point{0};  ///< the attack's origin

    /// The direction in which a body at this position falls.
    engine::Vector3 DirectionTo(const engine::Vector3& position) const { return engine::Normalized(position - point); }
};

class OwnerShooterController : public engine::Component {
public:
    // Set by the scene. An OwnerController is on the same object.
    engine::Ref<ViewChanger> _viewChanger;
    engine::Ref<WeaponsController> _weaponsController;
    engine::Ref<engine::SceneObject> _interface;  ///< shown while the player lives
    engine::Ref<AnimationControllerOutside> _animationController;
    engine::Ref<OwnerDieCameraHandler> _ownerDieCameraHandler;
    float _spreadCrouchCoeff = -0.3f;
    float _spreadMoveCoeff = 0.5f;
    float _spreadAirMultiplier = 0.5f;

    /// Call once. The body's motion goes into the shooter's replicated sample; without a shooter nothing is replicated.
    void Init(engine::Ref<PlayerNetworkShooter> shooter);
    bool IsInit() const { return _isInit; }
    void Reset();
    void Destroy();

    ::OwnerController& OwnerController() const;
    bool IsAlive() const;
    bool IsHaveVeapon() const;
    const DamageReceivedInfo& LastDamageinfo() const { return _lastDamageinfo; }

    /// False for a dead or immortal player.
    bool ApplayDamage(const AttackResult& hit, uint64_t sourceId);
    /// Damage that this client computes for its own player, such as from its own blast or a fire. Reported to the
    /// server.
    void ApplayDamageFromGame(const AttackResult& hit);
    void ApplayRestoreHealth(float amount);
    void StartRegenHealth(float delay);
    void SetImmortal(bool immortal);
    bool IsImmortal() const { return _immortal; }
    void Respawn(const engine::Vector3& position, float bodyYaw, float headPitch);
    /// Teleports the body, here and on the server.
    void ForceSetPositionFromGame(const engine::Vector3& position, float bodyYaw, float headPitch);
    void ResetWeapons();
    void SetActiveInfiniteAmmo(bool enabled);
    /// From another player, by the ids of PlayerNetworkShooter. One that is unknown, too short or not finite is
    /// ignored.
    void ReceiveMessage(int32_t id, std::span<const engine::Vector3> data);

    // Decisions from the server
    void SI_SetImmortal(bool immortal) { SetImmortal(immortal); }
    bool SI_ApplayDamage(const AttackResult& hit, uint64_t sourceId) { return ApplayDamage(hit, sourceId); }
    void SI_ApplayRestoreHealth(float amount) { ApplayRestoreHealth(amount); }
    void SI_StartRegenHealth(float delay) { StartRegenHealth(delay); }
    void SI_Die();
    void SI_Respawn(const engine::Vector3& position, float bodyYaw, float headPitch) {
        Respawn(position, bodyYaw, headPitch);
    }

    /// This client's player died, respawned, or became immortal or mortal.
    static engine::Event<>& OnChangeLifeEvent();
    engine::Event<> OnDieEvent;
    engine::Event<> OnRespawnEvent;
    engine::Event<> OnDestroyEvent;

    void OnEnable() override;
    void OnDisable() override { _inputs.clear(); }
    void OnUpdate() override;

private:
    void RelayBody(PlayerNetworkShooter& shooter);
    void RelayWeapons(PlayerNetworkShooter& shooter);
    void SetNewViewSettings();
    void ReadWeaponInput();
    float SpreadMultiplier() const;
    void Die();

    engine::Ref<::OwnerController> _body;
    engine::Ref<PlayerNetworkShooter> _playerNetworkShooter;
    engine::Ref<PlayerModelDeathControll> _ownerModelDeathControll;  ///< of the current view
    std::vector<engine::Subscription> _inputs;
    DamageReceivedInfo _lastDamageinfo;
    bool _isInit = false;
    bool _immortal = false;
    bool _holdsFireSinceDeath = false;
};
