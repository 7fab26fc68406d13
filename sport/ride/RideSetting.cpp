#include "sport/ride/RideSetting.h"

#include "sport/ride/RideSnapshot.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

#define FIELD(name) Field(#name, &T::name)

void UISwitch::Describe(Description<UISwitch>& type) {
  using T = UISwitch;
  type.FIELD(LessonDetail).FIELD(IntensityController).FIELD(UI_Start).FIELD(TextMessage).FIELD(OutputInfo);
  type.FIELD(WorkoutOutputInfo).FIELD(RiderListSlider).FIELD(LapRecord).FIELD(TopInfo).FIELD(RouteInfo).FIELD(Map);
  type.FIELD(CompetitionInfo).FIELD(CompetitionRiderList).FIELD(GRRiderList).FIELD(GRRrunererList).FIELD(VoiceChatUI);
}

void RideSetting::Describe(Description<RideSetting>& type) {
  using T = RideSetting;
  type.FIELD(ControlType).FIELD(DoorType).FIELD(Sport).FIELD(Mode).FIELD(VorlixSpeed).FIELD(RunningSpeed);
  type.FIELD(RankType).FIELD(PlayerInfoType).FIELD(UI).FIELD(IsAvatarVisible).FIELD(DefaultFilter).FIELD(WindDrag);
  type.FIELD(Draft).FIELD(FixedWindDiscount).FIELD(IsGradeAssistSpeed).FIELD(IsSetGradeLine).FIELD(TargetLoopCount);
  type.FIELD(Title).FIELD(HasWarmUp).FIELD(BuildingCreateDistance).FIELD(BuildingDestroyDistance).FIELD(Route);
  type.FIELD(RideID).FIELD(Offset).FIELD(DisplayMode).FIELD(SceneData).FIELD(SegmentStartIndex).FIELD(SegmentEndIndex);
  type.FIELD(OutputSource).FIELD(FixedSpeed).FIELD(FixedPower).FIELD(FixedCadence).FIELD(FixedRunCadence);
  type.FIELD(FixedHeartRate).FIELD(FixedLevel).FIELD(FixedBloodSugar).FIELD(InputSource).FIELD(IsSetBLEData);
  type.FIELD(FixedTargetPower).FIELD(FixedSlope).FIELD(IsConnect).FIELD(ConnectGamingID).FIELD(InitialData);
  type.FIELD(GRData).FIELD(EndTime).FIELD(LastRideData);
}

#undef FIELD

static const Registered<UISwitch, RideSetting> registered;

}  // namespace vorlix
