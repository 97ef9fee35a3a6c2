// The HTTP calls of the backend.
#pragma once

#include "game/net/contracts/ContractLinks.h"
#include "game/net/contracts/http/AccountBodies.h"
#include "game/net/contracts/http/HealthBodies.h"
#include "game/net/contracts/http/MatchResults.h"
#include "game/net/contracts/http/PlayerBodies.h"
#include "game/net/contracts/http/SaveBodies.h"

#include <array>
#include <typeinfo>

namespace Project::Contracts {

// Lists the backend's HTTP calls as constants that join a link, a method, a path template and the
// types of both bodies. ApiEndpoints declares them in the class and defines them below it, mostly
// through Client, and All gathers pointers to them for code that goes through the whole set.
// Placeholders in a path have to be filled before the call is sent.
struct ContractHeaders {
    static constexpr const char* RequestId = "X-Request-Id";  ///< the same on every attempt of one request
    static constexpr const char* ServerKey = "X-Server-Key";
    static constexpr const char* ServerId = "X-Server-Id";
    static constexpr const char* ServiceKey = "X-Service-Key";
};

// Owns nothing: the string literals and type_info objects that it points to last as long as the
// program, so copies stay valid.
struct HttpEndpoint {
    ContractLink link;
    const char* method;
    const char* path;                   ///< may contain {placeholders}, see ApiPaths
    const char* name;                   ///< in reports of failed attempts
    const std::type_info* requestType;  ///< null when nothing is sent
    const std::type_info* responseType;
};

struct ApiEndpoints {
    // Use void for a missing body: Client<void, RefreshResponse> gives a null requestType and the
    // type_info of RefreshResponse as responseType.
    template <class Request, class Response>
    static constexpr HttpEndpoint Client(const char* method, const char* path, const char* name) {
        return {ContractLink::ClientApi, method, path, name, TypeOf<Request>(), TypeOf<Response>()};
    }

    // Declared const here and constexpr only at the definitions below, because Client cannot be
    // evaluated at compile time until the class is complete.
    static const HttpEndpoint Login;
    static const HttpEndpoint Refresh;
    static const HttpEndpoint LoadSave;
    static const HttpEndpoint WriteSave;
    static const HttpEndpoint CheckName;
    static const HttpEndpoint ChangeName;
    static const HttpEndpoint FindPlayers;
    static const HttpEndpoint GetPlayer;
    static const HttpEndpoint Leaderboard;
    static const HttpEndpoint Health;
    static const HttpEndpoint MatchResults;

    // The count stands here and at the definition, and both must agree. If it is too small the
    // list does not compile; if it is too large the array ends in null pointers.
    static const std::array<const HttpEndpoint*, 11> All;

private:
    template <class Body>
    static constexpr const std::type_info* TypeOf() {
        // typeid(void) would compile as well, so this test is what turns a missing body into a
        // null pointer.
        if constexpr (std::is_void_v<Body>)
            return nullptr;
        else
            return &typeid(Body);
    }
};

inline constexpr HttpEndpoint ApiEndpoints::Login =
    Client<LoginRequest, LoginResponse>("POST", "/v1/auth/login", "post-auth-login");
inline constexpr HttpEndpoint ApiEndpoints::Refresh =
    Client<void, RefreshResponse>("POST", "/v1/auth/refresh", "post-auth-refresh");
inline constexpr HttpEndpoint ApiEndpoints::LoadSave = Client<void, SaveLoadResponse>("GET", "/v1/save", "get-save");
inline constexpr HttpEndpoint ApiEndpoints::WriteSave =
    Client<SaveWriteRequest, SaveWriteResponse>("PUT", "/v1/save", "put-save");
inline constexpr HttpEndpoint ApiEndpoints::CheckName =
    Client<void, NameCheckResponse>("GET", "/v1/names/check", "get-names-check");
inline constexpr HttpEndpoint ApiEndpoints::ChangeName =
    Client<NameChangeRequest, NameChangeResponse>("POST", "/v1/me/name", "post-me-name");
inline constexpr HttpEndpoint ApiEndpoints::FindPlayers =
    Client<void, PlayerSearchResponse>("GET", "/v1/players", "get-players");
// WithSegment fills the placeholder: player 42 gives /v1/players/42.
inline constexpr HttpEndpoint ApiEndpoints::GetPlayer =
    Client<void, PlayerSummary>("GET", "/v1/players/{playerId}", "get-players-player-id");
inline constexpr HttpEndpoint ApiEndpoints::Leaderboard =
    Client<void, LeaderboardResponse>("GET", "/v1/leaderboard", "get-leaderboard");
inline constexpr HttpEndpoint ApiEndpoints::Health = Client<void, HealthResponse>("GET", "/health", "get-health");
// Written out in full because Client would set the link to ClientApi.
inline constexpr HttpEndpoint ApiEndpoints::MatchResults = {ContractLink::GsApi,
                                                            "POST",
                                                            "/v1/gs/matches/{matchId}/results",
                                                            "post-gs-matches-match-id-results",
                                                            &typeid(MatchResultsRequest),
                                                            &typeid(MatchResultsResponse)};

inline constexpr std::array<const HttpEndpoint*, 11> ApiEndpoints::All = {
    &Login,       &Refresh,   &LoadSave,    &WriteSave, &CheckName,   &ChangeName,
    &FindPlayers, &GetPlayer, &Leaderboard, &Health,    &MatchResults};

}  // namespace Project::Contracts
