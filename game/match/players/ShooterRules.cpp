/*
 * Judges what a player's client asks of the server, by rates and by what its weapons can do. Carry
 * and Rearm give each weapon its rounds, MayAttack turns a round into a counted attack, and hits,
 * pushes and freezes are then paid from these attacks through Pay. So an attack has to be counted
 * before its effects are judged. Rates go through Take, which keeps for each kind of call the time
 * up to which it is paid. Refusals end in Refuse, which returns false, so that callers can return
 * it directly.
 */
#include "game/match/players/ShooterRules.h"

#include "engine/net/NetworkManager.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/match/players/WeaponLimits.h"

using namespace engine;
using Project::ServerLogging::ServerLog;

namespace {

/// The longest that a line stalls while it is still worth playing on: five seconds without any packet, and over TCP as
/// many until the next resend. Every budget can run that far into debt.
constexpr double longestStall = 10;
/// Both sides work with floats.
constexpr float rounding = 1.001f;

/// How often each call may come, in seconds for one.
double PeriodOf(ShooterRules::Call call) {
    using enum ShooterRules::Call;
    switch (call) {
        case Respawn: return 0.25;
        case Suffer:                 // in the flames of several bottles
        case Jump: return 1.0 / 30;  // a portal above another
        case Reload: return 0.1;
        case BulletEnd: return 1.0 / 128;
        case ChangeSkin: return 0.1;
        // Take charges nothing for zero, so May would put no limit on these calls. MayAttack, for
        // one, brings its own seconds.
        default: return 0;  // by the weapon, or by the room
    }
}

}  // namespace

bool ShooterRules::IsMotion(const PlayerMotionData& motion) {
    return motion.IsFinite() && RoomWeaponObjectRules::Spatial(motion.position);
}

bool ShooterRules::IsWeapon(const NetworkWeaponId& weapon) {
    // The key comes off the wire as a number and may match no member of the enum, so it is looked
    // up among the declared ones.
    return FindEnumMember(MembersOf<WeaponKey>(), int64_t(weapon.Key));
}

/// The empty hands stand behind the loadout.
bool ShooterRules::IsSlot(const int32_t& slot) { return slot >= 0 && size_t(slot) <= MostWeapons; }

// Frozen is the only state that passes, with exactly one vector. The size is checked before that
// vector is read.
bool ShooterRules::IsState(const PlayerStateNetworkDto& state) {
    return state.Id == PlayerState::Frozen && state.Data().size() == 1 &&
           RoomWeaponObjectRules::Vector(state.Data()[0]);
}

double ShooterRules::Now() const { return _player.Manager()->ServerTime(); }

bool ShooterRules::IsOnMap() const {
    constexpr float highest = 100;
    const Vector3& position = _player._playerData.Value().position;
    const auto& [x, z] = std::pair(_player.MapReach.x, _player.MapReach.y);
    return std::abs(position.x) <= x && std::abs(position.z) <= z && std::abs(position.y) <= highest;
}

// The pointer leads into a vector that Carry can grow, so it must not be kept across Carry or
// Rearm.
ShooterRules::Arm* ShooterRules::Find(WeaponKey weapon) {
    const auto arm = std::ranges::find(_arms, weapon, &Arm::weapon);
    return arm == _arms.end() ? nullptr : &*arm;
}

void ShooterRules::Rearm() {
    // Only the rounds begin anew. The attacks go on counting, because the accounts in _paid also
    // run through all lives.
    for (Arm& arm : _arms) arm.rounds.reset();
    Carry();
}

void ShooterRules::Carry() {
    // Arms are unmarked but not removed: a hit may arrive after its weapon was put away, and
    // MayHit still needs the arm to pay for it.
    for (Arm& arm : _arms) arm.isCarried = false;
    for (const NetworkWeaponId& weapon : _player._weaponSet) {
        const WeaponLimits* limits = WeaponLimits::Of(weapon.Key);
        if (!limits) continue;
        Arm* arm = Find(weapon.Key);
        if (!arm) arm = &_arms.emplace_back(weapon.Key);
        // Only an arm without rounds is filled, so dropping a weapon and taking it again doesn't
        // refill it. A magazine of 30 and a reserve of 90 give 120 attacks.
        if (!arm->rounds) arm->rounds = limits->capacity + limits->reserve;
        arm->isCarried = true;
    }
}

bool ShooterRules::MayAttack(WeaponKey weapon) {
    // This must stay before Find, since it can move the arms.
    if (_player.immortal.Value()) Rearm();  // such a player can also take new weapons at any time
    const WeaponLimits* limits = WeaponLimits::Of(weapon);
    Arm* arm = Find(weapon);
    const auto refuse = [&](const char* reason) { return Refuse(Call::Attack, reason, weapon); };
    if (!_player.IsAlive() && Now() > _diedAt + longestStall) return refuse("dead");
    // Carry sets the rounds whenever it marks an arm as carried, so past this line they have a
    // value.
    if (!limits || !arm || !arm->isCarried) return refuse("not carried");
    if (!IsOnMap()) return refuse("off the map");
    if (*arm->rounds < 1) return refuse("no ammunition");
    // One budget for all weapons, since only one is in the hands.
    const bool isReloaded = *arm->rounds <= limits->reserve;
    // Rounds count down from magazine plus reserve. With 30 and 90, the attacks at 120 to 91 cost
    // the interval alone, and from 90 on each also costs its share of a reload. This is the last
    // check, so an attack refused for another reason uses up no time.
    if (!Take(Call::Attack, limits->interval + (isReloaded ? limits->reload : 0))) return refuse("too often");
    --*arm->rounds;
    ++arm->attacks;
    return true;
}

bool ShooterRules::MayHit(ClientId victim, WeaponKey weapon, float damage, DamageType type) {
    const WeaponLimits* limits = WeaponLimits::Of(weapon);
    const Arm* arm = Find(weapon);
    const auto refuse = [&](const char* reason) { return Refuse(Call::Hit, reason, weapon, damage); };
    if (!limits || !arm) return refuse("never carried");
    if (!IsOnMap()) return refuse("off the map");
    const float bonus = GameSettings::maxNewPlayerDamage() * rounding;
    // With a limit of 40 and a bonus of 1.5, damage up to 40 * 1.5 * 1.001 = 60.06 passes.
    if (limits->damage <= 0 || damage > limits->damage * bonus || type == DamageType::Die) return refuse("too much");
    if (!Pay(Call::Hit, *arm, *limits, victim, limits->hits)) return refuse("without an attack");
    // A hit that really hurts clears the victim's count, and MayMove allows harmless pushes and
    // freezes again.
    if (limits->leastHarm > 0 && damage * rounding >= limits->leastHarm) _harmless.erase(victim);
    return true;
}

bool ShooterRules::MayPush(ClientId victim, bool canBeHurt, Vectors data) {
    if (data.size() != 2 || !RoomWeaponObjectRules::Vectors(data, 2)) return Refuse(Call::Push, "nonsense");
    // The length of the first vector is the strength of the push. The second only has to be valid.
    return MayMove(Call::Push, victim, canBeHurt, Length(data[0]), &WeaponLimits::push);
}

bool ShooterRules::MayFreeze(ClientId victim, Vectors data) {
    if (data.size() != 1 || !RoomWeaponObjectRules::Vector(data[0])) return Refuse(Call::Freeze, "nonsense");
    // RelayMessage has already made sure that the victim can be hurt, hence the true.
    return MayMove(Call::Freeze, victim, true, data[0].x, &WeaponLimits::freeze);
}

bool ShooterRules::MayMove(Call call, ClientId victim, bool canBeHurt, float value, float WeaponLimits::* most) {
    constexpr int32_t mostHarmless = 2;  // a push comes before its hit, and the attacker may take the victim for dead
    if (!IsOnMap()) return Refuse(call, "off the map", WeaponKey::None, value);
    // The message names no weapon, so the first one that is strong enough and has an unpaid effect
    // pays for it.
    for (const Arm& arm : _arms) {
        const WeaponLimits* limits = WeaponLimits::Of(arm.weapon);
        const bool can = limits && limits->*most > 0 && value <= limits->*most * rounding;
        if (!can || !Pay(call, arm, *limits, victim, 1)) continue;
        const bool mustHurt = canBeHurt && limits->leastHarm > 0;
        // The first two pass without a hit, and the third is refused until MayHit clears the
        // count. The attack has been charged by then in either case.
        return !mustHurt || ++_harmless[victim] <= mostHarmless || Refuse(call, "without harm", arm.weapon, value);
    }
    return Refuse(call, "too much or without an attack", WeaponKey::None, value);
}

bool ShooterRules::Pay(Call call, const Arm& arm, const WeaponLimits& limits, ClientId victim, int32_t effects) {
    // A piercing weapon has an account for each victim, so one attack can reach them all. The
    // victims of other weapons share the account of victim 0, and so the effects of each attack.
    int64_t& paid = _paid[{call, arm.weapon, limits.isPiercing ? victim : 0}];
    // Old attacks lapse. After 10 attacks with 4 pending and 8 effects each, at least (10 - 4) * 8
    // = 48 count as used, which leaves 32 at most.
    paid = std::max(paid, (int64_t(arm.attacks) - limits.pending) * effects);
    if (paid >= int64_t(arm.attacks) * effects) return false;
    ++paid;
    return true;
}

bool ShooterRules::MayRespawn() {
    const bool waits = !_player.IsAlive() && _player.currentShooterMode.Value() == GameModeType::Deathmatch;
    const double wait = waits ? GameSettings::deathmatchConfig()->respawnTime : 0;
    return Take(Call::Respawn, std::max(wait, PeriodOf(Call::Respawn))) || Refuse(Call::Respawn, "too often");
}

bool ShooterRules::May(Call call) { return Take(call, PeriodOf(call)) || Refuse(call, "too often"); }

bool ShooterRules::Take(Call call, double seconds) {
    const double now = Now();
    double& paidUntil = _paidUntil.try_emplace(call, now).first->second;
    // Calls may run ahead of the clock by the longest stall. At 0.25 seconds each, 41 can come at
    // one moment, and then one every quarter of a second.
    if (paidUntil > now + longestStall) return false;
    // Idle time isn't saved up: a budget paid until some past moment starts again from now.
    paidUntil = std::max(paidUntil, now) + seconds;
    return true;
}

/// One line a second is enough to see it, and can't fill the disk.
bool ShooterRules::Refuse(Call call, const char* reason, WeaponKey weapon, float value) {
    // Counted before the early return, so the next line in the log includes the silent ones. After
    // 49 of those it says 50, while its other fields describe only the latest refusal.
    ++_unlogged;
    if (Now() < _nextLog) return false;
    _nextLog = Now() + 1;
    ServerLog::Warn("call_refused", {{"cid", _player.OwnerClientId()},
                                     {"call", call},
                                     {"reason", reason},
                                     {"weapon", weapon},
                                     {"value", value},
                                     {"count", std::exchange(_unlogged, 0)}});
    return false;
}
