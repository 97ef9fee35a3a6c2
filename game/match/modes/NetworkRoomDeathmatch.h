// Free-for-all until time runs out. It starts when enough players have waited through the countdown; later ones may
// still join for a while.
#pragma once

#include "game/match/modes/GameSettings.h"
#include "game/match/modes/NetworkRoomShooter.h"
#include "game/match/players/MultiplayerManager.h"

class NetworkRoomDeathmatch : public NetworkRoomShooter {
    using ClientId = engine::ClientId;
    using Self = NetworkRoomDeathmatch;

public:
    static constexpr const char* SceneName = "Deathmatch Scene";

    /// The scoreboard: a row for each player in the match.
    engine::NetworkList<NetworkRaitingValues> raiting{*this, "_raiting"};

    /// Killer, dead player, assist or 0, weapon, damage type. Sent by the one who died. The room goes by what it knows
    /// of that death itself.
    engine::ServerCall<ClientId, ClientId, ClientId, int32_t, int32_t> OnPlayerDieServerRpc{
        *this, 2407527302,
        [](Self& room, engine::Sender sender, auto...) { room.SettleDeath(room._shooters.Find(sender.client)); }};

    int32_t PlayersToStart() const override;

protected:
    GameModeType Mode() const override { return GameModeType::Deathmatch; }
    std::string gameRoomSceneName() const override { return SceneName; }
    std::optional<int64_t> PhaseEndsAtMs(Project::Contracts::RoomPhase phase) const override;
    void SetImmortalByStatus(ShooterModeStatus status) override;
    void StartServerSide() override;
    void OnRoomFullyOccupied() override {}
    void ApplyClientRoomState() override;

private:
    engine::ClientCall<ClientId, ClientId, int32_t, int32_t> OnPlayerDieClientRpc{*this, 2185840926,
                                                                                  &Self::AnnounceKill};
    engine::ClientCall<> FinishGameClientRpc{*this, 2494761297, [](Self& room) { room._clientFinishPending = true; }};
    /// Somebody on the final scoreboard who has left before this client came back.
    engine::ClientCall<ClientId, UserInfo> IntroduceClientRpc{
        *this, 1630481957,
        [](Self&, ClientId client, const UserInfo& user) { MultiplayerManager::RememberUser(client, user); }};

    void OnPlayerCountChanged(int32_t count);
    void StartGame();
    void UpdateRows();
    engine::Routine LockLater();
    engine::Routine MakeMortalLater(engine::Ref<PlayerNetworkShooter> shooter);
    void CountDeath(ClientId dead, const DeathCause& cause) override;
    /// In the sheet and on the scoreboard. False for a player who has left.
    bool Count(ClientId client, void (MatchScoreSheet::Entry::*add)());
    void FinishGameServer();
    void Reward(PlayerNetworkShooter& shooter, int32_t place, int16_t score);
    engine::Routine FinishForLatecomer(ClientId client);

    struct Finisher {
        ClientId client = 0;
        int32_t place = 0;
        UserInfo user = {};
    };

    DeathmatchConfig _config;
    std::map<int64_t, Finisher> _finishers;  ///< everybody on the final scoreboard, by player id
    bool _clientFinishPending = false;
};
