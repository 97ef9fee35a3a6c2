/*
 * Ties one match player together by events: input goes to body and weapons, their events go out
 * through the networked shooter, and the body's death switches model, weapons, camera and
 * interface over until Respawn switches them back. Init does the wiring. A hit passes through
 * ApplayDamage into the body, whose OnDieEvent comes back to Die. A view change replaces the
 * transforms, the weapon model controller and the death model, so Die and Respawn rely on a view
 * having been set.
 */
#include "game/character/OwnerShooterController.h"

#include "game/analytics/FirstTimeAnalytics.h"
#include "game/analytics/MatchAnalytics.h"
#include "game/character/PlayerComponents.h"
#include "game/character/animation/AnimationControllerOutside.h"
#include "game/character/death/PlayerDeath.h"
#include "game/character/view/PlayerFreezeController.h"
#include "game/character/view/ViewChanger.h"
#include "game/input/InputListeneer.h"
#include "game/match/players/MultiplayerManager.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/WeaponsController.h"

using namespace engine;
using namespace Project::Scripts::Analytics::Facades;

/// No freeze that another player sends lasts longer, in seconds.
static constexpr float longestFreeze = 60;

static Ref<PlayerFreezeController> Freezer() {
    const auto components = PlayerShooterComponents::Instance();
    return components ? components->_playerFreezeController : nullptr;
}

Event<>& OwnerShooterController::OnChangeLifeEvent() {
    // Created on first use and never deleted, so that objects torn down at program exit can still
    // reach it.
    static auto& event = *new Event<>;
    return event;
}

void OwnerShooterController::Init(Ref<PlayerNetworkShooter> shooter) {
    // A second run would subscribe everything again, and one shot would then be sent twice.
    if (_isInit) return Log::Error("An attempt was made to initialize an object that has already been initialized");
    _playerNetworkShooter = shooter;
    _body = Object().Get<::OwnerController>();
    _body->OnDieEvent.Subscribe(*this, [this] { Die(); });
    _weaponsController->OnChangeZoomEvent.Subscribe(
        *this, [this](float zoom) { _body->SetRotationSensitivityMultiplier(zoom); });
    _weaponsController->OnRunPermissionChanged.Subscribe(*this, [this](bool may) { _body->SetRunPermission(may); });
    _viewChanger->OnChangeViewEvent.Subscribe(*this, [this] { SetNewViewSettings(); });
    // The relays are attached before the parts start: the body's Init ends by setting the saved
    // skin, and that event is what tells the server about it.
    if (shooter) {
        RelayBody(*shooter);
        RelayWeapons(*shooter);
    }

    _body->Init();
    _weaponsController->Init();
    _animationController->Init(*_body);
    _viewChanger->Init();
    Reset();
    _isInit = true;
}

// The relays end with the shooter.

void OwnerShooterController::RelayBody(PlayerNetworkShooter& shooter) {
    _body->OnChangeSkin.Subscribe(shooter, [&shooter](const std::string& key) {
        const int32_t index = DataBase::StaticData().characterSkinsStorage->GetIndexOfKey(key);
        Log::Info("OutputChangeSkin {0}", index);
        shooter.ChangeSkinServerRpc(index);
    });
    SurfaceManager& surface = _body->SurfaceManager();
    surface.OnSwitchSurfaceEvent.Subscribe(shooter, [&] { shooter.Surface.Set(surface.CurrentSurface()); });
    Freezer()->OnFreezeEvent.Subscribe(shooter, [&shooter](float seconds) {
        // The duration travels in x; ReceiveMessage reads a freeze the same way.
        shooter.AddChangePlayerState({PlayerState::Frozen, {Vector3(seconds, 0, 0)}});
    });
    Freezer()->OnUnfreezeEvent.Subscribe(shooter, [&shooter] { shooter.RemovePlayerState({PlayerState::Frozen}); });
}

void OwnerShooterController::RelayWeapons(PlayerNetworkShooter& shooter) {
    WeaponsController& weapons = *_weaponsController;
    weapons.OnChangeWeaponEvent.Subscribe(shooter, [&shooter](int slot) { shooter.ChangeWeapon(slot); });
    weapons.OnAttackEvent.Subscribe(shooter, [&shooter](WeaponKey key, int attackId, uint32_t index, auto& vectors) {
        const auto room = NetworkRoom::WeaponObjectRoom();
        // A shot fired before the room for weapon objects is spawned and its scene ready is not
        // sent, and does not count for the first-shot analytics either.
        if (!room || !room->IsSpawned() || !room->IsClientSceneReady()) return;
        shooter.SendShotDataServerRpc(key, attackId, index, vectors, room, room->WeaponObjectEpoch());
        FirstTimeAnalytics::TryFirstShot();
    });
    weapons.OnChangeWeaponSetEvent.Subscribe(shooter, [&](const auto& containers) {
        std::vector<NetworkWeaponId> set;
        // Only the leading slots are sent, so the set has to hold at least WeaponSlotCount
        // entries.
        for (const auto& slot : std::span(containers).first(weapons.WeaponSlotCount())) {
            const auto item = DataBase::StaticData().weaponStorege->GetWeaponItem(slot.id.weaponKey);
            // An unknown weapon still takes its place, with skin 0, so that positions in the list
            // keep matching the slots.
            set.push_back({slot.id.weaponKey, item ? item->GetSkinIndexByKey(slot.id.skinKey) : 0});
        }
        shooter.ChangeWeaponSet(set);
    });
    weapons.OnStartRechargeEvent.Subscribe(shooter, [&shooter] { shooter.OnWeaponRechargeServerRpc(); });
    weapons.OnChangeWeaponInfoEvent.Subscribe(shooter, [&shooter](const Weapon::OutputWeaponInfo& info) {
        shooter.ChangeWeaponInfo(info.weaponKey, uint8_t(info.key), uint8_t(info.value));
    });
}

void OwnerShooterController::SetNewViewSettings() {
    const auto& view = _viewChanger->CurrentSettings();
    _weaponsController->SetWeaponModelController(view.weaponModelController);
    _body->SetTransforms(*view.rotatrHorizontal, *view.rotatrVertical, *view.body);
    // Stores the new model and keeps the old one at hand for a view change during death. At the
    // first view there is no old one.
    const auto before = std::exchange(_ownerModelDeathControll, view.ownerModelDeathControll);
    if (IsAlive() || before == _ownerModelDeathControll) return;
    // The respawn only revives the model of the view active at that time.
    if (before) before->StopDeath();
    _ownerModelDeathControll->PlayDeath(Zero);
}

void OwnerShooterController::Reset() {
    _weaponsController->Reset();
    _body->Reset();
    _interface->SetActive(true);
}

void OwnerShooterController::Destroy() {
    OnDestroyEvent.Raise();
    Object().Destroy();
}

OwnerController& OwnerShooterController::OwnerController() const { return *Object().Get<::OwnerController>(); }
bool OwnerShooterController::IsAlive() const { return _body && _body->IsAlive(); }
bool OwnerShooterController::IsHaveVeapon() const { return bool(_weaponsController->CurrentWeapon()); }
void OwnerShooterController::ResetWeapons() { _weaponsController->ResetWeapons(); }
void OwnerShooterController::SetActiveInfiniteAmmo(bool enabled) { _weaponsController->SetActiveInfiniteAmmo(enabled); }

// Each frame

void OwnerShooterController::OnEnable() {
    _inputs.push_back(InputListeneer::OnUpdateInputMotion().Subscribe([this](const InputMotion& input) {
        if (_body) _body->SetInputMotion(input);
    }));
    _inputs.push_back(InputListeneer::OnUpdateInputRotation().Subscribe([this](const InputRotation& input) {
        if (_body) _body->SetInputRotation(input);
    }));
    _inputs.push_back(InputListeneer::OnUpdateInputWeapons().Subscribe([this](auto&) { ReadWeaponInput(); }));
}

/// A fire button that is held since before the death has to be pressed anew.
void OwnerShooterController::ReadWeaponInput() {
    InputWeapons input = InputListeneer::InputWeapons();
    // This also runs for a dead player, so a release during death is noticed. Fire that is held
    // through the respawn keeps the flag set, and the attack is blanked. One update with the
    // button up, or with a new press, clears the flag, and it stays clear until the next Die.
    // Other weapon input is not affected.
    _holdsFireSinceDeath &= input.attack.pressed && !input.attack.pressDown;
    if (_holdsFireSinceDeath) input.attack = {};
    if (IsAlive()) _weaponsController->UpdateInput(input);
}

void OwnerShooterController::OnUpdate() {
    if (!_isInit) return;
    _weaponsController->SetSpreadMultiplier(SpreadMultiplier());
    if (_playerNetworkShooter && IsAlive()) {
        _playerNetworkShooter->_playerData.Set(_body->MotionIndicators().PositionData());
    }
}

// Adds up the unrest and squeezes it with tanh, so the result stays between 0 and 2 whatever the
// coefficients are. With the defaults, standing still gives tanh(0.5) + 1 = 1.46, moving on the
// ground tanh(0.75) + 1 = 1.64, moving in the air tanh(1) + 1 = 1.76, and crouching still
// tanh(0.35) + 1 = 1.34.
float OwnerShooterController::SpreadMultiplier() const {
    const MotionIndicators& motion = _body->MotionIndicators();
    float unrest = 1;
    if (motion.SpeedHorizontal() > 0) unrest += _spreadMoveCoeff;
    if (!motion.IsGrounded()) unrest += _spreadAirMultiplier;
    if (motion.IsCrouch()) unrest += _spreadCrouchCoeff;
    return float(std::tanh(unrest / 2.0) + 1);
}

// Health

bool OwnerShooterController::ApplayDamage(const AttackResult& hit, uint64_t sourceId) {
    if (!IsAlive() || _immortal) return false;
    // Stored before the body takes the damage: if the hit kills, Die reads it for the fall
    // direction, the death camera and the analytics.
    _lastDamageinfo = {sourceId, hit.weaponKey, hit.damageType, hit.position};
    _body->TakeDamage(hit.damage, hit.position);
    return true;
}

void OwnerShooterController::ApplayDamageFromGame(const AttackResult& hit) {
    // Without a MultiplayerManager there is no own id to name as the source, and the damage is
    // dropped altogether.
    if (!MultiplayerManager::Instance()) return;
    const ClientId self = MultiplayerManager::GetMyNetworkID();
    // A hit that ApplayDamage refused is not reported to the server.
    if (!ApplayDamage(hit, self) || !_playerNetworkShooter) return;
    _playerNetworkShooter->SendDamageFromOwnerServerRpc(hit.damage.value, hit.position, self, hit.weaponKey,
                                                        hit.damageType);
}

void OwnerShooterController::SetImmortal(bool immortal) {
    _immortal = immortal;
    OnChangeLifeEvent().Raise();
}

void OwnerShooterController::ApplayRestoreHealth(float amount) {
    if (IsAlive()) _body->RestoreHealth(amount);
}

void OwnerShooterController::StartRegenHealth(float delay) {
    if (IsAlive()) _body->StartRegenHealth(delay);
}

// Goes straight to the health, past the immortality that stops ApplayDamage. The check keeps a
// dead player from dying twice.
void OwnerShooterController::SI_Die() {
    if (IsAlive()) _body->PlayerHealth().Die();
}

// Reached through the body's OnDieEvent, whatever caused the death. Respawn undoes the steps for
// model, weapons, camera and interface, so a lasting change added here needs its counterpart
// there.
void OwnerShooterController::Die() {
    const DamageReceivedInfo& hit = _lastDamageinfo;
    _holdsFireSinceDeath = true;
    if (const auto freezer = Freezer()) freezer->Unfreeze();
    _ownerModelDeathControll->PlayDeath(hit.DirectionTo(Object().Position()));
    _weaponsController->OnPlayerDie();
    _ownerDieCameraHandler->StartDie(hit.damageDillerNetcodeID);
    _interface->SetActive(false);
    OnDieEvent.Raise();
    OnChangeLifeEvent().Raise();

    const auto weapon = _weaponsController->CurrentWeapon();
    const bool isSelfInflicted =
        MultiplayerManager::Instance() && hit.damageDillerNetcodeID == MultiplayerManager::GetMyNetworkID();
    MatchAnalytics::PlayerDied(hit.weaponKey, weapon ? weapon->Key() : WeaponKey::None, hit.damageType,
                               isSelfInflicted);
}

void OwnerShooterController::Respawn(const Vector3& position, float bodyYaw, float headPitch) {
    // Has to come first, since ReadWeaponInput below passes input on only for a living player.
    _body->Respawn(position, bodyYaw, headPitch);
    _weaponsController->ResetWeapons();
    _ownerModelDeathControll->StopDeath();
    _weaponsController->OnPlayerRevive();
    ReadWeaponInput();  // only changes are told, and some came before the server's answer
    _ownerDieCameraHandler->StopDie();
    _interface->SetActive(true);
    OnRespawnEvent.Raise();
    OnChangeLifeEvent().Raise();
}

// Being moved

void OwnerShooterController::ForceSetPositionFromGame(const Vector3& position, float bodyYaw, float headPitch) {
    _body->ForceSetPosition(position, bodyYaw, headPitch);
    if (!_playerNetworkShooter || !_playerNetworkShooter->IsSpawned()) return;
    // Read back after the move, so the server gets the body's own values instead of the arguments.
    const PlayerMotionData now = _body->MotionIndicators().PositionData();
    _playerNetworkShooter->ForceSetPositionOwner(now.position, now.yRotation, now.xRotation);
}

void OwnerShooterController::ReceiveMessage(int32_t id, std::span<const Vector3> data) {
    const auto isFinite = [](const Vector3& vector) { return std::isfinite(SqrLength(vector)); };
    // A NaN or infinity in any component carries through the sum of squares. An empty message
    // passes this test, hence the size checks below.
    if (!_isInit || !std::ranges::all_of(data, isFinite)) return;
    if (id == PlayerNetworkShooter::KnockBackMessage && data.size() >= 2) {
        // Exactly 1 in the second vector's x selects the overriding knock back, any other value
        // the ordinary one.
        _body->KnockBack(data[0], data[1].x == 1);
    } else if (id == PlayerNetworkShooter::FreezeMessage && !data.empty() && data[0].x > 0 && IsAlive()) {
        // A freeze of 90 seconds is cut to 60; zero and negative ones have already been refused.
        if (const auto freezer = Freezer()) freezer->FreezeIntoIceBlock(std::min(data[0].x, longestFreeze));
    }
}
