// A duel: two players fight rounds until one has won enough. A kill wins a round, and a time-out goes to the healthier
// one. Leaving forfeits.
#pragma once

#include "game/match/modes/GameSettings.h"
#include "game/match/modes/NetworkRoomShooter.h"

class NetworkRoom1x1 : public NetworkRoomShooter {
    using ClientId = engine::ClientId;
    using Self = NetworkRoom1x1;

public:
    static constexpr const char* SceneName = "1x1 Scene";

    /// Rounds won and lost, a row for each player.
    engine::NetworkList<NetworkRaitingValues> raiting{*this, "_raiting"};
    engine::NetworkList<NetworkTeamGroup> _teams{*this, "_teams"};

    /// Killer, dead player, weapon, damage type. Sent by the one who died. The room goes by what it knows of that death
    /// itself.
    engine::ServerCall<ClientId, ClientId, int32_t, int32_t> OnPlayerDieServerRpc{
        *this, 2741022089,
        [](Self& room, engine::Sender sender, auto...) { room.SettleDeath(room._shooters.Find(sender.client)); }};

    /// 1 or 2; -1 for a client without a team.
    int32_t GetTeamByNetworkID(ClientId client) const;

protected:
    GameModeType Mode() const override { return GameModeType::Game1vs1; }
    std::string gameRoomSceneName() const override { return SceneName; }
    void StartServerSide() override;
    void OnRoomFullyOccupied() override;
    void ApplyClientRoomState() override;

private:
    engine::ClientCall<ClientId, ClientId, int32_t, int32_t> OnPlayerDieClientRpc{*this, 2623906434,
                                                                                  &Self::AnnounceKill};
    engine::ClientCall<> FinishGameClientRpc{*this, 2458315408, [](Self& room) { room._clientFinishPending = true; }};
    engine::ClientCall<> StartWaitRoundClientRpc{*this, 1375639613, &Self::OnWaitRoundAnnounced};
    engine::ClientCall<> StartRoundClientRpc{*this, 326261012,
                                             [](Self& room) { room._clientRoundStatus = ShooterModeStatus::GameRun; }};

    void OnPlayerCountChanged(int32_t count);
    void StartGame();
    void StartWaitRound();
    void StartRound();
    void CountDeath(ClientId dead, const DeathCause& cause) override;
    void RoundTimeOver();
    /// The winner's rounds after this one; -1 when a row is missing.
    int32_t ChangeRaiting(ClientId killer, ClientId loser);
    void DelayAndRespawn(int32_t winCount);
    void FinishByLeaving();
    /// Rewards both players as soon as the match is decided. Whoever leaves before it is shown keeps the result.
    void Settle();
    void FinishGameServer();
    void OnWaitRoundAnnounced();

    Room1x1Config _config;
    std::map<ClientId, int32_t> _ratingByNetworkId;  ///< when the match started
    bool _isSettled = false;

    std::optional<ShooterModeStatus> _clientRoundStatus;
    bool _clientRespawnPending = false;
    bool _clientFinishPending = false;
    bool _clientFinishApplied = false;
};
