/*
 * Runs one node session over a websocket that can be replaced, driven by Tick and by callbacks. An
 * attempt passes through StartAttempt, OpenLink, SayHello, OnHelloReply and GoOnline. A link that
 * fails is taken off by Detach, after which Drop or OnHelloRefused picks a retry time, renews the
 * token or ends the session. _link is the shared reference point: callbacks and coroutines compare
 * their own link with it, so that late news of an old link changes nothing. Start has to come
 * first, because attempts run only in the Connecting and Reconnecting states.
 */
#include "game/net/realtime/RealtimeConnection.h"

#include "engine/math/Random.h"
#include "engine/text/Unicode.h"
#include "game/net/contracts/messages/MessageRegistry.h"

namespace Project::Net::Realtime {

using namespace engine;
using namespace Contracts;
using Api::SessionEndReason;
using Api::TokenRenewal;

namespace {

constexpr const char* Context = "[RealtimeConnection]";
// How long to wait when the hello factory returns nullopt. Such a wait does not count as an
// attempt.
constexpr double ClientReadyPollSeconds = 0.25;
constexpr int ImmediateTokenRetries = 2;
// Counts all sends of one token, the first included.
constexpr int TokenSendAttempts = 3;

RealtimeEndReason EndReasonFor(SessionEndReason reason) {
    switch (reason) {
        case SessionEndReason::Replaced: return RealtimeEndReason::SessionReplaced;
        case SessionEndReason::UpdateRequired: return RealtimeEndReason::UpdateRequired;
        case SessionEndReason::Invalid: break;
    }
    // Invalid leaves the switch and ends here, and so would a value that has no case.
    return RealtimeEndReason::SessionInvalid;
}

/// The node's close code; 0 if the node didn't close the link. Its earlier close message overrides the code itself.
int NodeCodeOf(const RealtimeDrop& drop) {
    // A missing reason and Unknown count as the same: neither explains anything. A drop with close
    // code 1006 and no reason yields 1006, and one with neither yields 0, which takes the default
    // branch in Drop.
    bool isExplained = drop.reason.value_or(SessionCloseReason::Unknown) != SessionCloseReason::Unknown;
    return isExplained ? NodeCloseCodes::For(*drop.reason) : drop.closeCode.value_or(0);
}

// Turns a reply into an outcome. A refusal is returned before its body is read, and a JsonError
// from the reader becomes Malformed; other exceptions pass through to the caller.
RealtimeOutcome ReadReply(const std::string& type, const Envelope& reply,
                          const std::function<void(const Envelope&)>& read) {
    if (reply.error) return {type, RealtimeFailure::Refused, reply.error};
    try {
        read(reply);
        return {type};
    } catch (const JsonError& error) {
        Log::Warning("[RealtimeConnection] {}: response body is not readable: {}", type, error.what());
        return {type, RealtimeFailure::Malformed};
    }
}

}  // namespace

/// One websocket to the node.
struct RealtimeConnection::Link {
    std::unique_ptr<IRealtimeSocket> socket;
    SessionHelloRequest hello;
    // Counts only until the socket opens. The hello then gets a deadline of its own among the
    // requests.
    double openDeadline = 0;
    PendingRequests requests;

    // Set when the socket opens, before the hello is sent; isOnline follows only when the node has
    // accepted the hello.
    bool isOpen = false;
    int epoch = 0;      ///< of the login under which it was opened
    std::string token;  ///< the one that the node has
    // Filled by the session-closed event and read when the socket closes, so the event has to
    // arrive first to have an effect.
    std::optional<SessionCloseReason> closedReason;

    bool isOnline = false;
    double onlineAt = 0;
    double nextPingAt = 0;
    int64_t pingId = 0;  ///< 0 when none is under way
    // Decides which cause is reported if the ping under way gets no response.
    bool isResumeCheck = false;
};

// The schedule is built from _parts, so _parts must stay declared before _schedule in the class.
// Random and diagnostics may be missing; the parts checked below may not.
RealtimeConnection::RealtimeConnection(RealtimeParts parts)
    : _parts(std::move(parts)),
      _schedule(_parts.policy, _parts.random ? _parts.random : [] { return Random::Shared().Unit(); }) {
    if (!_parts.sockets) throw std::invalid_argument("sockets");
    if (!_parts.url) throw std::invalid_argument("url");
    if (!_parts.auth) throw std::invalid_argument("auth");
    if (!_parts.hello) throw std::invalid_argument("hello");
    if (!_parts.clock) throw std::invalid_argument("clock");
    _tokenChanged = _parts.auth->TokenChanged().Subscribe([this](const std::string& token) { OnTokenChanged(token); });
    _sessionEnded = _parts.auth->Ended().Subscribe([this](auto reason) { Finish(EndReasonFor(reason)); });
}

RealtimeConnection::~RealtimeConnection() = default;

void RealtimeConnection::Start() {
    if (IsTrying() || IsOnline()) return;
    // Finish cancels the source, so a new run needs a fresh one for its diagnoses and token
    // renewals.
    _lifetime = CancellationSource();
    _endReason = RealtimeEndReason::None;
    _hasBeenOnline = _attemptFailed = _isReplacedByAnotherCopy = false;
    _attempts = _tokenRejections = 0;
    _offlineSince = Now();
    _schedule.Restart(Now());
    // The old diagnosis goes before the status event, so status listeners don't see it; its own
    // event follows once the status is set.
    bool hadDiagnosis = ForgetDiagnosis();
    SetStatus(RealtimeStatus::Connecting);
    if (hadDiagnosis) DiagnosisChanged.RaiseGuarded(Context, _diagnosis);
}

void RealtimeConnection::Finish(RealtimeEndReason reason) {
    // Makes a second call harmless: the first reason stays, and StatusChanged is raised once.
    // EndSession relies on this when the auth's own Ended event has already led here.
    if (std::exchange(_status, RealtimeStatus::Closed) == RealtimeStatus::Closed) return;
    _endReason = reason;
    _isReplacedByAnotherCopy = false;
    _schedule.TryNever();
    // Makes the result of a diagnosis still under way stale.
    ++_diagnosisSerial;
    // The link is taken off before its socket closes and its requests end, so the callbacks of
    // both find that it is no longer current and don't start a drop.
    auto link = std::exchange(_link, nullptr);
    _lifetime.Cancel();
    if (link) {
        link->socket->Close(RealtimeCloseCodes::Normal);
        link->requests.EndAll(RealtimeFailure::Disconnected);
    }
    Log::Info("[RealtimeConnection] Closed: {}.", reason);
    StatusChanged.RaiseGuarded(Context, _status);
}

void RealtimeConnection::SetStatus(RealtimeStatus status) {
    // The new status is stored before the event, so a listener that asks for Status() gets the
    // same value. Setting the current status again raises nothing.
    if (std::exchange(_status, status) != status) StatusChanged.RaiseGuarded(Context, status);
}

void RealtimeConnection::Tick() {
    // The link may be replaced within any of these calls, and has to outlast them.
    if (auto link = _link) link->socket->Dispatch();
    // Reads _link again, since a message or a close handled by Dispatch may have removed the link.
    if (auto link = _link) CheckDeadlines(*link);

    // Comes after the dispatch and the deadlines, so a link lost in this frame can be followed by
    // an attempt in the same frame if the schedule allows it.
    auto next = _schedule.NextAttemptAt();
    if (IsTrying() && next && Now() >= *next) StartAttempt();

    // A nonzero pingId holds back the next ping, so pings don't overlap.
    if (auto link = _link; link && link->isOnline && !link->pingId && Now() >= link->nextPingAt) {
        Ping(*link, _parts.policy.pingTimeout, false);
    }
    // Compared every frame because the answer can change by time alone, when the badge delay runs
    // out without any other event.
    bool isAvailable = AvailableForActions();
    if (std::exchange(_wasAvailableForActions, isAvailable) != isAvailable) {
        ActionsAvailabilityChanged.RaiseGuarded(Context, isAvailable);
    }
}

bool RealtimeConnection::AvailableForActions() const {
    if (IsOnline()) return true;
    // Before the first time online there is no short loss to bridge, and a link taken by another
    // copy won't come back by itself.
    if (!_hasBeenOnline || _isReplacedByAnotherCopy || !IsTrying()) return false;
    // With a delay of 5 s and a loss at 100, actions stay available until just before 105.
    return Now() - _offlineSince < _parts.policy.badgeDelay;
}

std::optional<double> RealtimeConnection::OfflineSince() const {
    return IsTrying() ? std::optional(_offlineSince) : std::nullopt;
}

std::optional<double> RealtimeConnection::NextAttemptIn() const {
    auto next = _schedule.NextAttemptAt();
    // An attempt that is already due gives 0, not a negative time.
    return IsTrying() && next ? std::optional(std::max(0.0, *next - Now())) : std::nullopt;
}

// From an attempt to a link that is online

void RealtimeConnection::StartAttempt() {
    // Catches a session that ended without this object hearing of it, for example before Start.
    if (auto reason = _parts.auth->EndReason()) return Finish(EndReasonFor(*reason));

    auto waitUntilReady = [this](double seconds) {
        // Until the first attempt is made, waiting for the client does not count as offline time.
        // With polls at 10, 10.25 and 10.5 and the attempt at 10.75, the offline time starts at
        // 10.5.
        if (!_hasBeenOnline && _attempts == 0) _offlineSince = Now();
        _schedule.TryAt(Now() + seconds);
    };
    const std::string token = _parts.auth->Token();
    if (token.empty()) return waitUntilReady(_parts.policy.retryDelays.front());

    const std::string url = _parts.url();
    if (IsBlank(url)) {
        // The flag is not reset by Start, so the warning appears once in the life of this object.
        if (!std::exchange(_isMissingUrlReported, true)) {
            Log::Warning("[RealtimeConnection] NODE_URL is empty: the node is not connected.");
        }
        return _schedule.TryAt(Now() + _parts.policy.retryDelays.back());
    }
    auto hello = _parts.hello(token);
    if (!hello) return waitUntilReady(ClientReadyPollSeconds);

    // Keeps Tick from starting a second attempt while this one runs. Whatever ends the attempt has
    // to set a new time, or none will follow.
    _schedule.TryNever();
    ++_attempts;
    // Not awaited. A token renewed before the socket opens is picked up by SayHello, a later one
    // by OnTokenChanged.
    _parts.auth->RefreshIfDueAsync().Forget();
    OpenLink(url, std::move(*hello));
}

void RealtimeConnection::OpenLink(const std::string& url, SessionHelloRequest hello) {
    auto link = std::make_shared<Link>();
    link->hello = std::move(hello);
    // Covers the opening alone. With a timeout of 10 s, opening and hello together may take almost
    // 20 s.
    link->openDeadline = Now() + _parts.policy.nodeRequestTimeout;
    try {
        link->socket = _parts.sockets->Create(url);
    } catch (const std::exception& error) {
        Log::Warning("[RealtimeConnection] Socket for {} was not created: {}", url, error.what());
        // Not Drop, which needs a link in _link: this one has not been put there yet.
        return OnAttemptFailed();
    }
    // Must precede Connect, so that events raised during Connect count as those of the current
    // link and Drop finds a link to detach.
    _link = link;

    // Wraps a handler so that it runs only while its link is current. It holds a plain pointer
    // because a shared one would make the link own itself through its socket's handlers. The
    // pointer is used only after it has matched _link.
    auto whileCurrent = [this, owner = link.get()](auto handle) {
        return [this, owner, handle](const auto&... what) {
            if (_link.get() == owner) handle(*owner, what...);
        };
    };
    IRealtimeSocket& socket = *link->socket;
    socket.Opened.SubscribeForever(whileCurrent([this](Link& link) { SayHello(link); }));
    socket.MessageReceived.SubscribeForever(
        whileCurrent([this](Link& link, const std::string& text) { OnMessage(link, text); }));
    socket.Failed.SubscribeForever(whileCurrent(
        [](Link&, const std::string& error) { Log::Warning("[RealtimeConnection] Socket error: {}", error); }));
    socket.Closed.SubscribeForever(whileCurrent([this](Link& link, int code) {
        Log::Info("[RealtimeConnection] Socket closed: code {}, reason {}.", code,
                  link.closedReason ? EnumName(*link.closedReason) : "-");
        Drop({.cause = RealtimeDropCause::SocketClosed, .closeCode = code, .reason = link.closedReason});
    }));
    try {
        socket.Connect();
    } catch (const std::exception& error) {
        Log::Warning("[RealtimeConnection] Connect to {} failed: {}", url, error.what());
        // Carries no close code or reason, so Drop treats it as a failed attempt.
        Drop({.cause = RealtimeDropCause::ConnectFailed});
    }
}

void RealtimeConnection::SayHello(Link& link) {
    link.isOpen = true;
    // Remembers the login that this hello speaks for. GoOnline and OnTokenChanged compare it with
    // the current one.
    link.epoch = _parts.auth->Epoch();
    // The token may have changed since StartAttempt built the hello, so it is read again; an empty
    // one leaves the earlier token in place.
    if (const std::string& token = _parts.auth->Token(); !token.empty()) link.hello.token = token;
    link.token = link.hello.token;
    Send(link, SessionHelloRequest::MessageType, ContractJson::ToToken(link.hello), _parts.policy.nodeRequestTimeout,
         [this, owner = &link](RealtimeFailure failure, const Envelope* reply) {
             // Detach ends this request too, after it has cleared _link. Without the check, that
             // would lead to a second Drop with no link.
             if (_link.get() == owner) OnHelloReply(failure, reply);
         });
}

void RealtimeConnection::OnHelloReply(RealtimeFailure failure, const Envelope* reply) {
    // Any failure is reported as a timeout; a lost link doesn't get this far, as SayHello's
    // callback filters it out.
    if (failure != RealtimeFailure::None) return Drop({.cause = RealtimeDropCause::HelloTimeout});
    if (reply->error) return OnHelloRefused(*reply->error);
    std::optional<SessionHelloResponse> snapshot;
    try {
        snapshot = reply->BodyAs<SessionHelloResponse>();
    } catch (const JsonError& error) {
        Log::Warning("[RealtimeConnection] session.hello answer is not readable: {}", error.what());
        return Drop({.cause = RealtimeDropCause::HelloMalformed});
    }
    GoOnline(std::move(*snapshot));
}

void RealtimeConnection::GoOnline(SessionHelloResponse snapshot) {
    // Keeps the link alive and gives the checks below something to compare with, even if a
    // listener drops it.
    const auto link = _link;
    // The player logged in anew while the hello was under way, so its answer belongs to the
    // earlier login. Drop then retries without delay.
    if (_parts.auth->Epoch() != link->epoch) return Drop({.cause = RealtimeDropCause::NewLogin});

    link->isOnline = true;
    link->onlineAt = Now();
    link->nextPingAt = Now() + _parts.policy.pingInterval;

    // Has to be taken before the resets below. On a third attempt at 107.5 after a loss at 100, it
    // holds 3 attempts and 7.5 s; later it would report 0 attempts.
    const RealtimeConnected connected{_hasBeenOnline, _attempts, Now() - _offlineSince};
    _hasBeenOnline = true;
    _attemptFailed = false;
    _attempts = _tokenRejections = 0;
    _schedule.ForgetFailures();
    _snapshot = std::move(snapshot);
    const bool hadDiagnosis = ForgetDiagnosis();
    Log::Info("[RealtimeConnection] Online: conn {}, region {}, attempts {}, offline {:.1f} s.", _snapshot->connId,
              _snapshot->region ? _snapshot->region->id : "", connected.attempts, connected.offlineSeconds);

    // Snapshot listeners find the link usable; status listeners find the snapshot applied. Any of them may drop the
    // link.
    _status = RealtimeStatus::Online;
    if (hadDiagnosis) DiagnosisChanged.RaiseGuarded(Context, _diagnosis);
    SnapshotReceived.RaiseGuarded(Context, *_snapshot);
    if (link == _link && _snapshot->notice) NoticeReceived.RaiseGuarded(Context, *_snapshot->notice);
    if (link == _link) StatusChanged.RaiseGuarded(Context, _status);
    if (link == _link) Connected.RaiseGuarded(Context, connected);
    // Token changes during the hello were ignored because the link was not online yet. This
    // catches up on them, and does nothing if the node has the current token.
    if (link == _link) OnTokenChanged(_parts.auth->Token());
}

// Messages

int64_t RealtimeConnection::Send(Link& link, std::string_view type, Json body, double timeout,
                                 PendingRequests::Ended ended, const CancellationToken& cancellation) {
    // Registered before it is sent, so that even an immediate reply finds its request.
    int64_t id = link.requests.Add(Now() + timeout, std::move(ended), cancellation);
    link.socket->Send(EnvelopeJson::Write(Envelope::Request(type, id, std::move(body))));
    return id;
}

Task<RealtimeOutcome> RealtimeConnection::SendAsync(RealtimeRequest request, CancellationToken cancellation) {
    auto unsent = [&](RealtimeFailure failure) {
        return Task<RealtimeOutcome>::FromResult(RealtimeOutcome{request.type, failure});
    };
    // Comes before the link check, so a cancelled request reports Cancelled even when offline.
    if (cancellation.IsCancelled()) return unsent(RealtimeFailure::Cancelled);
    if (!_link || !_link->isOnline) return unsent(RealtimeFailure::NotConnected);

    CompletionSource<RealtimeOutcome> done;
    // Copies what it needs, since it runs after this call has returned and the request is gone.
    auto ended = [done, type = request.type, read = request.read](RealtimeFailure failure, const Envelope* reply) {
        done.TrySetResult(reply ? ReadReply(type, *reply, read) : RealtimeOutcome{type, failure});
    };
    Send(*_link, request.type, std::move(request.body), _parts.policy.nodeRequestTimeout, ended, cancellation);
    return done.Task();
}

void RealtimeConnection::OnMessage(Link& link, const std::string& text) {
    auto envelope = EnvelopeJson::Read(text).envelope;
    if (!envelope) {
        return Log::Warning("[RealtimeConnection] Broken message from the node skipped ({} chars).", text.size());
    }
    switch (envelope->Kind()) {
        case EnvelopeKind::Request: {
            // The client serves no requests, so the node gets a failure with the id of its
            // request.
            auto refusal = ErrorInfo::Create(ErrorCodes::UnknownType, "Client does not handle " + envelope->type);
            return link.socket->Send(EnvelopeJson::Write(Envelope::Failure(envelope->type, *envelope->id, refusal)));
        }
        // A reply that comes after its request has ended, for example by timeout, matches nothing
        // and is ignored.
        case EnvelopeKind::Response: return link.requests.End(*envelope->replyTo, RealtimeFailure::None, &*envelope);
        case EnvelopeKind::Event:
        case EnvelopeKind::Unknown: return OnEvent(link, *envelope);
    }
}

void RealtimeConnection::OnEvent(Link& link, const Envelope& event) {
    if (event.type == SessionClosedEvent::MessageType) {
        auto closed = ReadEvent<SessionClosedEvent>(event);
        // Only notes the reason; the drop happens when the socket closes. An unreadable event
        // gives Unknown, which lets the close code decide.
        link.closedReason = closed ? closed->reason : SessionCloseReason::Unknown;
    } else if (event.type == SessionNoticeEvent::MessageType) {
        const auto notice = ReadEvent<SessionNoticeEvent>(event, " is not readable");
        if (notice) NoticeReceived.RaiseGuarded(Context, *notice);
    }
    auto handlers = _handlers.find(event.type);
    // An entry remains in the map after its last subscriber has left, so finding one is not
    // enough. A known type without subscribers is skipped silently, and only an unknown one is
    // logged.
    if (handlers != _handlers.end() && handlers->second.HasSubscribers()) {
        handlers->second.RaiseGuarded(Context, event);
    } else if (!MessageRegistry::Find(ContractLink::ClientNode, event.type)) {
        Log::Info("[RealtimeConnection] Unknown event {} skipped.", event.type);
    }
}

Subscription RealtimeConnection::On(std::string_view type, std::function<void(const Envelope&)> handler) {
    if (type.empty()) throw std::invalid_argument("type: Event type is required");
    if (!handler) throw std::invalid_argument("handler");
    // The first subscription to a type creates its entry. A std::map doesn't move its entries, so
    // a handler may subscribe to another type while an event is being raised.
    return _handlers[std::string(type)].Subscribe(std::move(handler));
}

// Is the link alive?

void RealtimeConnection::CheckDeadlines(Link& link) {
    // Drop clears _link, but the caller's shared pointer keeps this link valid until the return.
    if (!link.isOpen && Now() >= link.openDeadline) return Drop({.cause = RealtimeDropCause::OpenTimeout});
    // Hello and ping timeouts come from here as well: their callbacks drop the link.
    link.requests.EndOverdue(Now());
}

void RealtimeConnection::Ping(Link& link, double timeout, bool isResumeCheck) {
    // Kept on the link and not captured below, because OnResumed can turn a ping already under way
    // into a resume check.
    link.isResumeCheck = isResumeCheck;
    auto ended = [this, owner = &link](RealtimeFailure failure, const Envelope*) {
        owner->pingId = 0;
        if (_link.get() != owner) return;
        // Only silence condemns the link. Even a refusal shows that the node is there.
        if (failure == RealtimeFailure::NoResponse) {
            return Drop({.cause = owner->isResumeCheck ? RealtimeDropCause::ResumeCheckFailed
                                                       : RealtimeDropCause::PingTimeout});
        }
        // Counted from the end of the ping, not from its sending: with an interval of 20 s, a ping
        // sent at 100 and answered at 103 is followed by one at 123.
        owner->nextPingAt = Now() + _parts.policy.pingInterval;
    };
    link.pingId = Send(link, SessionPingRequest::MessageType, Json::object(), timeout, ended);
}

void RealtimeConnection::OnResumed() {
    if (!_link) return RetryNow();
    Link& link = *_link;
    const double deadline = Now() + _parts.policy.resumePingTimeout;
    // Deadlines may have passed while the app was suspended. Without this, the next Tick could end
    // requests whose replies are still waiting to be read.
    link.requests.GiveTimeUntil(deadline);
    if (!link.isOnline) {
        // Never shortens the time: with the resume deadline at 125, an open deadline of 122
        // becomes 125, and one of 130 stays.
        link.openDeadline = std::max(link.openDeadline, deadline);
        RetryNow();
    } else if (link.pingId) {
        // GiveTimeUntil leaves a later deadline as it is, whereas the check needs this one, so a
        // ping with more time left is cut to it.
        link.requests.SetDeadline(link.pingId, deadline);
        link.isResumeCheck = true;
    } else {
        Ping(link, _parts.policy.resumePingTimeout, true);
    }
}

// Handling a lost link

RealtimeDrop RealtimeConnection::Detach(RealtimeDrop drop) {
    // Needs a current link. It is cleared first, so whatever the abort, the events and the ended
    // requests set off no longer finds this link in use.
    const auto link = std::exchange(_link, nullptr);
    link->socket->Abort();
    // A link that never got online leaves the offline time and the attempt count running, as they
    // belong to the same outage.
    if (link->isOnline) {
        drop.wasOnline = true;
        drop.uptimeSeconds = Now() - link->onlineAt;
        _schedule.NoteLoss(drop.uptimeSeconds);
        _offlineSince = Now();
        _attempts = 0;
        _attemptFailed = true;
        SetStatus(RealtimeStatus::Reconnecting);
    }
    Log::Info("[RealtimeConnection] Link dropped: {}.", drop.ToString());
    // Comes after the status change, so code that was waiting for a reply already finds the
    // connection offline.
    link->requests.EndAll(RealtimeFailure::Disconnected);
    Dropped.RaiseGuarded(Context, drop);
    return drop;
}

void RealtimeConnection::Drop(RealtimeDrop reported) {
    // Saved because Detach takes the link away.
    const int epoch = _link->epoch;
    const RealtimeDrop drop = Detach(std::move(reported));
    // Listeners called by Detach may have stopped the connection.
    if (!IsTrying()) return;
    if (drop.cause == RealtimeDropCause::NewLogin) return _schedule.TryAt(Now());

    switch (NodeCodeOf(drop)) {
        case NodeCloseCodes::TokenRejected: return RenewToken().Forget();
        case NodeCloseCodes::SessionReplaced: return EndSession(epoch, SessionEndReason::Replaced);
        case NodeCloseCodes::UpdateRequired: return EndSession(epoch, SessionEndReason::UpdateRequired);
        case NodeCloseCodes::ConnectionReplaced:
            // Plans no attempt here. TakeBackFromAnotherCopy clears the flag and schedules one.
            _isReplacedByAnotherCopy = true;
            return Log::Info(
                "[RealtimeConnection] The link is taken by another copy of the game: waiting for «Play here».");
        case NodeCloseCodes::ProtocolError:
        case NodeCloseCodes::PolicyViolation:
        case NodeCloseCodes::ServerRestart:
        case NodeCloseCodes::TryAgainLater: {
            std::optional<ErrorInfo> error;
            // Only maintenance is passed on as an error; the other reasons reach the schedule
            // without one.
            if (drop.reason == SessionCloseReason::Maintenance) error = ErrorInfo{.code = ErrorCodes::Maintenance};
            return OnAttemptFailed(error, drop.wasOnline);
        }
        // A link that was online follows the rule for losses and gets no diagnosis; one that never
        // got there counts as a failed attempt.
        default: return drop.wasOnline ? _schedule.AfterLoss(Now()) : OnAttemptFailed();
    }
}

void RealtimeConnection::OnHelloRefused(const ErrorInfo& error) {
    Log::Warning("[RealtimeConnection] session.hello refused: {} {}", error.code, error.message);
    const int epoch = _link->epoch;
    // Used in place of Drop because the error code, not a close code, decides what follows.
    Detach({.cause = RealtimeDropCause::HelloRefused, .errorCode = error.code});
    auto isOneOf = [&](auto... codes) { return ((error.code == codes) || ...); };
    // The renewal also logs in anew where that is needed.
    if (isOneOf(ErrorCodes::TokenExpired, ErrorCodes::TokenInvalid, ErrorCodes::TokenMissing,
                ErrorCodes::ReloginRequired)) {
        RenewToken().Forget();
    } else if (isOneOf(ErrorCodes::SessionReplaced)) {
        EndSession(epoch, SessionEndReason::Replaced);
    } else if (isOneOf(ErrorCodes::UpdateRequired, ErrorCodes::ProtocolUnsupported)) {
        EndSession(epoch, SessionEndReason::UpdateRequired);
    } else {
        OnAttemptFailed(error);
    }
}

void RealtimeConnection::OnAttemptFailed(std::optional<ErrorInfo> error, bool countLosses) {
    if (!IsTrying()) return;
    _attemptFailed = true;
    // Uses the diagnosis of an earlier failure, if there is one, since that of this failure is not
    // known yet; without one, the state is taken as Online.
    _schedule.AfterFailure(Now(), error, _diagnosis ? _diagnosis->state : ConnectivityState::Online, countLosses);
    // Must come last, since it moves the error away.
    if (_parts.diagnostics) Diagnose(std::move(error)).Forget();
}

Task<> RealtimeConnection::Diagnose(std::optional<ErrorInfo> error) {
    const int serial = ++_diagnosisSerial;
    auto diagnosis =
        co_await _parts.diagnostics->DiagnoseAsync(ConnectivityLink::Node, std::move(error), _lifetime.Token());
    // If a second failure starts diagnosis 5 while 4 still runs, the result of 4 is discarded.
    // Going online or closing raises the serial too.
    if (serial != _diagnosisSerial || !IsTrying()) co_return;
    _diagnosis = std::move(diagnosis);
    _schedule.AfterDiagnosis(_diagnosis->state);
    DiagnosisChanged.RaiseGuarded(Context, _diagnosis);
}

bool RealtimeConnection::ForgetDiagnosis() {
    // Raised even when there is nothing to forget, because a diagnosis may be under way.
    ++_diagnosisSerial;
    return std::exchange(_diagnosis, std::nullopt).has_value();
}

void RealtimeConnection::EndSession(int epoch, SessionEndReason reason) {
    // Only news about the current login may end the session.
    if (epoch == _parts.auth->Epoch()) {
        _parts.auth->ReportEnded(reason);
        Finish(EndReasonFor(reason));
    } else if (IsTrying()) {  // it was about an earlier login
        _schedule.TryAt(Now());
    }
}

void RealtimeConnection::RetryNow() {
    if (IsTrying()) _schedule.Hurry(Now());
}

bool RealtimeConnection::TakeBackFromAnotherCopy() {
    // Clearing the flag in the same step makes a repeated call return false.
    if (!std::exchange(_isReplacedByAnotherCopy, false)) return false;
    _schedule.ForgetFailures();
    _schedule.TryAt(Now());
    Log::Info("[RealtimeConnection] Taking the link back from another copy of the game.");
    TakenBackFromAnotherCopy.RaiseGuarded(Context);
    return true;
}

bool RealtimeConnection::SimulateNetworkDrop() {
    if (!_link) return false;
    Drop({.cause = RealtimeDropCause::SocketClosed, .closeCode = RealtimeCloseCodes::Abnormal});
    return true;
}

// The access token

void RealtimeConnection::OnTokenChanged(const std::string& token) {
    if (!_link || !_link->isOnline || token.empty()) return;
    if (_link->epoch != _parts.auth->Epoch()) return Drop({.cause = RealtimeDropCause::NewLogin});
    if (_link->token == token) return;
    // Set before sending, so a repeated notice of the same token sends nothing, and SendToken can
    // tell when a newer token has taken over.
    _link->token = token;
    SendToken(_link, token).Forget();
}

Task<> RealtimeConnection::SendToken(std::shared_ptr<Link> link, std::string token) {
    for (int sends = 1;; ++sends) {
        auto result = co_await RequestAsync(SessionTokenRequest{token});
        if (result.IsOk()) co_return;
        Log::Warning("[RealtimeConnection] session.token: {}.", result.ToString());
        // RequestAsync uses whichever link is current, so a retry after a reconnect would go to a
        // link that got its token with its own hello.
        if (link != _link) co_return;
        if (result.IsRefused(ErrorCodes::SessionReplaced)) {
            Detach({.cause = RealtimeDropCause::HelloRefused, .errorCode = result.Code()});
            EndSession(link->epoch, SessionEndReason::Replaced);
            co_return;
        }
        // Sends again only if it is unknown whether the node got the token, the token is still the
        // latest and fewer than three sends were made.
        if (!result.IsUnknownOutcome() || link->token != token || sends == TokenSendAttempts) co_return;
    }
}

Task<> RealtimeConnection::RenewToken() {
    if (!IsTrying()) co_return;
    ++_tokenRejections;
    // Kept from before the wait: if the connection is closed and started again meanwhile,
    // _lifetime is new, but this token still shows that its run has ended.
    const auto lifetime = _lifetime.Token();
    // Stays so if the refresh throws, which leads to OnAttemptFailed below.
    auto renewal = TokenRenewal::NoResponse;
    try {
        renewal = co_await _parts.auth->RefreshAsync(lifetime);
    } catch (const std::exception& error) {
        if (!lifetime.IsCancelled()) Log::Exception(error, Context);
    }
    if (lifetime.IsCancelled()) co_return;
    if (auto reason = _parts.auth->EndReason()) co_return Finish(EndReasonFor(*reason));

    Log::Info("[RealtimeConnection] Token exchange for the node: {}.", renewal);
    const bool isUsable = renewal == TokenRenewal::Renewed || renewal == TokenRenewal::SessionChanged;
    // The first and second rejection in a row are retried at once; from the third on, even a
    // renewed token goes through the failure delays. GoOnline and Start reset the count.
    if (isUsable && _tokenRejections <= ImmediateTokenRetries) {
        _schedule.TryAt(Now());
    } else {
        OnAttemptFailed();
    }
}

}  // namespace Project::Net::Realtime
