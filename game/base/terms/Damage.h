// What a hit takes from a body's health.
#pragma once

#include <boost/describe/enum.hpp>

#include <cmath>
#include <cstdint>

/// The numbers travel over the network.
enum class DamageType : int32_t {
    Default = 0,
    Crit = 1,
    Die = 2,  ///< by a place that kills, not by a weapon
};
BOOST_DESCRIBE_ENUM(DamageType, Default, Crit, Die)

struct Damage {
    float value = 0;
    bool isCrit = false;

    /// To the nearest whole number, halves to the even one.
    int32_t IntValue() const { return static_cast<int32_t>(std::nearbyint(value)); }

    friend Damage operator+(const Damage& a, const Damage& b) { return {a.value + b.value, a.isCrit || b.isCrit}; }
    bool operator==(const Damage&) const = default;
};
