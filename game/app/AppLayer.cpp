/*
 * Builds the objects that outlast single app states and connects them: the command queue, the
 * scheduler, the connection status and the loading screen. Services are attached next, and the
 * flow can start after that, because its context is filled from them. From then on, menu requests
 * travel through the queue, while events from the links, the storage and the status UI are turned
 * into retries or messages. A per-frame tick drives it all, and state changes are watched to
 * announce the end of a match.
 */
#include "game/app/AppLayer.h"

#include "engine/math/Rounding.h"
#include "game/app/NoAppAnalytics.h"
#include "game/app/flow/AfterMatchState.h"
#include "game/app/flow/EnterRoomState.h"
#include "game/app/flow/LobbyState.h"
#include "game/net/contracts/ErrorCatalogue.h"

namespace Project::App {

using namespace engine;
using namespace Contracts;

namespace {

// True for derived states, too, and false for a null one, such as the previous state at the first
// change.
template <class State>
bool Is(const AppStatePtr& state) {
    return std::dynamic_pointer_cast<State>(state) != nullptr;
}

}  // namespace

// The presenters are declared before the private fields and so are built first. They copy the
// policy source and analytics, which are moved from only afterwards. They therefore receive the
// arguments as given, even null, while the fields here fall back to defaults.
AppLayer::AppLayer(ConnectionStatusPresenter::PolicySource policy,
                   std::shared_ptr<const Net::Realtime::IRealtimeClock> clock, std::shared_ptr<IAppGameHooks> game,
                   std::shared_ptr<IAppAnalytics> analytics)
    : commands(std::make_shared<AppCommandQueue>()),
      scheduler(std::make_shared<Net::Services::TickScheduler>(clock)),
      status(std::make_shared<ConnectionStatusPresenter>(policy, clock, analytics)),
      loading(std::make_shared<LoadingScreenPresenter>(policy, clock, status, analytics)),
      _policy(policy ? std::move(policy) : &ConnectionPolicy::Default),
      _game(std::move(game)),
      _analytics(analytics ? std::move(analytics) : NoAppAnalytics::Instance()) {
    if (!_game) throw std::invalid_argument("game");
    status->Configure([this] { RetryAll(); }, [this] { RetrySaving(); });
    _subscriptions.push_back(status->PlayHereRequested.Subscribe([this] { PlayHere(); }));
    _subscriptions.push_back(loading->StallRetry.Subscribe([this] {
        if (!_flow) RetryAll();  // the flow restarts its state
    }));
}

AppLayer::~AppLayer() {
    // RunFlow holds its own reference to the flow, so dropping this one would not end it.
    if (_flow) _flow->Dispose();
}

// Has to come before StartFlow, which refuses to run without the realtime services. The API and
// realtime services must not be null, as they are dereferenced here.
void AppLayer::AttachServices(std::shared_ptr<ApiServices> api, std::shared_ptr<RealtimeServices> realtime,
                              std::shared_ptr<IAppSession> session) {
    _api = std::move(api);
    _realtime = std::move(realtime);
    _session = std::move(session);
    status->AttachNode(_realtime->connection);
    // The default way to reconnect. A custom one has to be attached after this call, or it is
    // overwritten here.
    AttachRetry([this] { _realtime->RetryNow(); });
    // A restored network retries the room entry alone; the links and delays are left as they are.
    _subscriptions.push_back(_realtime->probe->NetworkRestored.Subscribe([this] { RetryEntry(); }));
    _subscriptions.push_back(_realtime->connection->NoticeReceived.Subscribe(
        [this](const SessionNoticeEvent& notice) { OnNotice(notice); }));
    _subscriptions.push_back(
        _api->saveStorage->SavingStopped.Subscribe([this](StorageOutcome outcome) { OnSavingStopped(outcome); }));
    _subscriptions.push_back(_api->saveStorage->SaveConfirmed.Subscribe([this](int32_t) { status->SavingResumed(); }));
}

void AppLayer::StartFlow(std::shared_ptr<GameServerServices> gameServer, StartIntent intent) {
    if (!gameServer) throw std::invalid_argument("gameServer");
    // A missing game server is a caller's error and throws, but missing node services are logged
    // and leave the flow unstarted, so a later call can still succeed.
    if (!_realtime) {
        return Log::Error("[AppLayer] node services are not installed: the app flow does not start.");
    }
    if (_flow) {
        const auto& state = _flow->Current();
        return Log::Warning("[AppLayer] the app flow is already running ({}).", state ? state->Name() : "");
    }
    // The context shares the queue, scheduler and presenters with this layer, so commands posted
    // before the start are in the same queue the flow gets. The policy source is asked once, here.
    const auto context = std::make_shared<AppFlowContext>(AppFlowContext{
        .realtime = _realtime->connection,
        .matchmaking = _realtime->node->matchmaking,
        .party = _realtime->node->party,
        .gameServer = std::make_shared<GameServerLink>(gameServer->connection),
        .entryPolicy = gameServer->policy,
        .entryScheduler = gameServer->scheduler,
        .diagnostics = _realtime->probe,
        .session = _session,
        .game = _game,
        .commands = commands,
        .loading = loading,
        .status = status,
        .analytics = _analytics,
        .policy = _policy(),
        .scheduler = scheduler,
    });
    _flow = std::make_shared<AppFlow>(context);
    // Subscribed before the flow runs, so that its first state is seen as well.
    _subscriptions.push_back(
        _flow->StateChanged.Subscribe([this](const AppStatePtr& state) { OnStateChanged(state); }));
    RunFlow(_flow, AppFlow::First(context, intent), status).Forget();
}

// Static, with its arguments held by value: the coroutine keeps the flow and the presenter alive
// without relying on the layer. Cancellation is a normal end and stays silent.
Task<> AppLayer::RunFlow(std::shared_ptr<AppFlow> flow, AppStatePtr first,
                         std::shared_ptr<ConnectionStatusPresenter> status) {
    try {
        co_await flow->RunAsync(std::move(first));
    } catch (const OperationCanceled&) {
    } catch (const std::exception& error) {
        Log::Error("[AppLayer] the app flow stopped: {}", error.what());
        // Unrecoverable: the player has to be told.
        status->ShowErrorAsync({.code = ErrorCodes::Internal, .canRetry = false, .isStartup = true}).Forget();
    }
}

void AppLayer::Tick() {
    status->Tick();
    loading->Tick();
    // The flow ticks the shared scheduler itself; ticking it here as well would run it twice in a
    // frame.
    if (_flow) {
        _flow->Tick();  // and the scheduler with it
    } else {
        scheduler->Tick();
    }
}

Event<>& AppLayer::MatchEnded() {
    // Never destroyed, so subscribers can still reach it while the process exits.
    static auto& event = *new Event<>;
    return event;
}

void AppLayer::OnStateChanged(const AppStatePtr& state) {
    const auto entry = std::dynamic_pointer_cast<EnterRoomState>(state);
    // The exchange comes first in the condition so that the previous state is updated on every
    // change, whatever the new state is. Going from a match into a room entry ends the match,
    // unless that entry is a recovery: then the player is still trying to get back into it.
    const bool leavesMatch = Is<MatchState>(std::exchange(_previousState, state)) && entry && !entry->IsRecovery();
    if (Is<LobbyState>(state) || Is<AfterMatchState>(state) || leavesMatch) MatchEnded().Raise();
}

void AppLayer::Play(GameMode mode, PlaySource source, std::string uiSource) {
    commands->Post(AppCommand::Play(mode, source, std::move(uiSource)));
}

// Reconnects the links, then retries a pending room entry, and finally wakes the scheduler's
// delays so that waiting work does not sit out its time.
void AppLayer::RetryAll() {
    if (_retryLinks) _retryLinks();
    RetryEntry();
    scheduler->WakeDelays();
}

void AppLayer::RetryEntry() {
    // There is no entry before the flow starts or while no room is being entered.
    if (const auto entry = _flow ? _flow->Context().currentEntry : nullptr) entry->RetryNow();
}

void AppLayer::RetrySaving() {
    if (!_api) return;
    auto& storage = *_api->saveStorage;
    // Reopening after a refusal calls for a fresh save of the progress. Otherwise a held save is
    // retried first, and new progress is saved only if nothing was held and the storage still
    // accepts saves.
    if (storage.ReopenAfterRefusal() || (!storage.RetryHeld() && storage.IsAcceptingSaves())) _game->SaveProgress();
}

void AppLayer::OnSavingStopped(StorageOutcome outcome) {
    // The player is told only about outcomes that a retry can reopen; others end here without a
    // message.
    if (!DatabaseSaveStorage::CanReopenAfter(outcome)) return;
    status->ShowSavingStopped(EnumSnakeName(outcome), _api->saveApi->LastRequestId());
}

void AppLayer::OnNotice(const SessionNoticeEvent& notice) {
    if (notice.kind == NoticeKind::RestartSoon) {
        // Rounded up to whole minutes and at least one: 90,000 ms shows 2, and a missing or zero
        // time shows 1.
        const double minutes = std::ceil(double(notice.atInMs.value_or(0)) / 60'000);
        _game->ShowNotice(AppNotice::RestartSoon, std::max(1, ToWhole<int>(minutes)));
    }
    // Every new link brings the current info again.
    if (notice.kind == NoticeKind::Info && !notice.text.empty() && notice.text != _shownInfo) {
        // Remembered so that the same text is not shown again after a reconnect; a changed text
        // is.
        _shownInfo = notice.text;
        _game->ShowServerText(notice.text);
    }
}

}  // namespace Project::App
