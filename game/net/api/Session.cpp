/*
 * Logs the player in, keeps the token fresh, and tells listeners when the token, the identity or
 * the session's end changes. A login goes through Login and Apply; the ApiClient comes back
 * through RenewAsync and ReloginAsync when its token no longer serves. The epoch grows with each
 * applied login, so work that began under an older one can be recognised after a wait and its
 * token dropped. Once an end reason is set, silent logins are barred until an explicit login
 * succeeds.
 */
#include "game/net/api/Session.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/text/Unicode.h"
#include "game/net/contracts/http/ApiPaths.h"

namespace Project::Net::Api {

using namespace engine;
using namespace Contracts;

namespace {

constexpr double PlayerActionMaxPause = 5;

}  // namespace

// The client gets a plain pointer to this object, so the session must stay at this address while
// it is registered.
Session::Session(std::shared_ptr<ApiClient> api, LoginEnvironment environment,
                 std::shared_ptr<const Realtime::IRealtimeClock> clock)
    : _api(std::move(api)), _environment(std::move(environment)), _clock(std::move(clock)) {
    _api->UseAuthority(this);
}

Task<LoginResult> Session::Login(LoginCredentials credentials, bool silent, CancellationToken cancellation) {
    if (IsBlank(credentials.platformUserId)) {
        throw std::invalid_argument("credentials: Login needs a platform user id.");
    }
    // Only the login started last may take effect; the number is compared again when an answer
    // arrives.
    int serial = ++_loginSerial;
    if (!silent) {
        _silentLogin.Cancel();
        if (IsLoggedIn()) {
            Log::Warning(
                "[Session] Explicit login over a live session: saving is closed until the progress is loaded "
                "again.");
        }
    }

    // Built once, before the loop, so every repetition sends the same loginId.
    LoginRequest request{.platform = _environment.platform,
                         .platformUserId = credentials.platformUserId,
                         .appVersion = _environment.appVersion,
                         .compatKey = _environment.compatKey(),
                         .loginId = NewGuid()};
    if (std::string installId = _environment.installId(); !installId.empty()) request.installId = installId;
    ApiCall call{.endpoint = ApiEndpoints::Login,
                 .body = ContractJson::Serialize(request),
                 .auth = ApiAuth::None,
                 .maxAttempts = ApiCall::UnlimitedAttempts};

    LoginResult result{.silent = silent};
    auto refuse = [&](LoginOutcome outcome, std::string_view code) {
        result.outcome = outcome;
        result.code = code;
        return result;
    };
    // Repeats the whole call after anything but a usable login or a refusal, for instance an
    // answer without a token or with player id 0. Only a refusal, a login overtaken by another or
    // by the session's end, or cancellation stops it otherwise.
    for (int unusable = 1;; ++unusable) {
        auto answer = co_await _api->SendAsync<LoginResponse>(call, cancellation);
        result.requestId = answer.requestId;
        result.attempts += answer.attempts;

        if (answer.IsOk() && !answer.value.token.empty() && answer.value.player.playerId > 0) {
            if (serial != _loginSerial) co_return refuse(LoginOutcome::Refused, ErrorCodes::SessionReplaced);
            // The session may have ended while this login was under way; applying it would clear
            // the end reason and revive the session.
            if (silent && _endReason) co_return refuse(LoginOutcome::NotAllowed, "");
            Apply(answer.value, std::move(credentials));
            result.identity = _identity;
            result.created = answer.value.player.created;
            LoggedIn.RaiseGuarded("[Session]", result);
            co_return result;
        }
        if (answer.failure == ApiFailure::Refused) {
            if (answer.code == ErrorCodes::UpdateRequired) {
                ReportEnded(SessionEndReason::UpdateRequired);
                co_return refuse(LoginOutcome::UpdateRequired, answer.code);
            }
            Log::Error("[Session] Login refused: {}.", answer.ToString());
            co_return refuse(LoginOutcome::Refused, answer.code);
        }
        co_await _api->WaitAsync(_api->Policy().RetryDelay(unusable, 0.5), cancellation);
    }
}

// Sets the whole new state before the first event, so that listeners don't see a new token beside
// an old player. The rating starts empty and returns with ApplyRating.
void Session::Apply(const LoginResponse& answer, LoginCredentials credentials) {
    _endReason.reset();
    ++_epoch;
    _renewal.reset();
    _relogin.reset();
    _sessionId = answer.sessionId;
    _credentials = std::move(credentials);
    _identity = {answer.player.playerId, answer.player.name, {}, _environment.platform};
    ApplyToken(answer.token, answer.expiresInMs);
    IdentityChanged.RaiseGuarded("[Session]", *_identity);
}

void Session::ApplyToken(std::string token, int64_t expiresInMs) {
    _token = std::move(token);
    // Milliseconds to seconds: 3600000 gives 3600. A negative value counts as 0, which
    // IsRefreshDue takes as a token without a known lifetime.
    _tokenLifetime = double(std::max<int64_t>(expiresInMs, 0)) / 1000;
    _tokenReceivedAt = _clock->Now();
    TokenChanged.RaiseGuarded("[Session]", _token);
}

bool Session::IsRefreshDue() const {
    // With a lifetime of 3600 s and a threshold of 0.2, say, a refresh is due once less than 720 s
    // are left. A lifetime of 0 is never due.
    double left = _tokenLifetime - (_clock->Now() - _tokenReceivedAt);
    return _tokenLifetime > 0 && left < _tokenLifetime * _api->Policy().tokenRefreshThreshold;
}

Task<> Session::RefreshIfDueAsync() {
    if (IsLoggedIn() && IsRefreshDue()) co_await RefreshAsync();
}

// Not a coroutine: it hands all callers the same running task, so that one token isn't renewed
// twice at once. A finished task is replaced by a new attempt.
Task<TokenRenewal> Session::RenewAsync(int epoch) {
    if (epoch != _epoch) return Task<TokenRenewal>::FromResult(TokenRenewal::SessionChanged);
    if (!IsLoggedIn()) return Task<TokenRenewal>::FromResult(TokenRenewal::Failed);
    if (!_renewal || _renewal->IsDone()) _renewal = Refresh(epoch);
    return *_renewal;
}

Task<TokenRenewal> Session::Refresh(int epoch) {
    auto answer = co_await _api->SendAsync<RefreshResponse>(
        {.endpoint = ApiEndpoints::Refresh, .auth = ApiAuth::ExplicitToken, .token = _token});
    // A login was applied during the wait and brought its own token, which this answer must not
    // overwrite.
    if (epoch != _epoch) co_return TokenRenewal::SessionChanged;
    if (answer.IsOk() && !answer.value.token.empty()) {
        ApplyToken(answer.value.token, answer.value.expiresInMs);
        co_return TokenRenewal::Renewed;
    }
    // Neither an answer without a token nor a temporary error says that the old token is bad, so
    // it stays and the session goes on.
    if (answer.IsOk() || answer.IsUnknownOutcome()) co_return TokenRenewal::NoResponse;
    if (ErrorCatalog::ClassOf(answer.code) == ErrorClass::Temporary) co_return TokenRenewal::NoResponse;

    if (answer.code == ErrorCodes::ReloginRequired) {
        // A successful login has raised the epoch, so the caller learns of a changed session, not
        // of a renewed token.
        co_return co_await ReloginAsync(epoch) ? TokenRenewal::SessionChanged : TokenRenewal::Failed;
    }
    // Only these codes end the session. Any other refusal fails this renewal and leaves the
    // session open.
    if (answer.code == ErrorCodes::SessionReplaced) ReportEnded(SessionEndReason::Replaced);
    if (answer.code == ErrorCodes::UpdateRequired) ReportEnded(SessionEndReason::UpdateRequired);
    if (answer.code == ErrorCodes::TokenInvalid || answer.code == ErrorCodes::TokenMissing) {
        ReportEnded(SessionEndReason::Invalid);
    }
    co_return TokenRenewal::Failed;
}

// A caller with an old epoch needs no login of its own: another one has been applied since, and
// its token will do. Otherwise callers share one task, as in RenewAsync.
Task<bool> Session::ReloginAsync(int epoch) {
    if (_endReason || !_credentials) return Task<bool>::FromResult(false);
    if (epoch != _epoch) return Task<bool>::FromResult(!_token.empty());
    if (!_relogin || _relogin->IsDone()) _relogin = Relogin();
    return *_relogin;
}

Task<bool> Session::Relogin() {
    // A fresh source, since the last one may have been cancelled by an explicit login or by the
    // session's end.
    _silentLogin = {};
    try {
        // Login takes the credentials by value, so Apply can replace the stored ones while it
        // runs.
        co_return (co_await Login(*_credentials, true, _silentLogin.Token())).IsOk();
    } catch (const OperationCanceled&) {
        Log::Warning("[Session] Silent login dropped: the session has ended or an explicit login has started.");
    }
    co_return false;
}

// The first reason stays until the next login is applied; later reports raise no event. It is set
// before the cancellation, so a silent login whose answer has already come is turned down as well.
void Session::ReportEnded(SessionEndReason reason) {
    if (_endReason) return;
    _endReason = reason;
    _silentLogin.Cancel();
    Log::Warning("[Session] Session ended: {}.", reason);
    Ended.RaiseGuarded("[Session]", reason);
}

void Session::ApplyRating(double rating) {
    if (!_identity) return;
    _identity->rating = rating;
    IdentityChanged.RaiseGuarded("[Session]", *_identity);
}

Task<NameCheckResult> Session::CheckNameAsync(std::string name, CancellationToken cancellation) {
    auto answer = co_await _api->SendAsync<NameCheckResponse>(
        {.endpoint = ApiEndpoints::CheckName,
         .path = ApiPaths::WithQuery(ApiEndpoints::CheckName.path, {{"name", name}}),
         .maxAttempts = 2,
         .maxPause = PlayerActionMaxPause},
        cancellation);
    // A failed check says nothing about the name, so the default, Unknown, is returned.
    if (!answer.IsOk()) co_return NameCheckResult{};
    if (answer.value.available) co_return NameCheckResult{NameAvailability::Free};
    // A name that is unavailable for no stated reason counts as Invalid, with the reason Unknown.
    auto reason = answer.value.reason.value_or(NameProblem::Unknown);
    co_return NameCheckResult{reason == NameProblem::Taken ? NameAvailability::Taken : NameAvailability::Invalid,
                              reason};
}

Task<NameChangeResult> Session::ChangeNameAsync(std::string name, CancellationToken cancellation) {
    // Remembered because a login may be applied during the wait; the answer's token then belongs
    // to the earlier session and is ignored.
    int epoch = _epoch;
    auto answer =
        co_await _api->SendAsync<NameChangeResponse>({.endpoint = ApiEndpoints::ChangeName,
                                                      .body = ContractJson::Serialize(NameChangeRequest{name}),
                                                      .maxPause = PlayerActionMaxPause},
                                                     cancellation);

    if (answer.IsOk()) {
        if (epoch == _epoch && !answer.value.token.empty()) ApplyToken(answer.value.token, answer.value.expiresInMs);
        if (_identity) {
            // Falls back to the requested name when the answer has none.
            _identity->name = answer.value.name.empty() ? name : answer.value.name;
            IdentityChanged.RaiseGuarded("[Session]", *_identity);
        }
        co_return NameChangeResult{};
    }
    NameChangeResult result{NameChangeOutcome::Failed, NameProblem::Unknown, answer.code};
    // Tested before the codes, since the name may or may not have been changed. A code that no
    // branch knows leaves Failed, with the code for the caller.
    if (answer.IsUnknownOutcome()) {
        result.outcome = NameChangeOutcome::NoResponse;
    } else if (answer.code == ErrorCodes::NameInvalid) {
        result.outcome = NameChangeOutcome::Invalid;
        result.rule = ApiErrors::Details<NameInvalidDetails>(answer.error).rule;
    } else if (answer.code == ErrorCodes::NameTaken) {
        result.outcome = NameChangeOutcome::Taken;
        result.rule = NameProblem::Taken;
    } else if (answer.code == ErrorCodes::RateLimited) {
        result.outcome = NameChangeOutcome::RateLimited;
    }
    co_return result;
}

}  // namespace Project::Net::Api
