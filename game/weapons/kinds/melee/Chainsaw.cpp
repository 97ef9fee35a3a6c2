/*
 * Runs a saw on fuel that is counted in whole units, with the fraction kept in _ammoRemainder.
 * OnUpdate first recovers fuel, then reads the buttons. Holding the second one starts
 * AttackRunProcess, which burns fuel frame by frame and cuts at intervals; OnEndAttackRun then
 * undoes its effects and sets when recovery may begin.
 */
#include "game/weapons/kinds/melee/Chainsaw.h"

#include "engine/audio/AudioSource.h"
#include "game/base/inhouse/FrameShare.h"
#include "game/character/camera/PlayerCamera.h"
#include "game/weapons/core/modules/AttackModule.h"

using namespace engine;

static void WidenView(float degrees) {
    if (auto camera = PlayerCamera::Instance()) camera->ViewController().SetChangeFOV(degrees, 0.5f);
}

namespace WeaponSpace {

void Chainsaw::Init(MeleeData& data) {
    MeleeStandard::Init(data);
    const auto& tank = Setting<WSettings::Ammo>();
    _fuel.Set(tank.capacity, tank.reserve);
    _lastAmmoUpdateTime = Time::Now();
    _speedChanger.SetMultiplier(DataAs<ChainsawData>().speedMultiplier);
}

void Chainsaw::Show() {
    // Credits the time since the last update in one step, so fuel also comes back while the saw is
    // put away.
    RecoverAmmo();
    MeleeStandard::Show();
    ChangeAudio(_audioWarming, "Idle", true);
}

void Chainsaw::Hide() {
    MeleeStandard::Hide();
    _ctsAudio.Cancel();
}

void Chainsaw::Die() {
    MeleeStandard::Die();
    if (_audioWarming) _audioWarming->mute = true;
}

void Chainsaw::Reset() {
    MeleeStandard::Reset();
    if (_audioWarming) _audioWarming->mute = false;
    _ammoRemainder = 0;
    _ammoRecoveryStartTime = _lastAmmoUpdateTime = Time::Now();
}

void Chainsaw::OnUpdate() {
    RecoverAmmo();
    MeleeStandard::OnUpdate();
}

// Attacks

void Chainsaw::StartAttack() {
    if (_fuel.Value() > 0) MeleeStandard::StartAttack();
}

void Chainsaw::ReadAltButton() {
    if (!_input.altAction.pressed || !IsReady() || _fuel.Value() < 1) return;
    StartWeaponProcces({[this](auto token) { return AttackRunProcess(token); }, [this] { OnEndAttackRun(); }}, false);
}

Task<> Chainsaw::AttackRunProcess(CancellationToken token) {
    const auto& saw = DataAs<ChainsawData>();
    _isRunAttacking = true;
    SetState(WeaponState::Attacking);
    AddRunBlocker("Attacking");
    _speedChanger.Activate();
    OutputAttackData({{1, 0, 0}}, AltAttackId);
    OnStartAttackRunEvent.Raise();
    PlayEngine("Start", "Active", 0.02f).Forget();

    co_await Delay(saw.attackRunDelay, token);
    WidenView(20);
    while (_fuel.Value() > 0) {
        // Adds up frame shares to one interval: at 0.25 a frame, a cut comes after four frames.
        // Button and fuel are checked each frame, so letting go ends the run without a last cut.
        for (float tick = 0; tick < 1; tick += FrameShare(saw.damageTickRate)) {
            if (!_input.altAction.pressed) co_return;
            ConsumeAmmo(Time::Delta());
            if (_fuel.Value() < 1) {
                // Drops the leftover debt, so that recovery starts from zero.
                _ammoRemainder = 0;
                co_return;
            }
            co_await NextFrame(token);
        }
        MeleeModule().AttackCrit(AttackM().LookDirection());
    }
}

void Chainsaw::OnEndAttackRun() {
    _isRunAttacking = false;
    _lastAmmoUpdateTime = Time::Now();
    _ammoRecoveryStartTime = Time::Now() + std::max(0.0f, DataAs<ChainsawData>().ammoRecoveryDelay);
    WidenView(0);
    RemoveRunBlocker("Attacking");
    _speedChanger.Deactivate();
    // The lines above have to run for a dead player too, or the speed and the run blocker would
    // stay.
    if (!IsAlive()) return;
    PlayEngine("End", "Idle", 0).Forget();
    OutputAttackData({{0, 0, 0}}, AltAttackId);
    OnEndAttackRunEvent.Raise();
    StartWeaponProcces(AfterAttackProcessSetting(), false);
}

// Fuel

void Chainsaw::RecoverAmmo() {
    // Counts from the later of the last update and the end of the delay. With recovery due at 12
    // and the last update at 11.9, a call at 12.5 gives 0.5 seconds; one before 12 gives 0.
    const float elapsed = float(std::max(0.0, Time::Now() - std::max(_lastAmmoUpdateTime, _ammoRecoveryStartTime)));
    _lastAmmoUpdateTime = Time::Now();
    if (_isRunAttacking) return;

    const int missing = std::max(0, Setting<WSettings::Ammo>().capacity - _fuel.Value());
    const float recovered = elapsed * std::max(0.0f, DataAs<ChainsawData>().ammoRecovery);
    // Only whole units reach the tank: 0.7 kept plus 0.4 gives one unit and keeps 0.1. A debt left
    // from burning is paid off first, and a full tank keeps no surplus.
    _ammoRemainder = std::min(_ammoRemainder + recovered, float(missing));
    const int units = std::max(0, int(_ammoRemainder));
    _ammoRemainder -= float(units);
    _fuel.AddMain(units);
}

void Chainsaw::ConsumeAmmo(float elapsed) {
    if (_fuel.IsInfinite() && _fuel.Reserve() < 1) return;
    const float burnt = elapsed * std::max(0.0f, DataAs<ChainsawData>().ammoConsumption);
    // Burning drives the remainder below zero: -0.8 less 0.5 is -1.3, which takes one unit and
    // leaves -0.3. The limit keeps it from taking more than the tank holds.
    _ammoRemainder = std::max(_ammoRemainder - burnt, -float(_fuel.Value()));
    const int units = std::max(0, int(-_ammoRemainder));
    _ammoRemainder += float(units);
    _fuel.RemoveMain(units);
}

// The engine's sound

Task<> Chainsaw::PlayEngine(std::string once, std::string looped, float overlap) {
    // Otherwise the loop still waiting from an earlier call would cut into this sound.
    _ctsAudio.Cancel();
    _ctsAudio = CancellationSource::Linked({LifetimeToken()});
    const float length = ChangeAudio(_audioWarming, once, false);
    co_await Delay(std::max(0.0f, length - overlap), _ctsAudio.Token());
    ChangeAudio(_audioWarming, looped, true);
}

}  // namespace WeaponSpace
