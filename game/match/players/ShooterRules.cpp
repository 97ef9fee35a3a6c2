#include "game/match/players/ShooterRules.h"

#include "engine/net/NetworkManager.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/modes/GameSettings.h"
#include "game/match/objects/RoomWeaponObjectRules.h"
#include "game/match/players/WeaponLimits.h"

using namespace engine;
using Project::ServerLogging::ServerLog;

namespace {

/// The longest that a line stalls while it is still worth playing on. Every budget can run that far into debt.
constexpr double longestStall = 3;
/// Both sides work with floats.
constexpr float rounding = 1.001f;

/// How often each call may come, in seconds for one.
double PeriodOf(ShooterRules::Call call) {
    using enum ShooterRules::Call;
    switch (call) {
        case Respawn: return 0.25;
        case Jump: return 1.0 / 30;  // a portal above another
        case Reload: return 0.1;
        case BulletEnd: return 1.0 / 128;
        case ChangeSkin: return 0.1;
        case Hit:
        case Push:
        case Freeze: break;  // by the weapon
    }
    return 0;
}

}  // namespace

bool ShooterRules::IsMotion(const PlayerMotionData& motion) {
    return motion.IsFinite() && RoomWeaponObjectRules::Spatial(motion.position);
}

bool ShooterRules::IsWeapon(const NetworkWeaponId& weapon) {
    return FindEnumMember(MembersOf<WeaponKey>(), int64_t(weapon.Key));
}

/// The empty hands stand behind the loadout.
bool ShooterRules::IsSlot(const int32_t& slot) { return slot >= 0 && size_t(slot) <= MostWeapons; }

bool ShooterRules::IsState(const PlayerStateNetworkDto& state) {
    return state.Id == PlayerState::Frozen && std::ranges::all_of(state.Data(), RoomWeaponObjectRules::Vector);
}

double ShooterRules::Now() const { return _player.Manager()->ServerTime(); }

void ShooterRules::Carry(const NetworkList<NetworkWeaponId>& weapons) {
    const double now = Now();
    std::erase_if(_carried, [now](const Carried& carried) { return carried.until < now; });
    for (auto& [weapon, until] : _carried) {
        const WeaponLimits* limits = WeaponLimits::Of(weapon);
        until = std::min(until, now + (limits ? limits->flight : 0));
    }
    for (const NetworkWeaponId& weapon : weapons) {
        auto place = std::ranges::find(_carried, weapon.Key, &Carried::weapon);
        if (place == _carried.end()) place = _carried.insert(place, {weapon.Key, 0});
        place->until = std::numeric_limits<double>::infinity();
    }
}

bool ShooterRules::IsCarried(WeaponKey weapon) const {
    const auto carried = std::ranges::find(_carried, weapon, &Carried::weapon);
    return carried != _carried.end() && Now() <= carried->until;
}

bool ShooterRules::MayHit(ClientId victim, WeaponKey weapon, float damage, DamageType type) {
    const WeaponLimits* limits = WeaponLimits::Of(weapon);
    const auto refuse = [&](const char* reason) { return Refuse(Call::Hit, reason, weapon, damage); };
    if (!limits || !IsCarried(weapon)) return refuse("not carried");
    const float bonus = GameSettings::maxNewPlayerDamage() * rounding;
    if (limits->damage <= 0 || damage > limits->damage * bonus || type == DamageType::Die) return refuse("too much");
    const ClientId subject = limits->isPiercing ? victim : 0;
    return Take(Call::Hit, weapon, subject, damage / (limits->perSecond * bonus)) || refuse("too often");
}

bool ShooterRules::MayPush(ClientId victim, Vectors data) {
    if (data.size() != 2 || !RoomWeaponObjectRules::Vectors(data, 2)) return Refuse(Call::Push, "nonsense");
    return MayMove(Call::Push, victim, Length(data[0]), &WeaponLimits::push);
}

bool ShooterRules::MayFreeze(ClientId victim, Vectors data) {
    if (data.size() != 1 || !RoomWeaponObjectRules::Vector(data[0])) return Refuse(Call::Freeze, "nonsense");
    return MayMove(Call::Freeze, victim, data[0].x, &WeaponLimits::freeze);
}

bool ShooterRules::MayMove(Call call, ClientId victim, float value, float WeaponLimits::* most) {
    for (const auto& [weapon, until] : _carried) {
        const WeaponLimits* limits = WeaponLimits::Of(weapon);
        const bool can = limits && limits->*most > 0 && value <= limits->*most * rounding;
        if (!can || Now() > until) continue;
        if (Take(call, weapon, victim, limits->interval)) return true;
    }
    return Refuse(call, "too much or too often", WeaponKey::None, value);
}

bool ShooterRules::May(Call call) {
    return Take(call, WeaponKey::None, 0, PeriodOf(call)) || Refuse(call, "too often");
}

bool ShooterRules::Take(Call call, WeaponKey weapon, ClientId victim, double seconds) {
    const double now = Now();
    auto budget = std::ranges::find_if(_budgets, [&](const Budget& each) {
        return each.call == call && each.weapon == weapon && each.victim == victim;
    });
    if (budget == _budgets.end()) {
        std::erase_if(_budgets, [now](const Budget& each) { return each.paidUntil <= now; });
        budget = _budgets.insert(_budgets.end(), {call, weapon, victim, now});
    }
    if (budget->paidUntil > now + longestStall) return false;
    budget->paidUntil = std::max(budget->paidUntil, now) + seconds;
    return true;
}

/// One line a second is enough to see it, and can't fill the disk.
bool ShooterRules::Refuse(Call call, const char* reason, WeaponKey weapon, float value) {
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
