#include "app/ui/SceneHelpers.h"

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace vorlix {

Step AutoDestory::DestroyLater() {
  co_await Seconds(m_fTime);
  GetObject().Destroy();
}

void M_Rotation::OnFrame() {
  const Vec3 axis = IsRotationY ? Vec3(0, 1, 0) : IsRotationX ? Vec3(1, 0, 0) : Vec3(0, 0, 1);
  if (!IsRotationX && !IsRotationY && !IsRotationZ) return;
  GetObject().SetRotation(GetObject().GetRotation() * AngleAxis(180 * Speed * Clock::FrameTime(), axis));
}

// ---- Figures that remember

void ResumeAnimator::RestoreAnimator(Object& target) {
  for (auto* one : target.GetAllBelow<ResumeAnimator>(true)) one->Save();
}

void ResumeAnimator::Save() {
  const auto& animator = *Get<Animator>();
  m_state = animator.GetState();
  m_time = animator.GetStateTime();
  parameters.clear();
  for (auto& [type, name] : parameter) parameters.push_back(animator.GetFloat(name));
}

void ResumeAnimator::OnEnabled() {
  auto& animator = *Get<Animator>();
  if (!m_state.empty()) animator.Play(m_state, m_time);
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameter[i].type != ParameterType::NONE) animator.SetFloat(parameter[i].hashName, parameters[i]);
}

// ---- Beside the main thread

void M_Thread::StartThread() {
  if (RunFlag.exchange(true)) return;
  if (m_worker.joinable()) m_worker.join();
  m_worker = std::thread([this, action = ThreadAction, end = ThreadEndAction] {
    while (RunFlag) Guard("worker", action);
    PostToMain([end] {
      Log::Info("執行結束");
      if (end) end();
    });
  });
}

M_Thread::~M_Thread() {
  StopThread();
  if (m_worker.joinable()) m_worker.join();
}

// ---- Descriptions

void AutoDestory::Describe(Description<AutoDestory>& type) { type.Offers<&AutoDestory::m_fTime>(); }
void M_Rotation::Describe(Description<M_Rotation>& type) {
  type.Offers<&M_Rotation::IsRotationX, &M_Rotation::IsRotationY, &M_Rotation::IsRotationZ, &M_Rotation::Speed>();
}
void Scene_Object::Describe(Description<Scene_Object>& type) { type.Offers<&Scene_Object::object_effect>(); }
void ResumeAnimator::Parameter::Describe(Description<Parameter>& type) {
  type.Offers<&Parameter::type, &Parameter::hashName>();
}
void ResumeAnimator::Describe(Description<ResumeAnimator>& type) {
  type.Needs<Animator>().Offers<&ResumeAnimator::parameter>();
}
static const Registered<AutoDestory, M_Rotation, Scene_Object, ResumeAnimator::Parameter, ResumeAnimator> registered;

}  // namespace vorlix
