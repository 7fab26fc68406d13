// Small things that objects of a scene carry: what turns, what goes away by itself, figures that remember, and parts of
// them that others hold on to.
#pragma once
#include "engine/stage/Animator.h"

namespace vorlix {

class AutoDestory : public Component {
 public:
  void OnStarted() override { DestroyLater(); }
  static void Describe(Description<AutoDestory>& type);

 private:
  Step DestroyLater();
  float m_fTime = 2;  // seconds
};

/// Turns half around each second.
class M_Rotation : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<M_Rotation>& type);

 private:
  bool IsRotationX = false, IsRotationY = true, IsRotationZ = false;  // y counts before x, and x before z
  float Speed = 1;
};

/// Turns about its own upright axis.
class RotatingLight : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<RotatingLight>& type);

 private:
  float rotationSpeed = 100;  // degrees a second
};

/// Hands parts of a model to who wants to hold on to them.
class BoneTransformBinder : public Component {
 public:
  struct HumanBoneMap {
    std::string target;  // what it's for
    HumanBone bone{};    // where the model's animator has it
    static void Describe(Description<HumanBoneMap>& type);
  };
  struct GenericBoneMap {
    std::string target, path;
    static void Describe(Description<GenericBoneMap>& type);
  };
  Event<const std::string&, Object*> onUpdated;  // none when the model has no such part
  void UpdateBoneTransform();
  void SetModel(Object& figure) { model = figure, UpdateBoneTransform(); }
  static void Describe(Description<BoneTransformBinder>& type);

 private:
  Ref<Object> model;
  std::vector<HumanBoneMap> humanBoneMaps;
  std::vector<GenericBoneMap> genericBoneMaps;
};

/// The effects of a scene, for whoever looks for them.
class Scene_Object : public Component {
 public:
  static inline Ref<Scene_Object> Instance;
  std::vector<Ref<Object>> object_effect;
  void OnCreated() override { Instance = this; }
  static void Describe(Description<Scene_Object>& type);
};

/// A value of animators that's worth keeping.
struct AnimatorParameterInfo {
  enum class ParameterType { NONE, BOOL, FLOAT, INT, TRIGGER };
  ParameterType type = ParameterType::NONE;
  std::string hashName;
  static void Describe(Description<AnimatorParameterInfo>& type);
};
/// Those of one kind of figure.
struct AnimatorParameter {
  std::vector<AnimatorParameterInfo> parameterInfos;
  static void Describe(Description<AnimatorParameter>& type);
};

/// A figure that is hidden for a while goes on with the movement that it was in.
class ResumeAnimator : public Component {
 public:
  std::string parameter;  // the setting that says what else is kept, an `AnimatorParameter`

  /// To be called before the target is hidden: notes how all such figures in it move.
  static void RestoreAnimator(Object& target);
  void OnEnabled() override;
  static void Describe(Description<ResumeAnimator>& type);

 private:
  void Save();
  std::shared_ptr<AnimatorParameter> m_kept;
  std::string m_state;
  float m_time = 0;
  std::vector<float> parameters;
};

/// For a state after which the figure isn't needed any more.
struct ExitAnimClose : StateBehaviour {
  void OnStateEnter(Animator&) override {}
  void OnStateExit(Animator& animator) override { animator.SetActive(false); }
};
struct ExitAnimInit : StateBehaviour {
  void OnStateEnter(Animator& animator) override { animator.SetInteger("random", 0); }
};
struct ExitAnimIdle : StateBehaviour {
  void OnStateEnter(Animator&) override {}
};

}  // namespace vorlix
