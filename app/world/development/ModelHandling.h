// Taking models in hand: pressing them, and letting them turn.
#pragma once
#include "engine/base/Action.h"
#include "engine/scene/Object.h"

namespace vorlix {

/// Hears what's pressed in the scene behind the pages, on one layer only.
class M_OnTouch : public Component {
 public:
  std::string _LayerMask = "Buildings";  // "Default", "Riders", "Roads" or this
  float intervalInit = 0;                // seconds until a press counts as held
  float intervalAction = 1;              // and from there to a long press
  bool callEventFirstPress = false;      // then a long press is told of once, not with every picture
  bool _RunOrNot = true;
  Event<Object*> OnClick, OnLongPress, OnUPPress;

  /// The newest one.
  static M_OnTouch* Instance();
  static int LayerOf(std::string_view name);
  void RunOrNot(bool iRun) { _RunOrNot = iRun; }

  void OnCreated() override;
  void OnFrame() override;
  void OnDisabled() override { m_nextTime = -1; }
  static void Describe(Description<M_OnTouch>& type);

 private:
  void Press();
  void Release();

  static inline Ref<M_OnTouch> m_newest;
  Ref<Object> HitGO;
  bool m_wasDown = false, AlreadyCall = false;
  double m_nextTime = -1;  // of the long press
};

/// What a thing can hear of a press. This one has nothing to do then.
class TouchEven : public Component {
 public:
  virtual void OnClick() {}
  virtual void OnLongPress() {}
  virtual void OnPointerDown() {}
  virtual void OnPointerUp() {}
  static void Describe(Description<TouchEven>& type);
};

/// Tells of presses on its own object, or on what's below it.
class M_TouchEven : public TouchEven {
 public:
  Event<Object*> OnclickEven;
  void OnClick() override;
  void OnStarted() override;
  static void Describe(Description<M_TouchEven>& type);

 private:
  void OnPressed(Object* thing);
};

struct M_NormalizedTool {
  /// Level, and at right angles to another direction.
  static Vec3 GetVerticalDir(Vec3 _dir);
};

/// Turns models round, and eases them back to how they stood.
class ModelSpin : public Component {
 public:
  std::vector<Ref<Object>> ToSpinModel;
  float speed = 1;      // degrees a second
  bool UseDFU = false;  // they go back, and stand

  /// From now on these; the others stay as they are.
  void SetModels(std::vector<Ref<Object>> models);
  void SetDFU(bool isWritten) { UseDFU = isWritten; }
  void OnStarted() override { SetModels(ToSpinModel); }
  void OnFrame() override;
  static void Describe(Description<ModelSpin>& type);

 private:
  static constexpr int Steps = 30;
  std::vector<Quat> thisRotate, nowRotate;
  bool NowStuas = false;
  int m_step = Steps;
};

}  // namespace vorlix
