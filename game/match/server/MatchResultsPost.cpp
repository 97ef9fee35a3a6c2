/*
 * Posts the results of one match to the backend and repeats the same request until it succeeds or
 * is refused for good.
 */
#include "game/match/server/MatchResultsPost.h"

#include "engine/http/HttpClient.h"
#include "engine/math/Random.h"
#include "game/net/ConnectionPolicy.h"
#include "game/net/contracts/http/ApiPaths.h"
#include "game/net/contracts/http/Endpoints.h"

namespace Project::GameServerHosting {

using namespace engine;
using namespace Contracts;

static constexpr double attemptSeconds = 10;

// Server and results are copies that live in the coroutine, so the caller need not keep its own
// during the retries. It must keep the task if it wants to know when the post is done.
Task<> PostMatchResults(ServerIdentity server, MatchResultsRequest results) {
    const std::string path = ApiPaths::WithSegment(ApiEndpoints::MatchResults.path, "matchId", results.matchId);
    const HttpRequest request{.method = ApiEndpoints::MatchResults.method,
                              .url = server.apiUrl + path,
                              .headers = {{"Content-Type", "application/json"},
                                          {ContractHeaders::ServerKey, server.keys.gameServers},
                                          {ContractHeaders::ServerId, server.instanceId}},
                              .body = ContractJson::Serialize(results),
                              .timeout = attemptSeconds};
    const App::ConnectionPolicy& policy = App::ConnectionPolicy::Default();
    // There is no limit on attempts. The count starts at 1, so the first failure asks the policy
    // for the delay after one failure.
    for (int failures = 1;; ++failures) {
        const HttpResponse response = co_await HttpClient::Send(request);
        if (response.Succeeded()) co_return;
        Log::Warning("The results of match {} were not taken: {} {}", results.matchId, response.status, response.error);
        // Client errors are final except 429: 403 gives up, while 429 and 500 are tried again.
        const bool isRefused = response.status >= 400 && response.status < 500 && response.status != 429;
        if (isRefused) co_return;
        // The random part keeps servers that failed together from all returning at the same
        // moment.
        co_await DelayReal(policy.RetryDelay(failures, Random::Shared().Unit()));
    }
}

}  // namespace Project::GameServerHosting
