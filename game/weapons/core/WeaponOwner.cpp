/*
 * Drives the local player's weapon through cancellable coroutines that occupy two slots.
 * _ctsWeaponProcces holds the running process, such as the preparation or the pause after an
 * attack; _ctsActionPlayer holds an action that waits for the player to stop running. Hide and
 * Reset empty both slots, while Die empties only the second. The settings decide in Init which
 * modules exist, so code that looks one up has to run after it. A new attack passes through
 * OnCreateAttack, and its data leaves through OutputAttackData for the room and the listeners.
 */
#include "game/weapons/core/WeaponOwner.h"

#include "engine/render/cameras/CameraShake.h"
#include "game/base/inhouse/Awaiters.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/models/Crosshair.h"
#include "game/weapons/core/modules/AimingModule.h"
#include "game/weapons/core/modules/AttackModule.h"
#include "game/weapons/core/modules/SpreadModule.h"
#include "game/weapons/kinds/bullets/Bullet.h"
#include "game/weapons/views/pools/BulletProjectileKeeper.h"

using namespace engine;

namespace {

/// How long the body gets to leave a run before the first attack, and how long it stays out of it after the last.
constexpr float runToAttackDelay = 0.1f;

bool IsPlayerRunning() {
    auto player = PlayerShooterComponents::Instance();
    if (!player) return false;
    const MotionIndicators& motion = player->_ownerController->MotionIndicators();
    return motion.IsRun() && motion.RunBlend() >= 0.5f;  // the blend stays where it was while the player stands
}

// Empties the slot at once, without waiting for the coroutine to unwind. A new one can therefore
// start while the cancelled one is still ending, which is why coroutines compare sources before
// they clear a slot.
void Cancel(std::optional<CancellationSource>& source) {
    if (source) source->Cancel();
    source.reset();
}

}  // namespace

// Life cycle

void WeaponOwner::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    Weapon::Init(key, std::move(data));
    InitModules();
}

void WeaponOwner::Show() {
    Weapon::Show();
    Object().SetActive(true);
    for (auto& [type, module] : _modules) module->OnWeaponShow();
    // Not forced: this relies on Hide having emptied the process slot. If a process still held it,
    // the preparation would not start.
    StartWeaponProcces(PreparationProcessSetting(), false);
    if (auto crosshairs = CrosshairSwitcher::Instance()) crosshairs->SetSpread(CrosshairSpread());
    OnSwitchActiveEvent.Raise(true);
}

void WeaponOwner::Hide() {
    _input = {};
    Weapon::Hide();
    for (auto& [type, module] : _modules) module->OnWeaponHide();
    Cancel(_ctsWeaponProcces);
    Cancel(_ctsActionPlayer);
    SetPreparingAction(false);  // a hidden weapon never sees the button go up, and would block running forever
    Object().SetActive(false);
    OnSwitchActiveEvent.Raise(false);
}

void WeaponOwner::Die() {
    Cancel(_ctsActionPlayer);
    SwitchAiming(false);
}

// Both slots are emptied before the state is set, so that a process of the previous life does not
// hold the weapon when it becomes ready. Ammo is refilled only if the weapon implements IHaveAmmo
// and its settings contain an Ammo entry.
void WeaponOwner::Reset() {
    SwitchAiming(false);
    _input = {};
    Cancel(_ctsWeaponProcces);
    Cancel(_ctsActionPlayer);
    auto* loaded = dynamic_cast<IHaveAmmo*>(this);
    auto* ammo = Data().settings.GetSetting<WSettings::Ammo>();
    if (loaded && ammo) loaded->Ammo().Set(ammo->capacity, ammo->reserve);
    SetState(WeaponState::ReadyToAttack);
    OnResetEvent.Raise();
}

void WeaponOwner::StartInspect() {
    if (!IsAiming()) OnInspectEvent.Raise();
}

void WeaponOwner::ReadInspectKey() {
    if (_input.inspect && IsReadyOrPausing()) StartInspect();
}

void WeaponOwner::ReadAimButton() {
    auto* aiming = GetModule<AimingModule>();
    if (aiming && _state != WeaponState::Recharge) aiming->SwitchAutoAiming(_input.altAction);
}

void WeaponOwner::SwitchAiming(bool enabled) {
    if (auto* aiming = GetModule<AimingModule>()) aiming->SwitchAutoAiming(enabled);
}

bool WeaponOwner::IsAiming() const {
    auto* aiming = GetModule<AimingModule>();
    return aiming && aiming->IsAiming();
}

// A missing setting counts as 1, and a product of exactly 1 is shown as 2. A spread of 1.5 with a
// pattern angle of 4 gives 6; a weapon with neither setting gives 2.
float WeaponOwner::CrosshairSpread() const {
    auto* spread = Data().settings.GetSetting<WSettings::Spread>();
    auto* pattern = Data().settings.GetSetting<WSettings::PatternAttackCircle>();
    const float value = (spread ? spread->value : 1) * (pattern ? pattern->angle : 1);
    return value == 1 ? 2 : value;
}

// Modules

void WeaponOwner::InitModules() {
    auto* spread = Data().settings.GetSetting<WSettings::Spread>();
    auto* aiming = Data().settings.GetSetting<WSettings::Aiming>();
    if (spread) AddModule(std::make_unique<SpreadModule>(*spread));
    if (!aiming) return;

    AddModule(std::make_unique<AimingModule>(*aiming));
    AimingModule& module = *GetModule<AimingModule>();
    module.OnSwitchAiming.Subscribe(
        *this, [this](bool isAiming) { isAiming ? AddRunBlocker("Aiming") : RemoveRunBlocker("Aiming"); });
    if (!spread) return;
    // The multiplier slides from 1 at the hip to the configured value when fully aimed: with 0.4
    // configured, a progress of 0.5 gives 0.7. The value is captured by copy, and the callback
    // exists only when both settings do, so the SpreadModule lookup finds its module.
    module.OnChangeProgress.Subscribe(*this, [this, aimed = spread->multiplier](float progress) {
        GetModule<SpreadModule>()->SetSpreadMultiplierInternal(Lerp(1.0f, aimed, progress));
    });
}

// Modules are stored under the type they were handed over as, not their dynamic type. This lets
// GetModule<AttackModule>() find a derived attack module and makes its static_cast valid. A
// refused duplicate is destroyed here.
void WeaponOwner::AddModule(const std::type_info& type, std::unique_ptr<WeaponModule> module) {
    if (FindModule(type)) return Log::Error("Module {} has already been added!", ShortTypeName(type));
    _modules.emplace_back(type, std::move(module)).second->SetOwner(*this);
}

WeaponModule* WeaponOwner::FindModule(const std::type_info& type) const {
    for (auto& [key, module] : _modules) {
        if (key == type) return module.get();
    }
    return nullptr;
}

void WeaponOwner::InstallAttackModule(std::unique_ptr<AttackModule> module) {
    // Throws instead of leaving the refusal to AddModule, which would destroy the new module while
    // SetAttackModule still returns a reference to it.
    if (GetModule<AttackModule>()) throw std::logic_error("Module AttackModule has already been added!");
    auto* ranged = dynamic_cast<IHaveAttackDistance*>(module.get());
    auto* reach = Data().settings.GetSetting<WSettings::AttackDistance>();
    if (ranged && reach) ranged->SetMaxAttackDistance(reach->distance);
    if (auto* damage = Data().settings.GetSetting<WSettings::Damage>()) {
        module->SetDmg(damage->dmg, damage->dmgCritMultiplier);
    }
    module->OnCreateAttackEvent.Subscribe(*this, [this](WeaponSpace::Attack& attack) { OnCreateAttack(attack); });
    // The pointer is a unique_ptr<AttackModule>, so the module is registered under that base
    // whatever its real class.
    AddModule(std::move(module));
}

AttackModule& WeaponOwner::AttackM() const {
    if (auto* module = GetModule<AttackModule>()) return *module;
    throw MissingReference("AttackModule");
}

// Needs an attack module even for a weapon without spread, because the look direction comes from
// it; AttackM throws if there is none.
Vector3 WeaponOwner::ShotDirection() const {
    auto* spread = GetModule<SpreadModule>();
    const Vector3 look = AttackM().LookDirection();
    return spread ? spread->GetDirection(look) : look;
}

// Does nothing if the aiming module does not exist yet, so call it after WeaponOwner::Init.
void WeaponOwner::SwitchProfileWithAiming() {
    auto* aiming = GetModule<AimingModule>();
    if (!aiming) return;
    aiming->OnSwitchAiming.Subscribe(*this,
                                     [this](bool isAiming) { Data().autoAttackProfile.ActivateProfile(isAiming); });
}

// State and processes

void WeaponOwner::SetState(WeaponState state) {
    // The new state is stored before the event, so listeners that ask State() already see it.
    // Setting the current state again raises nothing.
    if (std::exchange(_state, state) != state) OnChangeStateEvent.Raise(state);
}

bool WeaponOwner::StartWeaponProcces(WeaponProcessSetting setting, bool force) {
    if (!IsAlive() || (_ctsWeaponProcces && !force)) return false;
    Cancel(_ctsWeaponProcces);
    // The slot is filled before the coroutine is called, so a process that starts another one from
    // its first steps finds it occupied. Linking to the lifetime token ends the process with the
    // weapon.
    _ctsWeaponProcces = CancellationSource::Linked({LifetimeToken()});
    WeaponProcces(std::move(setting), *_ctsWeaponProcces).Forget();
    return true;
}

Task<> WeaponOwner::WeaponProcces(WeaponProcessSetting setting, CancellationSource source) {
    try {
        co_await setting.process(source.Token());
    } catch (const OperationCanceled&) {
    } catch (const std::exception& error) {
        Log::Exception(error);
    }
    // A process cancelled by a forced start may end after its successor has taken the slot.
    // Clearing it unconditionally would make the weapon look idle while the successor runs.
    if (_ctsWeaponProcces == source) _ctsWeaponProcces.reset();
    // Runs after the slot is cleared, so that a process that ended normally can start the next one
    // from here without force. After a forced replacement it runs while the successor holds the
    // slot.
    if (setting.finallyAction) setting.finallyAction();
}

WeaponProcessSetting WeaponOwner::PreparationProcessSetting() {
    return {[this](auto token) { return PreparationProcess(token); }, [this] { OnEndPreparation(); }};
}

Task<> WeaponOwner::PreparationProcess(CancellationToken token) {
    SetState(WeaponState::Preparation);
    co_await AsyncTimer::Wait(Data().settings.timePreparation, token);
    // Reached only if the wait completes; a cancelled preparation leaves the state to whoever
    // cancelled it.
    SetState(WeaponState::ReadyToAttack);
}

WeaponProcessSetting WeaponOwner::AfterAttackProcessSetting() {
    return {[this](auto token) { return AfterAttackProcess(token); }, [this] { OnEndAfterAttack(); }};
}

float WeaponOwner::PauseAfterAttack() const {
    constexpr float shortest = 1.f / 60;  // the server drops clients that say more than it takes
    // Raises very short pauses to one sixtieth of a second: 0.01 becomes about 0.0167, while 0.1
    // stays as it is.
    return std::max(Data().settings.timeBetweenAttack, shortest);
}

Task<> WeaponOwner::AfterAttackProcess(CancellationToken token) {
    SetState(WeaponState::AfterAttack);
    co_await Delay(PauseAfterAttack(), token);
    SetState(WeaponState::ReadyToAttack);
}

// Running

bool WeaponOwner::CanPlayerAct() {
    auto player = PlayerShooterComponents::Instance();
    if (!player) return true;
    const auto& freezer = player->_playerFreezeController;
    return player->_ownerController->IsAlive() && !(freezer && freezer->IsFrozen());
}

// An action has three ways to go. While an earlier one waits for the body to stop, it is dropped;
// if the player is running and nothing waits, it is handed to ActionPlayer; otherwise it runs
// within this call. Once ActionPlayer has let its first action through, _canForceUseAction sends
// later ones straight to the last case.
void WeaponOwner::PlayAction(std::function<void()> action) {
    if (!action) return Log::Error("Action Player: Attempt to invoke an empty Action");
    if (!_canForceUseAction) {
        if (_ctsActionPlayer) return;
        if (IsPlayerRunning()) {
            _ctsActionPlayer = CancellationSource::Linked({LifetimeToken()});
            return ActionPlayer(std::move(action), *_ctsActionPlayer).Forget();
        }
    }
    action();
    // Restarts the countdown in ActionPlayer, so continuous fire keeps the body out of a run. With
    // no ActionPlayer in its loop this has no effect, since the loop sets the timer itself.
    _actionPlayerTimer = runToAttackDelay;
}

Task<> WeaponOwner::ActionPlayer(std::function<void()> action, CancellationSource source) {
    AddRunBlocker("Action");
    try {
        co_await AsyncTimer::Wait(runToAttackDelay, source.Token());
        // The player may have died or been frozen during the wait, so the action is dropped here
        // by the same path as a cancellation.
        if (!CanPlayerAct()) throw OperationCanceled();
        // Set before the action runs, so that IsActionLate() is already true inside it and a
        // nested PlayAction is not dropped.
        _canForceUseAction = true;
        action();
        // Keeps running blocked until 0.1 s have passed without an action. At 0.05 s a frame that
        // takes two frames, and an action in between sets the timer back to 0.1.
        for (_actionPlayerTimer = runToAttackDelay; _actionPlayerTimer > 0; _actionPlayerTimer -= Time::Delta()) {
            co_await NextFrame(source.Token());
        }
    } catch (const OperationCanceled&) {
    } catch (const std::exception& error) {
        Log::Exception(error);
    }
    RemoveRunBlocker("Action");
    _canForceUseAction = false;
    if (_ctsActionPlayer == source) _ctsActionPlayer.reset();
}

void WeaponOwner::SetPreparingAction(bool enabled) {
    if (std::exchange(_isPreparingAction, enabled) == enabled) return;
    enabled ? AddRunBlocker("ActionPreparing") : RemoveRunBlocker("ActionPreparing");
    OnChangePreparingAttackEvent.Raise(enabled);
}

// Reasons form a set, so adding one twice counts once and a single removal lifts it.
void WeaponOwner::AddRunBlocker(const std::string& reason) {
    if (_runBlockers.insert(reason).second) OnRunPermissionChanged.Raise(false);
}

void WeaponOwner::RemoveRunBlocker(const std::string& reason) {
    // Running is allowed again only when the last reason goes. With "Aiming" and "Action" both
    // set, removing one raises false and removing the other raises true.
    if (_runBlockers.erase(reason)) OnRunPermissionChanged.Raise(_runBlockers.empty());
}

// Output

void WeaponOwner::OnCreateAttack(WeaponSpace::Attack& attack) {
    // Each pellet of a shotgun is an attack, but the shot kicks only once.
    if (std::exchange(_lastShake, Time::Now()) != Time::Now()) {
        const ShakeOnceSettings& shake = Data().cameraShakeSettings;
        CameraShake::Once(shake.magnitude, shake.roughness, shake.fadeInTime, shake.fadeOutTime);
    }
    if (auto crosshairs = CrosshairSwitcher::Instance()) crosshairs->PlayAttackAnimation();
    OnCreateAttackEvent.Raise(attack);
}

// In a room that is not ready the attack is dropped entirely: its projectile is released and
// neither event is raised. Otherwise a room weapon is published first and the events follow;
// outside a room only the events are raised.
void WeaponOwner::OutputAttackData(const std::vector<Vector3>& vectors, int attackId, uint32_t attackIndex) {
    if (auto room = NetworkRoom::WeaponObjectRoom()) {
        if (!room->IsSpawned() || !room->IsClientSceneReady()) {
            // Nobody else would ever see this projectile.
            auto* keeper = BulletProjectileKeeper::Instance();
            if (auto bullet = keeper ? keeper->TryGetOwnerBullet(attackIndex) : nullptr) bullet->Release();
            return;
        }
        if (NetworkRoom::IsRoomWeapon(Key())) room->PublishWeaponObject(*this, attackIndex, attackId, vectors);
    }
    OnMakeAttackEvent.Raise(attackId, attackIndex, vectors);
    OnAttackEvent.Raise();
}

void WeaponOwner::BindRoomObjects(NetworkRoom& room, uint32_t epoch, uint32_t group) {
    _roomObjectRoom = room;
    _roomObjectEpoch = epoch;
    _roomObjectGroup = group;
}

// The epoch must still match the one stored by BindRoomObjects. Once the room has moved to another
// epoch, the stored group no longer refers to its objects and the result is null.
Ref<NetworkRoom> WeaponOwner::CurrentObjectRoom() const {
    const auto& room = _roomObjectRoom;
    return room && room->IsSpawned() && room->WeaponObjectEpoch() == _roomObjectEpoch ? room : nullptr;
}

void WeaponOwner::RemoveRoomPlacements() {
    auto room = CurrentObjectRoom();
    if (!room || !room->IsClient()) return;
    room->RemoveWeaponObjectServerRpc(0, Key(), room->roomVariantIndex.Value(), _roomObjectEpoch, _roomObjectGroup);
}
