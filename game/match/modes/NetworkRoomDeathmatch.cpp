/*
 * Runs the free-for-all on the server, from the countdown through one timed fight to places and
 * rewards. Changes of the player count start or cancel the countdown and, during the fight, keep
 * the scoreboard in line with who is in the room. The sheet entries hold the counts and the rows
 * are copies of them, which is how a returning player gets the old counts back. At the end
 * _finishers stores the places by player id, and FinishForLatecomer uses it for those who come
 * back after the finish.
 */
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
    _config.preTimerSeconds = std::max(_config.preTimerSeconds, shortestCountdown);
    // With 0 the timer would complete at once and the match would finish inside StartGame.
    _config.dethmatchTime = std::max(_config.dethmatchTime, 1);
    NetworkRoomShooter::StartServerSide();
    updatePlayerCount().Subscribe(*this, [this](int32_t count) { OnPlayerCountChanged(count); });
    // The shooter is looked up right here, so the join handler of the base class, subscribed just
    // before, has to have added it.
    playerJoin().Subscribe(*this, [this](ClientId client) {
        if (Status() == GameRun) StartRoutine(MakeMortalLater(_shooters.Find(client)));
        if (Status() == GameFinish) StartRoutine(FinishForLatecomer(client));
    });
}

int32_t NetworkRoomDeathmatch::PlayersToStart() const {
    const int32_t wanted = GameSettings::deathmatchConfig().value_or(DeathmatchConfig()).startPlayerCount;
    // The room's size has the last word: a wanted 0 becomes 2, and a wanted 12 in a room for 8
    // becomes 8.
    return std::min(std::max(wanted, fewestPlayers), maxPlayersCount.Value());
}

std::optional<int64_t> NetworkRoomDeathmatch::PhaseEndsAtMs(RoomPhase phase) const {
    // A single timer spans the whole fight, so its end can be reported for Playing as well.
    return phase == RoomPhase::Playing || phase == RoomPhase::Starting ? TimerEndsAtMs() : std::nullopt;
}

/// While the match runs, each player becomes vulnerable by a timer.
void NetworkRoomDeathmatch::SetImmortalByStatus(ShooterModeStatus status) {
    if (IsWaitingRoom() || status == GameFinish) SetImmortal(true);
}

// With 3 players needed, the third one starts the countdown, a fourth leaves it running, and a
// drop to 2 cancels it.
void NetworkRoomDeathmatch::OnPlayerCountChanged(int32_t count) {
    const bool areEnough = count >= PlayersToStart();
    if (Status() == Voting && areEnough) {
        StartTimedStatus(GameStartPause, TimerType::HeaderClock, _config.preTimerSeconds, [this] { StartGame(); });
    } else if (Status() == GameStartPause && !areEnough) {
        ReturnToVoting();
    } else if (Status() == GameRun) {
        UpdateRows();
    }
}

void NetworkRoomDeathmatch::StartGame() {
    // SetImmortalByStatus leaves GameRun alone here, so this protection lasts until
    // MakeMortalLater lifts it for each shooter.
    SetImmortal(true);
    roomVariantIndex.Set(GetResultVotes());
    // The rows have to exist before the fight, since Count refuses a client without one.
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
    // The decimal divisor keeps the fraction: 2500 ms wait 2.5 seconds, not 2.
    co_yield RoutineWait::Seconds(_config.immortalDelayMS / 1000.0);
    // Much can change during the wait: the match may be over, or the player may have left.
    if (Status() == GameRun && shooter && shooter->IsSpawned()) shooter->SetImmortal(false);
}

void NetworkRoomDeathmatch::UpdateRows() {
    const RoomPlayers& players = _serverRoom->Players();
    // Backwards, because a removal moves up the rows behind it and a forward loop would skip the
    // next one. With 3 rows it visits 2, 1 and 0, and it ends without the unsigned index being
    // used below 0.
    for (size_t row = raiting.Count(); row-- > 0;) {
        if (!players.Contains(raiting[row].NetworkID)) raiting.RemoveAt(row);
    }
    for (const auto& [client, player] : players.All()) {
        if (std::ranges::count(raiting, client, &NetworkRaitingValues::NetworkID) > 0) continue;
        raiting.Add(RowFromSheet(client, _shooters.Find(client)));
    }
}

void NetworkRoomDeathmatch::CountDeath(ClientId dead, const DeathCause& cause) {
    using Entry = MatchScoreSheet::Entry;
    const auto [killer, assist, weapon, type] = cause;
    Log::Info("Вот он {} убил {} (ассист = {})", killer, dead, assist);
    // A suicide gives no kill and an assist of 0 means nobody, so both pass as found. Each of the
    // three is counted on its own, so a killer who has left doesn't keep the victim's death off
    // the board.
    const bool hasKiller = killer == dead || Count(killer, &Entry::AddKill);
    const bool hasDead = Count(dead, &Entry::AddDeath);
    const bool hasAssist = assist == 0 || Count(assist, &Entry::AddAssist);
    if (!hasKiller || !hasDead || !hasAssist) {
        const std::string missing = fmt::format(
            "Невозможно добавить рейтинг игроку, его нет в списке:\nkiller = {}, find = {}\nlooser = {}, find = {}\n"
            "assist = {}, find = {}",
            killer, hasKiller, dead, hasDead, assist, hasAssist);
        // The attacker may have left since, which is not an error.
        hasDead ? Log::Warning("{}", missing) : Log::Error("{}", missing);
    }
    OnPlayerDieClientRpc(killer, dead, int32_t(weapon), int32_t(type));
}

bool NetworkRoomDeathmatch::Count(ClientId client, void (MatchScoreSheet::Entry::*add)()) {
    const Ref<PlayerNetworkShooter> shooter = _shooters.Find(client);
    const auto row = std::ranges::find(raiting, client, &NetworkRaitingValues::NetworkID);
    // Checked before anything is added, so the sheet and the scoreboard change together or not at
    // all.
    if (!shooter || !shooter->ServerScore || row == raiting.end()) return false;
    MatchScoreSheet::Entry& entry = *shooter->ServerScore;
    (entry.*add)();
    // Worked out anew from the totals, and before the row is copied from the entry, or the
    // scoreboard would lag one event behind.
    entry.Score = RatingCalculator::GetDeathmatchScore(ToWhole<int16_t>(entry.Kills), ToWhole<int16_t>(entry.Assists));
    raiting.Set(size_t(row - raiting.begin()), RowFromSheet(client, shooter));
    return true;
}

void NetworkRoomDeathmatch::FinishGameServer() {
    SettleDeaths();  // reports that are still on their way
    shooterStatus.Set(GameFinish);
    std::multimap<int16_t, ClientId, std::greater<>> byScore;  // equal scores keep their order
    for (const NetworkRaitingValues& row : raiting) byScore.emplace(row.Score, row.NetworkID);
    IServerRoomBridge::Places places;
    for (const auto& [score, client] : byScore) {
        const Ref<PlayerNetworkShooter> shooter = _shooters.Find(client);
        if (!shooter) continue;
        // Only finishers who still have a shooter take a place, so there are no gaps: scores of
        // 50, 30 and 30 give places 1, 2 and 3.
        const auto place = int32_t(places.size() + 1);
        places[client] = place;
        Reward(*shooter, place, score);
        // The player id is the key because a returning player may come with another client id.
        _finishers[shooter->ServerPlayerId()] = {client, place, shooter->userInfo.Value().value_or(UserInfo{})};
    }
    _serverRoom->FinishMatch(places);
    FinishGameClientRpc();
}

void NetworkRoomDeathmatch::Reward(PlayerNetworkShooter& shooter, int32_t place, int16_t score) {
    shooter.AddCashBuffer(RatingCalculator::GetDeathmatchCash(uint8_t(place), score));
    shooter.AddHardCurrencyBuffer(RatingCalculator::GetDeathmatchHardCurrency(uint8_t(place), score));
    shooter.SaveFinishResult();
}

/// The player's link was lost around the end, so the result didn't arrive.
Routine NetworkRoomDeathmatch::FinishForLatecomer(ClientId client) {
    co_yield {};  // the client is shown the room right after joining it
    const Ref<PlayerNetworkShooter> shooter = _shooters.Find(client);
    if (!shooter) co_return;
    const NetworkRaitingValues own = RowFromSheet(client, shooter);
    // An entry is inserted only if the player has none, so wasAway is true for somebody who got no
    // place when the match ended.
    const auto [entry, wasAway] = _finishers.try_emplace(shooter->ServerPlayerId());
    Finisher& finisher = entry->second;
    if (wasAway) {
        const auto isAhead = [&](const NetworkRaitingValues& other) { return other.Score >= own.Score; };
        // Counted before the own row is added, or it would count itself. Equal scores are ahead of
        // a latecomer: on a board of 50, 30 and 20, a returning 30 gets place 3. The places given
        // earlier stay as they are.
        finisher.place = int32_t(std::ranges::count_if(raiting, isAhead) + 1);
        raiting.Add(own);
    } else {
        // The row still carries the client id of the earlier connection, so finisher.client may be
        // replaced only after this search.
        const auto row = std::ranges::find(raiting, finisher.client, &NetworkRaitingValues::NetworkID);
        raiting.Set(size_t(row - raiting.begin()), own);
    }
    finisher.client = client;
    finisher.user = shooter->userInfo.Value().value_or(UserInfo{});

    Reward(*shooter, finisher.place, own.Score);
    _serverRoom->FinishMatch({{client, finisher.place}});
    for (const auto& [playerId, other] : _finishers) {
        if (!_shooters.Find(other.client)) IntroduceClientRpc.To(client, other.client, other.user);
    }
    FinishGameClientRpc.To(client);
}

void NetworkRoomDeathmatch::ApplyClientRoomState() {
    NetworkRoomShooter::ApplyClientRoomState();
    if (!_clientFinishPending) return;
    const Ref<MonoRoomDeathmatch> scene = _roomSceneInstance.As<MonoRoomDeathmatch>();
    // The flag is still set at this point, so a finish that arrives before the scene is shown by a
    // later call.
    if (!scene) return;
    _clientFinishPending = false;
    scene->FinishGame({raiting.begin(), raiting.end()});
}
