/*
 * Sorts a match's frame times and round trips into fixed histograms and works out averages and
 * percentiles from them on request. Tick and AddRoundTrip add samples only while the match scope
 * is active, and Reset empties everything. Neither memory nor the cost of a query grows with the
 * length of the match.
 */
#include "game/analytics/probes/MatchPerformanceProbe.h"

#include "engine/frame/Time.h"
#include "game/analytics/collector/AnalyticsScopes.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int MaxFrameMs = 200;
constexpr int RttBucketMs = 5;
constexpr int MaxRttMs = 2000;
constexpr float LongFrameSeconds = 1;

struct Samples {
    // 2000 / 5 + 1 = 401 buckets; the last one takes everything from 2000 ms up.
    std::array<int32_t, MaxRttMs / RttBucketMs + 1> rttByBucket{};
    int32_t rttSamples = 0;
    std::array<int32_t, MaxFrameMs + 1> framesByMs{};
    int32_t frames = 0;
    double totalSeconds = 0;
};

Samples& Measured() {
    static auto& samples = *new Samples;
    return samples;
}

/// How many samples make up a share given in tenths.
int Part(int count, int tenths) { return (count * tenths + 9) / 10; }

int32_t RttPercentile(int tenths) {
    const auto& samples = Measured();
    if (samples.rttSamples == 0) return 0;
    // Part rounds up, so at least one sample is asked for: 7 samples at 9 tenths give (63 + 9) /
    // 10 = 7. The target never exceeds the number of samples, so the walk below ends inside the
    // array.
    int left = Part(samples.rttSamples, tenths);
    int bucket = 0;
    while ((left -= samples.rttByBucket[bucket]) > 0) ++bucket;
    // Gives the upper edge of the bucket: 47 ms falls into bucket 9 and reads as 50.
    return std::min((bucket + 1) * RttBucketMs, MaxRttMs);
}

}  // namespace

void MatchPerformanceProbe::Reset() { Measured() = {}; }

void MatchPerformanceProbe::AddRoundTrip(double roundTripMs) {
    if (!AnalyticsScopes::IsActive(AnalyticsScope::Match) || std::isnan(roundTripMs)) return;
    ++Measured().rttByBucket[int(std::clamp<double>(roundTripMs, 0, MaxRttMs)) / RttBucketMs];
    ++Measured().rttSamples;
}

void MatchPerformanceProbe::Tick() {
    const float seconds = engine::Time::UnscaledDelta();
    if (!AnalyticsScopes::IsActive(AnalyticsScope::Match) || seconds <= 0 || seconds >= LongFrameSeconds) return;
    auto& samples = Measured();
    ++samples.frames;
    samples.totalSeconds += seconds;
    ++samples.framesByMs[std::clamp(int(std::nearbyint(seconds * 1000)), 0, MaxFrameMs)];
}

bool MatchPerformanceProbe::HasRtt() { return Measured().rttSamples > 0; }
int32_t MatchPerformanceProbe::RttP50Ms() { return RttPercentile(5); }
int32_t MatchPerformanceProbe::RttP90Ms() { return RttPercentile(9); }

int32_t MatchPerformanceProbe::FpsAvg() {
    const auto& samples = Measured();
    return samples.totalSeconds > 0 ? int32_t(std::nearbyint(samples.frames / samples.totalSeconds)) : 0;
}

int32_t MatchPerformanceProbe::FpsP10() {
    const auto& samples = Measured();
    if (samples.frames == 0) return 0;
    int left = Part(samples.frames, 1);
    // Walks down from the slowest frames. With 100 frames the target is 10; if 4 took 50 ms and 8
    // took 40 ms, it stops at 40 ms, which is 25 fps.
    int ms = MaxFrameMs;
    while ((left -= samples.framesByMs[ms]) > 0) --ms;
    // Frames that round to 0 ms would otherwise divide by zero.
    return int32_t(std::nearbyint(1000.0 / std::max(ms, 1)));
}
