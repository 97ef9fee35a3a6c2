/*
 * Runs a duel on the server as a chain of timers and shows its course on the clients. A full room
 * starts the countdown, StartGame fixes the map and the rows, and then a round, a pause and a new
 * countdown repeat until one player has enough wins or the other leaves. Each timer's callback
 * starts the next step, so whatever ends a step early has to cancel the running timer first. The
 * clients only note the calls they receive, and ApplyClientRoomState turns these notes into scene
 * states.
 */
#include "game/match/modes/NetworkRoom1x1.h"

#include "game/match/rating/RatingCalculator.h"
#include "game/match/rooms/Room.h"
#include "game/match/scenes/MonoRoom1x1.h"

using namespace engine;
using enum ShooterModeStatus;

void NetworkRoom1x1::StartServerSide() {
    _config = GameSettings::room1x1Config().value();
    // A zero-length timer completes at once, so a limit of 0 would end each round inside the call
    // that starts it.
    _config.limitRoundTime = std::max(_config.limitRoundTime, 1);
    NetworkRoomShooter::StartServerSide();
    updatePlayerCount().Subscribe(*this, [this](int32_t count) { OnPlayerCountChanged(count); });
}

int32_t NetworkRoom1x1::GetTeamByNetworkID(ClientId client) const {
    const auto group = std::ranges::find(_teams, client, &NetworkTeamGroup::NetworkID);
    return group == _teams.end() ? -1 : group->TeamIndex;
}

// Before the first round

void NetworkRoom1x1::OnRoomFullyOccupied() {
    // Without this, a second call during the countdown would start another timer over the running
    // one.
    if (Status() != Voting) return;
    shooterStatus.Set(GameStartPause);
    StartTimer(TimerType::HeaderClock, _config.selectRoomTimeLimit, [this] { StartGame(); });
}

// Once the match has begun, a count of 1 means that the opponent has left, which is a forfeit
// unless the result is settled already. Before that, a departure only cancels the countdown and
// opens the room again.
void NetworkRoom1x1::OnPlayerCountChanged(int32_t count) {
    if (!IsWaitingRoom()) {
        if (count == 1 && !_isSettled) FinishByLeaving();
    } else if (Status() == GameStartPause && count < maxPlayersCount.Value()) {
        ReturnToVoting();
        _serverRoom->Unlock();
    }
}

void NetworkRoom1x1::StartGame() {
    Log::Info("Start {}", _serverRoom->CurrentPlayerCount());
    roomVariantIndex.Set(GetResultVotes());
    for (const auto& [client, player] : _serverRoom->Players().All()) {
        raiting.Add({client});
        // Teams alternate in the order of the players: with 0 groups present, 0 % 2 + 1 gives team
        // 1, and with 1 present the next gets team 2.
        _teams.Add({int32_t(_teams.Count() % 2) + 1, client});
        // Kept from the start, because Settle needs the opponent's rating even when the opponent
        // has left.
        if (const auto& info = player->userInfo.Value()) _ratingByNetworkId.emplace(client, info->rating);
    }
    _serverRoom->Lock();
    StartTimer(TimerType::BigClock, _config.startDelayTime, [this] { StartRound(); });
}

// Rounds

void NetworkRoom1x1::StartWaitRound() {
    SettleDeaths();                // or who died second might lose the next round for it
    ClearWeaponObjectsOnServer();  // or the players would come back to each other's mines
    StartWaitRoundClientRpc();
    // Their respawn may come when the round runs already, and then it only moves them.
    for (const auto& shooter : _shooters.All()) {
        if (shooter->IsAlive()) shooter->RestoreHealth();
    }
    StartTimedStatus(GameStartPause, TimerType::BigClock, _config.startDelayTime, [this] { StartRound(); });
}

void NetworkRoom1x1::StartRound() {
    ClearWeaponObjectsOnServer();  // an attack that was under way when the countdown began may have left another one
    StartRoundClientRpc();
    StartTimedStatus(GameRun, TimerType::HeaderClock, _config.limitRoundTime, [this] { RoundTimeOver(); });
}

// The first death of a round moves the room out of GameRun through DelayAndRespawn, so a second
// one in the same round is dropped here. A suicide adds only a death to the sheet, yet
// ChangeRaiting still gives the round to the opponent.
void NetworkRoom1x1::CountDeath(ClientId dead, const DeathCause& cause) {
    if (Status() != GameRun) return;
    const ClientId killer = cause.killer;
    Log::Info("Вот он {} убил {}", killer, dead);
    for (const auto& shooter : _shooters.All()) {
        if (!shooter->ServerScore) continue;
        if (shooter->OwnerClientId() == dead) {
            shooter->ServerScore->AddDeath();
        } else if (shooter->OwnerClientId() == killer) {
            shooter->ServerScore->AddKill();
        }
    }
    const int32_t winCount = ChangeRaiting(killer, dead);
    OnPlayerDieClientRpc(killer, dead, int32_t(cause.weapon), int32_t(cause.type));
    DelayAndRespawn(winCount);
}

void NetworkRoom1x1::RoundTimeOver() {
    // Closes the round before the winner is chosen, so CountDeath ignores deaths that are reported
    // from here on.
    shooterStatus.Set(GameKillPause);
    std::vector<Ref<PlayerNetworkShooter>> pair;
    for (const auto& [client, player] : _serverRoom->Players().All()) {
        if (const auto shooter = _shooters.Find(client)) pair.push_back(shooter);
    }
    if (pair.size() < 2) return Log::Error("Не удалось достать двух плееров из списка - это проблема!!!");
    // The healthier one goes first and counts as the killer: 40 against 70 is swapped, 70 against
    // 40 is not. At equal health the first in the order of the players wins.
    if (pair[0]->currentHealth.Value() < pair[1]->currentHealth.Value()) std::swap(pair[0], pair[1]);
    DelayAndRespawn(ChangeRaiting(pair[0]->OwnerClientId(), pair[1]->OwnerClientId()));
}

// Equal ids mean a suicide, and then the row that isn't the loser's takes the win. The result
// stays -1 only if no row took it; a missing loser is logged, but the win still counts.
int32_t NetworkRoom1x1::ChangeRaiting(ClientId killer, ClientId loser) {
    int32_t winCount = -1;
    bool hasLoser = false;
    for (size_t index = 0; index < raiting.Count(); ++index) {
        NetworkRaitingValues row = raiting[index];
        if (row.NetworkID == loser) {
            ++row.Lose;
            hasLoser = true;
        } else if (row.NetworkID == killer || killer == loser) {
            winCount = ++row.Win;
        }
        // The row is a copy, so the new counts reach the list only here.
        raiting.Set(index, row);
    }
    if (winCount < 0 || !hasLoser) {
        Log::Error(
            "Невозможно добавить рейтинг игроку, его нет в списке:\nkiller = {}, find = {}\nlooser = {}, find = {}",
            killer, winCount >= 0, loser, hasLoser);
    }
    return winCount;
}

void NetworkRoom1x1::DelayAndRespawn(int32_t winCount) {
    // After a kill the round's timer is still running and would call RoundTimeOver during the
    // pause.
    StopAndCancelLastTimer();
    if (winCount < 0) Log::Error("Победа не засчиталась, игрок не был найден");
    // With a maxWinCount of 3, a second win leads to another round and the third decides, while
    // the -1 of a missing winner leads to another round, too.
    const bool isDecided = winCount >= _config.maxWinCount;
    Log::Info("{} через {} sec", isDecided ? "FinishGame" : "Restart", _config.deathDelayTime);
    if (isDecided) Settle();
    StartTimedStatus(GameKillPause, TimerType::BigClock, _config.deathDelayTime,
                     [this, isDecided] { isDecided ? FinishGameServer() : StartWaitRound(); });
}

// The end

void NetworkRoom1x1::FinishByLeaving() {
    Log::Warning("Второй игрок вышел из комнаты во время игры");
    StopAndCancelLastTimer();
    shooterStatus.Set(GameFinish);
    for (size_t index = 0; index < raiting.Count(); ++index) {
        NetworkRaitingValues row = raiting[index];
        // Settle recognizes a winner by this number, so whoever stays wins even with 0 rounds:
        // with a maxWinCount of 3, the row jumps to 3.
        if (_serverRoom->Players().Contains(row.NetworkID)) row.Win = _config.maxWinCount;
        raiting.Set(index, row);
    }
    Settle();
    StartTimer(TimerType::HeaderClock, _config.deathDelayTime, [this] { FinishGameServer(); });
}

void NetworkRoom1x1::Settle() {
    // From here on OnPlayerCountChanged ignores a departure, so nobody forfeits a match that is
    // already decided.
    _isSettled = true;
    IServerRoomBridge::Places places;
    for (const NetworkRaitingValues& row : raiting) {
        const Ref<PlayerNetworkShooter> shooter = _shooters.Find(row.NetworkID);
        if (!shooter || !_serverRoom->Players().Contains(row.NetworkID)) continue;
        int32_t ownRating = 0, otherRating = 0;
        // With two players, the entry that isn't the row's own is the opponent's. A player without
        // an entry counts with a rating of 0.
        for (const auto& [client, rating] : _ratingByNetworkId)
            (client == row.NetworkID ? ownRating : otherRating) = rating;
        const bool isWinner = row.Win >= _config.maxWinCount;
        const ResultMatch result = isWinner ? ResultMatch::Win : ResultMatch::Lose;
        shooter->AddCashBuffer(RatingCalculator::Get1x1Cash(isWinner, row.Win));
        shooter->AddHardCurrencyBuffer(RatingCalculator::Get1x1HardCurrency(isWinner, row.Win));
        shooter->AddRaitingBuffer(float(RatingCalculator::Get1vs1VictoryRating(ownRating, otherRating, result)));
        shooter->SaveFinishResult();
        places[row.NetworkID] = isWinner ? 1 : 2;
    }
    _serverRoom->FinishMatch(places);
}

void NetworkRoom1x1::FinishGameServer() {
    shooterStatus.Set(GameFinish);
    FinishGameClientRpc();
}

// On the clients

void NetworkRoom1x1::OnWaitRoundAnnounced() {
    _clientRoundStatus = GameStartPause;
    _clientRespawnPending = true;
}

void NetworkRoom1x1::ApplyClientRoomState() {
    NetworkRoomShooter::ApplyClientRoomState();
    const Ref<MonoRoom1x1> scene = _roomSceneInstance.As<MonoRoom1x1>();
    // Until the scene exists the pending flags stay set, so an early announcement isn't lost. Once
    // the finish has been applied, nothing may replace it.
    if (!scene || _clientFinishApplied) return;
    if (_clientFinishPending) {
        _clientFinishApplied = true;
        scene->ApplyRoundState(GameFinish, false);
        scene->FinishGame({raiting.begin(), raiting.end()});
    } else if (Status() == GameKillPause || Status() == GameFinish) {
        scene->ApplyRoundState(Status(), false);
    } else {
        // The announced round status goes before the synchronized one, which serves until the
        // first announcement. The exchange clears the flag, so one announcement asks for one
        // respawn.
        scene->ApplyRoundState(_clientRoundStatus.value_or(Status()), std::exchange(_clientRespawnPending, false));
    }
}
