// One logical request to the backend's HTTP API, and its result.
#pragma once

#include "game/net/contracts/ErrorInfo.h"
#include "game/net/contracts/http/Endpoints.h"

namespace Project::Net::Api {

enum class ApiAuth {
    None,
    Session,  ///< the token of whoever is logged in
    ExplicitToken,
};

struct ApiCall {
    static constexpr int UnlimitedAttempts = -1;

    Contracts::HttpEndpoint endpoint;
    std::string path = endpoint.path;  ///< with its placeholders and its query filled in
    std::string body;                  ///< JSON; empty when nothing is sent
    ApiAuth auth = ApiAuth::Session;
    std::string token;  ///< only with ExplicitToken
    int maxAttempts = 3;
    bool retryAfterRelogin = true;  ///< whether the call may be retried under a newer login of the same player
    /// The longest retry delay, in seconds. Set when a player is waiting: the call fails rather than wait longer.
    std::optional<double> maxPause = {};
};

enum class ApiFailure {
    None,
    Refused,  ///< by the server, or by the session before anything was sent
    NoResponse,
    Malformed,  ///< a success that cannot be read
    SessionChanged,
};
BOOST_DESCRIBE_ENUM(ApiFailure, None, Refused, NoResponse, Malformed, SessionChanged)

struct ApiOutcome {
    ApiFailure failure = ApiFailure::None;
    std::string code;                           ///< why the call failed; empty after a change of the session
    std::optional<Contracts::ErrorInfo> error;  ///< as the server sent it
    int64_t httpStatus = 0;                     ///< 0 when no answer came
    std::string requestId;                      ///< the same for all attempts
    int attempts = 0;

    bool IsOk() const { return failure == ApiFailure::None; }
    /// The server may or may not have done what was asked.
    bool IsUnknownOutcome() const { return failure == ApiFailure::NoResponse || failure == ApiFailure::Malformed; }
    bool Is(std::string_view refusal) const { return failure == ApiFailure::Refused && code == refusal; }
    std::string ToString() const;
};

template <class T>
struct ApiResult : ApiOutcome {
    T value{};  ///< only of a success
};

struct ApiErrors {
    /// An empty record where there are no such details.
    template <class T>
    static T Details(const std::optional<Contracts::ErrorInfo>& error) {
        try {
            if (error) return error->DetailsAs<T>();
        } catch (const engine::JsonError&) {  // unparsable details are ignored
        }
        return {};
    }
};

}  // namespace Project::Net::Api
