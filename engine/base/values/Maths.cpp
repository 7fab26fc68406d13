#include "engine/base/values/Maths.h"

#include <cmath>
#include <glm/gtc/matrix_transform.hpp>

namespace vorlix {

bool ParseColour(std::string_view text, Colour& colour) {
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 3 && text.size() != 6 && text.size() != 8) return false;
  int digits[8] = {0, 0, 0, 0, 0, 0, 15, 15};
  for (size_t i = 0; i < text.size(); ++i) {
    char c = char(text[i] | 0x20);
    int digit = text[i] >= '0' && text[i] <= '9' ? text[i] - '0' : c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
    if (digit < 0) return false;
    if (text.size() == 3)
      digits[2 * i] = digits[2 * i + 1] = digit;
    else
      digits[i] = digit;
  }
  auto part = [&](int i) { return float(digits[2 * i] * 16 + digits[2 * i + 1]) / 255; };
  colour = {part(0), part(1), part(2), part(3)};
  return true;
}

Quat AngleAxis(float degrees, Vec3 axis) {
  axis = Normalized(axis);
  return axis == Vec3(0) ? Quat(1, 0, 0, 0) : glm::angleAxis(glm::radians(degrees), axis);
}

Quat FromEuler(Vec3 degrees) {
  return AngleAxis(degrees.y, Up) * AngleAxis(degrees.x, Right) * AngleAxis(degrees.z, Forward);
}

Vec3 ToEuler(const Quat& q) {
  float sine = glm::clamp(2 * (q.w * q.x - q.y * q.z), -1.f, 1.f);
  float x = std::asin(sine), y, z;
  if (std::abs(sine) > 0.99999f) {  // looking straight up or down: turn and roll are one
    y = 2 * std::atan2(q.y, q.w);
    z = 0;
  } else {
    y = std::atan2(2 * (q.x * q.z + q.w * q.y), 1 - 2 * (q.x * q.x + q.y * q.y));
    z = std::atan2(2 * (q.x * q.y + q.w * q.z), 1 - 2 * (q.x * q.x + q.z * q.z));
  }
  Vec3 degrees = glm::degrees(Vec3(x, y, z));
  for (int i = 0; i < 3; ++i) {
    if (degrees[i] < -1e-4f) degrees[i] += 360;
    if (degrees[i] < 0 || degrees[i] >= 360) degrees[i] = 0;
  }
  return degrees;
}

Quat LookRotation(Vec3 forward, Vec3 up) {
  Vec3 z = Normalized(forward);
  if (z == Vec3(0)) return Quat(1, 0, 0, 0);
  Vec3 x = Normalized(glm::cross(up, z));
  if (x == Vec3(0)) x = Normalized(glm::cross(std::abs(z.y) > 0.5f ? Forward : Up, z));
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Vec3 Normalized(Vec3 vector) {
  float length = glm::length(vector);
  return length > 1e-5f ? vector / length : Vec3(0);
}

float SignedAngle(Vec3 from, Vec3 to, Vec3 axis) {
  float angle = glm::degrees(std::acos(glm::clamp(glm::dot(Normalized(from), Normalized(to)), -1.f, 1.f)));
  return glm::dot(axis, glm::cross(from, to)) < 0 ? -angle : angle;
}

float Lerp(float from, float to, float t) { return from + (to - from) * glm::clamp(t, 0.f, 1.f); }

float MoveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float seconds, float maxSpeed) {
  Vec3 state{velocity, 0, 0};
  float result = SmoothDamp(Vec3(from, 0, 0), Vec3(to, 0, 0), state, smoothTime, seconds, maxSpeed).x;
  velocity = state.x;
  return result;
}

Vec3 SmoothDamp(Vec3 from, Vec3 to, Vec3& velocity, float smoothTime, float seconds, float maxSpeed) {
  if (seconds <= 0) return from;
  smoothTime = std::max(0.0001f, smoothTime);
  float omega = 2 / smoothTime;
  Vec3 change = from - to;
  float length = glm::length(change), most = maxSpeed * smoothTime;
  if (length > most) change *= most / length;
  Vec3 target = from - change;
  // The exact motion of a critically damped spring.
  float decay = std::exp(-omega * seconds);
  Vec3 push = (velocity + omega * change) * seconds;
  velocity = (velocity - omega * push) * decay;
  Vec3 result = target + (change + push) * decay;
  if (glm::dot(to - from, result - to) > 0) {  // never beyond the target
    velocity = Vec3(0);
    return to;
  }
  return result;
}

}  // namespace vorlix
