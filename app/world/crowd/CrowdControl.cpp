#include "app/world/crowd/CrowdControl.h"

#include "app/world/sky/DynamicPostProcessTool.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace vorlix {

void C_CountControler::OnStarted() {
  for (auto* one : GetObject().GetAllBelow<C_Audience_PeopleController>())
    C_Audience_PeopleControllers.emplace_back(one);
  for (auto* one : GetObject().GetAllBelow<C_WalkPeopleControl>()) C_WalkPeopleControls.emplace_back(one);
}

template <class T>
static void ShowFirst(const std::vector<Ref<T>>& all, float share) {
  const auto shown = size_t(std::nearbyint(float(all.size()) * std::clamp(share, 0.f, 1.f)));
  for (size_t i = 0; i < all.size(); ++i)
    if (all[i]) all[i]->SetActive(i < shown);
}

void C_CountControler::OpenByPercent(float percent) {
  m_share = percent;
  C_Audience_PeopleControllers.empty() ? ShowFirst(C_WalkPeopleControls, percent)
                                       : ShowFirst(C_Audience_PeopleControllers, percent);
}

/// A step at a time, and back only when there's time to spare.
void C_CountControler::OnFrame() {
  constexpr double Interval = 5;
  constexpr float Step = 0.25f, Fewest = 0.25f, TooSlow = 0.9f, Smooth = 1.15f;
  if (Clock::RealTime() < m_nextLook) return;
  m_nextLook = Clock::RealTime() + Interval;
  const auto* sampler = World::FindFirst<C_VorlixMapFPSManager>();
  if (!sampler) return;
  if (sampler->NowFPS < TooSlow && m_share > Fewest)
    OpenByPercent(m_share - Step);
  else if (sampler->NowFPS > Smooth && m_share < 1)
    OpenByPercent(m_share + Step);
}

void ChangeANITool::Set() {
  for (auto* one : GetObject().GetAllBelow<C_Audience_PeopleController>(true)) one->animNames = UsedAniName;
}

void C_CountControler::Describe(Description<C_CountControler>& type) {
  using T = C_CountControler;
  type.Offers<&T::CloseAllIndex, &T::OpenByPercent, &T::CloseAll>();
}
void ChangeANITool::Describe(Description<ChangeANITool>& type) {
  type.Offers<&ChangeANITool::UsedAniName, &ChangeANITool::Set>();
}
static const Registered<C_CountControler, ChangeANITool> registered;

}  // namespace vorlix
