/*
 * Runs one room entry as a loop: get a seat if none is at hand, try to enter it, and on a failure
 * let the policy choose between another request and an end. What belongs to a single entry is in
 * its Run, which the coroutines share by pointer. The retry counter and the shown problem belong
 * to the flow instead, so RetryNow reaches an entry that is already waiting. A step that returns
 * an outcome ends the loop, and one that returns nothing lets it go on.
 */
#include "game/net/gameserver/RoomEntryFlow.h"

#include "engine/core/Log.h"
#include "engine/text/EnumNames.h"

namespace Project::Net::GameServer {

using namespace engine;
using Realtime::ConnectivityDiagnosis;
using Realtime::ConnectivityState;

// The cast works because GoToLobby to SessionEnded have the same numbers, 1 to 4, in both enums,
// so they must be changed together. The range check keeps out the rest: Recover is 5 and would
// otherwise turn into Cancelled.
RoomEntryOutcome RoomEntryOutcome::From(const RoomEntryDecision& decision, int failedSeats,
                                        std::optional<EnterFailure> lastFailure) {
    if (decision.action < RoomEntryAction::GoToLobby || decision.action > RoomEntryAction::SessionEnded) {
        throw std::invalid_argument(fmt::format("{} does not end the entry", decision.action));
    }
    return {.kind = RoomEntryOutcomeKind(int(decision.action)),
            .notice = decision.notice,
            .code = decision.code,
            .failedSeats = failedSeats,
            .lastFailure = std::move(lastFailure)};
}

std::string RoomEntryOutcome::ToString() const {
    if (entered) return entered->ToString();
    return fmt::format("{} {} {} after {} failed seats", kind, notice, code, failedSeats);
}

RoomEntryFlow::RoomEntryFlow(std::shared_ptr<IRoomEnterer> enterer, std::shared_ptr<ISeatProvider> seats,
                             RoomEntryPolicy policy, std::shared_ptr<Services::TickScheduler> scheduler,
                             std::shared_ptr<Realtime::IConnectivityDiagnostics> diagnostics)
    : _enterer(std::move(enterer)),
      _seats(std::move(seats)),
      _policy(std::move(policy)),
      _scheduler(std::move(scheduler)),
      _diagnostics(std::move(diagnostics)) {
    if (!_enterer) throw std::invalid_argument("enterer");
    if (!_seats) throw std::invalid_argument("seats");
    if (!_scheduler) throw std::invalid_argument("scheduler");
}

Task<RoomEntryOutcome> RoomEntryFlow::RunAsync(RoomEntryGoal goal, std::optional<SeatOffer> seat,
                                               CancellationToken token) {
    if (!seat && !goal.first) throw std::invalid_argument(goal.ToString() + " enters only by a seat from the node");
    // Read before the goal is moved into the run below. With a given seat and no first request,
    // this holds the retry request.
    const SeatRequest request = goal.first.value_or(goal.retry);
    const RunPtr run(new Run{.goal = std::move(goal),
                             .token = std::move(token),
                             .offer = std::move(seat),
                             .request = request,
                             .seenRetries = _retries});
    RoomEntryOutcome outcome;
    // The error is kept rather than left to escape, so that the problem is cleared on every way
    // out, before the caller sees a result or an exception. Cancellation becomes an ordinary
    // outcome.
    std::exception_ptr error;
    try {
        outcome = co_await Try(run);
    } catch (const OperationCanceled&) {
        outcome = {
            .kind = RoomEntryOutcomeKind::Cancelled, .failedSeats = run->failedSeats, .lastFailure = run->lastFailure};
    } catch (...) {
        error = std::current_exception();
    }
    SetProblem(std::nullopt);
    if (error) std::rethrow_exception(error);
    co_return outcome;
}

Task<RoomEntryOutcome> RoomEntryFlow::Try(RunPtr run) {
    for (;;) {
        std::optional<RoomEntryOutcome> outcome;
        if (!run->offer) outcome = co_await FindSeat(run);
        // A seat just found is entered in the same pass. After a refusal there is still no offer,
        // so the loop starts again with the request that Pause has set.
        if (!outcome && run->offer) outcome = co_await EnterSeat(run);
        if (outcome) co_return *outcome;
    }
}

Task<std::optional<RoomEntryOutcome>> RoomEntryFlow::FindSeat(RunPtr run) {
    const RoomEntryGoal& goal = run->goal;
    const std::optional<SeatRequestResult> result = co_await RequestSeat(run);
    // Running out of time is not a refusal: it isn't counted as a failed seat, the policy isn't
    // asked, and the entry ends here.
    if (!result) {
        Log::Warning("[RoomEntryFlow] {}: no seat for {} in time, to the lobby", goal.ToString(),
                     run->request.ToString());
        const bool isRejoin = goal.target == EnterTarget::Rejoin;
        co_return RoomEntryOutcome{.kind = RoomEntryOutcomeKind::GoToLobby,
                                   .notice = isRejoin ? LobbyNotice::RejoinFailed : LobbyNotice::MatchEnterFailed,
                                   .code = isRejoin ? "" : "timeout",
                                   .failedSeats = run->failedSeats,
                                   .lastFailure = run->lastFailure};
    }
    if (result->seat) {
        run->offer = result->seat;
        co_return std::nullopt;
    }
    CountFailure(*run);
    // A refusal is now the latest trouble, so an older failure to enter must not be shown as its
    // cause.
    run->lastFailure.reset();
    const RoomEntryDecision decision =
        _policy.AfterSeatRefused(goal, result->code, run->failedSeats, _scheduler->Now(), run->failedSinceRetry);
    Log::Warning("[RoomEntryFlow] {}: {} refused with {}, next: {}", goal.ToString(), run->request.ToString(),
                 result->code, decision.ToString());
    if (decision.action != RoomEntryAction::RequestSeat) {
        co_return RoomEntryOutcome::From(decision, run->failedSeats, {});
    }
    co_await Pause(run, decision);
    co_return std::nullopt;
}

Task<std::optional<RoomEntryOutcome>> RoomEntryFlow::EnterSeat(RunPtr run) {
    const RoomEntryGoal& goal = run->goal;
    const EnterResult result = co_await _enterer->EnterAsync(*run->offer, run->token);
    if (result.IsOk()) {
        co_return RoomEntryOutcome{
            .kind = RoomEntryOutcomeKind::Entered, .entered = result, .failedSeats = run->failedSeats};
    }
    // Leaves before anything is counted or reported, so a cancelled attempt is not held against
    // the seat. RunAsync turns the exception into the Cancelled outcome.
    if (result.failure->IsCancelled()) throw OperationCanceled();
    run->lastFailure = result.failure;
    CountFailure(*run);
    // Taking the offer out of the run is what makes the next pass ask for a new seat instead of
    // entering this one again.
    const SeatOffer offer = *std::exchange(run->offer, std::nullopt);
    _seats->ReportFailed(offer, *result.failure);
    SeatFailed.Raise(offer, *result.failure);
    const RoomEntryDecision decision =
        _policy.AfterEnterFailure(goal, *result.failure, run->failedSeats, _scheduler->Now(), run->failedSinceRetry);
    Log::Warning("[RoomEntryFlow] {}: seat {} failed ({}), next: {}", goal.ToString(), run->failedSeats,
                 result.failure->ToString(), decision.ToString());
    if (decision.action != RoomEntryAction::RequestSeat) {
        co_return RoomEntryOutcome::From(decision, run->failedSeats, run->lastFailure);
    }
    co_await Pause(run, decision);
    co_return std::nullopt;
}

Task<std::optional<SeatRequestResult>> RoomEntryFlow::RequestSeat(RunPtr run) {
    const RoomEntryGoal& goal = run->goal;
    double endsAt = goal.windowEndsAt;
    // A fixed window takes precedence over seatWait, which starts anew with each request: asked at
    // 100 with a wait of 10, the answer must come by 110. With neither, the request has no time
    // limit here.
    if (std::isinf(endsAt) && goal.seatWait) endsAt = _scheduler->Now() + *goal.seatWait;
    if (std::isinf(endsAt)) co_return co_await _seats->RequestSeatAsync(run->request, run->token);
    if (_scheduler->Now() >= endsAt) co_return std::nullopt;

    // The linked source lets the slower of the two tasks be stopped without cancelling the whole
    // run.
    const auto both = CancellationSource::Linked({run->token});
    const Task<SeatRequestResult> request = _seats->RequestSeatAsync(run->request, both.Token());
    const Task<bool> time = _scheduler->WaitUntil([this, endsAt] { return _scheduler->Now() >= endsAt; },
                                                  std::numeric_limits<double>::infinity(), both.Token());
    const size_t first = co_await WhenAny(request, time);
    both.Cancel();
    // Cancelling the run can end either task, so this comes before the result is read. Otherwise a
    // cancelled wait could pass for a timeout and lead to the lobby.
    run->token.ThrowIfCancelled();
    if (first == 0) co_return co_await request;
    co_return std::nullopt;
}

Task<> RoomEntryFlow::Pause(RunPtr run, RoomEntryDecision decision) {
    run->request = *decision.request;
    double delay = decision.delay;
    // CountFailure has just brought seenRetries up to date, so a difference means that the player
    // pressed retry after this failure, perhaps during the diagnosis.
    auto isWanted = [this, &run = *run] { return _retries != run.seenRetries; };
    if (decision.showProblem) {
        std::optional<ConnectivityDiagnosis> diagnosis;
        if (_diagnostics) {
            diagnosis = co_await _diagnostics->DiagnoseAsync(Realtime::ConnectivityLink::GameServer, {}, run->token);
            if (diagnosis->state == ConnectivityState::NoInternet) delay = _policy.Policy().noInternetRetryInterval;
            if (diagnosis->state == ConnectivityState::Maintenance) delay = _policy.Policy().maintenanceRetryInterval;
        }
        if (isWanted()) delay = 0;
        SetProblem(RoomEntryProblem{diagnosis, run->lastFailure, run->failedSeats, delay});
    }
    // Asked again because a listener of ProblemChanged may have called RetryNow, when there was no
    // delay yet to wake. The last argument is the key by which RetryNow finds this delay.
    if (delay > 0 && !isWanted()) co_await _scheduler->Delay(delay, run->token, this);
}

void RoomEntryFlow::RetryNow() {
    // Counted before waking, so that a press outside a delay is still noticed by Pause or
    // CountFailure.
    ++_retries;
    _scheduler->WakeDelays(this);
}

// Keeps the total and restarts the recent count after a press: three failures give 3 and 3, and a
// fourth after a retry gives 4 and 1. The policy then goes back to its early delays without
// forgetting the seat limit.
void RoomEntryFlow::CountFailure(Run& run) const {
    ++run.failedSeats;
    run.failedSinceRetry = run.seenRetries == _retries ? run.failedSinceRetry + 1 : 1;
    run.seenRetries = _retries;
}

void RoomEntryFlow::SetProblem(std::optional<RoomEntryProblem> problem) {
    // An entry that never had a problem raises no event when it ends.
    if (!problem && !_problem) return;
    _problem = std::move(problem);
    ProblemChanged.Raise(_problem);
}

}  // namespace Project::Net::GameServer
