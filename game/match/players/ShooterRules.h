// What a player's client may ask of the server, and write for the others to read: every limit is here. The client finds
// its hits by itself, so the server judges whether its weapons can have done that: each attack costs a round, and pays
// for what it does to the others. Aim is not judged. RoomWeaponObjectRules has the limits of what weapons leave in a
// room.
//
// A line may stall and then deliver several seconds at once, so each rate has a reserve: honest play is never refused.
// What is refused is in the server's log as "call_refused".
#pragma once

#include "engine/math/Vector.h"
#include "engine/net/Network.h"
#include "game/base/terms/Damage.h"
#include "game/match/players/PlayerMotionData.h"
#include "game/match/players/PlayerState.h"
#include "game/match/players/WeaponInfo.h"

#include <map>
#include <optional>
#include <span>

class PlayerNetworkShooter;
struct WeaponLimits;

class ShooterRules {
public:
    using ClientId = engine::ClientId;
    using Vectors = std::span<const engine::Vector3>;

    // For the values that the client writes itself. The server drops who breaks these.

    static constexpr size_t MostWeapons = 4;
    static constexpr size_t MostStates = 1;
    static bool IsMotion(const PlayerMotionData& motion);
    static bool IsWeapon(const NetworkWeaponId& weapon);
    static bool IsSlot(const int32_t& slot);
    static bool IsState(const PlayerStateNetworkDto& state);

    // For the calls of one player, whom it stands for.

    enum class Call {
        Attack,
        Hit,
        Push,
        Freeze,
        Respawn,
        Jump,
        Reload,
        Suffer,
        BulletEnd,
        ChangeSkin,
        Profile,  // this and the next ones are for what weapons leave in the room
        Object,
        Snapshot,
        Event
    };
    BOOST_DESCRIBE_NESTED_ENUM(Call, Attack, Hit, Push, Freeze, Respawn, Jump, Reload, Suffer, BulletEnd, ChangeSkin,
                               Profile, Object, Snapshot, Event)

    explicit ShooterRules(const PlayerNetworkShooter& player) : _player(player) {}

    /// The player attacks on until its client has heard of the death.
    void Die() { _diedAt = Now(); }
    /// A new life begins, with full magazines.
    void Rearm();
    /// After each change of the loadout. A weapon comes with its rounds once in each life.
    void Carry();

    /// Costs a round, and the time that the weapon takes for it.
    bool MayAttack(WeaponKey weapon);
    // Paid by an attack.
    bool MayHit(ClientId victim, WeaponKey weapon, float damage, DamageType type);
    // By the data of the messages that tell the victim. What pushes or freezes somebody also hurts them, unless nothing
    // can: otherwise a client could hold them in the air, or where they stand.
    bool MayPush(ClientId victim, bool canBeHurt, Vectors data);
    bool MayFreeze(ClientId victim, Vectors data);

    /// The dead wait as long as the settings say.
    bool MayRespawn();
    /// For calls that only have a rate.
    bool May(Call call);

    /// Logs it, and returns false.
    bool Refuse(Call call, const char* reason, WeaponKey weapon = WeaponKey::None, float value = 0);

private:
    struct Arm {
        WeaponKey weapon;
        bool isCarried = false;
        std::optional<int32_t> rounds = {};  ///< left in this life; none before it is carried
        int32_t attacks = 0;                 ///< in all lives
    };

    double Now() const;
    bool IsOnMap() const;
    Arm* Find(WeaponKey weapon);
    bool MayMove(Call call, ClientId victim, bool canBeHurt, float value, float WeaponLimits::* most);
    /// Takes one effect on this victim from the weapon's attacks, each of which has so many.
    bool Pay(Call call, const Arm& arm, const WeaponLimits& limits, ClientId victim, int32_t effects);
    /// Takes that many seconds from a budget, if it has any left.
    bool Take(Call call, double seconds);

    const PlayerNetworkShooter& _player;
    std::vector<Arm> _arms;
    std::map<std::tuple<Call, WeaponKey, ClientId>, int64_t> _paid;  ///< effects, since the player came
    std::map<ClientId, int32_t> _harmless;                           ///< pushes and freezes since the last that hurt
    std::map<Call, double> _paidUntil;
    double _diedAt = 0;
    double _nextLog = 0;
    int32_t _unlogged = 0;
};
