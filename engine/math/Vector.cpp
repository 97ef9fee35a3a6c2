/*
 * Vector, angle and rotation helpers on top of glm that give a defined result for degenerate
 * input, where plain formulas would divide by zero. Normalized returns exactly zero for a vector
 * that is too short, and AngleAxis, LookRotation and FromTo test for that and fall back to another
 * rotation. The rotation functions build on each other: Slerp for vectors uses FromTo, which in
 * turn uses AngleAxis for opposite directions. Angles are in degrees at the interface and in
 * radians inside.
 */
#include "engine/math/Vector.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float minLength = 1e-5f;
constexpr float sameSqrDistance = 9.99999944e-11f;
constexpr float sameRotation = 0.999999f;

template <class V>
V NormalizedOrZero(const V& v) {
    float length = glm::length(v);
    return length > minLength ? v / length : V(0);
}

template <class V>
V StepTowards(const V& value, const V& target, float maxStep) {
    V way = target - value;
    float distance = glm::length(way);
    // The test for 0 matters when maxStep is negative: the first condition then fails even at the
    // target, and the division would give NaN.
    if (distance <= maxStep || distance == 0) return target;
    return value + way / distance * maxStep;
}

float Clamped(float t) { return std::clamp(t, 0.0f, 1.0f); }

float Positive(float degrees) {
    // fmod keeps the sign: 450 gives 90, but -90 stays -90 and needs the 360 added to become 270.
    float wrapped = std::fmod(degrees, 360.0f);
    // A tiny negative angle would wrap to just under 360.
    if (wrapped < -1e-3f) return wrapped + 360;
    return std::max(wrapped, 0.0f);
}

}  // namespace

Vector3 Normalized(const Vector3& v) { return NormalizedOrZero(v); }
Vector2 Normalized(const Vector2& v) { return NormalizedOrZero(v); }

bool Same(const Vector3& a, const Vector3& b) { return SqrLength(a - b) < sameSqrDistance; }
bool Same(const Vector2& a, const Vector2& b) { return SqrLength(a - b) < sameSqrDistance; }
bool Same(const Quaternion& a, const Quaternion& b) { return glm::dot(a, b) > sameRotation; }
bool Same(float a, float b) {
    constexpr float smallest = 1.401298e-45f;
    // The tolerance grows with the larger number. Near zero it would vanish, so a tiny fixed one
    // takes over and two zeros still count as the same.
    return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), smallest * 8);
}

float Angle(const Vector3& a, const Vector3& b) {
    float lengths = std::sqrt(SqrLength(a) * SqrLength(b));
    if (lengths < 1e-15f) return 0;
    // Rounding can push the cosine of parallel vectors just past 1, where acos gives NaN.
    return glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
}

float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
    // Positive when the turn from one to the other is counterclockwise around axis in a
    // right-handed view; a side of exactly 0 counts as positive.
    float side = glm::dot(axis, glm::cross(from, to));
    return Angle(from, to) * (side < 0 ? -1.0f : 1.0f);
}

float Angle(const Quaternion& a, const Quaternion& b) {
    // q and -q are the same rotation, hence the absolute value. The dot product is the cosine of
    // half the angle, hence the 2 below.
    float dot = std::min(std::abs(glm::dot(a, b)), 1.0f);
    return dot > sameRotation ? 0 : glm::degrees(2 * std::acos(dot));
}

Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal) {
    float sqr = SqrLength(normal);
    // Dividing by the squared length lets normal have any length. One that is nearly zero
    // describes no plane, and v comes back unchanged.
    return sqr < 1e-15f ? v : v - normal * (glm::dot(v, normal) / sqr);
}

// normal has to be of unit length here. (1, -1, 0) against (0, 1, 0) gives (1, 1, 0).
Vector3 Reflect(const Vector3& v, const Vector3& normal) { return v - 2 * glm::dot(v, normal) * normal; }

float Lerp(float a, float b, float t) { return a + (b - a) * Clamped(t); }
Vector2 Lerp(const Vector2& a, const Vector2& b, float t) { return a + (b - a) * Clamped(t); }
Vector3 Lerp(const Vector3& a, const Vector3& b, float t) { return a + (b - a) * Clamped(t); }

Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t) {
    // Negating b keeps its rotation but makes the blend take the shorter way round.
    Quaternion end = glm::dot(a, b) < 0 ? -b : b;
    return glm::normalize(a * (1 - Clamped(t)) + end * Clamped(t));
}

Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t) { return glm::slerp(a, b, Clamped(t)); }

Vector3 Slerp(const Vector3& a, const Vector3& b, float t) {
    float lengthA = Length(a), lengthB = Length(b);
    // Too short a vector has no usable direction to turn, so the blend is a straight one.
    if (lengthA <= minLength || lengthB <= minLength) return Lerp(a, b, t);
    Quaternion turn = Slerp(Identity, FromTo(a, b), t);
    // Direction and length are blended separately: halfway between lengths 2 and 4 the result has
    // length 3.
    return turn * (a / lengthA) * Lerp(lengthA, lengthB, t);
}

float MoveTowards(float value, float target, float maxStep) {
    // From 2 towards 10 by 3 gives 5; from 9 it gives 10, without overshooting.
    if (std::abs(target - value) <= maxStep) return target;
    return value + std::copysign(maxStep, target - value);
}
Vector2 MoveTowards(const Vector2& v, const Vector2& target, float maxStep) { return StepTowards(v, target, maxStep); }
Vector3 MoveTowards(const Vector3& v, const Vector3& target, float maxStep) { return StepTowards(v, target, maxStep); }

// The rightmost factor acts first: z, then x, then y. EulerAngles undoes this very order, so the
// two have to change together.
Quaternion Euler(float x, float y, float z) { return AngleAxis(y, Up) * AngleAxis(x, Right) * AngleAxis(z, Forward); }

Vector3 EulerAngles(const Quaternion& q) {
    // Rounding can leave the range of asin, which would give NaN.
    float sinX = std::clamp(2 * (q.w * q.x - q.y * q.z), -1.0f, 1.0f);
    float x = std::asin(sinX), y, z;
    if (std::abs(sinX) > 0.99999f) {
        // Gimbal lock: looking straight up or down, yaw and roll coincide, so it all counts as yaw.
        y = 2 * std::atan2(q.y, q.w);
        z = 0;
    } else {
        y = std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y));
        z = std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z));
    }
    return {Positive(glm::degrees(x)), Positive(glm::degrees(y)), Positive(glm::degrees(z))};
}

Quaternion AngleAxis(float degrees, const Vector3& axis) {
    Vector3 unit = Normalized(axis);
    return unit == Zero ? Identity : glm::angleAxis(glm::radians(degrees), unit);
}

Quaternion LookRotation(const Vector3& forward, const Vector3& up) {
    Vector3 z = Normalized(forward);
    if (z == Zero) return Identity;
    Vector3 x = Normalized(glm::cross(up, z));
    // When up runs along forward, it says nothing about the roll, and any rotation that takes
    // Forward to z will do.
    if (x == Zero) return FromTo(Forward, z);
    // The columns are the images of the three axes. The middle one is computed anew, so up needn't
    // be at right angles to forward.
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}

Quaternion FromTo(const Vector3& from, const Vector3& to) {
    Vector3 a = Normalized(from), b = Normalized(to);
    if (a == Zero || b == Zero) return Identity;
    float cosine = glm::dot(a, b);
    if (cosine < -0.999999f) {
        // Opposite directions leave the axis open, and the formula below would shrink to zero. Any
        // axis at right angles works; Up steps in when a runs along Right.
        Vector3 axis = glm::cross(a, Right);
        return AngleAxis(180, SqrLength(axis) > 1e-6f ? axis : glm::cross(a, Up));
    }
    Vector3 axis = glm::cross(a, b);
    // 1 + cosine and the cross product are in the ratio of cosine to sine of half the angle, so
    // normalizing is enough. For 90 degrees, (1, axis) becomes about (0.707, 0.707 axis).
    return glm::normalize(Quaternion(1 + cosine, axis.x, axis.y, axis.z));
}

}  // namespace engine
