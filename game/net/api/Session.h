// The player's backend login: identity and token. The token is renewed before it expires; if the backend has dropped
// the login, it logs in again silently.
#pragma once

#include "game/net/api/ApiClient.h"
#include "game/net/contracts/ReleasePlatform.h"
#include "game/net/realtime/IRealtimeClock.h"

namespace Project::Net::Api {

struct PlayerIdentity {
    int64_t playerId = 0;
    std::string name;
    std::optional<double> rating;  ///< once the player's save is loaded
    Contracts::ReleasePlatform platform{};
};

struct LoginCredentials {
    std::string platformUserId;  ///< opens the account; a secret
};

/// App details sent with every login. The functions are called each time.
struct LoginEnvironment {
    Contracts::ReleasePlatform platform{};
    std::string appVersion;
    std::function<std::string()> compatKey = [] { return std::string(); };
    std::function<std::string()> installId = [] { return std::string(); };
};

enum class LoginOutcome {
    Ok,
    UpdateRequired,
    Refused,
    NotAllowed,  ///< the session ended while it was being renewed
};
BOOST_DESCRIBE_ENUM(LoginOutcome, Ok, UpdateRequired, Refused, NotAllowed)

struct LoginResult {
    LoginOutcome outcome = LoginOutcome::Ok;
    std::optional<PlayerIdentity> identity;  ///< only when Ok
    bool created = false;                    ///< the account is new
    std::string code;                        ///< why it was refused
    std::string requestId;
    int attempts = 0;
    bool silent = false;  ///< not asked for by the player or the start of the app

    bool IsOk() const { return outcome == LoginOutcome::Ok; }
};

enum class NameAvailability { Free, Taken, Invalid, Unknown };
BOOST_DESCRIBE_ENUM(NameAvailability, Free, Taken, Invalid, Unknown)

struct NameCheckResult {
    NameAvailability availability = NameAvailability::Unknown;
    Contracts::NameProblem reason{};
};

enum class NameChangeOutcome { Changed, Invalid, Taken, RateLimited, NoResponse, Failed };
BOOST_DESCRIBE_ENUM(NameChangeOutcome, Changed, Invalid, Taken, RateLimited, NoResponse, Failed)

struct NameChangeResult {
    NameChangeOutcome outcome = NameChangeOutcome::Changed;
    Contracts::NameProblem rule{};
    std::string code;
};

class Session final : public IApiAuthority, public std::enable_shared_from_this<Session> {
public:
    /// Becomes the authority of the client's calls.
    Session(std::shared_ptr<ApiClient> api, LoginEnvironment environment,
            std::shared_ptr<const Realtime::IRealtimeClock> clock);
    Session(const Session&) = delete;
    ~Session() override { _api->UseAuthority(nullptr); }

    /// Retries until the backend accepts or refuses the login.
    engine::Task<LoginResult> LoginAsync(LoginCredentials credentials, engine::CancellationToken cancellation = {}) {
        return Login(std::move(credentials), false, std::move(cancellation));
    }
    engine::Task<TokenRenewal> RefreshAsync() { return RenewAsync(_epoch); }
    engine::Task<> RefreshIfDueAsync();

    engine::Task<NameCheckResult> CheckNameAsync(std::string name, engine::CancellationToken cancellation = {});
    engine::Task<NameChangeResult> ChangeNameAsync(std::string name, engine::CancellationToken cancellation = {});
    void ApplyRating(double rating);

    bool IsLoggedIn() const { return !_token.empty() && !_endReason; }
    const std::optional<PlayerIdentity>& Identity() const { return _identity; }
    /// Empty before the first login.
    std::string PlayerIdText() const { return _identity ? std::to_string(_identity->playerId) : ""; }
    const std::string& SessionId() const { return _sessionId; }
    const std::optional<LoginCredentials>& Credentials() const { return _credentials; }

    const std::string& Token() const override { return _token; }
    int Epoch() const override { return _epoch; }
    std::optional<SessionEndReason> EndReason() const override { return _endReason; }
    bool IsRefreshDue() const override;
    engine::Task<TokenRenewal> RenewAsync(int epoch) override;
    engine::Task<bool> ReloginAsync(int epoch) override;
    void ReportEnded(SessionEndReason reason) override;

    engine::Event<const LoginResult&> LoggedIn;  ///< after every login, also a silent one
    engine::Event<const std::string&> TokenChanged;
    engine::Event<const PlayerIdentity&> IdentityChanged;
    engine::Event<SessionEndReason> Ended;

private:
    engine::Task<LoginResult> Login(LoginCredentials credentials, bool silent, engine::CancellationToken cancellation);
    void Apply(const Contracts::LoginResponse& answer, LoginCredentials credentials);
    void ApplyToken(std::string token, int64_t expiresInMs);

    engine::Task<TokenRenewal> Refresh(int epoch);
    engine::Task<bool> Relogin();

    std::shared_ptr<ApiClient> _api;
    LoginEnvironment _environment;
    std::shared_ptr<const Realtime::IRealtimeClock> _clock;

    std::string _token;
    double _tokenLifetime = 0;  ///< in seconds; 0 when it never expires
    double _tokenReceivedAt = 0;
    std::string _sessionId;
    std::optional<PlayerIdentity> _identity;
    std::optional<LoginCredentials> _credentials;
    std::optional<SessionEndReason> _endReason;

    int _epoch = 0;        ///< of the current login
    int _loginSerial = 0;  ///< of the latest login attempt; answers to earlier ones are stale
    std::optional<engine::Task<TokenRenewal>> _renewal;
    std::optional<engine::Task<bool>> _relogin;
    engine::CancellationSource _silentLogin;
};

}  // namespace Project::Net::Api
