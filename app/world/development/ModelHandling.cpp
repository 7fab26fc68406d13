#include "app/world/development/ModelHandling.h"

#include "app/world/ground/Terrain.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Sight.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"

namespace vorlix {

// ---- Pressing

M_OnTouch* M_OnTouch::Instance() { return m_newest.Get(); }
void M_OnTouch::OnCreated() { m_newest = this; }

int M_OnTouch::LayerOf(std::string_view name) {
  constexpr int Riders = 10, Buildings = 11;
  return name == "Riders" ? Riders : name == "Roads" ? GroundLayer : name == "Buildings" ? Buildings : 0;
}

void M_OnTouch::Press() {
  const Vec2 place = EventSystem::GetMouse();
  const auto* eye = Camera::GetMain();
  if (!eye || EventSystem::At(place)) return;
  const auto hit = Sight::MeetAt(*eye, place / Canvas::GetScreenSize(), 1u << LayerOf(_LayerMask));
  if (!hit) return;
  HitGO = hit->Thing;
  m_nextTime = Clock::RealTime() + double(intervalInit) + double(intervalAction);
  OnClick.Raise(hit->Thing);
}

void M_OnTouch::Release() {
  m_nextTime = -1, AlreadyCall = false;
  OnUPPress.Raise(&GetObject());
}

void M_OnTouch::OnFrame() {
  if (!_RunOrNot) return;
  const bool isDown = EventSystem::IsHeld("Mouse 0");
  if (std::exchange(m_wasDown, isDown) != isDown) isDown ? Press() : Release();
  if (m_nextTime < 0 || AlreadyCall || Clock::RealTime() < m_nextTime) return;
  AlreadyCall = callEventFirstPress;
  OnLongPress.Raise(HitGO.Get());
}

void M_TouchEven::OnStarted() {
  if (auto* touch = M_OnTouch::Instance()) touch->OnClick.Add({this, &M_TouchEven::OnPressed});
}

void M_TouchEven::OnPressed(Object* thing) {
  for (; thing; thing = thing->GetParent())
    if (thing == &GetObject()) return OnClick();
}

void M_TouchEven::OnClick() {
  Log::Info("OnClick={}", GetName());
  OnclickEven.Raise(&GetObject());
}

Vec3 M_NormalizedTool::GetVerticalDir(Vec3 _dir) {
  if (_dir.z == 0) return {0, 0, -1};
  return _dir.x == 0 ? Right : Normalized({-_dir.z / _dir.x, 0, 1});
}

// ---- Turning

void ModelSpin::SetModels(std::vector<Ref<Object>> models) {
  ToSpinModel = std::move(models);
  thisRotate.clear();
  for (auto& model : ToSpinModel) thisRotate.push_back(model->GetRotation());
  m_step = Steps;
}

void ModelSpin::OnFrame() {
  if (std::exchange(NowStuas, UseDFU) != UseDFU) {
    nowRotate.clear();
    for (auto& model : ToSpinModel) nowRotate.push_back(model ? model->GetRotation() : Quat(1, 0, 0, 0));
    m_step = UseDFU ? 0 : Steps;
  }
  if (UseDFU && m_step >= Steps) return;
  const float share = float(++m_step) / Steps;
  for (size_t i = 0; i < ToSpinModel.size(); ++i)
    if (auto& model = ToSpinModel[i])
      model->SetRotation(UseDFU ? glm::slerp(nowRotate[i], thisRotate[i], share)
                                : AngleAxis(speed * Clock::FrameTime(), Up) * model->GetRotation());
}

void M_OnTouch::Describe(Description<M_OnTouch>& type) {
  using T = M_OnTouch;
  type.Offers<&T::_LayerMask, &T::intervalInit, &T::intervalAction, &T::callEventFirstPress, &T::_RunOrNot,
              &T::RunOrNot>();
}
void TouchEven::Describe(Description<TouchEven>& type) {
  type.Offers<&TouchEven::OnClick, &TouchEven::OnLongPress, &TouchEven::OnPointerDown, &TouchEven::OnPointerUp>();
}
void M_TouchEven::Describe(Description<M_TouchEven>& type) {
  type.Base<TouchEven>().Offers<&M_TouchEven::OnclickEven>();
}
void ModelSpin::Describe(Description<ModelSpin>& type) {
  type.Offers<&ModelSpin::ToSpinModel, &ModelSpin::speed, &ModelSpin::UseDFU, &ModelSpin::SetDFU>();
}
static const Registered<M_OnTouch, TouchEven, M_TouchEven, ModelSpin> registered;

}  // namespace vorlix
