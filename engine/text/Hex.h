// Bytes as lower-case hexadecimal digits.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string ToHex(std::string_view bytes);
/// Takes digits of either case. None when the text is anything but whole bytes.
std::optional<std::string> FromHex(std::string_view digits);

}  // namespace engine
