// A tester's choice of the remote configuration. It applies from the next launch on.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>
#include <optional>
#include <string_view>

enum class ConfigsChoice { Prod, Dev };
BOOST_DESCRIBE_ENUM(ConfigsChoice, Prod, Dev)

class LaunchOverrides {
public:
    static constexpr std::string_view ForceRegionKey = "LaunchOverrides.ForceRegion";
    static constexpr std::string_view ForcedRegionKey = "LaunchOverrides.ForcedRegion";

    /// The value for this run, regardless of later changes.
    static std::optional<ConfigsChoice> Configs();
    static std::optional<ConfigsChoice> NextConfigs();
    static void SaveForNextLaunch(ConfigsChoice configs);

    /// None when the text names no choice.
    static std::optional<ConfigsChoice> Parse(std::string_view text);
    static std::optional<ConfigsChoice> Decode(int32_t forceRegion, int32_t forcedRegion);
};
