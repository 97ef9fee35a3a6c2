// The damage dealt by a hit.
#pragma once

#include <fmt/format.h>
#include <boost/describe/enum.hpp>

#include <cmath>
#include <cstdint>

/// The numbers travel over the network.
enum class DamageType : int32_t {
    Default = 0,
    Crit = 1,
    Die = 2,  ///< from a kill zone, not a weapon
};
BOOST_DESCRIBE_ENUM(DamageType, Default, Crit, Die)

struct Damage {
    float value = 0;
    bool isCrit = false;

    /// To the nearest whole number, halves to the even one.
    int32_t IntValue() const { return static_cast<int32_t>(std::nearbyint(value)); }
    explicit operator float() const { return value; }
    explicit operator int32_t() const { return static_cast<int32_t>(value); }
    std::string ToString() const { return fmt::format("Value: {}|IsCrit: {}", value, isCrit); }

    Damage& operator+=(float amount) { return value += amount, *this; }
    Damage& operator-=(float amount) { return value -= amount, *this; }
    Damage& operator*=(float factor) { return value *= factor, *this; }
    Damage& operator/=(float divisor) { return value /= divisor, *this; }

    friend Damage operator+(const Damage& a, const Damage& b) { return {a.value + b.value, a.isCrit || b.isCrit}; }
    // A whole number meets the damage truncated.
    friend int32_t operator+(int32_t number, const Damage& damage) { return number + int32_t(damage); }
    friend int32_t operator-(int32_t number, const Damage& damage) { return number - int32_t(damage); }
    friend float operator+(float number, const Damage& damage) { return number + damage.value; }
    friend float operator-(float number, const Damage& damage) { return number - damage.value; }
    bool operator==(const Damage&) const = default;
};
