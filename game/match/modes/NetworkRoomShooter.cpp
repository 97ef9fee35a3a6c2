/*
 * Holds what the fighting modes share: joining and leaving, votes for the map, immortality, the
 * countdown and the reports of status and phase. StartServerSide subscribes the handlers before it
 * sets the first status, so they see that one, too. A mode advances through StartTimedStatus,
 * whose callback starts the next step, and a mode that breaks off a step has to stop its timer
 * first, as there is room for only one. Deaths wait in UncountedDeath until a settling call passes
 * them to the mode's CountDeath.
 */
#include "game/match/modes/NetworkRoomShooter.h"

#include "engine/math/Random.h"
#include "engine/net/LogLimit.h"
#include "engine/text/TimeText.h"
#include "game/character/NewPlayerBuff.h"
#include "game/diagnostics/DebugMode.h"
#include "game/diagnostics/serverlog/ServerLog.h"
#include "game/match/rooms/RoomManager.h"

using namespace engine;
using enum ShooterModeStatus;
using Project::Contracts::RoomPhase;
using Project::ServerLogging::ServerLog;

namespace {

RoomPhase PhaseOf(ShooterModeStatus status) {
    switch (status) {
        case None:
        case Voting: return RoomPhase::Waiting;
        case GameStartPause: return RoomPhase::Starting;
        case GameFinish: return RoomPhase::Finished;
        // The pause after a kill ends up here, so for the backend the match goes on.
        default: return RoomPhase::Playing;
    }
}

/// Name cards would give away hiding players, so they show only before and after the fight.
bool ShowsHeaders(ShooterModeStatus previous, ShooterModeStatus status) {
    // A start pause occurs before the first round and between rounds, so the status before it
    // decides: coming from Voting it shows the cards, coming from GameKillPause it hides them.
    const ShooterModeStatus decisive = status == GameStartPause ? previous : status;
    return decisive == Voting || decisive == GameFinish;
}

int64_t ServerNowMs() {
    const IServerRoomBridge* bridge = RoomManager::ServerBridge();
    return bridge ? bridge->NowMs() : UnixMilliseconds(Time::Utc());
}

}  // namespace

void NetworkRoomShooter::StartServerSide() {
    auto& keep = _subscriptions;
    keep.push_back(roomVariantIndex.Changed().Subscribe([this](int32_t, int32_t index) { OnVariantChanged(index); }));
    keep.push_back(shooterStatus.Changed().Subscribe(std::bind_front(&NetworkRoomShooter::OnStatusChanged, this)));
    keep.push_back(playerJoin().Subscribe([this](ClientId client) { OnPlayerJoin(client); }));
    keep.push_back(playerLeave().Subscribe([this](ClientId client) { OnPlayerLeave(client); }));
    // Variant 0, the one without a map, gets a counter as well, so the number of a variant is also
    // its index in the list.
    for (int variant = 0; variant < totalRoomCount(); ++variant) voteListByIndex.Add(0);
    shooterStatus.Set(Voting);
}

void NetworkRoomShooter::OnSpawn() {
    _hasWaited = IsWaitingRoom();
    NetworkRoom::OnSpawn();
}

/// The server charges whoever leaves once the map is chosen, so the client can't wait until it has loaded that map.
void NetworkRoomShooter::OnUpdate() {
    NetworkRoom::OnUpdate();
    if (_isPenaltyTaken || !IsSpawned() || !IsClient() || IsWaitingRoom()) return;
    const Ref<PlayerNetworkShooter> shooter = PlayerNetworkShooter::LocalOwnerNetworkShooter();
    if (!shooter) return;
    // Set only once the local shooter is found. Until then each frame tries again, and afterwards
    // the penalty isn't taken twice.
    _isPenaltyTaken = true;
    shooter->SetPinaltyRating();
}

void NetworkRoomShooter::OnDespawn() {
    if (IsClient()) NewPlayerBuff::LeaveRoom(*this);
    // Routines, the timer's callback and the subscriptions all refer to this room, so they have to
    // end before it does.
    StopAllRoutines();
    StopAndCancelLastTimer();
    _subscriptions.clear();
    for (const auto& shooter : _shooters.All()) shooter->ServerScore = nullptr;  // the sheet ends with the room
    NetworkRoom::OnDespawn();
}

void NetworkRoomShooter::ApplyClientRoomState() { NewPlayerBuff::TryStartMatch(*this); }

void NetworkRoomShooter::AnnounceKill(ClientId killer, ClientId dead, int32_t weaponKey, int32_t damageType) {
    onPlayerDieClient.RaiseGuarded("onPlayerDieClient", killer, dead, WeaponKey(weaponKey), DamageType(damageType));
}

// Players

void NetworkRoomShooter::OnPlayerJoin(ClientId client) {
    if (const char* problem = _shooters.Join(*_serverRoom, client)) {
        return LogMatchPlayerError("match_player_join_error", client, problem);
    }
    PlayerNetworkShooter& shooter = *_shooters.Find(client);
    // The sheet is keyed by player id, so somebody who rejoins continues with the same entry. The
    // shooter only points into the sheet, which is why leaving and despawning reset the pointer.
    if (MatchScoreSheet* sheet = _serverRoom->Sheet()) shooter.ServerScore = &sheet->Join(shooter.ServerPlayerId());
    // Passing Voting as the previous status makes a join during a start pause count as one before
    // the fight.
    shooter.showHeader.Set(ShowsHeaders(Voting, Status()));
    PlaceInVariant(shooter);
    if (IsWaitingRoom()) shooter.SetImmortal(true);
    shooter.DeathsAreDue.Subscribe(*this, [this] { SettleDeaths(); });
}

void NetworkRoomShooter::SettleDeath(const Ref<PlayerNetworkShooter>& shooter) {
    if (!shooter || !shooter->UncountedDeath) return;
    // The death is taken out before it is counted, so it counts once even if CountDeath leads back
    // here, as it does in a duel without a pause after the kill.
    CountDeath(shooter->OwnerClientId(), *std::exchange(shooter->UncountedDeath, std::nullopt));
}

void NetworkRoomShooter::SettleDeaths() {
    for (const auto& shooter : _shooters.All()) SettleDeath(shooter);
}

void NetworkRoomShooter::OnPlayerLeave(ClientId client) {
    const Ref<PlayerNetworkShooter> shooter = _shooters.Find(client);
    // Settled while the shooter still has its sheet entry and its place among the shooters,
    // because counting needs both.
    SettleDeath(shooter);
    // The leaver's last kill counts, too. In a duel it could take the victory from who stays.
    if (Mode() == GameModeType::Deathmatch) SettleDeaths();
    if (shooter) shooter->ServerScore = nullptr;
    if (const char* problem = _shooters.Leave(client)) LogMatchPlayerError("match_player_leave_error", client, problem);
    WithdrawVote(client);
}

void NetworkRoomShooter::LogMatchPlayerError(const char* event, ClientId client, const char* reason) const {
    ServerLog::Error(event, {{"room", RoomId()}, {"cid", client}, {"reason", reason}});
}

void NetworkRoomShooter::PlaceInVariant(PlayerNetworkShooter& shooter) const {
    shooter.currentShooterMode.Set(IsWaitingRoom() ? GameModeType::Polygon : Mode());
    // The waiting room has no entry in the config, and vote index 0 would throw, so it takes the
    // infinite reach of a default entry.
    shooter.MapReach =
        IsWaitingRoom() ? MapVotingEntry().reach : MapVotingConfig()->GetMapByVoteIndex(roomVariantIndex.Value()).reach;
}

void NetworkRoomShooter::SetImmortal(bool value) {
    if (!value) _serverImmortal = false;
    for (const auto& shooter : _shooters.All()) shooter->SetImmortal(value);
    DebugMode::Log("Для всех игроков в комнате {} Immortal = {}", RoomId(), value);
}

void NetworkRoomShooter::SetImmortalByStatus(ShooterModeStatus status) {
    if (IsWaitingRoom() || status == GameKillPause || status == GameFinish) return SetImmortal(true);
    if (status == GameRun) return SetImmortal(false);
    if (status == GameStartPause && !_serverImmortal) SetImmortal(true);
}

// Status

void NetworkRoomShooter::OnVariantChanged(int32_t variant) {
    for (const auto& shooter : _shooters.All()) PlaceInVariant(*shooter);
    // The choice of a map ends the waiting room without a change of status, so immortality has to
    // be decided again here.
    SetImmortalByStatus(Status());
    // Maps count from 1, so a return to variant 0 doesn't mark a battle.
    if (variant >= 1 && _serverRoom->Sheet()) _serverRoom->Sheet()->MarkBattleStarted(ServerNowMs());
}

void NetworkRoomShooter::OnStatusChanged(ShooterModeStatus previous, ShooterModeStatus status) {
    SetImmortalByStatus(status);
    for (const auto& shooter : _shooters.All()) shooter->showHeader.Set(ShowsHeaders(previous, status));
    LogStatusChangedOnServer(previous, status);
    _serverRoom->SetPhase(PhaseOf(status), PhaseEndsAtMs(PhaseOf(status)));
}

std::optional<int64_t> NetworkRoomShooter::PhaseEndsAtMs(RoomPhase phase) const {
    return phase == RoomPhase::Starting ? _timerEndsAtMs : std::nullopt;
}

void NetworkRoomShooter::LogStatusChangedOnServer(ShooterModeStatus previous, ShooterModeStatus status) {
    const std::string room = RoomId();
    const GameModeType mode = _serverRoom->Mode;
    const int32_t occupancy = _serverRoom->CurrentPlayerCount();
    ServerLog::Info(
        "match_state_changed",
        {{"room", room}, {"mode", mode}, {"state_old", previous}, {"state_new", status}, {"occupancy", occupancy}});
    // Later rounds of a duel find the start time set, so the match is logged as started only once.
    if (status == GameRun && !_matchStartedAt) {
        _matchStartedAt = Time::Real();
        ServerLog::Info("match_started",
                        {{"room", room}, {"mode", mode}, {"occupancy", occupancy}, {"code", roomVariantIndex.Value()}});
    } else if (status == GameFinish && _matchStartedAt) {
        // The exchange empties the start time, so a repeated GameFinish logs nothing. 92.5 seconds
        // become 92500 ms.
        const auto elapsedMs = int64_t((Time::Real() - *std::exchange(_matchStartedAt, std::nullopt)) * 1000);
        ServerLog::Info("match_finished",
                        {{"room", room}, {"mode", mode}, {"dur_ms", elapsedMs}, {"occupancy", occupancy}});
    }
}

void NetworkRoomShooter::ReturnToVoting() {
    // Goes first, or the callback of the abandoned countdown would still start the game.
    StopAndCancelLastTimer();
    timerMode.Set(TimerType::None);
    timer.Set(0);
    shooterStatus.Set(Voting);
}

// Votes

void NetworkRoomShooter::OnAddVote(Sender sender, ClientId networkID, int32_t number) {
    if (!IsValidVote(sender, networkID, number)) return;
    // Takes back the earlier vote, so each player holds one: changing from 2 to 3 lowers counter 2
    // and raises counter 3.
    WithdrawVote(networkID);
    votesByNetworkId[networkID] = number;
    voteListByIndex.Set(size_t(number), voteListByIndex[size_t(number)] + 1);
}

void NetworkRoomShooter::OnRemoveVote(Sender sender, ClientId networkID, int32_t number) {
    if (!IsValidVote(sender, networkID, number)) return;
    const auto vote = votesByNetworkId.find(networkID);
    // A number other than the current vote is ignored, so after a change from 2 to 3 a belated
    // removal of 2 does no harm.
    if (vote != votesByNetworkId.end() && vote->second == number) WithdrawVote(networkID);
}

bool NetworkRoomShooter::IsValidVote(Sender sender, ClientId networkID, int32_t number) {
    // Clients may vote only in their own name, and their votes have to pass the call limit, too.
    if (networkID != sender.client || !AllowWeaponRpc(sender.client, CallKind::Vote)) return false;
    if (number >= 0 && size_t(number) < voteListByIndex.Count()) return true;
    // Being static, the limit is shared by all rooms of the process.
    if (static LogLimit limit; limit.Allows()) {
        ServerLog::Warn("vote_out_of_range", {{"room", RoomId()}, {"cid", networkID}, {"code", number}});
        Log::Error("Votes out exception: {}", number);
    }
    return false;
}

// Does nothing for a client without a vote. Since each stored vote has raised its counter by one,
// no counter falls below 0.
void NetworkRoomShooter::WithdrawVote(ClientId client) {
    const auto vote = votesByNetworkId.extract(client);
    if (vote) voteListByIndex.Set(size_t(vote.mapped()), voteListByIndex[size_t(vote.mapped())] - 1);
}

// Draws at random among the maps with the most votes: counters of 0, 2, 1, 2 leave variants 1 and
// 3. Without any votes all maps tie at 0. Index 0 is left out, so there has to be at least one
// variant besides it.
int32_t NetworkRoomShooter::GetResultVotes() const {
    std::vector<int32_t> candidates;
    const int32_t most = *std::max_element(voteListByIndex.begin() + 1, voteListByIndex.end());
    for (size_t variant = 1; variant < voteListByIndex.Count(); ++variant) {
        if (voteListByIndex[variant] == most) candidates.push_back(int32_t(variant));
    }
    return candidates[size_t(Random::Shared().Range(0, int(candidates.size())))];
}

// Countdown

void NetworkRoomShooter::StartTimer(TimerType type, int32_t totalTime, std::function<void()> timerIsOver) {
    if (_runTimer != 0) {
        ServerLog::Error("timer_overlap", {{"room", RoomId()}});
        Log::Error("Запущен второй таймер, который будет перебивать первый.. с этим нужно быть внимательнее");
    }
    timerMode.Set(type);
    timer.Set(totalTime);
    // Leaves before a routine or an end time is stored, so the callback can start the next timer
    // itself.
    if (totalTime <= 0) return timerIsOver();
    _timerEndsAtMs = ServerNowMs() + int64_t(totalTime) * 1000;
    _runTimer = StartRoutine(RunTimer(totalTime, std::move(timerIsOver)));
}

Routine NetworkRoomShooter::RunTimer(int32_t totalTime, std::function<void()> timerIsOver) {
    // Each second is measured from the start, so that the end is the one that the backend was told.
    const double endsAt = Time::Real() + totalTime;
    for (int32_t left = totalTime - 1; left >= 0; --left) {
        // Waiting for a fixed moment keeps delays from adding up. With 3 seconds from 100.0, the
        // steps are due at 101, 102 and 103, and if the first comes at 101.2, the next wait is
        // only 0.8.
        co_yield RoutineWait::RealSeconds(endsAt - left - Time::Real());
        timer.Set(left);
    }
    // Cleared before the callback, which often starts the next timer: that one would be logged as
    // an overlap, and a later reset would wipe out its end.
    _runTimer = 0;
    _timerEndsAtMs.reset();
    timerIsOver();
}

// Ends the countdown without calling its callback. The timer value that players see stays as it
// was, so ReturnToVoting sets it to 0 itself.
void NetworkRoomShooter::StopAndCancelLastTimer() {
    StopRoutine(std::exchange(_runTimer, 0));
    _timerEndsAtMs.reset();
}

void NetworkRoomShooter::StartTimedStatus(ShooterModeStatus status, TimerType type, int32_t seconds,
                                          std::function<void()> next) {
    // The countdown comes first, since the report of the status carries its end. But a zero-length one completes
    // immediately, and the status must not overwrite the one that follows it.
    if (seconds <= 0) shooterStatus.Set(status);
    StartTimer(type, seconds, std::move(next));
    if (seconds > 0) shooterStatus.Set(status);
}
