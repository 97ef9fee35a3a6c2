/*
 * Runs melee weapons as timed processes. Melee::Init checks the type of the data and passes it to
 * the weapon's own Init. From then on OnUpdate reads the buttons, and a swing hands over to a
 * pause when it ends. Knife and Scythe send their second move through an Ability, whose event
 * calls AltAttack or Dash, so a press during the cooldown does nothing.
 */
#include "game/weapons/kinds/melee/Melee.h"

#include "game/base/inhouse/Awaiters.h"
#include "game/character/OwnerController.h"
#include "game/character/PlayerComponents.h"
#include "game/weapons/core/modules/AttackModule.h"

using namespace engine;

namespace WeaponSpace {

void Melee::Init(WeaponKey key, std::shared_ptr<WeaponData> data) {
    WeaponOwner::Init(key, data);
    auto* meleeData = dynamic_cast<MeleeData*>(data.get());
    // On a mismatch the weapon's own Init never runs, so the attack module it would set is not
    // there.
    if (!meleeData) return Log::Error("Initialization data does not match the expected type MeleeData");
    Init(*meleeData);
}

// The plain swing

void MeleeStandard::Init(MeleeData& data) {
    SetAttackModule<AttackMeleeModule>(data.meleeSettings.attackRadius, data.meleeSettings.attackDistance);
    data.autoAttackProfile.SetActive(true);
}

// The cast holds because MeleeStandard::Init installs an AttackMeleeModule; a subclass that
// overrides Init has to call it or install such a module.
AttackMeleeModule& MeleeStandard::MeleeModule() const { return static_cast<AttackMeleeModule&>(AttackM()); }

void MeleeStandard::OnUpdate() {
    if (_input.attack.pressed && IsReady()) StartAttack();
    ReadAltButton();
    ReadInspectKey();
}

void MeleeStandard::StartAttack() {
    StartWeaponProcces({[this](auto token) { return AttackStandarcProcess(token); }, [this] { OnEndAttackStandard(); }},
                       false);
}

Task<> MeleeStandard::AttackStandarcProcess(CancellationToken token) {
    SetState(WeaponState::Attacking);
    AddRunBlocker("Attacking");
    OutputAttackData({});
    OutputStartAttak();
    // The swing is announced before the wait and strikes after it, so the damage comes
    // timeAttackDelay into the move.
    co_await AsyncTimer::Wait(Data().settings.timeAttackDelay, token);
    AttackM().Attack();
}

void MeleeStandard::OnEndAttackStandard() {
    RemoveRunBlocker("Attacking");
    StartWeaponProcces(AfterAttackProcessSetting(), false);
}

// Knife

void Knife::Init(MeleeData& data) {
    const auto& knife = DataAs<KnifeData>();
    _speedChanger.SetMultiplier(knife.speedMultiplier);
    _ability.Init(knife.altAttack.timeCooldown);
    _ability.OnActivateEvent.Subscribe(*this, [this] { AltAttack(); });
    Braid::Init(data);
}

void Knife::Show() {
    Braid::Show();
    _speedChanger.Activate();
}

void Knife::Hide() {
    Braid::Hide();
    _speedChanger.Deactivate();
}

void Knife::OnDestroy() {
    Braid::OnDestroy();
    _speedChanger.Deactivate();
}

void Knife::StartAttack() {
    const MeleeSettings& reach = DataAs<KnifeData>().meleeSettings;
    // The stab leaves its own radius and distance in the same module, so a plain swing has to set
    // these back.
    MeleeModule().SetRadius(reach.attackRadius);
    MeleeModule().SetDistance(reach.attackDistance);
    Braid::StartAttack();
}

void Knife::ReadAltButton() {
    // IsReady comes first, or a press in mid-swing would spend the cooldown and start the stab
    // over the swing.
    if (_input.altAction.pressDown && IsReady()) _ability.Activate();
}

void Knife::AltAttack() {
    // Handed over as the stab's end step, so the pause lasts the stab's own timeAttackEnd.
    auto pause = [this] { StartWeaponProcces({[this](auto token) { return AfterAltAttackProcess(token); }}, false); };
    StartWeaponProcces({[this](auto token) { return AltActionProcess(token); }, pause}, false);
}

Task<> Knife::AltActionProcess(CancellationToken token) {
    const AltAttackSettings& stab = DataAs<KnifeData>().altAttack;
    SetState(WeaponState::Attacking);
    OutputStartAttak();
    OutputAttackData({}, AltAttackId);
    co_await Delay(stab.timeAttackDelay, token);
    // Set after the wait, right before the strike that uses them.
    MeleeModule().SetRadius(stab.radius);
    MeleeModule().SetDistance(stab.distance);
    MeleeModule().AttackCrit(AttackM().LookDirection());
}

Task<> Knife::AfterAltAttackProcess(CancellationToken token) {
    SetState(WeaponState::AfterAttack);
    co_await Delay(DataAs<KnifeData>().altAttack.timeAttackEnd, token);
    SetState(WeaponState::ReadyToAttack);
}

// Scythe

void Scythe::Init(MeleeData& data) {
    _ability.Init(DataAs<ScytheData>().abilityCooldownTime);
    _ability.OnActivateEvent.Subscribe(*this, [this] { Dash(); });
    Braid::Init(data);
}

void Scythe::ReadAltButton() {
    // No IsReady check here: the dash starts no weapon process and leaves the weapon's state
    // alone, so only the cooldown limits it.
    if (_input.altAction.pressDown) _ability.Activate();
}

void Scythe::Dash() {
    auto player = PlayerShooterComponents::Instance();
    if (!player) {
        return Log::Error("Dash cannot be used because the OwnerController instance is missing or uninitialized");
    }
    const auto& scythe = DataAs<ScytheData>();
    if (auto body = player->_ownerController) body->Dash(AttackM().LookDirection(), scythe.distance, scythe.dashTime);
    OutputAttackData({}, AltAttackId);
}

}  // namespace WeaponSpace
