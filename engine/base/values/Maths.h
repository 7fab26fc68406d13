// Vectors, rotations and colours. The world is left-handed: x east, y up, z north; angles are degrees.
#pragma once
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <string_view>

namespace vorlix {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using DVec3 = glm::dvec3;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Colour {
  float r = 1, g = 1, b = 1, a = 1;
  bool operator==(const Colour&) const = default;
};

/// "#rgb", "#rrggbb" or "#rrggbbaa" (the # may be missing); false and unchanged when it's none of them.
bool ParseColour(std::string_view text, Colour& colour);

constexpr Vec3 Forward{0, 0, 1}, Up{0, 1, 0}, Right{1, 0, 0};

/// Turns about z, then x, then y.
Quat FromEuler(Vec3 degrees);
/// The angles of a rotation, each from 0 up to 360.
Vec3 ToEuler(const Quat& rotation);
/// The rotation that looks along a direction; none for a direction without length.
Quat LookRotation(Vec3 forward, Vec3 up = Up);
Quat AngleAxis(float degrees, Vec3 axis);

/// The direction with length 1, or zero when it's no longer than 1e-5.
Vec3 Normalized(Vec3 vector);
/// From one direction to the other about an axis, -180 to 180.
float SignedAngle(Vec3 from, Vec3 to, Vec3 axis);
float Lerp(float from, float to, float t);  // t is kept within 0 to 1
float MoveTowards(float from, float to, float step);
/// A critically damped spring towards the target; `velocity` is its state between calls.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float seconds, float maxSpeed = 1e30f);
Vec3 SmoothDamp(Vec3 from, Vec3 to, Vec3& velocity, float smoothTime, float seconds, float maxSpeed = 1e30f);

/// 0 where the divisor isn't above 0, so that no ratio is ever infinite or not a number.
template <class T>
constexpr T Ratio(T value, T divisor) {
  return divisor > T(0) ? value / divisor : T(0);
}

}  // namespace vorlix
