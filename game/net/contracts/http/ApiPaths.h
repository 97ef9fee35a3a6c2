// Fills the paths of the endpoints with values.
#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace Project::Contracts {

struct ApiPaths {
    /// Pairs without a value are left out.
    using Parameters = std::initializer_list<std::pair<std::string_view, std::optional<std::string>>>;
    static std::string WithQuery(std::string_view path, Parameters parameters);

    /// Replaces the {name} placeholder with the value.
    static std::string WithSegment(std::string_view path, std::string_view name, std::string_view value);
};

}  // namespace Project::Contracts
