// Hashes of bytes, as bytes. ToHex (engine/text/Hex.h) makes them readable.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string Sha256(std::string_view bytes);
std::string HmacSha256(std::string_view key, std::string_view bytes);

/// Constant-time comparison, so that timing tells an attacker nothing.
bool EqualSecrets(std::string_view a, std::string_view b);

}  // namespace engine
