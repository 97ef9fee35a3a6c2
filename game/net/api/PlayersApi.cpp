/*
 * Turns each lookup into one ApiCall, hands it to the shared ApiClient and returns that client's
 * task unchanged, so retries, tokens and parsing happen there. The object keeps no state between
 * calls. MaxPause bounds the pauses of all three lookups.
 */
#include "game/net/api/PlayersApi.h"

#include "game/net/contracts/http/ApiPaths.h"

namespace Project::Net::Api {

using namespace engine;
using namespace Contracts;

namespace {

constexpr double MaxPause = 5;  // a player waits for the answer

}  // namespace

Task<ApiResult<PlayerSearchResponse>> PlayersApi::FindByNameAsync(std::string name,
                                                                  CancellationToken cancellation) const {
    // The endpoint keeps its fixed path, and the query goes into the call's own path. The client
    // logs the endpoint, so the name stays out of its warning about an unreadable answer.
    return _api->SendAsync<PlayerSearchResponse>(
        {.endpoint = ApiEndpoints::FindPlayers,
         .path = ApiPaths::WithQuery(ApiEndpoints::FindPlayers.path, {{"name", std::move(name)}}),
         .maxAttempts = 2,
         .maxPause = MaxPause},
        std::move(cancellation));
}

Task<ApiResult<PlayerSummary>> PlayersApi::GetAsync(int64_t playerId, CancellationToken cancellation) const {
    return _api->SendAsync<PlayerSummary>(
        {.endpoint = ApiEndpoints::GetPlayer,
         .path = ApiPaths::WithSegment(ApiEndpoints::GetPlayer.path, "playerId", std::to_string(playerId)),
         .maxAttempts = 2,
         .maxPause = MaxPause},
        std::move(cancellation));
}

// Sets no attempt count, unlike the two lookups above, so ApiCall's default applies.
Task<ApiResult<LeaderboardResponse>> PlayersApi::LeaderboardAsync(CancellationToken cancellation) const {
    return _api->SendAsync<LeaderboardResponse>({.endpoint = ApiEndpoints::Leaderboard, .maxPause = MaxPause},
                                                std::move(cancellation));
}

}  // namespace Project::Net::Api
