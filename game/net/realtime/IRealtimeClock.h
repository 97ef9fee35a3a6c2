// Where everything between the client and its servers takes time from.
#pragma once

namespace Project::Net::Realtime {

class IRealtimeClock {
public:
    virtual ~IRealtimeClock() = default;
    /// Seconds; never goes back, and runs on while the app is paused or in the background.
    virtual double Now() const = 0;
};

}  // namespace Project::Net::Realtime
