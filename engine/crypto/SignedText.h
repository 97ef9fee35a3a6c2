// Signed texts: anybody can read them, but writing one takes the key.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

std::string SignText(std::string_view text, std::string_view key);

/// The text without its signature; none when it was not signed with this key, or was changed since.
std::optional<std::string_view> ReadSignedText(std::string_view signedText, std::string_view key);

}  // namespace engine
