// Versions such as 1.4.2: one to four numbers, compared one by one.
#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <optional>
#include <string_view>

struct AppVersion {
    static constexpr size_t MaxParts = 4;

    std::array<int32_t, MaxParts> parts{};  ///< missing parts count as 0

    static std::optional<AppVersion> Parse(std::string_view text);
    /// False also when either is not a valid version.
    static bool IsNewer(std::string_view candidate, std::string_view current);

    friend auto operator<=>(const AppVersion&, const AppVersion&) = default;
};
