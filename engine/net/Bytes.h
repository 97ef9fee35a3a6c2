// What travels between peers, before anybody has made sense of it.
#pragma once

#include <cstdint>
#include <vector>

namespace engine {

using Bytes = std::vector<uint8_t>;

}  // namespace engine
