// Raw bytes, as sent between peers.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;

}  // namespace engine
