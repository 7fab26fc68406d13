#include "app/hud/RideMainUI.h"

#include "app/hud/OutputGauges.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/riders/UI_ShowPlayerData.h"
#include "app/hud/road/RideUI_Map.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/hud/workout/RideUI_IntensityController.h"
#include "app/hud/workout/RideUI_LessonDetail.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

template <class Panel>
void RideMainUI::Take(Ref<Panel>& panel, std::string_view name) {
  auto* object = Find(name);
  panel = object ? object->Get<Panel>() : nullptr;
  if (!panel) return Log::Info("the ride has no {}", name);
  constexpr bool isBegunByRide = std::derived_from<Panel, ZoneGauge>;
  if constexpr (!isBegunByRide && requires { panel->Init(); }) Guard(name, [&] { panel->Init(); });
}

void RideMainUI::Init() {
  Take(LessonDetail, "UI_LessonDetail");
  Take(IntensityController, "UI_IntensityController");
  Take(UI_Start, "UI_Start");
  Take(TextMessage, "UI_TextMessage");
  if (auto* gauge = Find("UI_OutputInfo")) gauge->GetOrAdd<RunningUI_OutputInfo>();
  Take(RunningOutputInfo, "UI_OutputInfo");
  Take(OutputInfo, "UI_OutputInfo");
  Take(WorkoutOutputInfo, "UI_WorkoutOutputInfo");
  Take(RiderListSlider, "UI_RiderListSlider");
  Take(LapRecord, "UI_SegmentRecord");
  Take(VideoRoute, "UI_VideoRoute");
  Take(TopInfo, "UI_TopInfo");
  Take(RouteInfo, "UI_RouteInfo");
  Take(Map, "UI_Map");
  Take(CompetitionInfo, "UI_CompetitionCountDown");
  Take(CompetitionRiderList, "UI_CompetitionRiderList");
  Take(GRRiderList, "UI_GRTTRiderList");
  Take(GRRunnerList, "UI_GRRunningList");
  Take(PlayerData, "UI_ShowPlayerData");
  Take(VoiceChatUI, "UI_VoiceChat");
  m_isInitialized = true;
}

void RideMainUI::Switch(const UISwitch& panels, SportMode sport) {
  auto set = [](auto& panel, bool isOn) {
    if (panel) panel->SetActive(isOn);
  };
  sport == SportMode::Running ? set(RunningOutputInfo, panels.OutputInfo) : set(OutputInfo, panels.OutputInfo);
  set(WorkoutOutputInfo, panels.WorkoutOutputInfo);
  set(IntensityController, panels.IntensityController);
  set(LessonDetail, panels.LessonDetail);
  set(TextMessage, panels.TextMessage);
  set(RiderListSlider, panels.RiderListSlider);
  set(UI_Start, panels.UI_Start);
  set(TopInfo, panels.TopInfo);
  set(RouteInfo, panels.RouteInfo);
  set(Map, panels.Map);
  set(CompetitionInfo, panels.CompetitionInfo);
  set(CompetitionRiderList, panels.CompetitionRiderList);
  set(GRRiderList, panels.GRRiderList);
  set(GRRunnerList, panels.GRRrunererList);
  set(VoiceChatUI, panels.VoiceChatUI);
}

void RideMainUI::Describe(Description<RideMainUI>& type) {
  using T = RideMainUI;
  type.Offers<&T::LessonDetail, &T::IntensityController, &T::UI_Start, &T::TextMessage, &T::OutputInfo,
              &T::RunningOutputInfo, &T::WorkoutOutputInfo, &T::RiderListSlider, &T::LapRecord, &T::TopInfo,
              &T::VideoRoute, &T::RouteInfo, &T::Map, &T::CompetitionInfo, &T::CompetitionRiderList, &T::GRRiderList,
              &T::GRRunnerList, &T::VoiceChatUI, &T::Init, &T::IsInitialized>();
}
static const Registered<RideMainUI> registered;

}  // namespace vorlix
