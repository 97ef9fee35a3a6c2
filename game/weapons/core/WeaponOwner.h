// A weapon in the hands of the local player: its state, the one process that it runs at a time, its modules, and the
// attack data it replicates. Each kind reads the input in its own OnUpdate.
#pragma once

#include "engine/tasks/Task.h"
#include "engine/text/EnumNames.h"
#include "game/input/InputRecords.h"
#include "game/weapons/core/Attack.h"
#include "game/weapons/core/Weapon.h"
#include "game/weapons/core/WeaponTraits.h"
#include "game/weapons/core/modules/WeaponModule.h"

#include <set>
#include <typeindex>

class AttackModule;
class NetworkRoom;

enum class WeaponState : int32_t { Preparation = 0, Attacking = 1, AfterAttack = 2, ReadyToAttack = 3, Recharge = 4 };
BOOST_DESCRIBE_ENUM(WeaponState, Preparation, Attacking, AfterAttack, ReadyToAttack, Recharge)

struct WeaponProcessSetting {
    std::function<engine::Task<>(engine::CancellationToken)> process;
    /// Runs however the process ends. After a cancellation that is a frame later, and the weapon may be destroyed.
    std::function<void()> finallyAction = nullptr;
};

class WeaponOwner : public Weapon {
public:
    /// The attack ids that other players replay.
    static constexpr int MainAttackId = 1, AltAttackId = 2;

    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void Show() override;
    void Hide() override;
    virtual void UpdateInput(const InputWeapons& input) { _input = input; }
    virtual void Die();
    /// Loaded and ready, as at a respawn.
    virtual void Reset();
    virtual void StartInspect();

    WeaponState State() const { return _state; }
    bool IsAiming() const;

    /// T is AimingModule, SpreadModule or AttackModule. Null when the weapon has none.
    template <class T>
    T* GetModule() const {
        return static_cast<T*>(FindModule(typeid(T)));
    }

    // What the weapon has left in a networked room
    void BindRoomObjects(NetworkRoom& room, uint32_t epoch, uint32_t group);
    engine::Ref<NetworkRoom> RoomObjectRoom() const { return _roomObjectRoom; }
    uint32_t RoomObjectEpoch() const { return _roomObjectEpoch; }
    uint32_t RoomObjectGroup() const { return _roomObjectGroup; }

    engine::Event<bool> OnSwitchActiveEvent;  ///< shown or hidden
    engine::Event<WeaponState> OnChangeStateEvent;
    engine::Event<> OnResetEvent;
    engine::Event<bool> OnRunPermissionChanged;
    engine::Event<bool> OnChangePreparingAttackEvent;
    /// What other players need for the replay: attack id, attack index, vectors.
    engine::Event<int, uint32_t, const std::vector<engine::Vector3>&> OnMakeAttackEvent;
    /// Before the attack can hit anybody.
    engine::Event<WeaponSpace::Attack&> OnCreateAttackEvent;
    engine::Event<> OnStartAttackEvent;  ///< the attack animation starts
    engine::Event<> OnAttackEvent;       ///< after OnMakeAttackEvent
    engine::Event<> OnInspectEvent;

protected:
    // Modules
    /// Stored under T, which may be a base of the module. A second one is refused.
    template <class T>
    void AddModule(std::unique_ptr<T> module) {
        AddModule(typeid(T), std::move(module));
    }
    /// Makes the weapon's one attack module and gives it damage, falloff and reach from the settings.
    template <class Module, class... Args>
    Module& SetAttackModule(Args&&... args) {
        auto module = std::make_unique<Module>(std::forward<Args>(args)...);
        Module& installed = *module;
        InstallAttackModule(std::move(module));
        return installed;
    }
    AttackModule& AttackM() const;
    /// The look direction, scattered when the weapon has a spread.
    engine::Vector3 ShotDirection() const;
    /// Uses entry 1 of the auto-attack profile while aiming, entry 0 otherwise.
    void SwitchProfileWithAiming();

    // State and processes
    virtual void SetState(WeaponState state);
    /// False while another process runs, unless `force` cancels that one.
    bool StartWeaponProcces(WeaponProcessSetting setting, bool force);
    WeaponProcessSetting PreparationProcessSetting();
    WeaponProcessSetting AfterAttackProcessSetting();
    float PauseAfterAttack() const;
    virtual void OnEndPreparation() {}
    virtual void OnEndAfterAttack() {}

    // Running
    /// Runs immediately, unless the player is running: then the body gets a moment to stop, and further actions are
    /// dropped meanwhile.
    void PlayAction(std::function<void()> action);
    bool IsActionPending() const { return _ctsActionPlayer && !_canForceUseAction; }
    /// Whether the latest action had to wait for that.
    bool IsActionLate() const { return _canForceUseAction; }
    /// Neither dead nor frozen, for shots whose click is over.
    static bool CanPlayerAct();
    void SetPreparingAction(bool enabled);
    void AddRunBlocker(const std::string& reason);
    void RemoveRunBlocker(const std::string& reason);

    // Output
    virtual void OnCreateAttack(WeaponSpace::Attack& attack);
    void OutputStartAttak() { OnStartAttackEvent.Raise(); }
    /// The index names the projectile that was just launched; 0 for attacks that leave nothing to track.
    void OutputAttackData(const std::vector<engine::Vector3>& vectors, int attackId = MainAttackId,
                          uint32_t attackIndex = 0);
    /// The bound room, as long as it is spawned and has not cleared its weapon objects since.
    engine::Ref<NetworkRoom> CurrentObjectRoom() const;
    void RemoveRoomPlacements();

    // Input
    bool IsReady() const { return _state == WeaponState::ReadyToAttack; }
    bool IsReadyOrPausing() const { return IsReady() || _state == WeaponState::AfterAttack; }
    void ReadInspectKey();
    /// Not during a reload.
    void ReadAimButton();
    void SwitchAiming(bool enabled);

    InputWeapons _input;

private:
    void InitModules();
    void AddModule(const std::type_info& type, std::unique_ptr<WeaponModule> module);
    WeaponModule* FindModule(const std::type_info& type) const;
    void InstallAttackModule(std::unique_ptr<AttackModule> module);
    float CrosshairSpread() const;

    engine::Task<> WeaponProcces(WeaponProcessSetting setting, engine::CancellationSource source);
    engine::Task<> PreparationProcess(engine::CancellationToken token);
    engine::Task<> AfterAttackProcess(engine::CancellationToken token);
    engine::Task<> ActionPlayer(std::function<void()> action, engine::CancellationSource source);

    std::vector<std::pair<std::type_index, std::unique_ptr<WeaponModule>>> _modules;
    WeaponState _state = WeaponState::Preparation;
    std::optional<engine::CancellationSource> _ctsWeaponProcces;

    std::set<std::string> _runBlockers;
    std::optional<engine::CancellationSource> _ctsActionPlayer;
    float _actionPlayerTimer = 0;
    bool _canForceUseAction = false;  ///< the action player has let its first action through
    bool _isPreparingAction = false;
    double _lastShake = -1;

    engine::Ref<NetworkRoom> _roomObjectRoom;
    uint32_t _roomObjectEpoch = 0;
    uint32_t _roomObjectGroup = 0;
};
