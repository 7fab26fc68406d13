// Everything over a ride. Whoever leads the ride sets the panels through this, and only through this.
#pragma once
#include "engine/scene/Component.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class RideUI_CompetitionInfo;
class RideUI_CompetitionRiderList;
class RideUI_GRRiderList;
class RideUI_IntensityController;
class RideUI_LessonDetail;
class RideUI_Map;
class RideUI_OutputInfo;
class RideUI_RiderListSlider;
class RideUI_RouteInfo;
class RideUI_SegmentRecord;
class RideUI_Start;
class RideUI_TextMessage;
class RideUI_TopInfo;
class RideUI_VideoRoute;
class RideUI_VoiceChat;
class RideUI_WorkoutOutputInfo;
class RunUI_GRList;
class RunningUI_OutputInfo;
class UI_ShowPlayerData;
struct UISwitch;

/// A panel that's switched off, or that the scene doesn't have, tests as none.
class RideMainUI : public Component {
 public:
  Ref<RideUI_LessonDetail> LessonDetail;
  Ref<RideUI_IntensityController> IntensityController;
  Ref<RideUI_Start> UI_Start;
  Ref<RideUI_TextMessage> TextMessage;
  Ref<RideUI_OutputInfo> OutputInfo;
  Ref<RunningUI_OutputInfo> RunningOutputInfo;
  Ref<RideUI_WorkoutOutputInfo> WorkoutOutputInfo;
  Ref<RideUI_RiderListSlider> RiderListSlider;
  Ref<RideUI_SegmentRecord> LapRecord;
  Ref<RideUI_TopInfo> TopInfo;
  Ref<RideUI_VideoRoute> VideoRoute;
  Ref<RideUI_RouteInfo> RouteInfo;
  Ref<RideUI_Map> Map;
  Ref<RideUI_CompetitionInfo> CompetitionInfo;
  Ref<RideUI_CompetitionRiderList> CompetitionRiderList;
  Ref<RideUI_GRRiderList> GRRiderList;
  Ref<RunUI_GRList> GRRunnerList;
  Ref<UI_ShowPlayerData> PlayerData;
  Ref<RideUI_VoiceChat> VoiceChatUI;

  /// Before any panel is used. The two gauges of free rides are begun by the ride, which knows the sport.
  void Init();
  bool IsInitialized() const { return m_isInitialized; }
  /// Shows the panels that a ride asks for and ends the others.
  void Switch(const UISwitch& panels, SportMode sport);
  static void Describe(Description<RideMainUI>& type);

 private:
  template <class Panel>
  void Take(Ref<Panel>& panel, std::string_view name);
  bool m_isInitialized = false;
};

}  // namespace vorlix
