#include "app/avatar/figure/Gesture.h"

namespace vorlix {

static constexpr float PI = 3.14159265f;

static Posture Mix(const Posture& from, const Posture& to, float part) {
  const float t = part * part * (3 - 2 * part);
  Posture mixed;
  for (size_t i = 0; i < 2; ++i) mixed.hands[i] = glm::mix(from.hands[i], to.hands[i], t);
  mixed.bend = glm::mix(from.bend, to.bend, t), mixed.hop = glm::mix(from.hop, to.hop, t);
  mixed.lean = glm::mix(from.lean, to.lean, t), mixed.twist = glm::mix(from.twist, to.twist, t);
  mixed.ease = glm::mix(from.ease, to.ease, t);
  return mixed;
}

Posture PostureIn(std::string_view state, float time) {
  Posture now;
  const float sway = std::sin(time * 1.7f);
  now.twist = 3 * sway;
  if (state == "Default") {
    now = {{Vec3(0.055f, -0.515f, 0.1f), Vec3(0.055f, -0.515f, 0.07f)}, 0.002f * (1 + sway), 0, 1, sway, 1};
  } else if (state == "Clap") {
    const float apart = 0.5f + 0.5f * std::cos(time * 2 * PI * 2.7f);
    for (Vec3& hand : now.hands) hand = {-0.165f + 0.13f * apart, -0.10f, 0.36f};
    now.hands[0].y -= 0.03f;
    now.lean = 4;
  } else if (state == "Wave") {
    const float swing = std::sin(time * 2 * PI * 1.3f);
    now.hands[1] = {0.17f + 0.17f * swing, 0.42f - 0.05f * swing * swing, 0.10f};
    now.twist = 6 + 3 * swing;
  } else if (state == "Cheer") {
    const float beat = std::sin(time * 2 * PI * 1.6f);
    now.hands[0] = {0.13f, 0.36f + 0.10f * beat, 0.10f}, now.hands[1] = {0.13f, 0.36f - 0.10f * beat, 0.10f};
    now.bend = 0.02f * (1 - std::cos(time * 2 * PI * 3.2f));
    now.lean = -3;
  } else if (state == "Jump") {
    constexpr float Period = 0.72f, InAir = 0.46f;
    const float t = std::fmod(time, Period);
    if (t < InAir) {
      now.hop = 4.9f * t * (InAir - t);
      for (Vec3& hand : now.hands) hand = {0.16f, 0.44f, 0.06f};
    } else {
      const float down = std::sin((t - InAir) / (Period - InAir) * PI);
      now.bend = 0.14f * down;
      for (Vec3& hand : now.hands) hand = glm::mix(Vec3(0.16f, 0.44f, 0.06f), Vec3(0.20f, 0.10f, 0.24f), down);
    }
  } else if (state.find("talk") != std::string_view::npos) {
    const float beat = std::sin(time * 4.3f), slow = std::sin(time * 1.1f);
    now.hands[0] = {0.09f + 0.05f * beat, -0.16f + 0.05f * slow, 0.27f};
    now.hands[1] = {0.10f - 0.04f * slow, -0.20f + 0.07f * beat, 0.24f};
    now.lean = 2;
  } else {
    now.bend = 0.004f * (1 + sway);
  }
  return now;
}

void Gesture::Follow(const Animator& animator, float seconds) {
  constexpr float Glide = 0.3f;  // seconds from one posture into the next
  const float time = animator.GetStateTime();
  if (m_state != animator.GetState() || time < m_time) m_state = animator.GetState(), m_last = m_now, m_fade = 0;
  m_time = time;
  m_fade = std::min(m_fade + seconds / Glide, 1.f);
  m_now = Mix(m_last, PostureIn(m_state, time), m_fade);
}

}  // namespace vorlix
