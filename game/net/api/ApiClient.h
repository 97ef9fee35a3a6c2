// The only client of the backend's HTTP API. Retries a call while that may help, keeping its request id, and renews an
// expired token automatically.
#pragma once

#include "engine/core/Event.h"
#include "game/net/ConnectionPolicy.h"
#include "game/net/api/ApiCall.h"
#include "game/net/api/IApiAuthority.h"
#include "game/net/api/IApiTransport.h"

#include <functional>

namespace Project::Net::Api {

struct ApiAttemptFailure {
    std::string endpoint;
    std::string code;
    int64_t httpStatus;  ///< 0 when no answer came
    std::string requestId;
    int attempt;  ///< from 1
};

class ApiClient : public std::enable_shared_from_this<ApiClient> {
public:
    /// The address is queried before each attempt. The random source returns numbers from 0 to 1.
    ApiClient(std::unique_ptr<IApiTransport> transport, std::function<std::string()> baseUrl,
              App::ConnectionPolicy policy = App::ConnectionPolicy::Default(), std::function<double()> random = {});

    /// Every failure is a result; only a cancelled call throws.
    template <class T>
    engine::Task<ApiResult<T>> SendAsync(ApiCall call, engine::CancellationToken cancellation = {}) {
        std::string endpoint = fmt::format("{} {}", call.endpoint.method, call.endpoint.path);
        Answer answer = co_await Exchange(std::move(call), std::move(cancellation));
        const std::string body = std::move(answer.body);
        ApiResult<T> result{std::move(answer)};
        if (!result.IsOk()) co_return result;
        try {
            result.value = Contracts::ContractJson::Deserialize<T>(body);
        } catch (const engine::JsonError& error) {
            engine::Log::Warning("[ApiClient] Unreadable answer of {} (request {}): {}", endpoint, result.requestId,
                                 error.what());
            result.failure = ApiFailure::Malformed;
            result.code = Contracts::ErrorCodes::Internal;
        }
        co_return result;
    }

    /// The session whose token is sent with calls. It must unregister before it is destroyed.
    void UseAuthority(IApiAuthority* authority) { _authority = authority; }

    const App::ConnectionPolicy& Policy() const { return _policy; }

    /// Skips the retry delays, except those that the server asked for.
    void RetryNow() { ++_wakeVersion; }
    /// Waits `pause` seconds; true when RetryNow ended it.
    engine::Task<bool> WaitAsync(double pause, engine::CancellationToken cancellation);

    engine::Event<const ApiAttemptFailure&> AttemptFailed;
    engine::Event<const Contracts::MaintenanceDetails&> MaintenanceReported;

    /// The longest pause after an attempt without an answer, if there is a limit at the moment.
    std::function<std::optional<double>()> NoResponsePauseLimit;

private:
    friend class ApiExchange;

    struct Answer : ApiOutcome {
        std::string body;
    };
    engine::Task<Answer> Exchange(ApiCall call, engine::CancellationToken cancellation);

    std::unique_ptr<IApiTransport> _transport;
    std::function<std::string()> _baseUrl;
    App::ConnectionPolicy _policy;
    std::function<double()> _random;
    IApiAuthority* _authority = nullptr;
    int _wakeVersion = 0;
};

}  // namespace Project::Net::Api
