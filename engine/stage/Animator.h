// Tells a figure how to move: values that its owner sets and the state that it's in. Whatever draws the figure reads
// them; there are no recorded clips.
#pragma once
#include <array>
#include <map>

#include "engine/scene/Object.h"

namespace vorlix {

enum class HumanBone {
  Hips,
  Spine,
  UpperChest,
  Head,
  LeftShoulder,
  LeftUpperArm,
  LeftLowerArm,
  LeftHand,
  LeftUpperLeg,
  LeftLowerLeg,
  LeftFoot,
  RightShoulder,
  RightUpperArm,
  RightLowerArm,
  RightHand,
  RightUpperLeg,
  RightLowerLeg,
  RightFoot
};
constexpr size_t HumanBones = 18;

class Animator;

/// Runs when the animator enters or leaves a state that carries it.
struct StateBehaviour {
  virtual ~StateBehaviour() = default;
  virtual void OnStateEnter(Animator& animator) = 0;
  virtual void OnStateExit(Animator&) {}
};

class Animator : public Component {
 public:
  // Values by name; 0 until they're set.
  void SetFloat(std::string_view name, float value);
  float GetFloat(std::string_view name) const;
  void SetInteger(std::string_view name, int value) { SetFloat(name, float(value)); }
  int GetInteger(std::string_view name) const { return int(GetFloat(name)); }

  // The state. Another figure's names are refused: those operations give false.
  /// A second layer moves something else meanwhile. The length only tells when the state has been seen through: it goes
  /// on after that.
  void AddState(std::string name, std::vector<std::shared_ptr<StateBehaviour>> behaviours = {}, float seconds = 1,
                int layer = 0);
  bool HasState(std::string_view name) const { return m_states.contains(name); }
  std::vector<std::string> GetStates(int layer) const;
  /// Those of another one in place of its own.
  void TakeStates(const Animator& other) { m_states = other.m_states; }
  /// From its beginning, or from a time in seconds.
  bool Play(std::string_view state, float time = 0);
  /// The same, but a state that is already on goes on. The figure glides over by itself.
  bool CrossFade(std::string_view state, float time = 0) { return IsOn(state) || Play(state, time); }
  const std::string& GetState(int layer = 0) const { return m_layers.at(size_t(layer)).state; }
  float GetStateTime(int layer = 0) const;
  /// In lengths of the state.
  float GetStateShare(int layer = 0) const;
  /// How fast states go by; 0 holds them.
  void SetSpeed(float speed);
  float GetSpeed() const { return m_speed; }
  /// Whether a state may carry the whole figure along. It's for the figure to heed.
  void SetRootMotion(bool isOn) { m_hasRootMotion = isOn; }
  bool HasRootMotion() const { return m_hasRootMotion; }

  /// Where a bone is now, with the figure's movement; null when the figure has none of that role.
  Object* GetBone(HumanBone bone);
  /// For the figure: which of its bones somebody follows.
  struct FollowedBone {
    HumanBone bone;
    Ref<Object> place;
  };
  const std::vector<FollowedBone>& GetFollowed() const { return m_followed; }
  /// The skeleton at rest, by role.
  Object* GetSkeleton(HumanBone role) const {
    return size_t(role) < m_skeleton.size() ? m_skeleton[size_t(role)].Get() : nullptr;
  }

  static void Describe(Description<Animator>& type);

 private:
  std::vector<std::pair<std::string, float>> m_values;  // a handful: looked through faster than any map
  struct State {
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;
    float seconds = 1;
    int layer = 0;
  };
  struct Layer {
    std::string state;
    double since = 0, before = 0;  // a moment of game time, and how long the state had gone on by then
  };
  bool IsOn(std::string_view state) const {
    return std::any_of(m_layers.begin(), m_layers.end(), [&](auto& layer) { return layer.state == state; });
  }

  std::map<std::string, State, std::less<>> m_states;
  std::array<Layer, 2> m_layers;
  float m_speed = 1;
  bool m_hasRootMotion = false;
  std::vector<Ref<Object>> m_skeleton;
  std::vector<FollowedBone> m_followed;
};

/// Tells its object what the animator beside it plays: "f_FadeAnim" when a state begins and "f_StopAnim" at its end,
/// both with its name. A state that goes on begins again.
class StateEvents : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<StateEvents>&) {}

 private:
  struct Seen {
    std::string state;
    float share = 0;
  };
  std::array<Seen, 2> m_seen;
};

}  // namespace vorlix
