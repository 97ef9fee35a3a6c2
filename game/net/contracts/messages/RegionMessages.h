// The regions whose latency a client measures, and the one it gets.
#pragma once

#include <boost/describe/class.hpp>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Project::Contracts {

struct SessionRegion {
    std::string id;
    std::string rule;  ///< how it was chosen
};
BOOST_DESCRIBE_STRUCT(SessionRegion, (), (id, rule))

struct RegionPingTarget {
    std::string region;
    std::string url;
};
BOOST_DESCRIBE_STRUCT(RegionPingTarget, (), (region, url))

struct RegionPingPlan {
    std::vector<RegionPingTarget> targets;
    int32_t samples = 0;    ///< requests to each; the first is a warm-up
    int64_t timeoutMs = 0;  ///< for the whole measurement
};
BOOST_DESCRIBE_STRUCT(RegionPingPlan, (), (targets, samples, timeoutMs))

struct RegionPingResult {
    std::string region;
    int64_t rttMs = 0;
    bool ok = false;
};
BOOST_DESCRIBE_STRUCT(RegionPingResult, (), (region, rttMs, ok))

struct RegionReportResponse {
    static constexpr const char* MessageType = "region.report";

    std::optional<SessionRegion> region;
};
BOOST_DESCRIBE_STRUCT(RegionReportResponse, (), (region))

struct RegionReportRequest {
    static constexpr const char* MessageType = "region.report";
    using Reply = RegionReportResponse;

    std::vector<RegionPingResult> results;  ///< in the order of the plan
};
BOOST_DESCRIBE_STRUCT(RegionReportRequest, (), (results))

}  // namespace Project::Contracts
