// Tells a figure how to move: values that its owner sets and the state that it's in. Whatever draws the figure reads
// them; there are no recorded clips.
#pragma once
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
  void AddState(std::string name, std::vector<std::shared_ptr<StateBehaviour>> behaviours = {});
  bool HasState(std::string_view name) const { return m_states.contains(name); }
  /// From its beginning, or from a time in seconds.
  bool Play(std::string_view state, float time = 0);
  /// The same, but a state that is already on goes on. The figure glides over by itself.
  bool CrossFade(std::string_view state, float time = 0) { return m_state == state || Play(state, time); }
  const std::string& GetState() const { return m_state; }
  float GetStateTime() const;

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
  std::map<std::string, std::vector<std::shared_ptr<StateBehaviour>>, std::less<>> m_states;
  std::string m_state;
  double m_enteredAt = 0;
  std::vector<Ref<Object>> m_skeleton;
  std::vector<FollowedBone> m_followed;
};

}  // namespace vorlix
