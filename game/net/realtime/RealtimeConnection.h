// The client's one session with the node. It keeps a websocket open, says hello on it, notices when it is dead and
// replaces it; requests, their replies and the node's events travel on it.
#pragma once

#include "game/net/ConnectionPolicy.h"
#include "game/net/realtime/ConnectivityDiagnosis.h"
#include "game/net/realtime/IRealtimeAuth.h"
#include "game/net/realtime/IRealtimeClock.h"
#include "game/net/realtime/IRealtimeSocket.h"
#include "game/net/realtime/PendingRequests.h"
#include "game/net/realtime/RealtimeStatus.h"
#include "game/net/realtime/ReconnectSchedule.h"

#include <map>

namespace Project::Net::Realtime {

/// The connection's dependencies.
struct RealtimeParts {
    std::shared_ptr<IRealtimeSocketFactory> sockets;
    std::function<std::string()> url;  ///< the node's URL, queried before each attempt
    std::shared_ptr<IRealtimeAuth> auth;
    /// Receives the token. Returns nullopt until the client is ready to say hello.
    std::function<std::optional<Contracts::SessionHelloRequest>(const std::string& token)> hello;
    App::ConnectionPolicy policy = App::ConnectionPolicy::Default();
    std::shared_ptr<const IRealtimeClock> clock;
    std::function<double()> random = {};                         ///< numbers from 0 to 1
    std::shared_ptr<IConnectivityDiagnostics> diagnostics = {};  ///< may be missing
};

class RealtimeConnection : public std::enable_shared_from_this<RealtimeConnection> {
public:
    explicit RealtimeConnection(RealtimeParts parts);
    ~RealtimeConnection();

    /// Does nothing while it is started already.
    void Start();
    void Stop() { Finish(RealtimeEndReason::Stopped); }
    /// Once per frame.
    void Tick();
    /// The app resumed, or the device has another address: the link may have died unnoticed.
    void OnResumed();

    /// The player asks for it, or the network is back.
    void RetryNow();
    /// Reclaims the session for this copy. False if no other copy of the game has it.
    bool TakeBackFromAnotherCopy();
    /// As if the link had broken. False when there is none.
    bool SimulateNetworkDrop();

    /// Every failure is a result. Nothing is queued while the link is down.
    template <class Request, class Reply = typename Request::Reply>
    engine::Task<RealtimeResult<Reply>> RequestAsync(Request request, engine::CancellationToken cancellation = {}) {
        Reply value{};
        auto outcome = co_await SendAsync(RealtimeRequest::For(request, value), std::move(cancellation));
        co_return RealtimeResult<Reply>{std::move(outcome), std::move(value)};
    }
    engine::Task<RealtimeOutcome> SendAsync(RealtimeRequest request, engine::CancellationToken cancellation);

    /// Subscribes to events of this type, across reconnects.
    [[nodiscard]] engine::Subscription On(std::string_view type,
                                          std::function<void(const Contracts::Envelope&)> handler);
    template <class Event>
    [[nodiscard]] engine::Subscription On(std::function<void(const Event&)> handler) {
        return On(Event::MessageType, [handler = std::move(handler)](const Contracts::Envelope& envelope) {
            if (auto event = ReadEvent<Event>(envelope)) handler(*event);
        });
    }

    RealtimeStatus Status() const { return _status; }
    RealtimeEndReason EndReason() const { return _endReason; }
    bool IsOnline() const { return _status == RealtimeStatus::Online; }
    /// Whether players may start something that needs the node. Stays so through a short loss of the link.
    bool AvailableForActions() const;
    bool ReplacedByAnotherCopy() const { return _isReplacedByAnotherCopy; }
    /// What the node sent when the link last went online; kept after a loss.
    const std::optional<Contracts::SessionHelloResponse>& Snapshot() const { return _snapshot; }

    // While it tries to go online
    std::optional<double> OfflineSince() const;
    std::optional<double> NextAttemptIn() const;
    int Attempts() const { return _attempts; }
    bool AttemptFailed() const { return _attemptFailed && IsTrying(); }
    /// Why the last attempt failed, once that is known.
    const std::optional<ConnectivityDiagnosis>& Diagnosis() const { return _diagnosis; }

    // When a link goes online, they come in this order: the snapshot, its notice, the status, Connected.
    engine::Event<const Contracts::SessionHelloResponse&> SnapshotReceived;
    engine::Event<const Contracts::SessionNoticeEvent&> NoticeReceived;
    engine::Event<RealtimeStatus> StatusChanged;
    engine::Event<const RealtimeConnected&> Connected;
    engine::Event<const RealtimeDrop&> Dropped;
    engine::Event<> TakenBackFromAnotherCopy;  ///< with the player's progress there
    engine::Event<const std::optional<ConnectivityDiagnosis>&> DiagnosisChanged;
    engine::Event<bool> ActionsAvailabilityChanged;

private:
    struct Link;

    double Now() const { return _parts.clock->Now(); }
    bool IsTrying() const { return _status == RealtimeStatus::Connecting || _status == RealtimeStatus::Reconnecting; }
    void SetStatus(RealtimeStatus status);

    void StartAttempt();
    void OpenLink(const std::string& url, Contracts::SessionHelloRequest hello);
    void SayHello(Link& link);
    void OnHelloReply(RealtimeFailure failure, const Contracts::Envelope* reply);
    void GoOnline(Contracts::SessionHelloResponse snapshot);

    int64_t Send(Link& link, std::string_view type, engine::Json body, double timeout, PendingRequests::Ended ended,
                 const engine::CancellationToken& cancellation = {});
    void OnMessage(Link& link, const std::string& text);
    void OnEvent(Link& link, const Contracts::Envelope& event);
    void Ping(Link& link, double timeout, bool isResumeCheck);
    void CheckDeadlines(Link& link);

    RealtimeDrop Detach(RealtimeDrop drop);
    void Drop(RealtimeDrop drop);
    void OnHelloRefused(const Contracts::ErrorInfo& error);
    void OnAttemptFailed(std::optional<Contracts::ErrorInfo> error = {}, bool countLosses = false);
    engine::Task<> Diagnose(std::optional<Contracts::ErrorInfo> error);
    bool ForgetDiagnosis();
    void EndSession(int epoch, Api::SessionEndReason reason);
    void Finish(RealtimeEndReason reason);

    void OnTokenChanged(const std::string& token);
    engine::Task<> SendToken(std::shared_ptr<Link> link, std::string token);
    engine::Task<> RenewToken();

    template <class Event>
    static std::optional<Event> ReadEvent(const Contracts::Envelope& envelope,
                                          const char* problem = ": body is not readable, skipped") {
        try {
            return envelope.BodyAs<Event>();
        } catch (const engine::JsonError& error) {
            engine::Log::Warning("[RealtimeConnection] {}{}: {}", envelope.type, problem, error.what());
            return {};
        }
    }

    const RealtimeParts _parts;
    ReconnectSchedule _schedule;
    std::shared_ptr<Link> _link;
    std::map<std::string, engine::Event<const Contracts::Envelope&>, std::less<>> _handlers;

    RealtimeStatus _status = RealtimeStatus::Offline;
    RealtimeEndReason _endReason = RealtimeEndReason::None;
    std::optional<Contracts::SessionHelloResponse> _snapshot;
    std::optional<ConnectivityDiagnosis> _diagnosis;
    int _diagnosisSerial = 0;  ///< used to discard stale diagnosis results
    double _offlineSince = 0;
    int _attempts = 0;
    int _tokenRejections = 0;  ///< in a row
    bool _attemptFailed = false;
    bool _hasBeenOnline = false;
    bool _isReplacedByAnotherCopy = false;
    bool _wasAvailableForActions = false;
    bool _isMissingUrlReported = false;
    engine::CancellationSource _lifetime;  ///< from Start until it is closed
    engine::Subscription _tokenChanged, _sessionEnded;
};

}  // namespace Project::Net::Realtime
