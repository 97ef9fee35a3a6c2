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

    /// Asks three services for the player's country, and takes the world when none of them knows. A forced region is
    /// taken as it is. Whoever asks later gets the same answer.
    static engine::Task<Region> DetectRegion(std::optional<Region> forcedRegion = {});
    /// Empty when no country decided.
    static const std::string& DetectedCountryCode();

    static Region GetRegion(std::string_view countryCode);
    /// Two capital letters, or nothing.
    static std::string NormalizeCountryCode(std::string_view raw);
};
