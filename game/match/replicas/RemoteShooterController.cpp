/*
 * Stands in for another player during a match: it draws the replicated motion smoothly, takes the
 * local player's hits and passes them on to the server. Samples only set targets, and MoveAll
 * moves all running replicas before the other updates. A hit goes from the hit boxes through
 * TakeDamage to the server and also lowers a local health, so the body can fall before the server
 * confirms the death. The server's health is kept beside the local one and corrects it. Init has
 * to come before hits, as it connects the hit boxes and the network player.
 */
#include "game/match/replicas/RemoteShooterController.h"

#include "engine/frame/FrameLoop.h"
#include "game/character/NewPlayerBuff.h"
#include "game/character/PlayerComponents.h"
#include "game/character/death/HitFeedback.h"
#include "game/character/death/RagdollSwitcher.h"
#include "game/diagnostics/DebugMode.h"
#include "game/input/AutoCombatTarget.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/replicas/AnimationControllerRemote.h"
#include "game/match/replicas/NetworkPlayerInfo.h"
#include "game/match/replicas/RemoteStates.h"
#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinSetter.h"
#include "game/skins/CharacterSkinsStorage.h"
#include "game/ui/widgets/HitBlink.h"
#include "game/weapons/kinds/hits/HitBox.h"
#include "game/weapons/views/pools/ScenePools.h"
#include "game/weapons/views/remoteweapons/WeaponControllerRemote.h"

#include <fmt/ranges.h>

using namespace engine;

/// While the server is silent, and for a moment after that, the others are seen where they may have left long ago.
static bool areOthersLate = false;

// Never destroyed, so subscribers may still refer to it at shutdown.
Event<RemoteShooterController&>& RemoteShooterController::OnCreateRemoteShooterEvent() {
    static auto& event = *new Event<RemoteShooterController&>;
    return event;
}

void RemoteShooterController::Init(PlayerNetworkShooter& shooter) {
    _remoteNetworkShooter = shooter;
    _remoteClientID = shooter.OwnerClientId();
    _hitBoxesOwner->OnAttackedEvent.Subscribe(*this, [this](const AttackResult& attack) { TakeDamage(attack); });
    OwnerShooterController::OnChangeLifeEvent().Subscribe(*this, [this] { FollowLocalPlayer(); });
    _weaponController->Init(*_animation);
    // Listeners are called before the health, the card and the life are set up below.
    OnCreateRemoteShooterEvent().Raise(*this);
    _serverVitalSigns.SetHealth(shooter.currentHealth.Value());
    _localVitalSigns.SetHealth(shooter.currentHealth.Value());
    _playerInfo->Init(shooter);
    _playerInfo->SetActive(false);
    SetAlive(true);
}

// Motion

void RemoteShooterController::OnCreate() {
    _positionTarget = Object().Position();
    // Counts the first gap from here rather than from time zero.
    _sampledAt = Time::UnscaledNow();
    // x is the pitch of the head, y the turn of the body, both in degrees.
    _look = _lookTarget = {_rotateHead->LocalEulerAngles().x, _rotateBody->LocalEulerAngles().y};
    DebugMode::Log("Setup Move Properties  {0}  {1}", std::tie(_positionTarget.x, _positionTarget.y, _positionTarget.z),
                   Object().name);
}

// The static makes the first enabled replica register MoveAll, once for all of them.
void RemoteShooterController::OnEnable() {
    // Before all updates, or it would depend on who came first whether a shot meets the others where they are drawn.
    [[maybe_unused]] static const bool isAdded = FrameLoop::Add("Update", {"Replicas", MoveAll}, "OnUpdate");
    Listed::OnEnable();
}

void RemoteShooterController::OnDisable() {
    Listed::OnDisable();
    StopFakeDeath();
}

void RemoteShooterController::MoveAll() {
    constexpr double longSilence = 2;  // a line that stalls for a second is silent for up to 1.7
    constexpr double catchUp = 1.5;
    static double lateUntil = 0;
    const auto connection = PlayerNetwork::LocalOwnerNetwork();
    if (connection && connection->Manager()->transport->SecondsOfSilence() > longSilence) {
        // Pushed on each frame while the silence lasts, so the others stay invulnerable for
        // another 1.5 seconds after the server is heard again.
        lateUntil = Time::Real() + catchUp;
    }
    areOthersLate = Time::Real() < lateUntil;
    for (RemoteShooterController* replica : Running()) {
        replica->Move();
        // Asked each frame, as lateness and the local player's immortality change without telling
        // the replicas.
        replica->UpdateVulnerability();
    }
}

void RemoteShooterController::Move() {
    const float share = _lerpValue * Time::Delta();
    Object().SetPosition(Lerp(Object().Position(), _positionTarget, share));
    // The remainder picks the shorter way round: from 350 to 10 the difference is -340, which
    // becomes 20, so the look goes on through 360 instead of turning back.
    for (int axis : {0, 1}) _look[axis] += share * std::remainder(_lookTarget[axis] - _look[axis], 360.f);
    Turn();
}

void RemoteShooterController::Turn() {
    _rotateHead->SetLocalRotation(Euler(_look.x, 0, 0));
    _rotateBody->SetLocalRotation(Euler(0, _look.y, 0));
    _model->SetLocalRotation(Euler(0, _look.y, 0));
}

/// Notes the arrival of a sample, and returns how many it may stand for: of those that a lost packet has held up, the
/// server passes on only the last.
float RemoteShooterController::TimeSample() {
    constexpr float perSample = 0.04f;  // a little over a network tick, so that the backlog drains
    constexpr float onTime = 2.f / 30, longestBacklog = 0.4f;
    const auto gap = float(Time::UnscaledNow() - std::exchange(_sampledAt, Time::UnscaledNow()));
    // Samples 1/30 of a second apart keep this near 0.033, which counts as one. After a gap of 0.3
    // it is about 0.3, worth 4.5 samples, and each further one takes off 0.04 before adding its
    // own gap. The cap makes six the most.
    _backlog = std::min(std::max(0.f, _backlog - perSample) + gap, longestBacklog);
    return std::max(1.f, _backlog / onTime);
}

void RemoteShooterController::SI_ChangePlayerData(const PlayerMotionData& previous, const PlayerMotionData& now) {
    // A dead body stays where it fell. The samples skipped meanwhile look like one long gap to
    // TimeSample after the revival.
    if (!_isAlive || !now.IsFinite()) return;
    _positionTarget = now.position;
    _lookTarget = {now.xRotation, now.yRotation};
    const float samples = TimeSample();
    const float step = Distance(now.position, previous.position);
    // The distance allowed before it counts as a teleport grows with the samples that this one
    // stands for, plus the previous step per sample, so that a fast mover isn't mistaken for a
    // jump. With two samples and an earlier step of 0.5 it is twice SnapshotTeleportDistance plus
    // 0.5.
    const float reach = SnapshotTeleportDistance * samples + std::exchange(_lastStep, step / samples);
    // Written as a negation so that a NaN step, from a previous position that wasn't checked, also
    // ends in a teleport.
    if (!(step <= reach)) SI_ForceSetPosition(now.position, now.yRotation, now.xRotation);
    // Also without a change: the body may have missed the previous sample, being dead or not yet there.
    _animation->ChangeCrouch(now.isCrouch);
    _animation->ChangeClimbing(now.isClimbing);
    _soundsController->SetIsCrouch(previous.isCrouch);
    _soundsController->SetIsClimbing(previous.isClimbing);
}

void RemoteShooterController::SI_ForceSetPosition(const Vector3& position, float bodyRotateY, float headRotateX) {
    if (!PlayerMotionData{.position = position, .xRotation = headRotateX, .yRotation = bodyRotateY}.IsFinite()) return;
    _positionTarget = position;
    // The jump must not widen the reach of the next sample.
    _lastStep = 0;
    Object().SetPosition(position);
    _look = _lookTarget = {headRotateX, bodyRotateY};
    Turn();
}

void RemoteShooterController::SI_SetSurface(SurfaceType surface) { _characterMotionSoundPlayer->SetSurface(surface); }

// Life

void RemoteShooterController::SI_SetServerHealth(float value) {
    _serverVitalSigns.SetHealth(value);
    // The server may not have counted the latest hits yet, so its value only lowers the local one:
    // with 40 here, 70 from the server changes nothing and 30 is taken. The local health rises
    // again in Revival or FollowLocalPlayer.
    if (_serverVitalSigns.Health() < _localVitalSigns.Health()) _localVitalSigns.SetHealth(_serverVitalSigns.Health());
}

void RemoteShooterController::SI_ApplayDamage(float, const Vector3& position, uint64_t fromId, WeaponKey weaponKey,
                                              DamageType damageType) {
    // Only notes where the hit came from, for the direction of the fall; the health arrives
    // through SI_SetServerHealth.
    if (_isAlive) _lastDamageinfo = {fromId, weaponKey, damageType, position};
}

void RemoteShooterController::TakeDamage(AttackResult attack) {
    if (_isImmortal) return;
    // Before the report, so the server gets the value with the bonus in it.
    attack.damage.value *= NewPlayerBuff::GetDamageMultiplier(_remoteNetworkShooter.Get());
    // Goes before the local damage: that may start the fake death, and Report sends nothing for a
    // dead body.
    Report(attack);
    // Gives a fake death a direction when the server hasn't reported a hit yet.
    if (Same(_lastDamageinfo.point, Zero)) _lastDamageinfo.point = attack.position;
    if (!_isAlive || _localVitalSigns.Health() <= 0) return;
    _localVitalSigns.TakeDamage(attack.damage);
    if (_localVitalSigns.Health() <= 0 && !_fakeDeath) _fakeDeath = StartRoutine(FakeDeath());
}

void RemoteShooterController::Report(const AttackResult& attack) {
    const auto local = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    if (!local) return Log::Error("Unable to deal damage, _remoteNetworkShooter.LocalOwnerNetworkShooter == null");
    if (!_isAlive) return;
    // The number and the blink follow at once, without waiting for the server's answer.
    local->SendDemageServerRpc(attack.damage.value, attack.position, _remoteClientID, attack.weaponKey,
                               attack.damageType);
    _textDMG->UpdateDmg(attack.damage);
    _hitBlink->Play();
}

/// Falls at once, and stands up again unless the server confirms the death in time.
Routine RemoteShooterController::FakeDeath() {
    Die();
    co_yield RoutineWait::Seconds(_fakeDeathDuration);
    // Cleared before standing up: with the old id left here, SI_Die would take the body for fallen
    // and leave it on its feet.
    _fakeDeath = 0;
    Revival();
}

// Tells whether a fake death was pending, which means that the body already lies.
bool RemoteShooterController::StopFakeDeath() {
    if (!_fakeDeath) return false;
    StopRoutine(std::exchange(_fakeDeath, 0));
    return true;
}

void RemoteShooterController::SI_Die() {
    // A pending fake death becomes the real one by stopping its timer. If it has run out and the
    // body stands again, it dies anew.
    if (!StopFakeDeath()) Die();
}

// Runs for fake deaths too, so OnDieEvent may be followed by a Revival although the server never
// reported a death.
void RemoteShooterController::Die() {
    SetAlive(false);
    // The fallen body would be dragged along with the remaining interpolation.
    _positionTarget = Object().Position();
    _lookTarget = _look;
    Fall(_lastDamageinfo.DirectionTo(Object().Position()));
    _soundsController->Die();
    _dieEffect->Play();
    OnDieEvent.Raise();
}

// The part of a death without sound, effect or event, which SI_SetVisible uses alone.
void RemoteShooterController::Fall(const Vector3& direction) {
    _ragdollSwitcher->SetDiscarding(direction);
    _ragdollSwitcher->SwitchActice(true);
    _weaponController->Die();
}

void RemoteShooterController::Revival() {
    _localVitalSigns.Reset();
    // Also lets a weapon set go ahead that has been waiting for the player to live.
    SetAlive(true);
    _ragdollSwitcher->SwitchActice(false);
    _weaponController->Revive();
}

void RemoteShooterController::SI_SetImmortal(bool immortal) {
    _isImmortal = immortal;
    UpdateVulnerability();
}

bool RemoteShooterController::IsImmortal() const {
    const auto player = PlayerShooterComponents::Instance();
    // The others can't be hurt either while the local player is immortal.
    return _isImmortal || areOthersLate || (player && player->_ownerShooterController->IsImmortal());
}

void RemoteShooterController::SetAlive(bool isAlive) {
    _isAlive = isAlive;
    UpdateVulnerability();
}

void RemoteShooterController::UpdateVulnerability() {
    const bool canBeHurt = _isAlive && !IsImmortal();
    // Hit boxes and the automatic aim switch together, so it doesn't aim at somebody who can't be
    // hit.
    _hitBoxesOwner->SetActive(canBeHurt);
    _autoCombatTarget->SetActive(canBeHurt);
}

/// The server has ignored what the player hit between dying there and hearing of it.
void RemoteShooterController::FollowLocalPlayer() { _localVitalSigns.SetHealth(_serverVitalSigns.Health()); }

// Weapons

CancellationToken RemoteShooterController::Renew(CancellationSource& source) const {
    source.Cancel();
    source = CancellationSource::Linked({LifetimeToken()});
    return source.Token();
}

/// Building one takes long, so of several only the last is built, and two a second at most. A dead player's waits for
/// the revival.
void RemoteShooterController::SI_SetWeaponSet(std::span<const NetworkWeaponId> set) {
    // Set at once, not in the task, so that a weapon change arriving right after this waits for
    // the new set. A cancelled task leaves it set, and the one that replaced it clears it.
    _isRearming = true;
    // Copies the set, as the task outlives the caller's span.
    SetWeaponSet({set.begin(), set.end()}, Renew(_ctsSetWeapons)).Forget();
}

Task<> RemoteShooterController::SetWeaponSet(std::vector<NetworkWeaponId> set, CancellationToken token) {
    // Sets that arrive within one frame cancel each other here, before any is built.
    co_await NextFrame(token);
    co_await WaitUntil([this] { return _isAlive && BulletPool::Instance() && Time::Now() >= _nextRearming; }, token);
    // If sets arrive at 10.0, 10.1 and 10.2 seconds, the first is built at about 10.0, the second
    // is cancelled by the third, and that is built at 10.5.
    _nextRearming = Time::Now() + 0.5;
    _isRearming = false;
    std::vector<WeaponIdIndex> ids;
    for (const NetworkWeaponId& id : set) ids.push_back({id.Key, id.SkinIndex});
    _weaponController->SetWeaponSet(ids);
}

void RemoteShooterController::SI_ChangeWeapon(int32_t index, bool force) {
    ChangeWeapon(index, force, Renew(_ctsSetCurrentWeapons)).Forget();
}

Task<> RemoteShooterController::ChangeWeapon(int32_t index, bool force, CancellationToken token) {
    // An index means nothing before its set is there. A newer change cancels one that still waits.
    co_await WaitUntil([this] { return !_isRearming && _weaponController->IsHaveWeapon(); }, token);
    _weaponController->ChangeWeapon(index, force);
}

void RemoteShooterController::SI_SetWeaponInfo(const WeaponInfo& info) { _weaponController->SetWeaponInfo(info); }

void RemoteShooterController::SI_Attack(WeaponKey weapon, int32_t attackId, const Attacker& attacker,
                                        const std::vector<Vector3>& vectors) {
    // Passed on at once, without waiting for a set that is still to be built.
    _weaponController->Attack(weapon, attackId, attacker, vectors);
}

void RemoteShooterController::SI_Recharge() {
    _weaponController->Recharge();
    _animation->Recharge();
}

// Looks

void RemoteShooterController::SI_SetSkin(int32_t skinIndex) {
    _skinSetter->SetSkin(DataBase::StaticData().characterSkinsStorage->GetKeyOfIndex(skinIndex));
}

void RemoteShooterController::SI_SetVisible(bool visible) {
    // Without this a repeated call would make a dead body fall again.
    if (visible == Object().IsActive()) return;
    Object().SetActive(visible);
    // Whoever died unseen lies there, but doesn't die again.
    if (visible && !_isAlive) Fall(Zero);
}

void RemoteShooterController::SI_SetActivePlayerInfo(bool active) { _playerInfo->SetActive(active); }

void RemoteShooterController::SetUpPlayerState(std::span<const PlayerState> states) {
    _stateController->SetUpPlayerState(states);
}

// Messages

void RemoteShooterController::KnockBack(const Vector3& velocity, bool isOverrideForce) {
    // The message carries only vectors, so the flag travels as one: Right for true and Zero for
    // false.
    SendRemoteMessage(PlayerNetworkShooter::KnockBackMessage, {velocity, isOverrideForce ? Right : Zero});
}

void RemoteShooterController::SetFreeze(float seconds) {
    // The seconds travel in x, and the receiver has to read them from there.
    SendRemoteMessage(PlayerNetworkShooter::FreezeMessage, {Vector3(seconds, 0, 0)});
}

void RemoteShooterController::SendRemoteMessage(int32_t id, const std::vector<Vector3>& data) {
    // Without a network player, such as before Init, the message is dropped silently.
    if (_remoteNetworkShooter) _remoteNetworkShooter->SendRemoteMessage(id, data);
}
