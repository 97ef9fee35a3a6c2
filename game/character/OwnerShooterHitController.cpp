/*
 * Collects the hits and kills of a frame and answers them with one marker and one delayed sound.
 * The event handlers only keep the highest-ranking result in _hitOfFrame; OnUpdate takes it out
 * and plays it. Hits arrive through a chain of subscriptions that starts anew at each weapon set
 * change: set, weapon, attack, hit.
 */
#include "game/character/OwnerShooterHitController.h"

#include "engine/Engine.h"

using engine::Time;

/// How long a kill marker overrides hit markers, and the delay before either's sound.
constexpr double moment = 0.1;

void OwnerShooterHitController::OnCreate() {
    // The subscriptions end with the attacks and weapons.
    const auto onHit = [this](const AttackResult& result) {
        // An empty optional ranks below every value, so the first hit is always taken. A normal
        // hit after a critical one changes nothing.
        _hitOfFrame = std::max(_hitOfFrame, std::optional(result.damage.isCrit ? HitType::Crit : HitType::Normal));
    };
    const auto onAttack = [this, onHit](WeaponSpace::Attack& attack) {
        attack.OnHitAttackEvent.Subscribe(*this, onHit);
    };
    _weaponsController->OnChangeWeaponSetEvent.Subscribe(*this, [this, onAttack](const auto& weapons) {
        for (const auto& slot : weapons) {
            if (slot.weapon) slot.weapon->OnCreateAttackEvent.Subscribe(*this, onAttack);
        }
    });
}

void OwnerShooterHitController::OnEnable() {
    _hitOfFrame.reset();  // what hit somebody while the player was dead
    _kills = KillManager::OnPlayerMadeKill().Subscribe([this](const PlayerKillInfo& kill) {
        if (!kill.isMe) return;
        _killInfo = kill;
        _hitOfFrame = HitType::Die;
    });
}

void OwnerShooterHitController::OnUpdate() {
    const auto hit = std::exchange(_hitOfFrame, std::nullopt);
    if (!hit) return;
    const bool isKill = hit == HitType::Die;
    // After a kill at 5.0, a hit at 5.05 is dropped together with its sound, while one at 5.2 is
    // shown. Another kill is shown at any time and starts the wait anew.
    if (!isKill && Time::Now() < _killShownUntil) return;
    if (isKill) _killShownUntil = Time::Now() + moment;
    const bool isCrit = isKill ? _killInfo.damageType == DamageType::Crit : hit == HitType::Crit;
    (isCrit ? _critMarker : _normalMarker)->Play(isKill);
    // The sound is chosen now, so hits that land during the delay do not change it.
    StartRoutine(PlaySoon(SoundOf(*hit)));
}

AudioPlayer::AudioClipSetting OwnerShooterHitController::SoundOf(HitType type) const {
    if (type == HitType::Die) return _hitKill;
    return (type == HitType::Crit ? _hitCrit : _hit).GetAudioClipSetting();
}

engine::Routine OwnerShooterHitController::PlaySoon(AudioPlayer::AudioClipSetting sound) {
    co_yield engine::RoutineWait::Seconds(moment);
    _audioPlayer->PlayClip(sound, false);
}
