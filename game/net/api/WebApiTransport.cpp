/*
 * Makes one HTTP attempt per call: normally through RetryWebRequest with a single-try policy, and
 * as a plain wait while NetworkFaults blocks the Http link.
 */
#include "game/net/api/WebApiTransport.h"

#include "engine/tasks/Waits.h"
#include "game/net/api/RetryWebRequest.h"
#include "game/net/realtime/NetworkFaults.h"

namespace Project::Net::Api {

using namespace engine;

Task<ApiHttpResponse> WebApiTransport::SendAsync(ApiHttpRequest request, CancellationToken cancellation) {
    double timeout = _attemptTimeout;
    if (Realtime::NetworkFaults::Blocks(Realtime::NetworkLinks::Http)) {
        // Waits out the whole timeout before giving the default response, so a blocked link costs
        // the caller as much time as a silent server.
        co_await DelayReal(timeout, cancellation);
        co_return ApiHttpResponse{};
    }
    RetryPolicy policy = RetryPolicy::Single;  // retries are up to the calling client
    policy.attemptTimeoutSeconds = timeout;
    RetryWebRequest web(policy);
    // Methods other than GET and PUT go out as POST; a GET drops the request's body.
    auto sending = request.method == "GET"   ? web.Get(request.url, cancellation, request.headers)
                   : request.method == "PUT" ? web.Put(request.url, request.body, cancellation, request.headers)
                                             : web.Post(request.url, request.body, cancellation, request.headers);
    auto result = co_await sending;
    co_return ApiHttpResponse{result.statusCode, std::move(result.response)};
}

}  // namespace Project::Net::Api
