/*
 * Sends one HTTP request to the region's address and reduces the answer to whether it succeeded
 * within the given timeout.
 */
#include "game/net/services/HttpRegionPinger.h"

#include "engine/http/HttpClient.h"

namespace Project::Net::Services {

engine::Task<bool> HttpRegionPinger::PingAsync(std::string url, double timeoutSeconds,
                                               engine::CancellationToken cancellation) {
    auto answer = co_await engine::HttpClient::Send({.url = url, .timeout = timeoutSeconds}, cancellation);
    co_return answer.Succeeded();
}

}  // namespace Project::Net::Services
