// Pings a region. The caller measures the time.
#pragma once

#include "engine/tasks/Task.h"

#include <string>

namespace Project::Net::Services {

// Declares the ping that region measurement needs, apart from how it is carried out. The result
// says only whether the region answered.
class IRegionPinger {
public:
    virtual ~IRegionPinger() = default;
    virtual engine::Task<bool> PingAsync(std::string url, double timeoutSeconds,
                                         engine::CancellationToken cancellation) = 0;
};

// Keeps no state between pings; address, timeout and cancellation come with the call.
class HttpRegionPinger final : public IRegionPinger {
public:
    engine::Task<bool> PingAsync(std::string url, double timeoutSeconds,
                                 engine::CancellationToken cancellation) override;
};

}  // namespace Project::Net::Services
