// Looks at one figure from all sides, and what a person does on its picture to see more.
#pragma once
#include "app/ui/controls/Triggers.h"
#include "engine/stage/Camera.h"

namespace vorlix {

/// On a camera: goes round a thing, looks from above, comes nearer, looks closely at a spot and shows all again. It
/// glides there.
///
/// A place in its picture is a `spot`: from -1 at the left and lower edge to 1 at the others.
class SR_Camera : public Component {
 public:
  bool IsWorking = true;
  float minDistance = 0.9f;                       // metres; the farthest is where it began
  float clampMinXAngle = 0, clampMaxXAngle = 55;  // degrees from above
  float moveLerpSpeed = 7;                        // the share of the way that it glides in a second
  float closeDistance = 1.4f, aimLimit = 1;       // metres: of a close look, and from the middle to the farthest spot

  /// Glides to a thing, which it goes round from then on, as far away as shows all of it. `yaw` is where it looks to.
  void SetTarget(const Object& target, float yaw);
  /// A box around all that an object shows.
  static std::pair<Vec3, Vec3> CalculateBounds(const Object& go);
  void Turn(float degrees);
  void Rise(float degrees);
  /// Comes nearer, or goes back by a negative amount. What's at the spot stays there.
  void Zoom(float amount, Vec2 spot);
  void LookClosely(Vec2 spot);
  void ResetTarget() { m_wanted = m_all; }
  bool SeesAll() const { return m_wanted.distance >= m_all.distance; }

  void OnStarted() override;
  void OnLateFrame() override;
  static void Describe(Description<SR_Camera>& type);

 private:
  struct View {
    Vec3 aim{0};
    float yaw = 0, pitch = 0, distance = 0;
  };
  Vec3 GetAimAt(Vec2 spot) const;

  View m_all, m_wanted, m_shown;
};

/// On the picture of a figure: up and down looks from above, the wheel or two fingers bring it nearer, and a double
/// click looks closely at that spot or shows all again.
class CloserLook : public Component, public DragHandler, public WheelHandler, public ClickHandler {
 public:
  void OnCreated() override;
  void OnDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  static void Describe(Description<CloserLook>& type);

 private:
  void Pinch(float amount);
  Vec2 SpotAt(Vec2 place) const;
  static SR_Camera* GetCamera();
  double m_clickTime = -1;
};

}  // namespace vorlix
