// Measures the ping to the regions the node lists and reports it. The node replies with the player's region.
#pragma once

#include "game/net/contracts/messages/RegionMessages.h"
#include "game/net/services/HttpRegionPinger.h"
#include "game/net/services/NodeRequester.h"

namespace Project::Net::Services {

class RegionPingService : public std::enable_shared_from_this<RegionPingService> {
public:
    /// Without a pinger no region can be reached.
    explicit RegionPingService(std::shared_ptr<NodeRequester> requests, std::shared_ptr<IRegionPinger> pinger = {});

    /// None until the node has named one.
    const std::optional<Contracts::SessionRegion>& Region() const { return _region; }
    using Results = std::vector<Contracts::RegionPingResult>;
    const Results& LastResults() const { return _lastResults; }

    /// Measuring, or waiting for the node's reply. Seat requests should wait for it, but not past BusyUntil.
    bool IsBusy() const { return !_run.IsDone(); }
    double BusyUntil() const { return _busyUntil; }

    engine::Event<const Contracts::SessionRegion&> RegionChanged;
    engine::Event<const Results&> Measured;

private:
    void OnSnapshot(const Contracts::SessionHelloResponse& snapshot);
    void SetRegion(const Contracts::SessionRegion& region);
    engine::Task<> MeasureAndReport(Contracts::RegionPingPlan plan, double deadline,
                                    engine::CancellationToken cancellation);
    engine::Task<Contracts::RegionPingResult> Measure(Contracts::RegionPingTarget target, int samples, double deadline,
                                                      engine::CancellationToken cancellation);

    std::shared_ptr<NodeRequester> _requests;
    std::shared_ptr<IRegionPinger> _pinger;
    std::optional<Contracts::SessionRegion> _region;
    Results _lastResults;
    engine::Task<> _run;  ///< the last one
    engine::CancellationSource _cancelRun;
    double _busyUntil = 0;
    engine::Subscription _snapshot;
};

}  // namespace Project::Net::Services
