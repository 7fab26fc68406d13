// Where hands, feet and hips belong on the bicycle: points on the rider's picture, to be dragged.
#pragma once
#include "app/editor/role/DressRoleControlV3.h"
#include "engine/stage/Camera.h"
#include "engine/ui/Events.h"

namespace vorlix {

/// Its children are called like the bicycle's targets. One that's dragged moves in the plane of the picture, its twin
/// on the other side with it, and the rider follows at once.
class BikePoints : public Component, public DragHandler {
 public:
  void Show(DressRoleControlV3* role, Camera* camera) { m_role = role, m_camera = camera; }

  /// Of the rider as he sits there, in metres.
  float GetHipsHeight() const;

  void OnLateFrame() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  static void Describe(Description<BikePoints>& type);

 private:
  /// How the bicycle's part that carries a target has moved from where it is at rest, in the world.
  Mat4 GetMotion(const std::string& target) const;
  Vec3 GetPlace(const Object& target) const;
  void Move(const std::string& target, Vec3 way) const;

  Ref<DressRoleControlV3> m_role;
  Ref<Camera> m_camera;
  Ref<Object> m_dragged;
  Vec2 m_grip{0};  // from the point's middle to the pointer
};

}  // namespace vorlix
