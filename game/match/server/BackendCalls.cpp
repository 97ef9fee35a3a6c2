/*
 * Sends a game server's requests to the backend as coroutines. CallTo puts the server's key and
 * instance id on both kinds of request, which tells the backend who calls. Match results are
 * posted again until there is a final answer, while a player's name is asked for only once.
 */
#include "game/match/server/BackendCalls.h"

#include "engine/http/HttpClient.h"
#include "engine/math/Random.h"
#include "game/match/players/PlayerNetwork.h"
#include "game/net/ConnectionPolicy.h"
#include "game/net/contracts/http/ApiPaths.h"
#include "game/net/contracts/http/Endpoints.h"
#include "game/net/contracts/http/PlayerBodies.h"

namespace Project::GameServerHosting {

using namespace engine;
using namespace Contracts;

static constexpr double attemptSeconds = 10;

/// The segment takes the place of the {name} in the endpoint's path.
static HttpRequest CallTo(const HttpEndpoint& endpoint, std::string_view name, const std::string& segment,
                          const ServerIdentity& server) {
    return {.method = endpoint.method,
            .url = server.apiUrl + ApiPaths::WithSegment(endpoint.path, name, segment),
            .headers = {{"Content-Type", "application/json"},
                        {ContractHeaders::ServerKey, server.keys.gameServers},
                        {ContractHeaders::ServerId, server.instanceId}},
            .timeout = attemptSeconds};
}

// The arguments are taken by value because the coroutine goes on through its retries when the
// caller's own objects may be gone.
Task<> PostMatchResults(ServerIdentity server, MatchResultsRequest results) {
    HttpRequest request = CallTo(ApiEndpoints::MatchResults, "matchId", results.matchId, server);
    request.body = ContractJson::Serialize(results);
    const App::ConnectionPolicy& policy = App::ConnectionPolicy::Default();
    for (int failures = 1;; ++failures) {
        const HttpResponse response = co_await HttpClient::Send(request);
        if (response.Succeeded()) co_return;
        Log::Warning("The results of match {} were not taken: {} {}", results.matchId, response.status, response.error);
        // Repeating a request that got a 4xx answer would not help, so it ends the loop. 429 only
        // asks for a slower pace: 400 and 404 end it here, 429 and 503 lead to another attempt.
        const bool isRefused = response.status >= 400 && response.status < 500 && response.status != 429;
        if (isRefused) co_return;
        co_await DelayReal(policy.RetryDelay(failures, Random::Shared().Unit()));
    }
}

Task<> TakeNameFromBackend(ServerIdentity server, Ref<PlayerNetwork> player, int64_t playerId) {
    const HttpResponse response =
        co_await HttpClient::Send(CallTo(ApiEndpoints::GetPlayer, "playerId", std::to_string(playerId), server));
    if (!response.Succeeded()) {
        co_return Log::Warning("The name of player {} is not known: {} {}", playerId, response.status, response.error);
    }
    const auto account = ContractJson::Deserialize<PlayerSummary>(response.body);
    // The player may have left during the request, so the reference is tested after the wait.
    if (player) player->SetName(account.name);
}

}  // namespace Project::GameServerHosting
