/*
 * A fixed table of quality levels and the index of the one in use, which starts at 1, "Medium".
 */
#include "engine/render/Quality.h"

#include <algorithm>
#include <iterator>

namespace engine {

namespace {

// clang-format off
const QualityLevel levels[] = {
    {"Low",       0.75f, 1, 0,    0,  2},
    {"Medium",    1,     1, 2048, 30, 4},
    {"High",      1,     4, 2048, 40, 6},
    {"PC Low",    1,     1, 1024, 30, 4},
    {"PC Medium", 1,     4, 2048, 45, 8},
    {"PC High",   1,     4, 4096, 80, 16},
};
// clang-format on

int current = 1;

}  // namespace

int Quality::Level() { return current; }
// With six levels, 9 becomes 5 and -1 becomes 0, so Current can index the table without a check.
void Quality::SetLevel(int level) { current = std::clamp(level, 0, LevelCount() - 1); }
int Quality::LevelCount() { return std::size(levels); }
const QualityLevel& Quality::Current() { return levels[current]; }

}  // namespace engine
