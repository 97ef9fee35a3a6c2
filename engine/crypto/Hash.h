// Hashes of bytes, as bytes. ToHex (engine/text/Hex.h) makes them readable.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string Sha256(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

/// Takes the same time wherever the two differ, so that a forger learns nothing from it.
bool EqualSecrets(std::string_view a, std::string_view b);

}  // namespace engine
