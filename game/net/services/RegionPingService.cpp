/*
 * Turns the ping plan of a session snapshot into a measurement and a report. OnSnapshot cancels
 * the previous run and starts MeasureAndReport, which calls Measure for each named region, waits
 * for all results, publishes them and sends them to the node. The region may come from the
 * snapshot or from the answer to the report, and both go through SetRegion, which raises its event
 * only for a change. Deadlines are seconds on the requester's scheduler, while results are
 * milliseconds.
 */
#include "game/net/services/RegionPingService.h"

#include <fmt/ranges.h>

#include <cmath>

namespace Project::Net::Services {

using namespace engine;
using namespace Contracts;

namespace {

constexpr int DefaultSamples = 5;
constexpr double DefaultTimeout = 2;
constexpr double WarmupTimeout = 2;
constexpr double SampleTimeout = 1;

int64_t Median(std::vector<double> values) {
    if (values.empty()) return 0;
    std::ranges::sort(values);
    const size_t middle = values.size() / 2;
    // An even count takes the mean of the middle two, and halves round up: 10 and 15 give 12.5, so
    // 13.
    return std::llround(values.size() % 2 ? values[middle] : (values[middle - 1] + values[middle]) / 2);
}

}  // namespace

RegionPingService::RegionPingService(std::shared_ptr<NodeRequester> requests, std::shared_ptr<IRegionPinger> pinger)
    : _requests(std::move(requests)), _pinger(std::move(pinger)) {
    if (!_requests) throw std::invalid_argument("requests");
    _snapshot = _requests->Connection().SnapshotReceived.Subscribe([this](auto& snapshot) { OnSnapshot(snapshot); });
}

void RegionPingService::OnSnapshot(const SessionHelloResponse& snapshot) {
    if (snapshot.region) SetRegion(*snapshot.region);
    const auto& plan = snapshot.regionPing;
    if (!plan || plan->targets.empty()) return;
    const double timeout = plan->timeoutMs < 1 ? DefaultTimeout : double(plan->timeoutMs) / 1000;
    const double deadline = _requests->Scheduler().Now() + timeout;
    // Covers the report as well: at time 10, with 2 s to measure and a request timeout of 5 s,
    // this is 17.
    _busyUntil = deadline + _requests->Policy().nodeRequestTimeout;
    _cancelRun.Cancel();
    // The new run needs a source that the Cancel above has not touched.
    _cancelRun = {};
    _run = MeasureAndReport(*plan, deadline, _cancelRun.Token());
}

void RegionPingService::SetRegion(const SessionRegion& region) {
    if (_region && _region->id == region.id && _region->rule == region.rule) return;
    _region = region;
    RegionChanged.Raise(region);
}

// Plan and token are taken by value, since the coroutine goes on after the snapshot handler has
// returned.
Task<> RegionPingService::MeasureAndReport(RegionPingPlan plan, double deadline, CancellationToken cancellation) {
    // The first ping of a region is not counted, so fewer than two samples could never give a
    // result.
    const int samples = plan.samples < 2 ? DefaultSamples : plan.samples;
    std::vector<Task<RegionPingResult>> measurements;
    for (auto& target : plan.targets) {
        if (!target.region.empty()) measurements.push_back(Measure(target, samples, deadline, cancellation));
    }
    _lastResults = co_await WhenAll(std::move(measurements));

    std::vector<std::string> lines;
    for (auto& [region, rttMs, ok] : _lastResults) {
        lines.push_back(ok ? fmt::format("{} {} ms", region, rttMs) : region + " -");
    }
    Log::Info("[RegionPingService] {}", fmt::join(lines, ", "));
    Measured.Raise(_lastResults);

    auto answer =
        co_await _requests->SendAsync(RegionReportRequest{_lastResults}, NodeCallOptions::Background(), cancellation);
    if (!answer.IsOk()) {
        Log::Warning("[RegionPingService] {}", answer.ToString());
    } else if (answer.value.region) {
        SetRegion(*answer.value.region);
    }
}

Task<RegionPingResult> RegionPingService::Measure(RegionPingTarget target, int samples, double deadline,
                                                  CancellationToken cancellation) {
    TickScheduler& clock = _requests->Scheduler();
    std::vector<double> roundTrips;
    for (int i = 0; i < samples && _pinger && !target.url.empty(); ++i) {
        const double start = clock.Now(), left = deadline - start;
        if (left <= 0) break;
        const bool isWarmup = i == 0;  // resolves the host and opens the connection
        // The warm-up may run past the deadline; later pings get no more than the time left.
        const double timeout = isWarmup ? WarmupTimeout : std::min(SampleTimeout, left);
        const bool answered = co_await _pinger->PingAsync(target.url, timeout, cancellation);
        if (isWarmup) {
            if (!answered) break;
            // Leaves at least a second for real samples after a slow warm-up: with a deadline of
            // 12 and a warm-up that ends at 11.7, it moves to 12.7.
            deadline = std::max(deadline, clock.Now() + SampleTimeout);
        } else if (answered) {
            roundTrips.push_back((clock.Now() - start) * 1000);
        }
    }
    // One counted round trip is enough for success; without any, the time is 0.
    co_return RegionPingResult{target.region, Median(roundTrips), !roundTrips.empty()};
}

}  // namespace Project::Net::Services
