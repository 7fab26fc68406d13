// Cameras that go round a spot, and the one among them that looks at a figure on a page.
#pragma once
#include "app/ui/controls/Triggers.h"
#include "engine/stage/Camera.h"

namespace vorlix {

/// Looks at a spot from a distance, and glides to where it's wanted next.
class OrbitCamera : public Component {
 public:
  bool IsWorking = true;
  float minDistance = 2, maxDistance = 100;       // metres
  float clampMinXAngle = 0, clampMaxXAngle = 90;  // degrees from above
  float moveLerpSpeed = 5;                        // the share of the way that it glides in a second

  /// A box around all that an object shows.
  static std::pair<Vec3, Vec3> CalculateBounds(const Object& go);
  /// Takes away a whole turn first.
  static float ClampAngle(float angle, float min, float max);

  static void Describe(Description<OrbitCamera>& type);

 protected:
  struct View {
    Vec3 aim{0};
    float yaw = 0, pitch = 0, distance = 0;
    Quat GetRotation() const { return FromEuler({pitch, yaw, 0}); }
    Vec3 GetPlace() const { return aim - GetRotation() * Forward * distance; }
  };
  /// As the object looks now, at a spot that far ahead.
  View ReadView(float distance) const;
  void Glide(float rate);
  bool HasArrived() const;
  void Show();

  View m_wanted, m_shown;
};

/// What a hand on a figure's picture asks of its camera. A place in the picture is a `spot`: from -1 at the left and
/// lower edge to 1 at the others.
struct HandledCamera {
  virtual ~HandledCamera() = default;
  virtual void Rise(float degrees) = 0;
  /// Comes nearer, or goes back by a negative amount. What's at the spot stays there.
  virtual void Zoom(float amount, Vec2 spot) = 0;
  virtual void LookClosely(Vec2 spot) = 0;
  virtual void ShowAll() = 0;
  virtual bool SeesAll() const = 0;
};

/// Shows somebody on a stage: all of him, from above, a part of him, or the spot that the pointer is on.
class FigureCamera : public OrbitCamera, public HandledCamera {
 public:
  float closeDistance = 1.4f, aimLimit = 1;  // metres: of a close look, and from the middle to the farthest spot

  FigureCamera() { minDistance = 0.9f, clampMaxXAngle = 55, moveLerpSpeed = 7; }
  /// Glides to a thing, which it goes round from then on, as far away as shows all of it. `yaw` is where it looks to.
  void SetTarget(const Object& target, float yaw);
  /// Glides to a part and stays with it, however the figure moves.
  void Follow(Object& part, float distance);
  void Turn(float degrees);
  void Rise(float degrees) override;
  void Zoom(float amount, Vec2 spot) override;
  void LookClosely(Vec2 spot) override;
  void ResetTarget() { m_followed = nullptr, m_wanted = m_all; }
  void ShowAll() override { ResetTarget(); }
  bool SeesAll() const override { return m_wanted.distance >= m_all.distance; }

  void OnStarted() override;
  void OnLateFrame() override;
  static void Describe(Description<FigureCamera>& type);

 private:
  Vec3 GetAimAt(Vec2 spot) const;

  View m_all;
  Ref<Object> m_followed;
  float m_nearness = 0;  // to that
};

/// On the picture of a figure: up and down looks from above, the wheel or two fingers bring it nearer, and a double
/// click looks closely at that spot or shows all again.
class CloserLook : public Component, public WheelHandler, public ClickHandler {
 public:
  /// Instead of the camera that all pages share.
  void Use(Object* camera) { m_camera = camera; }
  void OnCreated() override;
  void OnScroll(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  static void Describe(Description<CloserLook>& type);

 private:
  void Lift(Vec2 way);
  void Pinch(float amount);
  Vec2 SpotAt(Vec2 place) const;
  HandledCamera* GetCamera() const;
  Ref<Object> m_camera;
  double m_clickTime = -1;
};

}  // namespace vorlix
