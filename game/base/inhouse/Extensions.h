// Exponential approach: moves `a` towards `b` by the same fraction per unit of time, whatever the frame rate.
#pragma once

#include "engine/draw/Color.h"

#include <cmath>

namespace Extensions {

template <class T>
T LerpExp(const T& a, const T& b, float exponent) {
    return b + (a - b) * std::exp(-exponent);
}
inline engine::Color LerpExp(const engine::Color& a, const engine::Color& b, float exponent) {
    return {LerpExp(a.r, b.r, exponent), LerpExp(a.g, b.g, exponent), LerpExp(a.b, b.b, exponent),
            LerpExp(a.a, b.a, exponent)};
}
template <class T>
T LerpExp(const T& a, const T& b, float decay, float dt) {
    return LerpExp(a, b, decay * dt);
}

}  // namespace Extensions
