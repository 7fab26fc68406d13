// The scene "Models": all that the app can show, to be looked at from every side.
#pragma once
#include "app/avatar/stages/OrbitCamera.h"
#include "app/ui/controls/Triggers.h"
#include "engine/scene/Child.h"

namespace vorlix {

/// Points on a circle, one every so many degrees from the east on.
struct M_CircleProcess {
  int ChangeAngle, Count;
  float R;
  Vec2 CenterPos;  // x and z
  std::vector<Vec2> Datas;
  M_CircleProcess(int iChangeAngle, float iR, Vec2 iCenterPos);
};

/// On a page over the scene. Riders wear the whole catalogue, the first one its first rows and so on; beside them
/// stands whatever can stand beside a road. The camera goes round the chosen one: a drag turns it, the wheel brings it
/// nearer, a click or an arrow key chooses another. Boards that are chosen again show their other picture.
class ModelRing : public TouchTrigger, public DragHandler, public WheelHandler, public ClickHandler {
 public:
  void Choose(int number);
  void ChooseNext(int by) { Choose(m_chosen + by); }
  void SetHour(float hour);
  /// All turn, or go back to how they stood.
  void SwitchSpin();
  int Count() const { return int(m_things.size()); }
  std::string GetChosen() const { return m_things[size_t(m_chosen)]->GetName(); }

  void OnStarted() override;
  void OnDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  void OnPointerClick(PointerEvent& event) override;
  static void Describe(Description<ModelRing>& type);

 private:
  void AddRiders();
  void AddRoadside();
  void AddPeople();
  void PutOnRing();
  FigureCamera& GetCamera() const;

  Child<Text> m_name{this, "Name"};
  Ref<Object> m_ring;
  std::vector<Ref<Object>> m_things;
  int m_chosen = 0;
};

}  // namespace vorlix
