// Strict number parsing, the same in every language.
#pragma once

#include <charconv>
#include <optional>
#include <string_view>

namespace engine {

/// The whole text must be a decimal number in the type's range: no white space, no plus sign.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace engine
