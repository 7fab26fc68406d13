#include "app/training/hub/UI_MyPlans.h"

#include "app/core/VorlixSystem.h"
#include "app/hotupdate/Modules.h"
#include "app/training/plans/UI_Plans.h"
#include "app/training/workouts/UI_ERG.h"
#include "app/ui/Entrance.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

void UI_MyPlans::Describe(Description<UI_MyPlans>& type) {
  using T = UI_MyPlans;
  type.Base<Panel>()
      .Offers<&T::btn_Back, &T::btn_Workout, &T::btn_Plans, &T::SetWorkoutBtnColor, &T::SetPlansBtnColor, &T::Close>();
}
static const Registered<UI_MyPlans> registered;
static const ResetByNewApp reset(&VorlixSystem_MyPlans::Reset);

template <class Page, class Init>
static Page& GetPage(const std::string& folder, const std::string& name, Init init) {
  auto& system = *VorlixSystem::System;
  if (auto* found = system.Find(folder + "/" + name)) return *found->Get<Page>();
  auto& page = *system.CreateUI(name, folder).template Get<Page>();
  init();
  return page;
}

constexpr const char* Hub = "MainUI/DynamicUI/UI_MyPlans/Content";

UI_MyPlans& VorlixSystem_MyPlans::MyPlansUI() {
  return GetPage<UI_MyPlans>("MainUI/DynamicUI", "UI_MyPlans", [] { MyPlansModule::Instance().MyPlansInit(); });
}
UI_ERG& VorlixSystem_MyPlans::ERGUI() {
  return GetPage<UI_ERG>(Hub, "UI_ERG", [] { ERGModule::Instance().ERGInit(); });
}
UI_Plans& VorlixSystem_MyPlans::PlansUI() {
  return GetPage<UI_Plans>(Hub, "UI_Plans", [] { PlansModule::Instance().PlansInit(); });
}

void VorlixSystem_MyPlans::EnterMyPlans(const std::string& route, Action<> onRide) {
  s_route = route;
  s_onRide = std::move(onRide);
  if (route.empty()) VorlixSystem::System->Show(Place::Page);
  MyPlansModule::Instance().OnEnterMyPlans();
}

void VorlixSystem_MyPlans::Leave() {
  MyPlansUI().Close();
  if (s_route.empty()) VorlixSystem::System->BackToLobby();
}

void VorlixSystem_MyPlans::RideAway() {
  MyPlansUI().Close();
  std::exchange(s_onRide, nullptr)();
}

static const Entrance entrance(LobbyButton::Workout, [] { VorlixSystem_MyPlans::EnterMyPlans(); });

}  // namespace vorlix
