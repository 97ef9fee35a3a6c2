// Bots that play the game: they walk around a lobby, or run, shoot and die in a Deathmatch.
#pragma once

#include "game/base/terms/WeaponKey.h"
#include "tests/bench/support/Swarm.h"

#include <atomic>

namespace engine::test {

/// Enters the room of its ticket, and pings once a second.
class Guest : public Bot {
public:
    Guest(int number, std::string ticket) : _number(number), _ticket(std::move(ticket)) {}

    Bytes ConnectionData() const override { return {_ticket.begin(), _ticket.end()}; }
    void OnSpawn(const Spawn& spawn) override;
    void Act(int tick) override;

protected:
    const int _number;
    uint32_t _player = 0;  ///< its object in the room

private:
    const std::string _ticket;
    uint32_t _connection = 0;
};

class Walker : public Guest {
public:
    using Guest::Guest;
    void Act(int tick) override;
};

class Fighter;

/// What the fighters of one room share, also with a thread that watches them.
struct Fight {
    /// They fight 5 to 17 metres in front of it.
    struct Spectator {
        Vector3 feet = Zero;
        float yaw = 0;
    };

    int32_t map = 1;             ///< the room variant they vote for
    bool isRelayedOnly = false;  ///< no game server answers: they fight at once, and nobody dies
    Spectator spectator;
    std::vector<const Fighter*> fighters;

    std::atomic<bool> isHeavy = false;  ///< miniguns without pause, molotovs and smoke, in place of rifle bursts
    std::atomic<bool> isCountdownOver = false;
    std::atomic<int> deaths = 0, shotsSeen = 0;
};

/// Shoots at the next fighter of its room. Needs the content registered.
class Fighter : public Guest {
public:
    Fighter(int number, std::string ticket, std::shared_ptr<Fight> fight);

    void OnSpawn(const Spawn& spawn) override;
    void OnMessage(MessageKind kind, uint32_t object, NetworkSerializer& rest) override;
    void Act(int tick) override;

private:
    WeaponKey Throwable() const { return _number % 2 ? WeaponKey::Molotov : WeaponKey::SmokeGrenade; }
    const Fighter& Target() const;
    void Arm();
    void Move(int tick);
    void Shoot(WeaponKey weapon, float damage);
    void Throw(int tick);

    const std::shared_ptr<Fight> _fight;
    const size_t _place;
    const std::string _throwableConfig;
    uint32_t _room = 0;
    bool _isFighting = false;
    bool _hasMinigun = false;
    int _ticksToRespawn = 0;
    Vector3 _feet = Zero;
    uint32_t _shots = 0;
    uint32_t _thrown = 0;  ///< the index of what it threw last
};

}  // namespace engine::test
