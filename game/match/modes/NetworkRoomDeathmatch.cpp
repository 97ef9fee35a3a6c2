#include "game/match/modes/NetworkRoomDeathmatch.h"

#include "engine/math/Rounding.h"
#include "game/match/rating/RatingCalculator.h"
#include "game/match/rooms/Room.h"
#include "game/match/scenes/MonoRoomDeathmatch.h"

using namespace engine;
using enum ShooterModeStatus;
using Project::Contracts::RoomPhase;

namespace {

constexpr int32_t fewestPlayers = 2, shortestCountdown = 15;

/// A rejoining player keeps their old counts.
NetworkRaitingValues RowFromSheet(ClientId client, const Ref<PlayerNetworkShooter>& shooter) {
    const MatchScoreSheet::Entry* entry = shooter ? shooter->ServerScore : nullptr;
    if (!entry) return {client};
    const auto narrow = ToWhole<int16_t>;
    return {client, narrow(entry->Kills), narrow(entry->Deaths), narrow(entry->Assists), narrow(entry->Score)};
}

}  // namespace

void NetworkRoomDeathmatch::StartServerSide() {
    _config = GameSettings::deathmatchConfig().value();
    _config.startPlayerCount = std::max(_config.startPlayerCount, fewestPlayers);
    _config.preTimerSeconds = std::max(_config.preTimerSeconds, shortestCountdown);
    _config.dethmatchTime = std::max(_config.dethmatchTime, 1);
    NetworkRoomShooter::StartServerSide();
    updatePlayerCount().Subscribe(*this, [this](int32_t count) { OnPlayerCountChanged(count); });
    playerJoin().Subscribe(*this, [this](ClientId client) {
        if (Status() == GameRun) StartRoutine(MakeMortalLater(_shooters.Find(client)));
    });
}

std::optional<int64_t> NetworkRoomDeathmatch::PhaseEndsAtMs(RoomPhase phase) const {
    return phase == RoomPhase::Playing || phase == RoomPhase::Starting ? TimerEndsAtMs() : std::nullopt;
}

/// While the match runs, each player becomes vulnerable by a timer.
void NetworkRoomDeathmatch::SetImmortalByStatus(ShooterModeStatus status) {
    if (IsWaitingRoom() || status == GameFinish) SetImmortal(true);
}

void NetworkRoomDeathmatch::OnPlayerCountChanged(int32_t count) {
    const bool areEnough = count >= _config.startPlayerCount;
    if (Status() == Voting && areEnough) {
        StartTimedStatus(GameStartPause, TimerType::HeaderClock, _config.preTimerSeconds, [this] { StartGame(); });
    } else if (Status() == GameStartPause && !areEnough) {
        ReturnToVoting();
    } else if (Status() == GameRun) {
        UpdateRows();
    }
}

void NetworkRoomDeathmatch::StartGame() {
    SetImmortal(true);
    roomVariantIndex.Set(GetResultVotes());
    for (const auto& [client, player] : _serverRoom->Players().All()) raiting.Add({client});
    StartTimedStatus(GameRun, TimerType::BigClock, _config.dethmatchTime, [this] { FinishGameServer(); });
    StartRoutine(LockLater());
    for (const auto& shooter : _shooters.All()) StartRoutine(MakeMortalLater(shooter));
}

Routine NetworkRoomDeathmatch::LockLater() {
    co_yield RoutineWait::Seconds(_config.lockRoomTime);
    _serverRoom->Lock();
}

Routine NetworkRoomDeathmatch::MakeMortalLater(Ref<PlayerNetworkShooter> shooter) {
    co_yield RoutineWait::Seconds(_config.immortalDelayMS / 1000.0);
    if (Status() == GameRun && shooter && shooter->IsSpawned()) shooter->SetImmortal(false);
}

void NetworkRoomDeathmatch::UpdateRows() {
    const RoomPlayers& players = _serverRoom->Players();
    for (size_t row = raiting.Count(); row-- > 0;) {
        if (!players.Contains(raiting[row].NetworkID)) raiting.RemoveAt(row);
    }
    for (const auto& [client, player] : players.All()) {
        if (std::ranges::count(raiting, client, &NetworkRaitingValues::NetworkID) > 0) continue;
        raiting.Add(RowFromSheet(client, _shooters.Find(client)));
    }
}

void NetworkRoomDeathmatch::OnDeathReported(Sender sender, ClientId killer, ClientId dead, ClientId assist,
                                            int32_t weaponKey, int32_t damageType) {
    if (dead != sender.client) return;
    Log::Info("Вот он {} убил {} (ассист = {})", killer, dead, assist);
    if (assist == killer || assist == dead) assist = 0;
    if (Status() == GameRun) CountInSheet(killer, dead, assist);
    CountInRows(killer, dead, assist);
    OnPlayerDieClientRpc(killer, dead, weaponKey, damageType);
}

void NetworkRoomDeathmatch::CountInSheet(ClientId killer, ClientId dead, ClientId assist) {
    using Entry = MatchScoreSheet::Entry;
    const auto count = [this](ClientId client, void (Entry::*add)()) {
        const Ref<PlayerNetworkShooter> shooter = _shooters.Find(client);
        if (!shooter || !shooter->ServerScore) return;
        Entry& entry = *shooter->ServerScore;
        (entry.*add)();
        entry.Score =
            RatingCalculator::GetDeathmatchScore(ToWhole<int16_t>(entry.Kills), ToWhole<int16_t>(entry.Assists));
    };
    if (killer != dead) count(killer, &Entry::AddKill);
    count(dead, &Entry::AddDeath);
    count(assist, &Entry::AddAssist);
}

void NetworkRoomDeathmatch::CountInRows(ClientId killer, ClientId dead, ClientId assist) {
    using Row = NetworkRaitingValues;
    const auto count = [this](ClientId client, int16_t Row::* column) {
        const auto place = std::ranges::find(raiting, client, &Row::NetworkID);
        if (place == raiting.end()) return false;
        Row row = *place;
        ++(row.*column);
        row.Score = RatingCalculator::GetDeathmatchScore(row.Win, row.Assist);
        raiting.Set(size_t(place - raiting.begin()), row);
        return true;
    };
    const bool hasKiller = killer == dead || count(killer, &Row::Win);
    const bool hasDead = count(dead, &Row::Lose);
    const bool hasAssist = assist == 0 || count(assist, &Row::Assist);
    if (hasKiller && hasDead && hasAssist) return;
    const std::string missing = fmt::format(
        "Невозможно добавить рейтинг игроку, его нет в списке:\nkiller = {}, find = {}\nlooser = {}, find = {}\n"
        "assist = {}, find = {}",
        killer, hasKiller, dead, hasDead, assist, hasAssist);
    // The attacker may have left since, which is not an error.
    hasDead ? Log::Warning("{}", missing) : Log::Error("{}", missing);
}

void NetworkRoomDeathmatch::FinishGameServer() {
    shooterStatus.Set(GameFinish);
    std::multimap<int16_t, ClientId, std::greater<>> byScore;  // equal scores keep their order
    for (const NetworkRaitingValues& row : raiting) byScore.emplace(row.Score, row.NetworkID);
    IServerRoomBridge::Places places;
    for (const auto& [score, client] : byScore) {
        const Ref<PlayerNetworkShooter> shooter = _shooters.Find(client);
        if (!shooter) continue;
        const auto place = uint8_t(places.size() + 1);
        shooter->AddCashBuffer(RatingCalculator::GetDeathmatchCash(place, score));
        shooter->AddHardCurrencyBuffer(RatingCalculator::GetDeathmatchHardCurrency(place, score));
        shooter->SaveFinishResult();
        places[client] = place;
    }
    _serverRoom->FinishMatch(places);
    FinishGameClientRpc();
}

void NetworkRoomDeathmatch::ApplyClientRoomState() {
    NetworkRoomShooter::ApplyClientRoomState();
    if (!_clientFinishPending) return;
    const Ref<MonoRoomDeathmatch> scene = _roomSceneInstance.As<MonoRoomDeathmatch>();
    if (!scene) return;
    _clientFinishPending = false;
    scene->FinishGame({raiting.begin(), raiting.end()});
}
