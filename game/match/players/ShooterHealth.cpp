// PlayerNetworkShooter: damage, death, regeneration, respawn and immortality. First what the server decides, then how
// the clients handle it.
#include "engine/net/LogLimit.h"
#include "game/character/OwnerShooterController.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/players/WeaponLimits.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/match/replicas/RemoteShooterController.h"
#include "game/weapons/core/Attack.h"

using namespace engine;

namespace {

constexpr int32_t grayHealDelayMS = 5000;
constexpr float GrayHealPerSecond = 20;
constexpr float leastAssistDamage = 50;
// Limits how many hits one player can have waiting for their shot.
constexpr size_t mostHitsOfAShot = 256;
constexpr double longestReport = 0.5;  ///< of a death, on a line that stalls

/// Projectiles in flight and charges on the ground.
bool OutlivesItsShooter(WeaponKey weapon) {
    using enum WeaponKey;
    constexpr WeaponKey weapons[]{GrenadeLauncher, PaintballGun, RPG, Slingshot, Grenade, Molotov, SubspaceTripmine};
    return std::ranges::count(weapons, weapon) > 0;
}

// A player without user info counts as rating 0.
int32_t RatingOf(const GameModePlayer& player) { return player.userInfo.Value() ? player.userInfo.Value()->rating : 0; }

}  // namespace

// On the server

void PlayerNetworkShooter::OnDamageDealt(float damage, Vector3 position, ClientId targetID, WeaponKey weaponKey,
                                         DamageType damageType) {
    // The attacker's id is that of this object's owner and not something the client sent.
    const Hit hit{damage, position, OwnerClientId(), weaponKey, damageType, false};
    if (!MayDeal(hit)) return;
    const WeaponLimits* limits = WeaponLimits::Of(weaponKey);
    // Weapons with hitsFirst report hits ahead of the shot, so these are stored with their targets
    // instead of being dealt. Other weapons, and those without limits, go straight to Deal. The
    // 257th waiting hit is refused.
    if (!limits || !limits->hitsFirst) return Deal(hit, targetID);
    if (_hitsOfNextShot.size() < mostHitsOfAShot) return void(_hitsOfNextShot.emplace_back(hit, targetID));
    _rules.Refuse(ShooterRules::Call::Hit, "without a shot", weaponKey, damage);
}

void PlayerNetworkShooter::Deal(const Hit& hit, ClientId targetID) {
    const Ref<PlayerNetworkShooter> target = FindInRoom(targetID);
    // Returning before MayHit keeps a hit on a dead or immortal target from using up the
    // attacker's budget.
    if (target && !target->CanBeHurt()) return;
    // Those who are gone share one budget, or each made-up id would have its own.
    if (!_rules.MayHit(target ? targetID : 0, hit.weaponKey, hit.damage, hit.damageType)) return;
    // The target may have left while the hit was on its way.
    if (target) return target->TakeHit(hit, *this);
    // The limit is static, so all players share it.
    if (static LogLimit limit; limit.Allows()) {
        Log::Warning("Такого плеера в массиве не нашлось. Урон никто не получит {}", targetID);
    }
}

void PlayerNetworkShooter::OnDamageSuffered(float damage, Vector3 position, ClientId, WeaponKey weaponKey,
                                            DamageType damageType) {
    // The player counts as its own attacker. The final true travels back with the announcement and
    // tells the owner's client not to apply the damage twice.
    const Hit hit{damage, position, OwnerClientId(), weaponKey, damageType, true};
    if (MayDeal(hit) && _rules.May(ShooterRules::Call::Suffer)) TakeHit(hit, *this);
}

// Zero, negative and NaN damage all fail the comparison with 0, while infinity passes. An immortal
// player deals nothing, and a dead one only with weapons that outlive their shooter.
bool PlayerNetworkShooter::MayDeal(const Hit& hit) const {
    const bool isSound =
        hit.damage > 0 && RoomWeaponObjectRules::Vector(hit.position);  // deadly places send infinite damage
    return isSound && !immortal.Value() && (IsAlive() || OutlivesItsShooter(hit.weaponKey));
}

void PlayerNetworkShooter::TakeHit(const Hit& hit, PlayerNetworkShooter& attacker) {
    // Deal has checked this already, but hits from OnDamageSuffered come here directly, and a dead
    // player's own grenade passes MayDeal.
    if (!CanBeHurt()) return;
    // Each hit that counts starts the wait for regeneration anew.
    StopRoutine(std::exchange(_regeneration, 0));
    // Damage to oneself stays out of the ledger, so nobody can assist in their own death.
    if (hit.fromId != OwnerClientId()) {
        auto& ledger = _damageValueByNetworkID;
        auto entry = std::ranges::find(ledger, hit.fromId, &std::pair<ClientId, float>::first);
        if (entry == ledger.end()) entry = ledger.insert(entry, {hit.fromId, 0});
        entry->second += hit.damage;
    }
    // Health may fall below zero, even to minus infinity; being alive means more than 0. From 30,
    // a hit of 40 leaves -10.
    currentHealth.Set(currentHealth.Value() - hit.damage);
    if (IsAlive()) {
        if (currentShooterMode.Value() == GameModeType::Deathmatch) _regeneration = StartRoutine(Regenerate());
        return TakeDamageClientRpc(hit.damage, hit.position, hit.fromId, hit.weaponKey, hit.damageType, hit.fromOwner);
    }
    _rules.Die();
    // Whoever died before has lost a duel's round, even if its client says so later.
    SettleDeaths();
    // Reads the ledger, so it has to run before the ledger is cleared.
    const ClientId assist = ChooseAssist(hit.fromId);
    _damageValueByNetworkID.clear();
    UncountedDeath = {hit.fromId, assist, hit.weaponKey, hit.damageType};
    // The new timer is started and the old one stopped, so one death's wait can't settle the next
    // one early.
    StopRoutine(std::exchange(_awaitReport, StartRoutine(AwaitReport())));
    OnDiePlayerClientRpc(hit.damage, hit.position, hit.fromId, assist, hit.weaponKey, hit.damageType, hit.fromOwner);
    MoveRatings(attacker, assist);
}

/// A duel goes on until the death is counted, so its loser can't put that off.
Routine PlayerNetworkShooter::AwaitReport() {
    co_yield RoutineWait::Seconds(longestReport);
    SettleDeaths();
}

void PlayerNetworkShooter::SettleDeaths() { DeathsAreDue.RaiseGuarded("DeathsAreDue"); }

// Picks whoever did the most damage besides the killer, from 50 upwards. With 60 from client 7, 80
// from client 8 and 90 from the killer, client 8 gets it; 49 is too little. Of two equal amounts,
// the one whose first hit came later wins.
ClientId PlayerNetworkShooter::ChooseAssist(ClientId killer) const {
    ClientId assist = 0;
    float most = leastAssistDamage;
    for (const auto& [client, damage] : _damageValueByNetworkID) {
        if (client == killer || damage < most) continue;
        assist = client;
        most = damage;
    }
    return assist;
}

void PlayerNetworkShooter::MoveRatings(PlayerNetworkShooter& killer, ClientId assistId) {
    const auto change = [&](const GameModePlayer& player, const GameModePlayer& opponent, ResultMatch result) {
        return RatingCalculator::GetRating(killer.currentShooterMode.Value(), RatingOf(player), RatingOf(opponent),
                                           result);
    };
    // Who dies by their own hand gains nothing and only books the loss, worked out against their
    // own rating.
    if (&killer != this) killer.AddRaitingBuffer(float(change(killer, *this, ResultMatch::Win)));
    AddRaitingBuffer(float(change(*this, killer, ResultMatch::Lose)));
    if (const Ref<PlayerNetworkShooter> helper = FindInRoom(assistId)) {
        // The helper gets half of what a win against the victim would bring, in whole points: 15
        // gives 7. The killer's share isn't reduced for it.
        const int32_t half = change(*helper, *this, ResultMatch::Win) / 2;
        helper->AddRaitingBuffer(float(half));
    }
}

// Health stays as it is on the server until the end and then jumps to full. From 90, the client is
// told after 5 seconds to fill 60 points in 3000 ms, and 3 seconds later the server sets 150. A
// hit or a respawn in between stops the routine.
Routine PlayerNetworkShooter::Regenerate() {
    co_yield RoutineWait::Seconds(grayHealDelayMS / 1000.0);
    const auto delayRegenMS = int32_t((MaxHP - currentHealth.Value()) / GrayHealPerSecond * 1000);
    StartAwaitFillGrayHPClientRpc.ToOwner(delayRegenMS);
    co_yield RoutineWait::Seconds(delayRegenMS / 1000.0);
    RestoreHealth();
}

void PlayerNetworkShooter::RestoreHealth() {
    currentHealth.Set(MaxHP);
    RestoreAllHPFromGrayClientRpc();
}

void PlayerNetworkShooter::OnRespawnRequested(Vector3 position, float bodyRotateY, float headRotateX) {
    if (!ShooterRules::IsMotion({false, position, headRotateX, bodyRotateY})) return;
    // Who can't be hurt now, or isn't, is only put somewhere else.
    const bool heals = CanBeHurt() && currentHealth.Value() < MaxHP;
    // This would be a free heal. Alive, mortal and at 90 is refused; a player who is dead,
    // immortal or at full health goes on.
    if (heals) return void(_rules.Refuse(ShooterRules::Call::Respawn, "alive"));
    // A newer request replaces one that still waits.
    StopRoutine(std::exchange(_respawnLater, 0));
    if (!_rules.MayRespawn()) {
        // Only the dead are given another try. A living player's early request is dropped.
        if (!IsAlive()) _respawnLater = StartRoutine(RespawnLater(position, bodyRotateY, headRotateX));
        return;
    }
    // The death must be counted before the player is alive again.
    SettleDeaths();
    StopRoutine(std::exchange(_regeneration, 0));
    _damageValueByNetworkID.clear();
    // Has to be asked before health is set, since a dead player could pass as hurtable afterwards.
    // A mortal player at full health is only moved and isn't rearmed.
    if (!CanBeHurt()) _rules.Rearm();
    currentHealth.Set(MaxHP);
    RespawnClientRpc(position, bodyRotateY, headRotateX);
}

/// A client whose settings are older than the server's may ask too early, and asks only once.
Routine PlayerNetworkShooter::RespawnLater(Vector3 position, float bodyRotateY, float headRotateX) {
    co_yield RoutineWait::Seconds(1);
    // Cleared first, because OnRespawnRequested stops the routine stored here, which would be this
    // one. If it is still too early, that call starts another wait of a second.
    _respawnLater = 0;
    if (!IsAlive()) OnRespawnRequested(position, bodyRotateY, headRotateX);
}

void PlayerNetworkShooter::SetImmortal(bool value) {
    immortal.Set(value);
    _rules.Rearm();
    // Clients also follow the variable, so ShowImmortal may run twice with the same value.
    ForceUpdateImmortalClientRpc(value);
}

// On the clients

void PlayerNetworkShooter::ShowImmortal(bool value) {
    // Without a body the value is dropped here, and Follow passes on the current one once the body
    // is built.
    if (_owner) _owner->SI_SetImmortal(value);
    if (_replica) _replica->SI_SetImmortal(value);
}

void PlayerNetworkShooter::ShowRegeneration(int32_t delayRegenMS) {
    if (_owner) _owner->SI_StartRegenHealth(float(delayRegenMS) / 1000);
}

void PlayerNetworkShooter::ShowFullHealth() {
    if (_owner) _owner->SI_ApplayRestoreHealth(MaxHP);
    if (_replica) _replica->SI_RestoreLocalHealthTo(MaxHP);
}

void PlayerNetworkShooter::OnHitAnnounced(float damage, Vector3 position, ClientId fromId, WeaponKey weaponKey,
                                          DamageType damageType, bool fromOwner) {
    TakeDamageClient({damage, position, fromId, weaponKey, damageType, fromOwner});
    // The server sends this call only for hits that the player survived, so an owner's body that
    // is dead now disagrees with it.
    if (!fromOwner || !_owner || _owner->IsAlive()) return;
    // The server had healed the player just before a hit that was deadly here. The body stays dead.
    constexpr float deadly = std::numeric_limits<float>::infinity();
    // Infinite damage brings the server's health below zero whatever it is, and the death then
    // takes its usual course.
    SendDamageFromOwnerServerRpc(deadly, position, fromId, weaponKey, damageType);
}

void PlayerNetworkShooter::TakeDamageClient(const Hit& hit) {
    if (!IsOwner()) {
        if (!_replica) return Log::Error("isRemote && Remote is null");
        return _replica->SI_ApplayDamage(hit.damage, hit.position, hit.fromId, hit.weaponKey, hit.damageType);
    }
    // The owner's body took this hit when it was detected.
    if (hit.fromOwner) return;
    if (!_owner) return Log::Error("isOwner && Owner is null");
    _owner->SI_ApplayDamage({{hit.damage}, hit.position, hit.weaponKey, hit.damageType}, hit.fromId);
}

void PlayerNetworkShooter::OnDeathAnnounced(float damage, Vector3 position, ClientId fromId, ClientId assistId,
                                            WeaponKey weaponKey, DamageType damageType, bool fromOwner) {
    ApplyDeath({{damage, position, fromId, weaponKey, damageType, fromOwner}, assistId});
}

// Taken by value, because InitWhenAdmitted passes the content of _pendingDeath, which is
// overwritten and reset here. Without a body the death stays pending until that routine calls
// again.
void PlayerNetworkShooter::ApplyDeath(Death death) {
    _pendingRespawn.reset();
    _pendingDeath = death;
    if (!_owner && !_replica) return;
    _pendingDeath.reset();
    // An assist of 0 is still a value, so "confirmed, nobody helped" differs from "not confirmed".
    // ReportOwnerDeath waits for this.
    _confirmedAssist = death.assistId;
    TakeDamageClient(death.hit);
    _owner ? _owner->SI_Die() : _replica->SI_Die();
}

/// The body may die on its own client before the server has confirmed it.
Routine PlayerNetworkShooter::ReportOwnerDeath() {
    // Read before the wait, so that later damage can't change the cause. Killer and weapon come
    // from the body's own record, the assist from the server.
    const DamageReceivedInfo cause = _owner->LastDamageinfo();
    while (!_confirmedAssist || !LocalOwnerOnDie.HasSubscribers()) co_yield {};
    const ClientId assist = *std::exchange(_confirmedAssist, std::nullopt);
    // Cleared before the event, so a handler that leads to a respawn doesn't stop this routine
    // while it runs.
    _reportOwnerDeath = 0;
    LocalOwnerOnDie.RaiseGuarded("LocalOwnerOnDie", cause.damageDillerNetcodeID, assist, cause.weaponKey,
                                 cause.damageType);
}

// A respawn overrides a death that is still pending or unreported here. The server has settled
// that death before it sent this call.
void PlayerNetworkShooter::OnRespawnAnnounced(Vector3 position, float bodyRotateY, float headRotateX) {
    _pendingDeath.reset();
    _confirmedAssist.reset();
    StopRoutine(std::exchange(_reportOwnerDeath, 0));
    _pendingRespawn = {position, bodyRotateY, headRotateX};
    ApplyPendingRespawn();
}

void PlayerNetworkShooter::ApplyPendingRespawn() {
    // A replica counts as soon as it exists, the owner's body only once it is initialised. Until
    // then the respawn stays pending.
    const bool hasBody = _replica || (_owner && _owner->IsInit());
    if (!_pendingRespawn || !hasBody) return;
    const auto [position, bodyRotateY, headRotateX] = *std::exchange(_pendingRespawn, std::nullopt);
    if (_owner) return _owner->SI_Respawn(position, bodyRotateY, headRotateX);
    // The replica is moved before it is revived, so it doesn't come back where it died.
    _replica->SI_ForceSetPosition(position, bodyRotateY, headRotateX);
    _replica->Revival();
}
