/*
 * Moves one client network through Idle, Connecting, Online and Stopping. An entry is a chain of
 * coroutines that leaves the old room, tries the seat's routes until the server admits the player,
 * then waits for the room; each step yields a fault or nothing, and EnterAsync turns the outcome
 * into a result. Network events record what happened in _attempt while Connecting and in _link
 * while Online, and the waiting coroutines or Tick act on it later. An online connection that ends
 * by itself is reported from Tick, so its handlers run outside the network's own callbacks.
 */
#include "game/net/gameserver/GameServerConnection.h"

#include "engine/core/Log.h"
#include "engine/frame/FrameLoop.h"
#include "engine/math/Random.h"
#include "engine/text/EnumNames.h"
#include "game/net/contracts/TicketPayload.h"

#include <fmt/ranges.h>

#include <algorithm>

namespace Project::Net::GameServer {

using namespace engine;
using Contracts::SeatFailReason;
using enum GameServerConnectionState;

static constexpr double retryPauseSeconds = 0.3;
static constexpr double retryPauseJitterSeconds = 0.3;
static constexpr double endless = std::numeric_limits<double>::infinity();

// Shared by the coroutines of one EnterAsync call. The mutable fields record progress as Connect
// and EnterRoom go, so that Finish can tell how far a failed or cancelled entry came.
struct GameServerConnection::Entry {
    const SeatOffer offer;
    const double startedAt;
    const int generation;
    const CancellationToken token;
    // Stays 0 when the entry ends before its first attempt, for example for want of a ticket.
    int attempts = 0;
    Contracts::RouteKind routeKind{};
    EnterStage stage{};
};

GameServerConnection::GameServerConnection(std::shared_ptr<IGameServerNetwork> network,
                                           std::shared_ptr<Services::TickScheduler> scheduler,
                                           App::ConnectionPolicy policy, RouteEnvironment routes,
                                           std::function<RoomEntryProfile()> profile, std::function<double()> random)
    : _network(std::move(network)),
      _scheduler(std::move(scheduler)),
      _policy(std::move(policy)),
      _routes(std::move(routes)),
      _profile(std::move(profile)),
      _random(std::move(random)) {
    if (!_network) throw std::invalid_argument("network");
    if (!_scheduler) throw std::invalid_argument("scheduler");
    auto follow = [this](auto& event, auto handler) { _subscriptions.push_back(event.Subscribe(std::move(handler))); };
    follow(_network->ClientDisconnected, [this](const std::string& reason) { OnDisconnected(reason); });
    follow(_network->TransportFailed, [this] { OnTransportFailed(); });
    follow(_network->ClientStopped, [this] { OnStopped(); });
    // The flag stays set until Connect resets _attempt, and signals outside Connecting are
    // ignored.
    follow(_network->RoomSpawned, [this] { _attempt.isRoomSpawned |= _state == Connecting; });
    follow(_network->RoomReady, [this] { _attempt.isRoomReady |= _state == Connecting; });
    follow(_network->ConnectionSilent, [this](const GameServerLivenessTimeoutInfo& info) { OnSilent(info); });
}

// Cancelling _lifetime reaches an entry through its linked token and a leave through
// WaitUntilStopped, so neither keeps waiting for the network.
void GameServerConnection::Dispose() {
    _subscriptions.clear();
    _lifetime.Cancel();
}

void GameServerConnection::SetState(GameServerConnectionState state) {
    // The new state is stored before the event is raised, so handlers that read State() see it.
    // Setting the same state again raises nothing.
    if (std::exchange(_state, state) != state) StateChanged.Raise(state);
}

int64_t GameServerConnection::MillisecondsSince(double moment) const {
    // A moment in the future counts as 0, and fractions of a millisecond are cut off.
    return int64_t(std::max(0.0, _scheduler->Now() - moment) * 1000);
}

void GameServerConnection::Tick() {
    // Goes first, so that the checks below see any state change made during the scheduler's tick.
    _scheduler->Tick();
    // Finishes a stop that an ended entry left in progress. While _entering is set, the entry
    // itself decides the next state.
    if (_state == Stopping && !_entering && _network->IsStopped()) SetState(Idle);
    if (FrameLoop::IsQuitting()) return;  // a connection closed by the game itself is not a loss
    // IsStopped is checked too, because a client that stopped just before the state became Online
    // marked only _attempt, not _link.
    if (_state == Online && (_link.isLost || _network->IsStopped())) HandleLostLink();
}

// Entering

Task<EnterResult> GameServerConnection::EnterAsync(SeatOffer offer, CancellationToken token) {
    // Raised before the older entry is cancelled, so that however soon that entry resumes, it
    // finds itself outdated and leaves the state alone.
    const int generation = ++_generation;
    if (_entering) std::exchange(_entering, std::nullopt)->Cancel();
    const auto source = CancellationSource::Linked({token, _lifetime.Token()});
    _entering = source;
    const EntryPtr entry(new Entry{std::move(offer), _scheduler->Now(), generation, source.Token()});

    std::optional<Fault> fault;
    bool isBroken = false;
    try {
        fault = co_await Run(entry);
    } catch (const OperationCanceled&) {
        fault = Fault{SeatFailReason::Cancelled};
        // An exception skips the StopClient that precedes ordinary faults, so the client may still
        // be running and is shut down below.
        isBroken = true;
    } catch (const std::exception& error) {
        Log::Error("[GameServerConnection] Enter by seat {} broke: {}", entry->offer.SeatId(), error.what());
        fault = Fault{SeatFailReason::TransportError};
        isBroken = true;
    }
    // A newer entry has taken over the state, and the network with it.
    if (fault && generation == _generation && _state == Connecting) {
        // An entry cancelled while still leaving the old room is in Stopping and doesn't get here;
        // Tick brings it to Idle once _entering is cleared.
        if (isBroken && !_network->IsStopped()) {
            SetState(Stopping);
            _network->Shutdown(true);
        }
        // A shutdown may need more time. Stopping then lasts until Tick sees the network stopped.
        SetState(_network->IsStopped() ? Idle : Stopping);
    }
    // A newer call, even one made by a StateChanged handler just above, has stored its own source,
    // which must stay.
    if (_entering == source) _entering.reset();
    co_return Finish(*entry, std::move(fault));
}

EnterResult GameServerConnection::Finish(const Entry& entry, std::optional<Fault> fault) {
    // Counted from the call to EnterAsync, so it includes leaving the previous room.
    const int64_t elapsedMs = MillisecondsSince(entry.startedAt);
    if (!fault) {
        Log::Info("[GameServerConnection] In room: seat {}, server {}, via {}, attempt {}, {} ms",
                  entry.offer.ToString(), entry.offer.seat.server.instanceId, entry.routeKind, entry.attempts,
                  elapsedMs);
        return EnterResult::Entered(entry.offer, entry.attempts, entry.routeKind, elapsedMs);
    }
    const EnterFailure failure{fault->reason, fault->code, entry.attempts, entry.routeKind, elapsedMs, entry.stage};
    // A cancelled entry still returns a failed result, but isn't worth a warning.
    if (!failure.IsCancelled()) {
        Log::Warning("[GameServerConnection] Enter by seat {} failed: {}", entry.offer.SeatId(), failure.ToString());
    }
    return EnterResult::Failed(entry.offer, failure);
}

Task<std::optional<GameServerConnection::Fault>> GameServerConnection::Run(EntryPtr entry) {
    if (_state == Online) co_await LeaveCurrentRoom(LeaveReasons::SeatChange, entry->token);
    // Set before the client is stopped, so events of that stop land in _attempt, which Connect
    // clears before each attempt.
    SetState(Connecting);
    co_await StopClient(entry->token);
    co_await _network->ReleaseDetachedSceneAsync();
    // Releasing the scene takes no token, so a cancellation during it is noticed only here, before
    // a new connection begins.
    entry->token.ThrowIfCancelled();
    std::optional<Fault> fault = co_await Connect(entry);
    if (!fault) fault = co_await EnterRoom(entry);
    if (fault) co_return fault;
    StepChanged.Raise(EnterStep::RoomReady);
    // The seat and a fresh link must be in place before Online is announced: StateChanged handlers
    // may read Current(), and HandleLostLink relies on Online having a seat.
    _current = entry->offer;
    _link = {.onlineSince = _scheduler->Now()};
    SetState(Online);
    co_return std::nullopt;
}

/// Ends without a fault once the server has let the player in.
Task<std::optional<GameServerConnection::Fault>> GameServerConnection::Connect(EntryPtr entry) {
    // The reference stays valid across the awaits because this coroutine holds the entry by its
    // own shared pointer.
    const Contracts::SeatAssignedEvent& seat = entry->offer.seat;
    std::vector<std::string> skipped;
    const auto endpoints = GameServerRoutes::Usable(seat.server.routes, _routes, skipped);
    if (!skipped.empty()) {
        Log::Warning("[GameServerConnection] Seat {}: routes skipped: {}", seat.seatId, fmt::join(skipped, "; "));
    }
    if (seat.ticket.empty()) co_return Fault{SeatFailReason::TransportError, EnterFailureCodes::NoTicket};
    if (endpoints.empty()) co_return Fault{SeatFailReason::TransportError, EnterFailureCodes::NoRoute};

    const double expiresAt = entry->offer.ExpiresAt();
    // The time limit counts from the start of the entry, not from the first attempt. With a limit
    // of 20 s and a seat that expires after 15 s, the attempts end at 15 s.
    const double totalDeadline = std::min(entry->startedAt + _policy.roomEnterTotalTimeout, expiresAt);
    // Each usable endpoint gets a turn even if the policy allows fewer attempts: 2 attempts with 3
    // endpoints become 3.
    const int maxAttempts = std::max({1, _policy.roomEnterAttempts, int(endpoints.size())});
    // Returned as it is when leaving the old room used up the time and no attempt was made.
    Fault fault{SeatFailReason::ConnectTimeout};
    for (int attempt = 1; attempt <= maxAttempts; ++attempt) {
        // Checked before the total deadline, which is never later than the expiry; otherwise an
        // expired seat would be reported as a timeout.
        if (_scheduler->Now() >= expiresAt) co_return Fault{SeatFailReason::Expired};
        if (_scheduler->Now() >= totalDeadline) break;
        const GameServerEndpoint& endpoint = GameServerRoutes::ForAttempt(endpoints, attempt);
        entry->attempts = attempt;
        entry->routeKind = endpoint.kind;
        // Signs left from the previous attempt would end the next wait at once. Cleared before
        // StartClient, so that whatever it triggers is kept.
        _attempt = {};
        if (!_network->ApplyEndpoint(endpoint)) {
            fault = {SeatFailReason::TransportError, EnterFailureCodes::TransportConfig};
            // Nothing was started, so the next attempt follows without a pause.
            continue;
        }
        if (!_network->StartClient(Contracts::TicketBytes::Of(seat.ticket))) {
            fault = {SeatFailReason::TransportError, EnterFailureCodes::StartClientFailed};
            // A failed start is retried only at a different endpoint. With 2 endpoints and 4
            // attempts, a failure in attempt 2 ends the loop, since attempt 3 would use the same
            // endpoint again.
            const bool hasOther =
                attempt < maxAttempts && GameServerRoutes::ForAttempt(endpoints, attempt + 1) != endpoint;
            Log::Warning("[GameServerConnection] Attempt {}/{} via {}: StartClient failed{}", attempt, maxAttempts,
                         endpoint.ToString(), hasOther ? ", trying the next route" : "");
            co_await StopClient(entry->token);
            if (hasOther) continue;
            break;
        }
        StepChanged.Raise(EnterStep::Connecting);

        // Each attempt leaves the later ones their share of the time.
        const double now = _scheduler->Now();
        // With 12 s left and 3 attempts to go, the first may take 4 s, or less if the policy's
        // limit is lower. Time that a quick failure leaves unused is divided among the later ones.
        const double share = (totalDeadline - now) / (maxAttempts - attempt + 1);
        const double deadline = std::min(now + std::min(_policy.roomEnterAttemptTimeout, share), totalDeadline);
        const std::optional<Fault> failed = co_await WaitForAdmission(entry, deadline);
        // A rejection is the server's own answer, so no other route is tried. After other faults
        // the client is already stopped and the next attempt can start it.
        if (!failed || failed->reason == SeatFailReason::Rejected) co_return failed;
        fault = *failed;
        Log::Warning("[GameServerConnection] Attempt {}/{} via {} failed: {}", attempt, maxAttempts,
                     endpoint.ToString(), fault.reason);
        if (_scheduler->Now() >= expiresAt) co_return Fault{SeatFailReason::Expired};
        // No pause when no attempt would follow it.
        if (attempt == maxAttempts || _scheduler->Now() >= totalDeadline) break;
        const double random = _random ? _random() : Random::Shared().Unit();
        co_await _scheduler->Delay(retryPauseSeconds + retryPauseJitterSeconds * random, entry->token);
    }
    co_await StopClient(entry->token);
    co_return fault;
}

/// Leaves the client stopped unless the server lets the player in.
Task<std::optional<GameServerConnection::Fault>> GameServerConnection::WaitForAdmission(EntryPtr entry,
                                                                                        double deadline) {
    co_await _scheduler->WaitUntil(
        [this] { return _network->LocalPlayer() || _attempt.isOver || !_network->IsListening(); }, deadline,
        entry->token);
    // Checked before the signs of failure: a player who was admitted and dropped in the same
    // moment goes on to EnterRoom, which notices the drop.
    if (_network->LocalPlayer()) co_return std::nullopt;
    // Must be read before StopClient, because stopping sets isOver and ends the listening, and a
    // timeout would then look like a broken transport.
    const bool hasRunOut = !_attempt.isOver && _network->IsListening();
    Fault fault{hasRunOut ? SeatFailReason::ConnectTimeout : SeatFailReason::TransportError};
    // A reason from the server outweighs both other causes and becomes the fault's code.
    if (!_attempt.reason.empty()) fault = {SeatFailReason::Rejected, _attempt.reason};
    co_await StopClient(entry->token);
    co_return fault;
}

// Waits in two phases: a limited one for the first sign of the room, then an unlimited one for its
// loading. The total deadline of Connect doesn't apply here.
Task<std::optional<GameServerConnection::Fault>> GameServerConnection::EnterRoom(EntryPtr entry) {
    entry->stage = EnterStage::Enter;
    StepChanged.Raise(EnterStep::Admitted);
    _network->LocalPlayer()->EnterRoom(_profile ? _profile() : RoomEntryProfile{});
    auto isOver = [this] { return _attempt.isOver || !_network->IsClient(); };
    // Readiness alone also ends this wait, so a missing spawn signal doesn't fail the entry.
    co_await _scheduler->WaitUntil(
        [this, isOver] { return _attempt.isRoomSpawned || _attempt.isRoomReady || isOver(); },
        _scheduler->Now() + _policy.roomEnterAttemptTimeout, entry->token);
    if (!_attempt.isRoomSpawned && !_attempt.isRoomReady) {
        co_return co_await FailAfterAdmission(entry, EnterFailureCodes::RoomTimeout);
    }
    entry->stage = EnterStage::RoomLoad;
    StepChanged.Raise(EnterStep::RoomSpawned);
    // Loading may take as long as it needs; only readiness, a lost connection or a cancellation
    // ends it.
    co_await _scheduler->WaitUntil([this, isOver] { return _attempt.isRoomReady || isOver(); }, endless, entry->token);
    // No timeout code, because this wait can't run out of time.
    if (!_attempt.isRoomReady) co_return co_await FailAfterAdmission(entry, std::nullopt);
    co_return std::nullopt;
}

Task<std::optional<GameServerConnection::Fault>> GameServerConnection::FailAfterAdmission(
    EntryPtr entry, std::optional<std::string> timeoutCode) {
    // The reason and the drop are read before StopClient, whose own stop would otherwise count as
    // a drop and hide a timeout.
    const std::string reason = _attempt.reason;
    const bool wasDropped = _attempt.isOver || !_network->IsClient();
    co_await StopClient(entry->token);
    if (!reason.empty()) co_return Fault{SeatFailReason::Rejected, reason};
    if (!wasDropped && timeoutCode) co_return Fault{SeatFailReason::ConnectTimeout, timeoutCode};
    co_return Fault{SeatFailReason::TransportError};
}

// Leaving

Task<bool> GameServerConnection::LeaveAsync(std::string reason, bool keepScene) {
    if (_state == Connecting) {
        // The cancelled EnterAsync shuts the client down; this call only waits for that. It
        // returns false because no room had been entered yet.
        if (_entering) std::exchange(_entering, std::nullopt)->Cancel();
        co_await WaitUntilStopped();
        if (_state == Stopping) SetState(Idle);
        co_return false;
    }
    // An online state without a client is a loss, which Tick reports, not a leave.
    if (_state != Online || !_network->IsClient()) co_return false;
    co_await LeaveCurrentRoom(std::move(reason));
    if (!keepScene) co_await _network->ReleaseDetachedSceneAsync();
    co_return true;
}

Task<> GameServerConnection::LeaveCurrentRoom(std::string reason, CancellationToken token) {
    IGameServerPlayer* player = _network->LocalPlayer();
    // Set before the shutdown, so that OnStopped and Tick don't take a deliberate leave for a lost
    // connection.
    SetState(Stopping);
    _current.reset();
    try {
        // A failure to tell the server must not prevent the leave, so the shutdown follows either
        // way.
        if (player) player->LeaveRoom(reason);
    } catch (const std::exception& error) {
        Log::Warning("[GameServerConnection] LeaveRoomServerRpc({}) was not sent: {}", reason, error.what());
    }
    // Requested before the shutdown. The callers release the scene afterwards, unless LeaveAsync
    // was asked to keep it.
    _network->KeepSceneOnNextDespawn();
    if (!_network->ShutdownInProgress()) _network->Shutdown(false);
    co_await WaitUntilStopped(token);
    // A new entry may have begun during the wait and set Connecting, which must not be turned into
    // Idle.
    if (_state == Stopping) SetState(Idle);
}

Task<> GameServerConnection::StopClient(CancellationToken token) {
    // Can be called in any state: a stopped client is left alone, and a shutdown in progress is
    // only waited for.
    if (!_network->IsStopped() && !_network->ShutdownInProgress()) _network->Shutdown(true);
    co_await WaitUntilStopped(token);
}

Task<> GameServerConnection::WaitUntilStopped(CancellationToken token) {
    // Dispose ends the wait through _lifetime even when the caller passed no token.
    const auto either = CancellationSource::Linked({token, _lifetime.Token()});
    co_await _scheduler->WaitUntil([this] { return _network->IsStopped(); }, endless, either.Token());
}

// Losing the connection

void GameServerConnection::OnDisconnected(const std::string& rawReason) {
    // Texts with this prefix, and those that come with a local transport shutdown, are not the
    // server's words and count as no reason. While Connecting, a server text "full" leads to
    // Rejected with code "full", a prefixed one to TransportError.
    const bool isServersOwn = !rawReason.starts_with("[Disconnect Event]") &&
                              _network->TransportDisconnectEvent() != DisconnectEvent::TransportShutdown;
    const std::string reason = isServersOwn ? rawReason : "";
    if (_state == Connecting) {
        _attempt.isOver = true;
        // An empty reason doesn't erase one that came earlier in the attempt.
        if (!reason.empty()) _attempt.reason = reason;
    } else if (_state == Online && !_link.isSilent) {
        // Not reached once the watchdog has fired: its own shutdown causes this event too, and
        // would replace the recorded cause.
        _link.reason = reason;
        CaptureDisconnect();
        const auto event = _network->TransportDisconnectEvent();
        Log::Warning("[GameServerConnection] Disconnected by the network: transport \"{}\", reason \"{}\"",
                     event ? EnumName(*event) : "", reason);
    }
}

void GameServerConnection::OnTransportFailed() {
    if (_state == Connecting) {
        _attempt.isOver = true;
    } else if (_state == Online && !_link.isSilent) {
        // Set before the capture, which derives closed_by from it.
        _link.hasTransportFailed = true;
        CaptureDisconnect();
    }
}

void GameServerConnection::OnStopped() {
    if (FrameLoop::IsQuitting()) return;
    // Only marks the loss; the next Tick reports it.
    if (_state == Online) _link.isLost = true;
    if (_state == Connecting) _attempt.isOver = true;
}

void GameServerConnection::OnSilent(const GameServerLivenessTimeoutInfo& info) {
    if (_state == Idle) return;
    if (_state != Online || !_network->IsClient()) {
        return Log::Warning(
            "[GameServerConnection] Liveness watchdog fired ({} pings unanswered), nothing to drop: "
            "state {}",
            info.unansweredPings, _state);
    }
    // Set before the capture and the shutdown: the capture then names the watchdog, and the events
    // that the shutdown causes leave the record alone.
    _link.isSilent = true;
    _link.reason = GameServerLivenessWatchdog::TimeoutDisconnectReason;
    CaptureDisconnect(&info);
    Log::Warning(
        "[GameServerConnection] Game server is silent: {} pings unanswered, {} pongs in total, {}; dropping "
        "the connection",
        info.unansweredPings, info.totalPongs,
        info.totalPongs > 0 ? "answers stopped mid-connection" : "the server answered no ping at all");
    _network->Shutdown(true);
}

/// The connection's details vanish with it, so they are captured at every sign of a disconnect.
void GameServerConnection::CaptureDisconnect(const GameServerLivenessTimeoutInfo* silence) {
    // After a watchdog drop _link.reason holds the client's own code, so it isn't passed off as
    // the server's.
    const std::string reason = _link.isSilent ? "" : _link.reason;
    LinkProperties properties{
        {"closed_by", GameServerDisconnect::ClosedBy(_link.isSilent, !reason.empty(), _link.hasTransportFailed,
                                                     _network->TransportDisconnectEvent())},
        {"net_reason", reason}};
    if (silence) {
        properties["unanswered_pings"] = std::to_string(silence->unansweredPings);
        properties["last_ping_ms"] = std::to_string(silence->lastAveragePingMs);
        properties["pongs_total"] = std::to_string(silence->totalPongs);
        properties["never_answered"] = silence->totalPongs == 0 ? "1" : "0";
    }
    // Needs the properties before the next line moves them away. A later sign of the same
    // disconnect repeats the capture with all flags gathered so far.
    _link.description = _network->DescribeLink(properties, std::max(0.0, _scheduler->Now() - _link.onlineSince));
    _link.properties = std::move(properties);
}

void GameServerConnection::HandleLostLink() {
    // Covers a stop that came without any earlier sign.
    if (!_link.properties) CaptureDisconnect();
    // The link, the seat and the state are all cleared before Disconnected is raised, so a handler
    // can start a new entry right away.
    Link link = std::exchange(_link, {});
    const auto event = _network->TransportDisconnectEvent();
    const GameServerDisconnect disconnect{.seat = *std::exchange(_current, std::nullopt),
                                          .code = link.reason,
                                          .closedBy = (*link.properties)["closed_by"],
                                          .transportEvent = event ? EnumName(*event) : "",
                                          .uptimeMs = MillisecondsSince(link.onlineSince),
                                          .properties = *link.properties,
                                          .linkState = link.description};
    SetState(Idle);
    Log::Warning("[GameServerConnection] Lost the game server: seat {}, {}, {}", disconnect.seat.ToString(),
                 disconnect.ToString(), disconnect.linkState);
    Disconnected.Raise(disconnect);
}

}  // namespace Project::Net::GameServer
