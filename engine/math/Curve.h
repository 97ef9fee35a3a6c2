// A keyframed value over time.
#pragma once

#include <boost/describe/enum.hpp>

#include <vector>

namespace engine {

/// Which of a key's tangents have a custom weight.
enum class WeightedMode { None, In, Out, Both };
BOOST_DESCRIBE_ENUM(WeightedMode, None, In, Out, Both)

/// Behaviour outside the key range. Default, Once and ClampForever hold the end value.
enum class WrapMode { Default, Once, Clamp = Once, Loop, PingPong, ClampForever };
BOOST_DESCRIBE_ENUM(WrapMode, Default, Once, Clamp, Loop, PingPong, ClampForever)

struct CurveKey {
    float time = 0;
    float value = 0;
    float inTangent = 0;  ///< incoming slope; infinite: the previous value holds until here
    float outTangent = 0;
    float inWeight = 1.0f / 3;
    float outWeight = 1.0f / 3;
    WeightedMode weightedMode = WeightedMode::None;
    int tangentMode = 0;  ///< kept for the tools that draw curves

    bool operator==(const CurveKey&) const = default;
};

struct Curve {
    std::vector<CurveKey> keys;  ///< in order of time
    WrapMode preWrapMode = WrapMode::Default;
    WrapMode postWrapMode = WrapMode::Default;

    /// 0 without keys.
    float Evaluate(float time) const;
    bool operator==(const Curve&) const = default;

    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    /// Tangents follow each point's neighbours, and are flat at both ends.
    struct Point {
        float time, value;
    };
    static Curve Smooth(const std::vector<Point>& points);
    /// Slow, fast, slow.
    static Curve EaseInOut(float fromTime = 0, float fromValue = 0, float toTime = 1, float toValue = 1) {
        return Smooth({{fromTime, fromValue}, {toTime, toValue}});
    }
};

}  // namespace engine
