// Vectors and rotations: x right, y up, z forward (left-handed), angles in degrees. Euler angles are applied
// Z, then X, then Y, and read back in 0..360.
#pragma once

#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;  ///< constructed as (w, x, y, z)

inline constexpr Vector3 Zero{0, 0, 0};
inline constexpr Vector3 One{1, 1, 1};
inline constexpr Vector3 Right{1, 0, 0};
inline constexpr Vector3 Up{0, 1, 0};
inline constexpr Vector3 Forward{0, 0, 1};
inline constexpr Quaternion Identity{1, 0, 0, 0};

inline float SqrLength(const Vector3& v) { return glm::dot(v, v); }
inline float SqrLength(const Vector2& v) { return glm::dot(v, v); }
inline float Length(const Vector3& v) { return glm::length(v); }
inline float Length(const Vector2& v) { return glm::length(v); }
inline float Distance(const Vector3& a, const Vector3& b) { return glm::distance(a, b); }

/// Zero for a vector no longer than 1e-5.
Vector3 Normalized(const Vector3& v);
Vector2 Normalized(const Vector2& v);

/// Closer than 1e-5. Vectors are never compared bit by bit.
bool Same(const Vector3& a, const Vector3& b);
bool Same(const Vector2& a, const Vector2& b);
bool Same(const Quaternion& a, const Quaternion& b);
/// Equal to six digits.
bool Same(float a, float b);

/// Degrees between two directions; 0 when one has zero length.
float Angle(const Vector3& a, const Vector3& b);
float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis);
float Angle(const Quaternion& a, const Quaternion& b);
Vector3 ProjectOnPlane(const Vector3& v, const Vector3& normal);
Vector3 Reflect(const Vector3& v, const Vector3& normal);

/// Linear interpolation with t clamped to 0..1.
float Lerp(float a, float b, float t);
Vector2 Lerp(const Vector2& a, const Vector2& b, float t);
Vector3 Lerp(const Vector3& a, const Vector3& b, float t);
/// Along the shorter arc.
Quaternion Lerp(const Quaternion& a, const Quaternion& b, float t);
Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
Vector3 Slerp(const Vector3& a, const Vector3& b, float t);

/// At most maxStep towards the target, on which it lands exactly.
float MoveTowards(float value, float target, float maxStep);
Vector2 MoveTowards(const Vector2& value, const Vector2& target, float maxStep);
Vector3 MoveTowards(const Vector3& value, const Vector3& target, float maxStep);

Quaternion Euler(float x, float y, float z);
inline Quaternion Euler(const Vector3& degrees) { return Euler(degrees.x, degrees.y, degrees.z); }
Vector3 EulerAngles(const Quaternion& rotation);
Quaternion AngleAxis(float degrees, const Vector3& axis);
/// Identity when forward is zero.
Quaternion LookRotation(const Vector3& forward, const Vector3& up = Up);
Quaternion FromTo(const Vector3& from, const Vector3& to);

}  // namespace engine
