#include "app/editor/screen/BikePoints.h"

#include "app/avatar/figure/DressedFigure.h"
#include "app/editor/screen/UITools.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static Piece PieceOf(const std::string& target) {
  if (target.find("Handle") != target.npos) return Piece::Steering;
  if (target == "LeftFootBoard2") return Piece::LeftPedal;
  return target == "RightFootBoard2" ? Piece::RightPedal : Piece::Bike;
}

Mat4 BikePoints::GetMotion(const std::string& target) const {
  const auto* figure = m_role->Get<DressedFigure>();
  const Mat4 world = m_role->GetObject().GetWorld();
  if (!figure) return Mat4(1);
  const Motion& motion = figure->GetPose()[+PieceOf(target)];
  Mat4 moved(motion.turn);
  moved[3] = Vec4(motion.shift, 1);
  return world * moved * glm::inverse(world);
}

/// With the bicycle at rest. Nobody sits higher than his legs reach.
Vec3 BikePoints::GetPlace(const Object& target) const {
  const auto* figure = m_role->Get<DressedFigure>();
  if (target.GetName() != "Seat" || !figure) return target.GetWorldPosition();
  return target.GetWorldPosition() - Up * (figure->GetRig().seat.y - figure->GetRig().hipsOnSeat.y);
}

/// Level pedals can both be grasped.
static void HoldPedals(DressedFigure* figure) {
  Movement now = figure ? figure->GetMovement() : Movement();
  if (now.crank == 0) return;
  now.crank = 0;
  figure->SetMovement(now);
}

void BikePoints::OnLateFrame() {
  if (!m_role || !m_camera) return;
  HoldPedals(m_role->Get<DressedFigure>());
  const auto& picture = *Rectangle::Of(GetObject());
  for (auto* point : GetObject().GetChildren()) {
    const auto* target = m_role->GetBicycle().f_GetIK(point->GetName());
    point->SetActive(target != nullptr);
    if (!target) continue;
    const Vec3 place = GetMotion(point->GetName()) * Vec4(GetPlace(*target), 1);
    Rectangle::On(*point)->SetPosition(UITools::f_ChangeScenePos2UIPos(picture, *m_camera, place));
  }
}

void BikePoints::OnBeginDrag(PointerEvent& event) {
  Object* pressed = event.Pressed.Get();
  while (pressed && pressed->GetParent() != &GetObject()) pressed = pressed->GetParent();
  m_dragged = pressed;
  if (pressed) m_grip = Rectangle::Of(GetObject())->FromCanvas(event.Start) - Rectangle::On(*pressed)->GetPosition();
}

void BikePoints::OnDrag(PointerEvent& event) {
  if (!m_dragged || !m_role || !m_camera) return;
  const std::string& name = m_dragged->GetName();
  const auto* target = m_role->GetBicycle().f_GetIK(name);
  if (!target) return;
  const auto& picture = *Rectangle::Of(GetObject());
  const Mat4 motion = GetMotion(name);
  const Vec3 now = motion * Vec4(GetPlace(*target), 1);
  const Vec3 wanted = UITools::f_ChangeUIPos2ScenePos(picture, *m_camera, picture.FromCanvas(event.Position) - m_grip,
                                                      m_camera->ToView(now).z);
  // As the figure sees it, with its bicycle at rest.
  const Vec3 way = glm::inverse(motion * m_role->GetObject().GetWorld()) * Vec4(wanted - now, 0);
  Move(name, way);
  const bool isLeft = name.starts_with("Left");
  if (isLeft || name.starts_with("Right"))
    Move(isLeft ? Replace(name, "Left", "Right") : Replace(name, "Right", "Left"), way * Vec3(-1, 1, 1));
}

/// Nobody sits, reaches or treads further from where bicycles have it.
static Vec3 Bounded(const std::string& target, Vec3 place) {
  const float side = target.starts_with("Left") ? -1 : 1;
  const auto near = [&](Vec3 usual, float most) { return glm::clamp(place, usual - most, usual + most); };
  if (target == "Seat") return near({0, 1, -0.2f}, 0.2f);
  if (PieceOf(target) == Piece::Steering) return near({side * 0.2f, 0.92f, 0.5f}, 0.15f);
  return near({side * 0.12f, 0.27f, side * 0.17f}, 0.06f);
}

void BikePoints::Move(const std::string& target, Vec3 way) const {
  auto* place = m_role->GetBicycle().f_GetIK(target);
  if (!place) return;
  const Mat4 toFigure = glm::inverse(m_role->GetObject().GetWorld());
  const auto put = [&](Vec3 where) {
    const Vec3 within = glm::inverse(toFigure * place->GetParent()->GetWorld()) * Vec4(where, 1);
    m_role->f_SetIKPoint(target, within, place->GetAngles());
  };
  const auto get = [&] { return Vec3(toFigure * Vec4(GetPlace(*place), 1)); };
  put(Bounded(target, get() + way));
  if (target == "Seat") put(get());  // the saddle stays below him
}

float BikePoints::GetHipsHeight() const {
  const auto* hips = m_role ? m_role->f_GetAvatarBone(HumanBone::Hips) : nullptr;
  return hips ? hips->GetWorldPosition().y : 0;
}

void BikePoints::Describe(Description<BikePoints>& type) { type.Offers<&BikePoints::GetHipsHeight>(); }
static const Registered<BikePoints> registered;

}  // namespace vorlix
