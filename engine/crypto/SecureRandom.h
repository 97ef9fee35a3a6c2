// Cryptographically secure random values: ids, tokens, keys.
#pragma once

#include <cstddef>
#include <string>

namespace engine {

std::string SecureRandomBytes(size_t count);

/// A new identifier such as "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewGuid();
/// The same as 32 digits without separators.
std::string NewGuidDigits();

}  // namespace engine
