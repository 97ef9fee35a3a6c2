// The app's flow with a fake node, game server, login and game.
#pragma once

#include "game/app/NoAppAnalytics.h"
#include "game/app/flow/AppFlow.h"
#include "tests/game/net/services/ServiceFixture.h"

namespace Project::App {

using engine::Json;
using Net::Services::Reply;
using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

/// Lets the player into every room, unless the test says otherwise.
struct FakeGameServer final : IGameServerLink {
    using EnterResult = Net::GameServer::EnterResult;

    // Follows from current alone: Idle while a first seat is still being entered, Online again
    // only once EnterAsync has stored the seat. LeaveAsync and Drop both lead back to Idle.
    Net::GameServer::GameServerConnectionState State() const override {
        return current ? Net::GameServer::GameServerConnectionState::Online
                       : Net::GameServer::GameServerConnectionState::Idle;
    }
    const SeatOrNone& Current() const override { return current; }
    const SeatOrNone& Entering() const override { return entering; }
    engine::Event<Net::GameServer::EnterStep>& StepChanged() override { return stepChanged; }
    engine::Event<const Net::GameServer::GameServerDisconnect&>& Disconnected() override { return disconnected; }

    // Logs the attempt, publishes the seat as Entering and raises Connecting before it can wait,
    // so listeners hear of the attempt even when the server stays silent. Then it ends in one of
    // three ways: Cancelled, Rejected with the code in refusal, or Entered. Every way out resets
    // entering.
    engine::Task<EnterResult> EnterAsync(Net::GameServer::SeatOffer seat, engine::CancellationToken token) override {
        using Net::GameServer::EnterStep;
        log.push_back("enter " + seat.SeatId());
        entering = seat;
        stepChanged.Raise(EnterStep::Connecting);
        // Nobody completes this source, so the wait ends only through the token. WhenEnded lets
        // the code go on from there to the check below, which reports the cancellation as a
        // result.
        if (isSilent) co_await engine::WhenEnded(engine::WithCancellation(engine::CompletionSource<>().Task(), token));
        // Checked before refusal, and also without isSilent, so a cancelled attempt ends as
        // Cancelled even if the server would have refused it.
        if (token.IsCancelled()) {
            entering.reset();
            co_return EnterResult::Failed(seat, {.reason = Contracts::SeatFailReason::Cancelled});
        }
        if (!refusal.empty()) {
            entering.reset();
            co_return EnterResult::Failed(seat, {.reason = Contracts::SeatFailReason::Rejected, .code = refusal});
        }
        // The steps are raised while entering still holds the seat and current the former one, so
        // a listener to RoomReady doesn't find the new seat in Current() yet.
        for (auto step : {EnterStep::Admitted, EnterStep::RoomSpawned, EnterStep::RoomReady}) stepChanged.Raise(step);
        entering.reset();
        current = seat;
        co_return EnterResult::Entered(seat, 1, {}, 0);
    }
    // Ends at once and raises no Disconnected event, since the player leaves by choice. The log
    // tells both kinds apart, as in "leave match_finished but keep the scene".
    engine::Task<> LeaveAsync(std::string reason, bool keepScene, engine::CancellationToken) override {
        log.push_back("leave " + reason + (keepScene ? " but keep the scene" : ""));
        current.reset();
        co_return;
    }
    // Loses the room from the server's side. Needs a current seat, because the optional is
    // dereferenced unchecked. The seat is taken out before the event is raised, so handlers
    // already see State() as Idle.
    void Drop(std::string code) {
        const auto seat = *std::exchange(current, std::nullopt);
        disconnected.Raise({.seat = seat, .code = std::move(code)});
    }

    bool isSilent = false;
    std::string refusal;
    Texts log;
    SeatOrNone current, entering;
    engine::Event<Net::GameServer::EnterStep> stepChanged;
    engine::Event<const Net::GameServer::GameServerDisconnect&> disconnected;
};

struct FakeSession final : IAppSession {
    std::optional<Net::Api::SessionEndReason> EndReason() const override { return endReason; }
    std::string EndLink() const override { return endReason ? "api" : ""; }
    engine::Event<Net::Api::SessionEndReason>& Ended() override { return ended; }
    // The reason is stored before the event, so a handler that asks EndReason() or EndLink() gets
    // the new answer.
    void ReportEnded(Net::Api::SessionEndReason reason) override {
        endReason = reason;
        ended.Raise(reason);
    }
    // Counts the attempt before any wait, so one that is cut short counts too. Only the outcome Ok
    // clears the end reason; with any other the session stays ended.
    engine::Task<ReloginResult> PlayHereAsync(engine::CancellationToken token) override {
        ++logins;
        if (isSilent) co_await engine::WithCancellation(engine::CompletionSource<>().Task(), token);
        if (relogin.outcome == ReloginOutcome::Ok) endReason.reset();
        co_return relogin;
    }

    std::optional<Net::Api::SessionEndReason> endReason;
    engine::Event<Net::Api::SessionEndReason> ended;
    ReloginResult relogin;
    bool isSilent = false;
    int logins = 0;
};

struct FakeGame final : IAppGameHooks {
    // Not a coroutine, so a failing offer throws straight from the call and not through the task.
    // isOfferFailing wins over isOfferOpen; with neither set there is nothing to wait for.
    engine::Task<> BeforeSoloMatchAsync(Contracts::GameMode, engine::CancellationToken token) override {
        if (isOfferFailing) throw std::runtime_error("no offer");
        if (isOfferOpen) return engine::WithCancellation(offer.Task(), token);
        return {};
    }
    // A value of 0 is left out: MatchEnterFailed with 0 is recorded as "MatchEnterFailed", with 5
    // it would be "MatchEnterFailed 5".
    void ShowNotice(AppNotice notice, int value) override {
        told.push_back(engine::EnumName(notice) + (value ? " " + std::to_string(value) : ""));
    }
    void ShowServerText(const Contracts::TextByLanguage& text) override { told.push_back(text.at("en")); }
    void ShowUpdateRequired(const std::string& source) override { told.push_back("update for " + source); }
    void SaveProgress() override { ++saves; }
    void RememberOnlineMode(Contracts::GameMode mode) override { modes.push_back(engine::EnumName(mode)); }

    bool isOfferFailing = false, isOfferOpen = false;
    // Ended by the test, with TrySetResult or TryCancel, and matters only while isOfferOpen is
    // set.
    engine::CompletionSource<> offer;
    Texts told, modes;
    int saves = 0;
};

/// Records what the tests check.
struct Analytics final : NoAppAnalytics {
    void MatchStartRequested(GameMode mode, Text path, Text source) override {
        Note("start {} {} {}", mode, path, source);
    }
    void SeatRequested(Text kind, Text source, GameMode, int attempt) override {
        Note("request {} {} {}", kind, source, attempt);
    }
    void SeatRequestFailed(Text kind, Text code, int) override { Note("refused {} {}", kind, code); }
    void MatchEntryFailed(GameMode mode, Text code, int seats) override { Note("no {}: {} {}", mode, code, seats); }
    void StartupCompleted(Text entry) override { Note("started in {}", entry); }
    void PartyRematchRequested(GameMode mode, int size, Text) override { Note("rematch {} of {}", mode, size); }
    void PartyRematchByLeader(GameMode mode, int) override { Note("rematch {} by leader", mode); }
    void ReconnectStarted(GameMode, EnterTarget target, Text reason) override {
        Note("back to {}: {}", target, reason);
    }
    void ReconnectCompleted(Text result, int64_t ms, int, Text) override { Note("{} after {} ms", result, ms); }
    void ProblemShown(const ConnectionProblemReport& report) override { Note("shown {}", report.ToString()); }
    void ProblemResolved(const ConnectionProblemReport& report, int64_t ms, int attempts, Text by) override {
        Note("resolved {} after {} ms, {} attempts, by {}", ConnectionProblems::Wire(report.kind), ms, attempts, by);
    }
    void SessionEnded(Net::Api::SessionEndReason reason, Text link, AppStage stage) override {
        Note("session ended: {} {} {}", reason, link, stage);
    }
    void ConnectionScreenStuck(int64_t ms, SplashStage stage) override { Note("stuck at {} for {} ms", stage, ms); }
    void LoadingFailed(Text code) override { Note("loading failed: {}", code); }

    // Turns a call into one line that a test can compare as a whole, such as "request play
    // mode_button 1" for a kind, a source and an attempt. An empty argument leaves its space
    // behind, as in "start Duel party_leader ".
    template <class... Args>
    void Note(fmt::format_string<Args...> format, Args&&... args) {
        notes.push_back(fmt::format(format, std::forward<Args>(args)...));
    }
    Texts notes;
};

// Wires the real flow, queue, presenters and services to the fakes above. The node accepts the
// listed requests by default, but a seat comes only when the test calls GiveSeat, so a test can
// stop between the request and its seat.
struct AppFlowFixture : Net::Services::ServiceFixture {
    AppFlowFixture() {
        for (const char* type :
             {"seat.lobby", "seat.play", "seat.rejoin", "seat.failed", "party.start", "party.leave", "party.decide"}) {
            node->answers[type] = {Reply()};
        }
        // Makes the player number 1, which is why FormParty(1) makes them the leader and
        // FormParty(2) a mere member.
        node->answers["session.hello"] = {Reply({{"you", {{"playerId", 1}}}})};
        // Bound to this one flow object. A test that puts another into flow gets no more entries
        // in states and has to ask State() instead.
        changes = flow->StateChanged.Subscribe([this](auto& state) { states.push_back(state->Name()); });
        rejections = commands->Rejected.Subscribe([this](auto&, const std::string& reason) { rejected = reason; });
    }
    // Ends the running state while the services and fakes that it uses still exist.
    ~AppFlowFixture() override { flow->Dispose(); }

    // The flow comes last, so that it acts on what the connection, the services and the presenters
    // have done in the same tick.
    void Tick() override {
        connection->Tick();
        scheduler->Tick();
        party->Tick();
        status->Tick();
        loading->Tick();
        flow->Tick();
    }
    // Runs the flow from the first state for this intent. With a reachable node that has no seat
    // or match for the player, Startup gets as far as EnterRoom(Lobby), where it waits for
    // GiveSeat.
    void Start(StartIntent intent = StartIntent::Startup) {
        connection->Start();
        running = flow->RunAsync(AppFlow::First(context, intent));
        Run(0.3);
    }
    std::string State() const { return flow->Current() ? flow->Current()->Name() : "none"; }

    /// The node gives the player a seat.
    void GiveSeat(std::string_view id, std::string_view kind, std::string_view reason, std::string_view mode,
                  std::string_view match = "", int64_t expiresInMs = 0) {
        // The event takes effect only in the ticks that follow. A test that needs two events to
        // arrive together calls PushEvent itself and then Run.
        node->PushEvent("seat.assigned", Seat(id, kind, reason, mode, match, expiresInMs));
        Run(0.2);
    }
    // The body of a seat.assigned event, used as well for the seat in a snapshot that the node
    // sends on connecting.
    static Json Seat(std::string_view id, std::string_view kind, std::string_view reason, std::string_view mode,
                     std::string_view match = "", int64_t expiresInMs = 0) {
        return {{"seatId", id}, {"kind", kind},     {"reason", reason},
                {"mode", mode}, {"matchId", match}, {"expiresInMs", expiresInMs}};
    }
    void GoToLobby() {
        Start();
        GiveSeat("lobby", "lobby", "lobby", "lobby");
        // A failed ASSERT leaves only this helper, so the calling test still goes on.
        ASSERT_EQ(State(), "Lobby");
    }
    void GoToMatch(std::string_view mode = "deathmatch") {
        GoToLobby();
        GiveSeat("match", "match", "play", mode, "m1");
        ASSERT_EQ(State(), "Match");
        // From here on the records hold only what happens after the match was entered: the way
        // through the lobby is gone from states, notes and the server's log.
        Forget();
    }
    /// The player is number 1.
    void FormParty(int64_t leader, std::string_view activity = "idle", std::string_view match = "") {
        Json members = {{{"playerId", 1}}, {{"playerId", 2}}};
        Json doing = {{"kind", activity}, {"matchId", match}};
        // The revision grows with each call, 1 for the first party state and 2 for the next, so a
        // later state never looks older than an earlier one.
        Json state = {{"partyId", "p"}, {"rev", ++partyRev}, {"leaderId", leader}};
        state["members"] = members;
        state["activity"] = doing;
        Hear("party.updated", {{"party", state}});
        Run(0.1);
    }
    // Tells whether the queue took the command, and runs the flow for a moment in either case.
    // After a refusal the reason is in rejected, which an accepted command doesn't clear.
    bool Post(AppCommand command) {
        const bool isAccepted = commands->Post(std::move(command));
        Run(0.3);
        return isAccepted;
    }
    bool Play(Contracts::GameMode mode) { return Post(AppCommand::Play(mode, Contracts::PlaySource::ModeButton, "")); }
    /// Forgets what was recorded so far.
    void Forget() {
        // Leaves rejected, game->modes, game->saves and session->logins as they are, so tests on
        // those still see what happened earlier.
        states.clear();
        server->log.clear();
        analytics->notes.clear();
        game->told.clear();
        node->received.clear();
    }

    // The members from here to flow are built in the order they are declared, and each uses ones
    // above it: seats needs party, loading needs status, context nearly all of them and flow the
    // context. Keep that order when adding one.
    std::shared_ptr<Net::Services::PartyService> party = std::make_shared<Net::Services::PartyService>(requests);
    std::shared_ptr<Net::Services::MatchmakingService> seats =
        std::make_shared<Net::Services::MatchmakingService>(requests, party);
    std::shared_ptr<FakeGameServer> server = std::make_shared<FakeGameServer>();
    std::shared_ptr<FakeSession> session = std::make_shared<FakeSession>();
    std::shared_ptr<FakeGame> game = std::make_shared<FakeGame>();
    std::shared_ptr<Analytics> analytics = std::make_shared<Analytics>();
    std::shared_ptr<AppCommandQueue> commands = std::make_shared<AppCommandQueue>();
    std::shared_ptr<ConnectionStatusPresenter> status =
        std::make_shared<ConnectionStatusPresenter>(&ConnectionPolicy::Default, clock, analytics);
    std::shared_ptr<LoadingScreenPresenter> loading =
        std::make_shared<LoadingScreenPresenter>(&ConnectionPolicy::Default, clock, status, analytics);
    // The entry policy gets a constant 0.5 from its callback, so its decisions don't vary between
    // runs. Entries wait on the scheduler that Tick() drives.
    std::shared_ptr<AppFlowContext> context = std::make_shared<AppFlowContext>(AppFlowContext{
        .realtime = connection,
        .matchmaking = seats,
        .party = party,
        .gameServer = server,
        .entryPolicy = Net::GameServer::RoomEntryPolicy(ConnectionPolicy::Default(), [] { return 0.5; }),
        .entryScheduler = scheduler,
        .diagnostics = {},
        .session = session,
        .game = game,
        .commands = commands,
        .loading = loading,
        .status = status,
        .analytics = analytics,
        .scheduler = std::make_shared<Net::Services::TickScheduler>(clock),
    });
    std::shared_ptr<AppFlow> flow = std::make_shared<AppFlow>(context);

    Texts states;          ///< those entered so far
    std::string rejected;  ///< the reason for the last refused command
    // Keeps the task of the whole run, so that a test can see how it ended.
    engine::Task<> running;
    int64_t partyRev = 0;
    // Declared last and so destroyed first, while states and rejected, which the callbacks write
    // to, still exist.
    engine::Subscription changes, rejections;
};

}  // namespace Project::App
