// The time source for all client networking.
#pragma once

namespace Project::Net::Realtime {

class IRealtimeClock {
public:
    virtual ~IRealtimeClock() = default;
    /// Seconds; monotonic, and keeps running while the app is paused or in the background.
    virtual double Now() const = 0;
};

}  // namespace Project::Net::Realtime
