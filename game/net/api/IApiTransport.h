// The transport for one attempt of a call.
#pragma once

#include "engine/http/HttpHeaders.h"
#include "engine/tasks/Task.h"

#include <string>

namespace Project::Net::Api {

struct ApiHttpRequest {
    std::string method;
    std::string url;
    std::string body;
    engine::HttpHeaders headers;
};

struct ApiHttpResponse {
    int64_t status = 0;  ///< 0 when no answer came
    std::string body;
};

class IApiTransport {
public:
    virtual ~IApiTransport() = default;
    /// Only a cancelled attempt throws.
    virtual engine::Task<ApiHttpResponse> SendAsync(ApiHttpRequest request, engine::CancellationToken cancellation) = 0;
};

}  // namespace Project::Net::Api
