// Decides, once in a process, in which of two regions the player is.
#pragma once

#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <optional>
#include <string>
#include <string_view>

enum class Region { Ru, World };
BOOST_DESCRIBE_ENUM(Region, Ru, World)

class RegionDetector {
public:
    static constexpr int DetectionTimeoutMilliseconds = 4000;

    /// Asks three services for the player's country, falling back to the world region. A forced region is used as is.
    /// The result is cached.
    static engine::Task<Region> DetectRegion(std::optional<Region> forcedRegion = {});
    /// Empty when no country decided.
    static const std::string& DetectedCountryCode();

    static Region GetRegion(std::string_view countryCode);
    /// Two capital letters, or empty.
    static std::string NormalizeCountryCode(std::string_view raw);
};
