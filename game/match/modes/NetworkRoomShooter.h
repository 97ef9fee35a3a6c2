// What both match modes share: the status, the vote on the map, the countdown, and what the status means for the
// players. The server decides all of it, and the mode says when the status changes. Clients only read.
#pragma once

#include "game/base/terms/MatchRows.h"
#include "game/base/terms/ShooterModeStatus.h"
#include "game/match/modes/RoomShooters.h"
#include "game/match/rooms/NetworkRoom.h"

#include <functional>

namespace Project::Contracts {
enum class RoomPhase;
}

/// The clock on which clients show the countdown.
enum class TimerType { None, BigClock, HeaderClock };

class NetworkRoomShooter : public NetworkRoom {
public:
    static constexpr const char* WaitingSceneName = "MatchWaiting";

    engine::NetworkVariable<ShooterModeStatus> shooterStatus{*this, "shooterStatus"};
    engine::NetworkList<int32_t> voteListByIndex{*this, "voteListByIndex"};  ///< by room variant
    engine::NetworkVariable<int32_t> timer{*this, "timer"};                  ///< seconds left
    engine::NetworkVariable<TimerType> timerMode{*this, "timerMode"};

    // The voter, who must be the sender, and the room variant
    engine::ServerCall<engine::ClientId, int32_t> AddVoteServerRpc{*this, 137504152, &NetworkRoomShooter::OnAddVote};
    engine::ServerCall<engine::ClientId, int32_t> RemoveVoteServerRpc{*this, 1987859905,
                                                                      &NetworkRoomShooter::OnRemoveVote};

    /// On clients: killer, dead player, weapon, type.
    engine::Event<engine::ClientId, engine::ClientId, WeaponKey, DamageType> onPlayerDieClient;

    ShooterModeStatus Status() const { return shooterStatus.Value(); }
    /// The map has not been chosen yet.
    bool IsWaitingRoom() const { return roomVariantIndex.Value() == 0; }
    /// On a client: it came before that, and goes onto the map with all the others.
    bool HasWaited() const { return _hasWaited; }
    std::string RoomId() const { return id.Value().ToString(); }
    /// As many players start the countdown. Clients know it from the same settings.
    virtual int32_t PlayersToStart() const { return maxPlayersCount.Value(); }

    void OnSpawn() override;
    void OnUpdate() override;
    void OnDespawn() override;

protected:
    /// For the shooters, once the map is chosen.
    virtual GameModeType Mode() const = 0;
    virtual std::optional<int64_t> PhaseEndsAtMs(Project::Contracts::RoomPhase phase) const;
    virtual void SetImmortalByStatus(ShooterModeStatus status);

    void StartServerSide() override;
    std::string waitingRoomSceneName() const override { return WaitingSceneName; }
    using DeathCause = PlayerNetworkShooter::DeathCause;
    virtual void CountDeath(engine::ClientId dead, const DeathCause& cause) = 0;
    /// Counts the player's last death, unless that has been done. Only the server's own copy tells who has died of
    /// what.
    void SettleDeath(const engine::Ref<PlayerNetworkShooter>& shooter);
    void SettleDeaths();
    void ApplyClientRoomState() override;

    /// The map with the most votes; ties are broken at random.
    int32_t GetResultVotes() const;
    /// Counts in real time. With a duration of 0 the callback runs before this returns.
    void StartTimer(TimerType type, int32_t totalTime, std::function<void()> timerIsOver);
    void StopAndCancelLastTimer();
    /// A status that lasts as long as its countdown.
    void StartTimedStatus(ShooterModeStatus status, TimerType type, int32_t seconds, std::function<void()> next);
    /// Takes the countdown off the clock and waits for players again.
    void ReturnToVoting();
    std::optional<int64_t> TimerEndsAtMs() const { return _timerEndsAtMs; }
    void SetImmortal(bool value);
    /// On a client.
    void AnnounceKill(engine::ClientId killer, engine::ClientId dead, int32_t weaponKey, int32_t damageType);

    RoomShooters _shooters;

private:
    void OnPlayerJoin(engine::ClientId client);
    void OnPlayerLeave(engine::ClientId client);
    void PlaceInVariant(PlayerNetworkShooter& shooter) const;
    void OnVariantChanged(int32_t variant);
    void OnStatusChanged(ShooterModeStatus previous, ShooterModeStatus status);
    void LogStatusChangedOnServer(ShooterModeStatus previous, ShooterModeStatus status);
    void LogMatchPlayerError(const char* event, engine::ClientId client, const char* reason) const;

    void OnAddVote(engine::Sender sender, engine::ClientId networkID, int32_t number);
    void OnRemoveVote(engine::Sender sender, engine::ClientId networkID, int32_t number);
    bool IsValidVote(engine::Sender sender, engine::ClientId networkID, int32_t number);
    void WithdrawVote(engine::ClientId client);

    engine::Routine RunTimer(int32_t totalTime, std::function<void()> timerIsOver);

    bool _serverImmortal = true;  ///< the room has not made its players vulnerable yet
    bool _hasWaited = false;
    bool _isPenaltyTaken = false;  ///< on a client
    std::optional<double> _matchStartedAt;
    std::map<engine::ClientId, int32_t> votesByNetworkId;
    engine::RoutineId _runTimer = 0;  ///< while it counts
    std::optional<int64_t> _timerEndsAtMs;
    std::vector<engine::Subscription> _subscriptions;
};
