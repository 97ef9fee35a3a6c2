// What a player's client may ask of the server, and write for the others to read: every limit is here. The client finds
// its hits by itself, so the server judges whether its weapons can have done that. RoomWeaponObjectRules has the limits
// of what weapons leave in a room.
//
// A line may stall and then deliver several seconds at once, so each rate has a reserve: honest play is never refused.
// What is refused is in the server's log as "call_refused".
#pragma once

#include "engine/net/NetworkList.h"
#include "game/base/terms/Damage.h"
#include "game/match/players/PlayerMotionData.h"
#include "game/match/players/PlayerState.h"
#include "game/match/players/WeaponInfo.h"

#include <span>

struct WeaponLimits;

class ShooterRules {
public:
    using ClientId = engine::ClientId;
    using Vectors = std::span<const engine::Vector3>;

    // For the values that the client writes itself. The server drops who breaks these.

    static constexpr size_t MostWeapons = 8;
    static constexpr size_t MostStates = 4;
    static bool IsMotion(const PlayerMotionData& motion);
    static bool IsWeapon(const NetworkWeaponId& weapon);
    static bool IsSlot(const int32_t& slot);
    static bool IsState(const PlayerStateNetworkDto& state);

    // For the calls of one player, whom it stands for.

    enum class Call { Hit, Push, Freeze, Respawn, Jump, Reload, BulletEnd, ChangeSkin };
    BOOST_DESCRIBE_NESTED_ENUM(Call, Hit, Push, Freeze, Respawn, Jump, Reload, BulletEnd, ChangeSkin)

    explicit ShooterRules(const engine::NetworkBehaviour& player) : _player(player) {}

    /// A weapon that isn't carried any more hurts only with what is still in flight.
    void Carry(const engine::NetworkList<NetworkWeaponId>& weapons);

    bool MayHit(ClientId victim, WeaponKey weapon, float damage, DamageType type);
    /// By the data of the messages that tell the victim.
    bool MayPush(ClientId victim, Vectors data);
    bool MayFreeze(ClientId victim, Vectors data);
    /// For calls that only have a rate.
    bool May(Call call);

    /// Logs it, and returns false.
    bool Refuse(Call call, const char* reason, WeaponKey weapon = WeaponKey::None, float value = 0);

private:
    struct Carried {
        WeaponKey weapon;
        double until;
    };
    struct Budget {
        Call call;
        WeaponKey weapon;
        ClientId victim;
        double paidUntil;
    };

    double Now() const;
    bool IsCarried(WeaponKey weapon) const;
    bool MayMove(Call call, ClientId victim, float value, float WeaponLimits::* most);
    /// Takes that many seconds from a budget, if it has any left.
    bool Take(Call call, WeaponKey weapon, ClientId victim, double seconds);

    const engine::NetworkBehaviour& _player;
    std::vector<Carried> _carried;
    std::vector<Budget> _budgets;
    double _nextLog = 0;
    int32_t _unlogged = 0;
};
