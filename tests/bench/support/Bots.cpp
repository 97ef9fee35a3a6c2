/*
 * Turns spawns, messages and ticks into the calls and field changes that play a client's part.
 * OnSpawn learns the ids of the bot's objects, and Act waits for them before it sends anything for
 * the player. A fighter goes further: it votes once the room appears, arms itself when its
 * immortality ends, then moves and shoots until it dies, reports that and waits to respawn.
 * Fighters of a room find their targets and their ground through a shared Fight, which also
 * collects deaths and shots seen.
 */
#include "tests/bench/support/Bots.h"

#include "content/match/GameNetwork.h"
#include "engine/assets/Assets.h"
#include "engine/scene/Template.h"
#include "game/match/players/PlayerNetworkShooter.h"
#include "game/weapons/core/WeaponStorege.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"

namespace engine::test {

namespace {

using Vectors = std::vector<Vector3>;

// As PlayerNetwork, PlayerNetworkShooter and the rooms declare them.
namespace Calls {
constexpr uint32_t Ping = 1025992436, EnterRoom = 380263688, Vote = 137504152;
constexpr uint32_t Shot = 2181044784, ShotSeen = 780398913, Damage = 4257678323, Immortal = 4243755477;
constexpr uint32_t Died = 3300821701, ReportDeath = 2407527302, Respawn = 3532884608;
constexpr uint32_t RegisterProfile = 4282913439, RegisterObject = 2880377583, ObjectEvent = 1356729555,
                   RemoveObject = 2696492541;
}  // namespace Calls
namespace Fields {
constexpr uint8_t LobbyMotion = 0, Motion = 1, Weapon = 3, WeaponInfo = 4, Loadout = 9, Scoreboard = 0;
}

constexpr uint32_t epoch = 2;  // the map follows the waiting room
constexpr uint32_t profile = 1, group = 1;
constexpr int respawnTicks = 90, throwPeriodTicks = 360;

std::string ConfigOf(WeaponKey weapon) {
    return WeaponBalanceConfig::Export(weapon, *Assets::Find<WeaponItem>("Weapons/" + EnumName(weapon))->weaponData);
}

bool IsDeathmatchRoom(uint32_t source) {
    static const NetworkConfig config = Content::GameNetworkConfig();
    return config.Find(source)->name == "DeathmatchRoom";
}

}  // namespace

void Guest::OnSpawn(const Spawn& spawn) {
    if (spawn.owner != id) return;
    (spawn.isConnection ? _connection : _player) = spawn.object;
    if (spawn.isConnection)
        Call(_connection, Calls::EnterRoom, std::optional(SkinData{.skinIndex = _number % 9}), false, 0);
}

void Guest::Act(int tick) {
    // Adding the number spreads the pings over the second: player 5 pings on ticks 25, 55 and so
    // on.
    if (_player && (tick + _number) % 30 == 0) Call(_connection, Calls::Ping);
}

void Walker::Act(int tick) {
    Guest::Act(tick);
    if (!_player) return;
    // One radian a second around a circle of radius 5; the number sets the walkers apart. The
    // factor 57 below turns radians into rough degrees.
    const float angle = float(tick) / 30 + float(_number);
    const Vector3 feet(5 * std::cos(angle), 0, 5 * std::sin(angle));
    Change(_player, Fields::LobbyMotion, PlayerMotionData{.position = feet, .yRotation = angle * 57});
}

Fighter::Fighter(int number, std::string ticket, std::shared_ptr<Fight> fight)
    : Guest(number, std::move(ticket)),
      _fight(std::move(fight)),
      _place(_fight->fighters.size()),
      _throwableConfig(ConfigOf(Throwable())) {
    _fight->fighters.push_back(this);
    _isFighting = _fight->isRelayedOnly;
    // No spawn comes from a mere relay, so the ids are made up: player 0 uses 1, as 0 would mean
    // no object.
    if (_isFighting) _room = _player = uint32_t(number + 1);
}

// A ring: with ten fighters, place 9 aims at place 0.
const Fighter& Fighter::Target() const { return *_fight->fighters[(_place + 1) % _fight->fighters.size()]; }

void Fighter::OnSpawn(const Spawn& spawn) {
    Guest::OnSpawn(spawn);
    if (!IsDeathmatchRoom(spawn.source)) return;
    _room = spawn.object;
    Call(_room, Calls::Vote, id, _fight->map);
}

void Fighter::OnMessage(MessageKind kind, uint32_t object, NetworkSerializer& rest) {
    if (kind == MessageKind::Changes) {
        uint8_t field;
        rest.Fields(field);
        if (object == _room && field == Fields::Scoreboard) _fight->isCountdownOver = true;
        return;
    }
    uint32_t call;
    rest.Fields(call);
    if (call == Calls::ShotSeen) ++_fight->shotsSeen;
    if (object != _player) return;
    if (call == Calls::Immortal) {
        bool isImmortal;
        rest.Argument(isImmortal);
        _isFighting = !isImmortal;
        if (_isFighting) Arm();
    } else if (call == Calls::Died) {
        float damage;
        Vector3 place;
        ClientId killer;
        // Damage and place go unused, but the killer comes after them in the message.
        rest.Fields(damage, place);
        rest.Argument(killer);
        Call(_room, Calls::ReportDeath, killer, id, ClientId{0}, int32_t(WeaponKey::SCAR), 0);
        _ticksToRespawn = respawnTicks;
        ++_fight->deaths;
    }
}

void Fighter::Arm() {
    using enum WeaponKey;
    // The order sets the slots: the minigun gets 1, the number Act writes when it switches.
    for (uint8_t slot = 0; const WeaponKey weapon : {SCAR, Minigun, Knife, Throwable()}) {
        Change(_player, Fields::Loadout, uint8_t{1}, ListChangeKind::Add, slot++, NetworkWeaponId{weapon});
    }
    const RoomWeaponProfile thrown{
        .id = profile, .epoch = epoch, .weapon = Throwable(), .skin = "Standard", .config = _throwableConfig};
    Call(_room, Calls::RegisterProfile, thrown, _fight->map);
}

void Fighter::Act(int tick) {
    Guest::Act(tick);
    if (!_isFighting) return;
    tick += _number * 41;  // out of step with the others
    // Done once: the flag stays set, so the fighter never goes back to the rifle.
    if (_fight->isHeavy && !std::exchange(_hasMinigun, true)) {
        Change(_player, Fields::Weapon, int32_t{1});
        Change(_player, Fields::WeaponInfo, WeaponInfo{WeaponKey::Minigun, 1, 1});
    }
    // Comes before the wait for the respawn, so throws keep their schedule while the fighter is
    // dead.
    if (_hasMinigun) Throw(tick);
    if (_ticksToRespawn > 0) {
        if (--_ticksToRespawn == 0) Call(_player, Calls::Respawn, _feet, 0.f, 0.f);
        return;
    }
    Move(tick);
    if (_hasMinigun) {
        if (tick % 2 == 0) Shoot(WeaponKey::Minigun, 6);
    } else if (tick % 60 < 30 && tick % 3 == 0) {
        // Ten shots in a second, on ticks 0, 3 and so on to 27, then a second of rest.
        Shoot(WeaponKey::SCAR, 18);
    }
}

void Fighter::Move(int tick) {
    const auto [feet, yaw] = _fight->spectator;
    const float angle = float(tick) / 20;
    // Place 4 circles around a point 11 ahead and 0 aside. The places take turns at -2, 0 and 2
    // aside.
    const float ahead = 7 + float(_place), aside = float(_place % 3) * 2 - 2;
    _feet = feet + Euler(0, yaw, 0) * Vector3(aside + std::cos(angle), 0, ahead + 2 * std::sin(angle));
    const Vector3 aim = Target()._feet - _feet;
    Change(_player, Fields::Motion,
           PlayerMotionData{.position = _feet, .yRotation = glm::degrees(std::atan2(aim.x, aim.z))});
}

/// One shot in five hits; all end in the ground near the target and leave a mark.
void Fighter::Shoot(WeaponKey weapon, float damage) {
    const Fighter& target = Target();
    // Aims 1.4 below the target's feet, with a sideways shift that changes with the shot count, so
    // the marks spread.
    const Vector3 miss(std::sin(float(_shots)), -1.4f, std::cos(float(_shots) * 1.7f));
    if (++_shots % 5 == 0) {
        Call(_player, Calls::Damage, damage, target._feet + Up, target.id, weapon, DamageType::Default);
    }
    Call(_player, Calls::Shot, weapon, 0, _shots, Vectors{glm::normalize(target._feet + miss - _feet)}, _room, epoch);
}

void Fighter::Throw(int tick) {
    const int moment = tick % throwPeriodTicks;
    if (moment == 0) {
        if (_thrown) Call(_room, Calls::RemoveObject, _thrown, Throwable(), _fight->map, epoch, group);
        // Throws take their index from the shot counter, so no shot shares it, and zero is left to
        // mean nothing thrown yet.
        _thrown = ++_shots;
        Call(_room, Calls::RegisterObject, profile, _thrown, 0, Vectors{_feet + Up, Up * 3.f}, Color::White,
             _fight->map, epoch, group);
    } else if (moment == 15 && _thrown) {
        // Half a second after the throw. A molotov adds twelve directions 30 degrees apart, a full
        // circle; smoke sends only the place.
        Vectors burst{Target()._feet + Up * 0.2f};
        for (int flame = 0; flame < 12 && Throwable() == WeaponKey::Molotov; ++flame) {
            burst.push_back(Euler(-45, float(flame) * 30, 0) * Forward);
        }
        Call(_room, Calls::ObjectEvent, _thrown, burst, uint32_t{1}, _fight->map, epoch);
    }
}

}  // namespace engine::test
