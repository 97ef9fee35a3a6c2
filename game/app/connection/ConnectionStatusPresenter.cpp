/*
 * Keeps trouble from the session, node link, room entry, API, saving and loading in one slot per
 * source, and derives a single window, a status line and analytics reports from the slots. Sources
 * fill a slot through Put or remove it through Clear, and Tick then recomputes what is shown.
 * Windows can be delayed, so Tick must also run when nothing new is reported. Player actions go to
 * the slot behind the current window.
 */
#include "game/app/connection/ConnectionStatusPresenter.h"

#include "engine/core/Finally.h"
#include "engine/math/Rounding.h"
#include "game/app/NoAppAnalytics.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace engine;
using Net::Api::SessionEndReason;
using Net::Realtime::ConnectivityLink;

namespace {

// Now() minus this is infinite, so the first retry passes the interval check, and std::max with it
// leaves the other time unchanged.
constexpr double Never = -std::numeric_limits<double>::infinity();

/// Player actions run foreign callbacks: their exceptions must not break the window.
void RunGuarded(const std::function<void()>& action) {
    try {
        if (action) action();
    } catch (const std::exception& error) {
        Log::Exception(error, "[ConnectionStatusPresenter] retry");
    }
}

}  // namespace

ConnectionStatusPresenter::ConnectionStatusPresenter(PolicySource policy,
                                                     std::shared_ptr<const Net::Realtime::IRealtimeClock> clock,
                                                     std::shared_ptr<IAppAnalytics> analytics)
    : _policy(policy ? std::move(policy) : &ConnectionPolicy::Default),
      _clock(std::move(clock)),
      _analytics(analytics ? std::move(analytics) : NoAppAnalytics::Instance()),
      _otherCopyUntil(Never),
      _lastRetryAt(Never) {
    if (!_clock) throw std::invalid_argument("clock");
}

void ConnectionStatusPresenter::Configure(std::function<void()> retryNow, std::function<void()> retrySaving,
                                          std::shared_ptr<IAppAnalytics> analytics) {
    _retryNow = std::move(retryNow);
    _retrySaving = std::move(retrySaving);
    if (analytics) _analytics = std::move(analytics);
}

// What the flow does

void ConnectionStatusPresenter::SetStage(AppStage stage, bool isNodeNeeded) {
    _stage = stage;
    _isNodeNeeded = isNodeNeeded;
    Tick();
}

// With recoverySince, repeated calls do not postpone the window: a recovery since 100 with a
// nodeWindowDelay of 5 gets it at 105. Without recoverySince, it is due at once.
void ConnectionStatusPresenter::SetEntryProblem(const std::optional<Net::GameServer::RoomEntryProblem>& problem,
                                                std::optional<double> recoverySince) {
    if (!problem) return Clear(SlotId::Entry);
    Slot& slot = Put(SlotId::Entry,
                     {.kind = ConnectionProblems::KindOf(problem->diagnosis),
                      .link = ConnectivityLink::GameServer,
                      .diagnosis = problem->diagnosis,
                      .code = problem->lastFailure ? problem->lastFailure->code.value_or("") : ""},
                     recoverySince ? _policy().nodeWindowDelay : 0, recoverySince);
    // Put replaces just the Problem part, so these are set afterwards. The relative wait becomes a
    // clock time, so that NextAttemptIn counts down between calls.
    slot.attempts = problem->failedSeats;
    slot.nextAttemptAt = Now() + problem->nextAttemptIn;
    Tick();
}

void ConnectionStatusPresenter::SetEntryRetrying(int attempt, int attempts) {
    _entryAttempt = attempt;
    _entryAttempts = attempts;
    Tick();
}

void ConnectionStatusPresenter::SetRejoinWindow(std::optional<double> endsAt) {
    // The end time is not part of ProblemWindow, so UpdateAll would not notice the change.
    if (std::exchange(_rejoinEndsAt, endsAt) != endsAt) Changed.RaiseGuarded("[ConnectionStatusPresenter]");
}

// Trouble elsewhere

void ConnectionStatusPresenter::ReportApiFailure(std::optional<Net::Realtime::ConnectivityDiagnosis> diagnosis,
                                                 std::string code, std::string requestId) {
    if (_slots.contains(SlotId::Error)) return;  // late news would cover the button that somebody waits for
    const ProblemKind kind = ConnectionProblems::KindOf(diagnosis);
    // Put keeps the time of the first failure: with a delay of 3, failures at 10 and 12 still make
    // the window due at 13.
    Slot& slot = Put(SlotId::Api, {kind, ConnectivityLink::Api, std::move(diagnosis), std::move(code)},
                     kind == ProblemKind::NoInternet ? 0 : _policy().startupWindowDelay);
    slot.requestId = std::move(requestId);
    ++slot.attempts;
    Tick();
}

// Calls made while an error is up share its slot: the latest code is shown, and one retry
// completes all the waiting tasks. Cancelling the token does not clear the slot.
Task<> ConnectionStatusPresenter::ShowErrorAsync(ErrorToShow error, CancellationToken cancellation) {
    if (error.code.empty()) error.code = Contracts::ErrorCodes::Internal;
    Slot& slot = Put(SlotId::Error, {ProblemKind::SomethingWrong, error.link, {}, std::move(error.code)});
    slot.requestId = std::move(error.requestId);
    slot.canRetry = error.canRetry;
    slot.isStartup = error.isStartup;
    // Kept as a local because listeners that run within Tick may clear the slot, after which the
    // slot reference is invalid.
    const CompletionSource<> answer;
    slot.waiting.push_back(answer);
    Tick();
    return WithCancellation(answer.Task(), std::move(cancellation));
}

void ConnectionStatusPresenter::ShowSession(SessionEndReason reason) {
    // Removes the saving problem without a resolved report. Resetting the dismissal lets a later
    // saving problem be shown again.
    DropSaving();
    _isSavingDismissed = false;
    const bool isInvalid = reason == SessionEndReason::Invalid;
    Put(SlotId::Session, {.kind = isInvalid ? ProblemKind::SessionInvalid : ProblemKind::SessionReplaced,
                          .code = AppStages::Wire(reason)});
    Tick();
}

Task<> ConnectionStatusPresenter::WaitPlayHereAsync(CancellationToken cancellation) {
    // Waiters share one source until PlayHere takes it. A press with nobody waiting is not
    // remembered for a later wait.
    if (!_playHere) _playHere.emplace();
    return WithCancellation(_playHere->Task(), std::move(cancellation));
}

void ConnectionStatusPresenter::ShowSavingStopped(std::string code, std::string requestId) {
    if (_isSavingDismissed) return;
    Slot& slot = Put(SlotId::Saving, {ProblemKind::SavingStopped, ConnectivityLink::Api, {}, std::move(code)});
    slot.requestId = std::move(requestId);
    Tick();
}

void ConnectionStatusPresenter::ShowStall(std::function<void()> retry, bool leadsToLobby) {
    Slot& slot = Put(SlotId::Stall, {.kind = ProblemKind::LoadingStalled});
    slot.retry = std::move(retry);
    slot.leadsToLobby = leadsToLobby;
    Tick();
}

// Player actions

bool ConnectionStatusPresenter::CanRetryNow() const { return Now() - _lastRetryAt >= _policy().retryButtonMinInterval; }

// The window's slot decides what runs: the saving callback, its waiting tasks, its own callback,
// or else the general retry, which also serves when no window is open. A press that comes too soon
// changes nothing.
bool ConnectionStatusPresenter::Retry() {
    if (!CanRetryNow()) return false;
    _lastRetryAt = Now();
    if (Slot* slot = WindowSlot()) {
        // Copied because Clear changes _windowSlot through Tick.
        const SlotId id = *_windowSlot;
        // Must precede Clear, which reads it to report the problem as resolved by the button.
        slot->isRetryPressed = true;
        ++slot->attempts;
        if (id == SlotId::Saving) {
            RunGuarded(_retrySaving);
        } else if (!slot->waiting.empty()) {
            // Taken out first, because Clear cancels whatever is still waiting. The tasks complete
            // after the slot is gone, so a caller that fails again gets a fresh one.
            const auto waiting = std::exchange(slot->waiting, {});
            Clear(id);
            for (const auto& answer : waiting) answer.TrySetResult();
        } else if (slot->retry) {
            // A copy, because Clear destroys the slot together with its callback.
            const auto retry = slot->retry;
            Clear(id);
            RunGuarded(retry);
        } else {
            RunGuarded(_retryNow);
        }
    } else {
        RunGuarded(_retryNow);
    }
    // Raised even if the window is the same, because CanRetryNow may have changed.
    Changed.RaiseGuarded("[ConnectionStatusPresenter]");
    return true;
}

void ConnectionStatusPresenter::PlayHere() {
    Slot* slot = WindowSlot();
    if (!slot) return;
    if (slot->kind == ProblemKind::OpenedElsewhere) {
        slot->isRetryPressed = true;
        // Counts the node's offline time from now, so that the reconnect gets its full window
        // delay.
        _otherCopyUntil = Now();
        _node->TakeBackFromAnotherCopy();
        Tick();
    } else if (slot->kind == ProblemKind::SessionReplaced || slot->kind == ProblemKind::SessionInvalid) {
        slot->isRetryPressed = true;
        // Emptied before completing, so that a wait started in response gets a new source.
        if (const auto answer = std::exchange(_playHere, std::nullopt)) answer->TrySetResult();
        PlayHereRequested.RaiseGuarded("[ConnectionStatusPresenter]");
    }
}

void ConnectionStatusPresenter::Close() {
    if (_windowSlot != SlotId::Saving) return;
    _isSavingDismissed = true;
    DropSaving();
}

// What the player sees

std::optional<double> ConnectionStatusPresenter::NextAttemptIn() const {
    const auto told = Told();
    if (!told) return {};
    // The node's countdown comes from the connection. Other slots hold a clock time, clamped
    // below: 50 read at 52 gives 0, not -2.
    if (*told == SlotId::Node) return _node ? _node->NextAttemptIn() : std::nullopt;
    const auto& at = _slots.at(*told).nextAttemptAt;
    return at ? std::optional(std::max(0.0, *at - Now())) : std::nullopt;
}

bool ConnectionStatusPresenter::RetriesItself() const {
    const auto told = Told();
    return told && (*told == SlotId::Node || _slots.at(*told).nextAttemptAt);
}

std::optional<double> ConnectionStatusPresenter::RejoinLeft() const {
    return _rejoinEndsAt ? std::optional(std::max(0.0, *_rejoinEndsAt - Now())) : std::nullopt;
}

// The problems

ConnectionStatusPresenter::Slot& ConnectionStatusPresenter::Put(SlotId id, Problem problem, double windowDelay,
                                                                std::optional<double> since) {
    // An existing slot keeps its attempts, waiting tasks and report. Callers fill in the rest and
    // then call Tick. The reference stays valid until the slot is cleared, as std::map does not
    // move its elements.
    const auto [place, isNew] = _slots.try_emplace(id);
    Slot& slot = place->second;
    if (slot.report && slot.kind != problem.kind) {
        // Another kind counts as a new problem: the old one is resolved while since still holds
        // its start, and Report can then announce the new one.
        ReportResolved(slot, "auto");
        slot.report.reset();
    }
    // A window that the player has seen does not close because the same problem is reported again.
    const bool isDue = slot.report && Now() >= slot.windowAt;
    slot.since = since.value_or(isNew ? Now() : slot.since);
    const double windowAt = slot.since + windowDelay;
    // Say a window due at 10 is open at 12, and a report with start 11 and delay 5 arrives. That
    // would give 16 and close the window, but the minimum keeps 10.
    slot.windowAt = isDue ? std::min(slot.windowAt, windowAt) : windowAt;
    static_cast<Problem&>(slot) = std::move(problem);
    return slot;
}

void ConnectionStatusPresenter::Clear(SlotId id) {
    // Taken out of the map before analytics and waiters are told, so they already find it gone.
    // The handle keeps the slot alive until this method returns.
    const auto taken = _slots.extract(id);
    if (!taken) return;
    const Slot& slot = taken.mapped();
    if (slot.report) ReportResolved(slot, slot.isRetryPressed ? "retry_button" : "auto");
    for (const auto& answer : slot.waiting) answer.TryCancel();
    Tick();
}

/// Saving stays broken; this only stops showing the problem.
void ConnectionStatusPresenter::DropSaving() {
    // Without a report, Clear sends no ProblemResolved.
    if (auto saving = _slots.find(SlotId::Saving); saving != _slots.end()) saving->second.report.reset();
    Clear(SlotId::Saving);
}

ConnectionStatusPresenter::Slot* ConnectionStatusPresenter::WindowSlot() {
    if (!_windowSlot) return nullptr;
    // Looked up each time, because _windowSlot can name a cleared slot until UpdateAll chooses
    // again.
    const auto slot = _slots.find(*_windowSlot);
    return slot == _slots.end() ? nullptr : &slot->second;
}

void ConnectionStatusPresenter::Tick() {
    if (std::exchange(_isTicking, true)) return;  // a problem that is cleared below ends up here
    // Resets the flag even if the update throws. Changes made by a Changed listener meanwhile are
    // stored, but shown at the next Tick.
    const Finally end([this] { _isTicking = false; });
    UpdateAll();
}

void ConnectionStatusPresenter::UpdateAll() {
    UpdateNode();

    // Ignores windowAt, so the load screen can name a problem before its window is due.
    if (const auto status = ChooseStatus()) {
        Slot& slot = _slots.at(*status);
        _statusLine = ConnectionProblems::LineOf(slot.kind);
        if (_isLoadingVisible) Report(slot);
    } else {
        _statusLine = _entryAttempt > 0 ? StatusLineKind::EnterRetrying : StatusLineKind::None;
    }

    _windowSlot = ChooseWindow();
    std::optional<ProblemWindow> window;
    if (Slot* slot = WindowSlot()) {
        window = WindowOf(*slot);
        Report(*slot);
    }
    // Listeners hear just of differences. showRestartHint can turn on with time alone and gets
    // through here, whereas a change of the status line does not.
    if (window == _window) return;
    _window = std::move(window);
    if (_window) {
        Log::Warning("[ConnectionStatusPresenter] window {} ({})", _window->ToString(), AppStages::Wire(_stage));
    }
    Changed.RaiseGuarded("[ConnectionStatusPresenter]");
}

void ConnectionStatusPresenter::UpdateNode() {
    if (_node && _node->ReplacedByAnotherCopy()) _otherCopyUntil = Now();
    const auto offlineSince = _node ? _node->OfflineSince() : std::nullopt;
    if (!offlineSince || !_isNodeNeeded || _stage == AppStage::SessionEnded) {
        Clear(SlotId::OtherCopy);
        Clear(SlotId::Node);
        return;
    }
    if (_node->ReplacedByAnotherCopy()) {
        Put(SlotId::OtherCopy, {ProblemKind::OpenedElsewhere, ConnectivityLink::Node});
        Clear(SlotId::Node);
        return;
    }
    Clear(SlotId::OtherCopy);
    // Being offline is not shown as a problem until an attempt has failed.
    if (!_node->AttemptFailed()) return Clear(SlotId::Node);

    const ProblemKind kind = ConnectionProblems::KindOf(_node->Diagnosis());
    double delay = _policy().nodeWindowDelay;
    // At startup, missing internet is shown at once; later it waits nodeWindowDelay like the other
    // kinds.
    if (_stage == AppStage::Startup) delay = kind == ProblemKind::NoInternet ? 0 : _policy().startupWindowDelay;
    // The later start counts: offline since 100, with the link held by another copy until 160, a
    // delay of 5 gives 165, not 105. Attempts are overwritten from the connection, including what
    // Retry added.
    Put(SlotId::Node, {kind, ConnectivityLink::Node, _node->Diagnosis()}, delay,
        std::max(*offlineSince, _otherCopyUntil))
        .attempts = _node->Attempts();
}

// The lowest enum value wins. The map iterates in SlotId order and the comparison is strict, so if
// Node and Api both have NoInternet, Node keeps the window.
std::optional<ConnectionStatusPresenter::SlotId> ConnectionStatusPresenter::ChooseWindow() const {
    std::optional<SlotId> chosen;
    for (const auto& [id, slot] : _slots) {
        if (slot.windowAt > Now()) continue;
        if (id == SlotId::Saving && _stage == AppStage::Match) continue;  // it can wait until the match is over
        if (!chosen || slot.kind < _slots.at(*chosen).kind) chosen = id;
    }
    return chosen;
}

std::optional<ConnectionStatusPresenter::SlotId> ConnectionStatusPresenter::ChooseStatus() const {
    std::optional<SlotId> chosen;
    // Api comes first here, so unlike in ChooseWindow it wins a tie with Node or Entry.
    for (const SlotId id : {SlotId::Api, SlotId::Node, SlotId::Entry}) {
        const auto slot = _slots.find(id);
        if (slot == _slots.end()) continue;
        if (!chosen || slot->second.kind < _slots.at(*chosen).kind) chosen = id;
    }
    return chosen;
}

// The window takes precedence, so that the countdown belongs to the problem it shows.
std::optional<ConnectionStatusPresenter::SlotId> ConnectionStatusPresenter::Told() const {
    return _windowSlot && _slots.contains(*_windowSlot) ? _windowSlot : ChooseStatus();
}

ProblemWindow ConnectionStatusPresenter::WindowOf(const Slot& slot) const {
    ProblemWindow window{.kind = slot.kind,
                         .code = slot.code,
                         .link = slot.link,
                         .maintenance = slot.diagnosis ? slot.diagnosis->maintenance : std::nullopt,
                         .showRetry = slot.canRetry,
                         .isStartup = slot.isStartup,
                         .retryLeadsToLobby = slot.leadsToLobby};
    switch (slot.kind) {
        case ProblemKind::SessionReplaced:
        case ProblemKind::SessionInvalid:
        case ProblemKind::OpenedElsewhere:
            window.showPlayHere = true;
            window.showRetry = false;
            break;
        case ProblemKind::NoInternet:
        case ProblemKind::ServerUnavailable:
            // With a restartButtonDelay of 30, a problem since 100 gets the hint from 130 on.
            window.showRestartHint = Now() - slot.since >= _policy().restartButtonDelay;
            break;
        case ProblemKind::SomethingWrong: window.showRestartHint = !slot.isStartup; break;
        case ProblemKind::SavingStopped: window.showClose = true; break;
        case ProblemKind::LoadingStalled: window.showRestartHint = true; break;
        case ProblemKind::Maintenance: break;
    }
    return window;
}

void ConnectionStatusPresenter::Report(Slot& slot) {
    if (slot.report) return;
    // A snapshot from when the player first saw the problem. It also stops further reports until
    // the slot is cleared or its kind changes.
    slot.report = {.kind = slot.kind, .link = slot.link, .stage = _stage, .attempt = slot.attempts, .code = slot.code};
    if (slot.diagnosis) {
        slot.report->diag = slot.diagnosis->diag;
        slot.report->healthRttMs = slot.diagnosis->healthRttMs;
        slot.report->internetRttMs = slot.diagnosis->internetRttMs;
    }
    slot.report->requestId = slot.requestId;
    _analytics->ProblemShown(*slot.report);
}

// Needs slot.report, which both callers check. The time runs from the start of the problem, not
// from when it was shown: 2.5 seconds give 2500.
void ConnectionStatusPresenter::ReportResolved(const Slot& slot, const char* resolvedBy) {
    const double elapsed = std::max(0.0, Now() - slot.since);
    _analytics->ProblemResolved(*slot.report, ToWhole<int64_t>(elapsed * 1000), slot.attempts, resolvedBy);
}

}  // namespace Project::App
