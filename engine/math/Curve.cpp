/*
 * Evaluates keyframed curves and builds simple ones. Evaluate first brings the time into the key
 * range with Wrapped, then finds the two keys around it and lets Between blend them as a cubic
 * Bezier segment. The search relies on keys being in order of time. Linear and Smooth only choose
 * keys and tangents that give the wanted shape.
 */
#include "engine/math/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

float Wrapped(float time, float first, float last, WrapMode mode) {
    float length = last - first;
    // A single key has no length, and the divisions below would fail.
    if (length <= 0) return first;
    float passed = time - first;
    switch (mode) {
        // floor, unlike truncation, also works before the first key: with keys from 0 to 4, time
        // -1 becomes -1 + 4 = 3.
        case WrapMode::Loop: return first + passed - std::floor(passed / length) * length;
        case WrapMode::PingPong: {
            // One cycle runs there and back. With keys from 0 to 4, time 5 lies past the turn and
            // becomes 8 - 5 = 3.
            float there = passed - std::floor(passed / (2 * length)) * 2 * length;
            return first + (there <= length ? there : 2 * length - there);
        }
        default: return std::clamp(time, first, last);
    }
}

float Bezier(float a, float b, float c, float d, float u) {
    // Relative to `a`, so that a flat segment is exact: damage is rounded down, and 0.9999999 would cost a point.
    float v = 1 - u;
    return a + 3 * v * v * u * (b - a) + 3 * v * u * u * (c - a) + u * u * u * (d - a);
}

float Between(const CurveKey& from, const CurveKey& to, float time) {
    // An infinite tangent on either side makes a step, and would give NaN or infinity in the
    // formula below.
    if (std::isinf(from.outTangent) || std::isinf(to.inTangent)) return time < to.time ? from.value : to.value;
    constexpr float evenly = 1.0f / 3;
    bool isOut = from.weightedMode == WeightedMode::Out || from.weightedMode == WeightedMode::Both;
    bool isIn = to.weightedMode == WeightedMode::In || to.weightedMode == WeightedMode::Both;
    float out = isOut ? from.outWeight : evenly, in = isIn ? to.inWeight : evenly;

    float length = to.time - from.time;
    // With both weights at a third, the time axis of the Bezier is a straight line, so x already
    // is the parameter.
    float x = (time - from.time) / length, u = x;
    if (isOut || isIn) {
        // Weights affect the time axis too: solve for the curve parameter at this time.
        float low = 0, high = 1;
        // Each round halves the interval, so 24 of them narrow it to 2^-24, about the precision of
        // a float. Halving needs a time axis that only rises, which holds for weights from 0 to 1.
        for (int i = 0; i < 24; ++i) {
            u = (low + high) / 2;
            (Bezier(0, out, 1 - in, 1, u) < x ? low : high) = u;
        }
    }
    return Bezier(from.value, from.value + from.outTangent * out * length, to.value - to.inTangent * in * length,
                  to.value, u);
}

}  // namespace

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    float first = keys.front().time, last = keys.back().time;
    if (time < first) time = Wrapped(time, first, last, preWrapMode);
    if (time > last) time = Wrapped(time, first, last, postWrapMode);

    // Finds the first key strictly later than time. Of several keys at the same time the last one
    // starts the segment, so its length is never 0.
    auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, auto& key) { return t < key.time; });
    if (next == keys.begin()) return keys.front().value;
    if (next == keys.end()) return keys.back().value;
    return Between(next[-1], *next, time);
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    // From (0, 10) to (4, 2) the slope is -2, and time 1 gives 8.
    float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    return {{{.time = fromTime, .value = fromValue, .outTangent = slope},
             {.time = toTime, .value = toValue, .inTangent = slope}}};
}

Curve Curve::Smooth(const std::vector<Point>& points) {
    Curve curve;
    for (size_t i = 0; i < points.size(); ++i) {
        bool isEnd = i == 0 || i + 1 == points.size();
        // Points (0, 0), (1, 3), (4, 6) give the middle one a slope of 6 / 4 = 1.5. The ends lack
        // a neighbour, so reading one there would leave the list.
        float slope =
            isEnd ? 0 : (points[i + 1].value - points[i - 1].value) / (points[i + 1].time - points[i - 1].time);
        curve.keys.push_back(
            {.time = points[i].time, .value = points[i].value, .inTangent = slope, .outTangent = slope});
    }
    return curve;
}

}  // namespace engine
