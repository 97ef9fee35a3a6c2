// Carries attempts over HTTP.
#pragma once

#include "game/net/api/IApiTransport.h"

namespace Project::Net::Api {

// Stateless apart from the timeout, which applies to each attempt separately; a caller that wants
// retries calls SendAsync again.
class WebApiTransport final : public IApiTransport {
public:
    explicit WebApiTransport(double attemptTimeoutSeconds) : _attemptTimeout(attemptTimeoutSeconds) {}

    engine::Task<ApiHttpResponse> SendAsync(ApiHttpRequest request, engine::CancellationToken cancellation) override;

private:
    double _attemptTimeout;
};

}  // namespace Project::Net::Api
