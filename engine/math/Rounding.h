// Rounding to integers. std::round takes halves away from zero.
#pragma once

#include <cmath>
#include <concepts>
#include <limits>

namespace engine {

/// Truncates towards zero and clamps to the type's range; NaN gives 0.
template <std::integral I>
I ToWhole(double value) {
    if (std::isnan(value)) return 0;
    // The largest 64-bit integer is not representable as a double and rounds up.
    if (value >= double(std::numeric_limits<I>::max())) return std::numeric_limits<I>::max();
    if (value <= double(std::numeric_limits<I>::min())) return std::numeric_limits<I>::min();
    return I(value);
}

/// To the nearest, halves to the even one: 2.5 is 2, 3.5 is 4.
inline double RoundToEven(double value) { return std::nearbyint(value); }
inline float RoundToEven(float value) { return std::nearbyint(value); }
inline int RoundToInt(double value) { return ToWhole<int>(std::nearbyint(value)); }

/// The same to a number of decimals.
inline double RoundToEven(double value, int decimals) {
    double scale = std::pow(10.0, decimals);
    double scaled = value * scale;
    return std::abs(scaled) < 1e15 ? std::nearbyint(scaled) / scale : value;
}

}  // namespace engine
