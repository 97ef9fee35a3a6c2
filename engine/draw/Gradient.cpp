/*
 * Evaluates colour and alpha through the same piecewise linear lookup but separately, so the two
 * key lists may differ in length and times.
 */
#include "engine/draw/Gradient.h"

#include <glm/common.hpp>

namespace engine {

namespace {

template <class Key, class Value>
Value Between(const std::vector<Key>& keys, Value Key::* value, float time, Value none) {
    if (keys.empty()) return none;
    if (time <= keys.front().time) return keys.front().*value;
    for (size_t i = 1; i < keys.size(); ++i) {
        // The first key later than time ends the search, so the divisor below is positive even
        // where two keys share a time.
        if (time >= keys[i].time) continue;
        float share = (time - keys[i - 1].time) / (keys[i].time - keys[i - 1].time);
        return glm::mix(keys[i - 1].*value, keys[i].*value, share);
    }
    return keys.back().*value;
}

}  // namespace

Color Gradient::Evaluate(float time) const {
    Vector3 color = Between(colors, &ColorKey::color, time, Vector3(1));
    return {color.r, color.g, color.b, Between(alphas, &AlphaKey::alpha, time, 1.0f)};
}

}  // namespace engine
