// Resends a held save: periodically, on app resume, when the network returns, and immediately when a newer save is
// queued behind it.
#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <optional>

class IHeldSaveTarget {
public:
    virtual ~IHeldSaveTarget() = default;
    virtual bool HasHeldSnapshot() const = 0;
    /// True when this started a send.
    virtual bool RetryHeld() = 0;
    /// The same, but only when a newer save waits, and once for each: a server out of reach is not asked every frame.
    virtual bool RetryForNewer() = 0;
};

class HeldSaveRetrier {
public:
    static constexpr double NetworkPollSeconds = 0.5;

    /// The interval is in seconds, as is the clock, which is monotonic.
    HeldSaveRetrier(std::shared_ptr<IHeldSaveTarget> target, double interval, std::function<double()> nowSeconds,
                    std::function<bool()> isNetworkReachable = nullptr);

    void Tick();  ///< once per frame
    void OnResumed() { RetryNow(); }
    void OnConnectivityRestored() { RetryNow(); }
    int Attempts() const { return _attempts; }

private:
    bool NetworkReturned(double now);
    void RetryNow();

    std::shared_ptr<IHeldSaveTarget> _target;
    double _interval;
    std::function<double()> _nowSeconds;
    std::function<bool()> _isNetworkReachable;
    std::optional<double> _lastAttemptAt;
    double _nextNetworkPollAt = -std::numeric_limits<double>::infinity();
    bool _wasReachable = true;
    int _attempts = 0;
};
