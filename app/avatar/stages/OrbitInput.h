// What cameras ask of mouse, keys and fingers.
#pragma once
#include <set>

#include "engine/ui/Events.h"

namespace vorlix {

enum class InputAxis { X, Y, Z, Horizontal, Vertical };  // the mouse's way, its wheel, and two pairs of keys
enum class ClickType { NULL_, OneTap, TwoTap };
enum class FingerState { SingleFinger, TwoFinger, Default };
enum class FingerType { SingleFingerTranslation, TwoFingerTranslation };  // which gesture slides; the other one turns

struct Touch {
  enum Phase { None, Began, Moved, Stationary, Ended };
  int finger = 0;
  Phase phase = None;
  Vec2 position{0}, movement{0};  // pixels, the latter since the last frame
};

/// Keys are called as `EventSystem::IsHeld` has them; the mouse's buttons are 0 left, 1 right, 2 middle.
struct IIput {
  virtual ~IIput() = default;
  virtual bool IsAnyKeyDown() const = 0;
  virtual bool GetKeyDown(std::string_view key) const = 0;
  virtual bool GetKeyUp(std::string_view key) const = 0;
  virtual bool GetKey(std::string_view key) const = 0;
  virtual bool GetPointerDown(int button) const = 0;
  virtual bool GetPointerUp(int button) const = 0;
  virtual bool GetPointer(int button) const = 0;
  virtual float GetAxis(InputAxis axis) const = 0;
  virtual Vec3 GetPositon() const = 0;
  virtual Vec2 GetTouchPostion(int touchID) const = 0;
  virtual int GetTouchCount() const = 0;
  virtual Touch GetTouch(int touchID) const = 0;
  virtual Vec2 GetTouchDetal(int touchID) const = 0;
  // Gestures: asked once a frame.
  virtual bool IsLongTouch() = 0;
  virtual bool IsTap() = 0;
  virtual bool IsPointerOverUIObject() const = 0;
  virtual bool IsDoubleClick() = 0;
  virtual ClickType IsClicksSationary() = 0;
};

/// What's down now and what has changed since the last frame. It knows no gestures.
class BaseInput : public IIput {
 public:
  double doubleClickTime = 0.2, longTime = 1, tapTime = 0.15;  // seconds

  /// Its owner begins each frame with it.
  void Update();

  bool IsAnyKeyDown() const override;
  bool GetKeyDown(std::string_view key) const override { return m_held.contains(key) && !m_before.contains(key); }
  bool GetKeyUp(std::string_view key) const override { return !m_held.contains(key) && m_before.contains(key); }
  bool GetKey(std::string_view key) const override { return m_held.contains(key); }
  bool GetPointerDown(int button) const override { return GetKeyDown(NameOf(button)); }
  bool GetPointerUp(int button) const override { return GetKeyUp(NameOf(button)); }
  bool GetPointer(int button) const override { return GetKey(NameOf(button)); }
  float GetAxis(InputAxis axis) const override;
  Vec3 GetPositon() const override { return {m_place, 0}; }
  Vec2 GetTouchPostion(int touchID) const override { return GetTouch(touchID).position; }
  int GetTouchCount() const override { return int(m_touches.size()); }
  Touch GetTouch(int) const override { return {}; }
  Vec2 GetTouchDetal(int touchID) const override { return GetTouch(touchID).movement; }
  bool IsLongTouch() override { return false; }
  bool IsTap() override { return false; }
  bool IsPointerOverUIObject() const override { return EventSystem::At(m_place) != nullptr; }
  bool IsDoubleClick() override { return false; }
  ClickType IsClicksSationary() override { return ClickType::NULL_; }

 protected:
  static std::string NameOf(int button) { return "Mouse " + std::to_string(button); }

  std::vector<Touch> m_touches;
  double T1 = -1, T2 = -1, LastTime = 0;  // the press before, this one, and the last press or gesture
  Vec2 originPos{0};                      // where the press began
  bool isLongTap = false, isOverUI = false;

 private:
  void UpdateTouches();
  std::set<std::string, std::less<>> m_held, m_before;
  Vec2 m_place{0}, m_way{0};
  double m_wheel = 0;
  float m_notches = 0;
  bool m_isFirst = true;
};

/// Gestures of the mouse's left button.
class PCInput : public BaseInput {
 public:
  bool IsLongTouch() override;
  bool IsTap() override;
  bool IsDoubleClick() override;
  ClickType IsClicksSationary() override;

 private:
  bool IsStill() const { return glm::distance(Vec2(GetPositon()), originPos) <= 1; }
};

/// Gestures of the first finger.
class MobileInput : public BaseInput {
 public:
  FingerState fingerState = FingerState::Default;

  Touch GetTouch(int touchID) const override;
  bool IsLongTouch() override;
  bool IsTap() override;
  bool IsDoubleClick() override;
};

}  // namespace vorlix
