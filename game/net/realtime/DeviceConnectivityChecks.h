// What this device finds out about its network.
#pragma once

#include "engine/tasks/Task.h"

#include <string>

namespace Project::Net::Realtime {

enum class ProbeTarget {
    Health,    ///< of the backend
    Internet,  ///< a public address, asked only to learn whether there is an internet
};

struct ProbeResponse {
    int64_t status = 0;     ///< 0 when no answer came
    std::string body = {};  ///< only of the health
    bool timedOut = false;

    /// Any HTTP status counts as reached.
    bool Reached() const { return status > 0; }
};

class IConnectivityChecks {
public:
    virtual ~IConnectivityChecks() = default;
    virtual bool NetworkAvailable() const = 0;
    /// How often the platform has seen the network come back; not every platform counts that.
    virtual int NetworkReturnedCount() const { return 0; }
    /// Whether public addresses may be asked.
    virtual bool ExternalAddressesAllowed() const { return true; }
    /// Only a cancelled request throws.
    virtual engine::Task<ProbeResponse> GetAsync(std::string url, ProbeTarget target, double timeout,
                                                 engine::CancellationToken cancellation) = 0;
};

/// Links that testers have cut look like dead ones.
class DeviceConnectivityChecks final : public IConnectivityChecks {
public:
    bool NetworkAvailable() const override;
    engine::Task<ProbeResponse> GetAsync(std::string url, ProbeTarget target, double timeout,
                                         engine::CancellationToken cancellation) override;
};

}  // namespace Project::Net::Realtime
