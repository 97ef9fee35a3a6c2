/*
 * Carries out one logical API call as a series of HTTP attempts. Exchange creates an ApiExchange,
 * whose Run takes the session's token, sends the request and, after a failure, lets MayRepeat
 * pause for a temporary error or mend the session for a login error. The steps share one answer,
 * which attempts and session checks overwrite, so the caller gets the last verdict. The exchange
 * also remembers the epoch of its login, to notice when another one takes over. Failures come back
 * in the answer, while cancellation is thrown.
 */
#include "game/net/api/ApiClient.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/math/Random.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Unicode.h"

namespace Project::Net::Api {

using namespace engine;
using Contracts::ErrorClass;
using Contracts::ErrorCodes;
using Contracts::ErrorInfo;

namespace {

constexpr double PlayerActionSessionWait = 15;  // for a token, while a player waits

std::string_view EndCode(SessionEndReason reason) {
    switch (reason) {
        case SessionEndReason::UpdateRequired: return ErrorCodes::UpdateRequired;
        case SessionEndReason::Invalid: return ErrorCodes::TokenInvalid;
        case SessionEndReason::Replaced: break;
    }
    return ErrorCodes::SessionReplaced;
}

std::string JoinUrl(std::string_view base, std::string_view path) {
    // Leaves exactly one slash between the two: "base/" and "/a/b" give "base/a/b". For a base of
    // nothing but slashes, npos + 1 wraps to 0 and the result is empty.
    base = base.substr(0, base.find_last_not_of('/') + 1);
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    return fmt::format("{}/{}", base, path);
}

// The server's own error wins if it has a code. Otherwise the code is derived from the status and
// from whether a token was sent, with BadRequest as the last resort. No response at all counts as
// Timeout.
ErrorInfo ReadError(const ApiHttpResponse& response, bool sentToken) {
    if (response.status <= 0) return ErrorInfo::Create(ErrorCodes::Timeout);
    try {
        auto answer = Contracts::ContractJson::Deserialize<Contracts::ErrorResponse>(response.body);
        if (answer.error && !answer.error->code.empty()) return *answer.error;
    } catch (const JsonError&) {  // the response is not in our format
    }
    auto code = Contracts::ErrorCatalog::CodeForBodylessResponse(int(response.status), sentToken);
    return ErrorInfo::Create(code.empty() ? ErrorCodes::BadRequest : code);
}

}  // namespace

/// The course of one call, from its first attempt to its outcome.
class ApiExchange {
public:
    ApiExchange(ApiClient& client, ApiCall call, CancellationToken cancellation)
        : _client(client), _call(std::move(call)), _cancellation(std::move(cancellation)) {
        _answer.requestId = NewGuid();
        if (_client._authority) _epoch = _client._authority->Epoch();
    }

    Task<ApiClient::Answer> Run() {
        do {
            _cancellation.ThrowIfCancelled();
            if (_call.auth == ApiAuth::Session && !co_await TakeSessionToken()) break;
            co_await Attempt();
        } while (!_answer.IsOk() && co_await MayRepeat());
        co_return std::move(_answer);
    }

private:
    Task<bool> TakeSessionToken() {
        // Adopts the current login first, where the call allows it. If the check came first, a
        // call that may cross logins would fail with SessionChanged.
        FollowNewLogin();
        if (!CheckSession()) co_return false;
        if (!_isRefreshedAhead && _client._authority->IsRefreshDue()) {
            _isRefreshedAhead = true;
            auto renewal = _client._authority->RenewAsync(_epoch);
            // With maxPause set, the renewal is only started and the call goes on with the current
            // token. Otherwise it is awaited, and the session is checked again because it may have
            // changed meanwhile.
            if (!_call.maxPause) co_await WithCancellation(renewal, _cancellation);
            FollowNewLogin();
            if (!CheckSession()) co_return false;
        }
        _call.token = _client._authority->Token();
        co_return true;
    }

    Task<> Attempt() {
        ApiHttpRequest request{_call.endpoint.method, JoinUrl(_client._baseUrl(), _call.path), _call.body, {}};
        request.headers.Set(Contracts::ContractHeaders::RequestId, _answer.requestId);
        bool sendsToken = _call.auth != ApiAuth::None && !_call.token.empty();
        if (sendsToken) request.headers.Set("Authorization", "Bearer " + _call.token);
        if (!_call.body.empty()) request.headers.Set("Content-Type", "application/json; charset=utf-8");

        ++_answer.attempts;
        ApiHttpResponse response = co_await _client._transport->SendAsync(std::move(request), _cancellation);
        _answer.httpStatus = response.status;
        if (response.status < 200 || response.status > 299) {
            Conclude(response.status > 0 ? ApiFailure::Refused : ApiFailure::NoResponse,
                     ReadError(response, sendsToken));
            Report();
        } else if (IsBlank(response.body) || Trim(response.body) == "null") {
            // An empty body or a bare null leaves nothing to read, so even a 200 fails here.
            Conclude(ApiFailure::Malformed, ErrorCodes::Internal);
        } else {
            Conclude(ApiFailure::None, "");
            _answer.body = std::move(response.body);
        }
    }

    void Report() {
        _client.AttemptFailed.RaiseGuarded("[ApiClient]", {_call.endpoint.name, _answer.code, _answer.httpStatus,
                                                           _answer.requestId, _answer.attempts});
        Log::Warning("[ApiClient] {} {} attempt {}: {} (http {}, request {})", _call.endpoint.method,
                     _call.endpoint.path, _answer.attempts, _answer.code, _answer.httpStatus, _answer.requestId);
        if (_answer.code == ErrorCodes::Maintenance) {
            _client.MaintenanceReported.RaiseGuarded("[ApiClient]",
                                                     ApiErrors::Details<Contracts::MaintenanceDetails>(_answer.error));
        }
    }

    /// After a failure: waits for whatever may help, and returns whether to retry. If not, the answer holds the reason.
    Task<bool> MayRepeat() {
        // The server reported success and may have done the work, so a repeat could do it twice.
        // This precedes the class check because the code is Internal, which PauseForRetry is
        // prepared to repeat.
        if (_answer.failure == ApiFailure::Malformed) co_return false;
        switch (Contracts::ErrorCatalog::ClassOf(_answer.code)) {
            case ErrorClass::Temporary: co_return co_await PauseForRetry();
            case ErrorClass::Session:
                // Only a call under the session's own token can be mended, as renewing the session
                // would not change an explicit one.
                co_return _call.auth == ApiAuth::Session&& _client._authority&& co_await MendSession();
            case ErrorClass::Request: break;
        }
        co_return false;
    }

    Task<bool> PauseForRetry() {
        if (_call.maxAttempts != ApiCall::UnlimitedAttempts) {
            // With the default of 3, the third failure ends the call, so there are at most two
            // pauses.
            if (_answer.attempts >= _call.maxAttempts) co_return false;
            // An internal error is repeated once per call. Calls with unlimited attempts skip this
            // limit too.
            if (_answer.code == ErrorCodes::Internal && std::exchange(_isInternalRepeated, true)) co_return false;
        }
        ++_failures;
        // `error` is set here: a failed attempt stores one unless it is malformed, and MayRepeat
        // has already turned those away.
        const double serverPause = _answer.error->ServerPause();
        const double pause = serverPause > 0 ? serverPause : OwnPause();
        // The pause is not cut down to the limit: if the server asks for 30 seconds and the limit
        // is 5, the call fails at once.
        if (_call.maxPause && pause > *_call.maxPause) co_return false;
        // A pause set by the server is served in full. Our own can be ended early by a wake-up,
        // after which the schedule restarts at its first entry, though the attempts already made
        // still count.
        if (serverPause > 0) {
            co_await DelayReal(pause, _cancellation);
        } else if (co_await _client.WaitAsync(pause, _cancellation)) {
            _failures = 0;
        }
        co_return true;
    }

    double OwnPause() const {
        // After three failures the default schedule gives 4 seconds, or 2.8 to 5.2 with jitter.
        // Maintenance raises that to at least 30 by default, and the limit for missing responses
        // can only lower it.
        double pause = _client._policy.RetryDelay(_failures, _client._random());
        if (_answer.code == ErrorCodes::Maintenance) pause = std::max(pause, _client._policy.maintenanceRetryInterval);
        if (_answer.failure == ApiFailure::NoResponse && _client.NoResponsePauseLimit) {
            pause = std::min(pause, _client.NoResponsePauseLimit().value_or(pause));
        }
        return pause;
    }

    Task<bool> MendSession() {
        IApiAuthority& session = *_client._authority;
        if (_answer.code == ErrorCodes::TokenExpired || _answer.code == ErrorCodes::TokenInvalid) {
            // One renewal per call, so a server that keeps refusing fresh tokens cannot cause an
            // endless loop.
            if (std::exchange(_isRenewed, true)) co_return false;
            auto renewal = co_await WaitForSession(session.RenewAsync(_epoch), TokenRenewal::NoResponse);
            if (renewal == TokenRenewal::Renewed) co_return true;
            if (renewal == TokenRenewal::NoResponse) {
                // The renewal got no response, so the caller is told of that instead of the
                // refused token.
                _answer.httpStatus = 0;
                Conclude(ApiFailure::NoResponse, ErrorCodes::Timeout);
                co_return false;
            }
            if (renewal == TokenRenewal::SessionChanged && FollowNewLogin()) co_return true;
        } else if (_answer.code == ErrorCodes::ReloginRequired) {
            // The repeat would run under a new login, so a call that forbids this stops here and
            // keeps the server's answer.
            if (!_call.retryAfterRelogin || std::exchange(_isRelogged, true)) co_return false;
            co_return co_await WaitForSession(session.ReloginAsync(_epoch), false) && FollowNewLogin();
        } else if (_answer.code == ErrorCodes::SessionReplaced || _answer.code == ErrorCodes::UpdateRequired) {
            // The answer may end the session only if it concerns the current login. If the epoch
            // has moved on, it was meant for an older login and must not end the newer one, under
            // which the call may continue.
            if (session.Epoch() == _epoch) {
                session.ReportEnded(_answer.code == ErrorCodes::SessionReplaced ? SessionEndReason::Replaced
                                                                                : SessionEndReason::UpdateRequired);
                co_return false;
            }
            if (FollowNewLogin()) co_return true;
        } else {
            co_return false;
        }
        CheckSession();  // the session's objection is more specific than the server's answer
        co_return false;
    }

    /// The session's work continues when this call no longer waits for it.
    template <class T>
    Task<T> WaitForSession(Task<T> work, T onTimeout) {
        auto patience = CancellationSource::Linked({_cancellation});
        if (_call.maxPause) patience.CancelAfter(PlayerActionSessionWait);
        try {
            co_return co_await WithCancellation(work, patience.Token());
        } catch (const OperationCanceled&) {
            // The caller's cancellation and the time limit arrive as the same exception. This
            // rethrows for the former; otherwise the wait has run out and `onTimeout` is returned.
            _cancellation.ThrowIfCancelled();
        }
        co_return onTimeout;
    }

    /// Continues under the current login, if the call allows it.
    bool FollowNewLogin() {
        IApiAuthority* session = _client._authority;
        // True means that there is a usable login, whether or not it is a new one. On false the
        // epoch stays as it was, so CheckSession can still detect a change.
        if (!session || !_call.retryAfterRelogin || session->EndReason() || session->Token().empty()) return false;
        _epoch = session->Epoch();
        return true;
    }

    /// Whether the session lets the call continue. If not, the answer holds the reason.
    bool CheckSession() {
        IApiAuthority* session = _client._authority;
        auto refuse = [&](ApiFailure failure, std::string_view code) {
            // The verdict is the session's, so the status of an earlier attempt must not remain
            // beside it.
            _answer.httpStatus = 0;
            Conclude(failure, code);
            return false;
        };
        if (!session) return refuse(ApiFailure::Refused, ErrorCodes::TokenMissing);
        // Tested before the epoch, so that an ended session gives its specific reason and not a
        // bare SessionChanged.
        if (auto reason = session->EndReason()) return refuse(ApiFailure::Refused, EndCode(*reason));
        if (session->Epoch() != _epoch) return refuse(ApiFailure::SessionChanged, "");
        if (session->Token().empty()) return refuse(ApiFailure::Refused, ErrorCodes::TokenMissing);
        return true;
    }

    void Conclude(ApiFailure failure, std::string_view code) {
        _answer.failure = failure;
        _answer.code = code;
        _answer.error.reset();
    }
    void Conclude(ApiFailure failure, ErrorInfo error) {
        // Copies the code before the error is moved from; in the other order the code could be
        // lost.
        Conclude(failure, error.code);
        _answer.error = std::move(error);
    }

    ApiClient& _client;
    ApiCall _call;
    CancellationToken _cancellation;
    ApiClient::Answer _answer;  ///< to the last attempt
    int _epoch = 0;             ///< the login under which the call runs
    int _failures = 0;          ///< in a row, since the schedule of pauses began
    // This flag and those below are never reset, so each remedy is tried at most once per call.
    bool _isRefreshedAhead = false;
    bool _isRenewed = false;
    bool _isRelogged = false;
    bool _isInternalRepeated = false;
};

std::string ApiOutcome::ToString() const {
    if (IsOk()) return fmt::format("ok (attempts {})", attempts);
    return fmt::format("{} {} http={} attempts={} request={}", failure, code, httpStatus, attempts, requestId);
}

// Without a `random`, the shared generator supplies the jitter. `baseUrl` is called for each
// attempt, so a changed address takes effect on the next retry.
ApiClient::ApiClient(std::unique_ptr<IApiTransport> transport, std::function<std::string()> baseUrl,
                     App::ConnectionPolicy policy, std::function<double()> random)
    : _transport(std::move(transport)),
      _baseUrl(std::move(baseUrl)),
      _policy(std::move(policy)),
      _random(random ? std::move(random) : [] { return Random::Shared().Unit(); }) {}

Task<ApiClient::Answer> ApiClient::Exchange(ApiCall call, CancellationToken cancellation) {
    // The exchange lives in this coroutine and keeps a reference to the client, so the client must
    // outlive its calls.
    ApiExchange exchange(*this, std::move(call), std::move(cancellation));
    co_return co_await exchange.Run();
}

Task<bool> ApiClient::WaitAsync(double pause, CancellationToken cancellation) {
    // Each waiter compares against its own snapshot, so one change of the version wakes all
    // current waiters and there is no flag to reset.
    int version = _wakeVersion;
    double end = Time::Real() + pause;
    co_await WaitUntil([&] { return _wakeVersion != version || Time::Real() >= end; }, cancellation);
    co_return _wakeVersion != version;
}

}  // namespace Project::Net::Api
