// What the app and its pages call in the script libraries is there, by its name.
#include <gtest/gtest.h>

#include "engine/base/values/Text.h"
#include "engine/script/Interpreter.h"
#include "tools/pack/Scripts.h"

namespace vorlix {
namespace {

struct HotType {
  const char *library, *name, *functions;
};
constexpr const char* Rules = "Test JoinVoiceRoom ClickMuteVoiceChatBtn";
constexpr HotType Types[] = {
    {"BleDevice", "BleManagerAction",
     "BleManagerActionInit BuildConnectChannelAction CloseConnectChannelAction RemoveConnectBleAction "
     "SetSmartTrainerGradeInitAction SetTargetPowerAction SetIndoorBikeSimulationParametersetTargetPowerAction "
     "SetIndoorBikeSimulationParametersetAction"},
    {"BleDevice", "BleDevice",
     "new Init SetTargetPower SetIndoorBikeSimulationParameterset ConnectAction DisConnectAction ValueChanged "
     "GetBleCharacteristicAction vConnectAction vDisConnectAction vValueChanged vUseCharacteristicAction "
     "GetIndoorBikeData GetFitnessMachineFeature GetFitnessMachineStatus GetCyclingPowerMeasurement "
     "GetCscMeasurement GetHeartRateMeasurement GetAntFEC GetAntPower GetAntCadence GetAntHeartRate "
     "GetAntManufacturer GetAndroidAntPower GetAndroidAntCadence GetAndroidAntHeartRate GetManufacturer GetModel "
     "VorlixUseCharacteristic FullUUID RemoveUUID"},
    {"BleDevice", "DeviceConnection",
     "DeviceConnectionInit DeviceConnectionActionInit SetDeviceRecord SetBleRecordInfo ScanAction ScanEndAction "
     "ConnectAction ConnectNoRequestAction DisConnectAction DisConnectEndAction BleReadAction ConnectBtnAction "
     "OnOpenDevicePage OnCloseDevicePage OnOpenDeviceConnection OnCloseDeviceConnection "
     "OnOpenSelectYourSmartTrianer OnCloseSelectYourSmartTrianer OnOpenDeviceList OnCloseDeviceList "
     "OnOpenActivateSmartGrade OnCloseActivateSmartGrade OnOpenDeviceDetail OnCloseDeviceDetail"},
    {"MyPlans", "ERG",
     "get_ERGUI get_CurrentERGFilter set_CurrentERGFilter get_CurrentIntensity set_CurrentIntensity "
     "ERGUI_SetLessonAndSetUI ERGUI_SetLesson ERGUI_CreateLesson_SetIntervalInfo "
     "ERGIUI_OpenLessonDetailPage Click_ERG_DetailPage_Start Click_ERG_DetailPage_More "
     "Click_ERG_CreateLesson_Close CreateERGLEssonZone ERGInit SetLessonAndSetUI "
     "ERGUI_CreateLesson_SetIntervalList ERGUI_IntervalEdit_SaveCurrentIntervalInfo "
     "ERGUI_IntervalEdit_SetIntervalInfo ERGUI_LessonList_CreateLessonUIList "
     "ERGUI_IntervalsEdit_CheckValue ERGUI_TextEventEdit_CheckValue ERGUI_CreateLesson_Over "
     "ERGUI_EditLesson_Over Click_ERG_LessonList_Filter Click_ERGLessonList_CreateWorkout "
     "Click_ERG_DetailPage_Back Click_ERG_SelectWorkout_Cancel Click_ERG_SelectWorkout_Basic "
     "Click_ERG_SelectWorkout_Blank Click_ERG_CreateLesson_AddInterval Click_ERG_CreateLesson_Create "
     "Click_ERG_CreateLesson_DescriptionEdit Click_ERG_CreateLesson_Preview "
     "Click_ERG_DescriptionEdit_Cancel Click_ERG_DescriptionEdit_OK Click_ERG_IntervalEdit_Cancel "
     "Click_ERG_IntervalEdit_Delete Click_ERG_IntervalEdit_OK Click_ERG_IntervalEdit_Type "
     "Click_ERG_IntervalEdit_TextEvent_AddText Click_ERG_TextEventEdit_Save RecheckTextEvent "
     "Click_ERG_TextEventEdit_Cancel Click_ERG_Preview_Back SetFilterText "},
    {"MyPlans", "MyPlans",
     "MyPlansInit Click_Back Click_MyPlans_Workout Click_MyPlans_Plans OnEnterMyPlans "
     "WaitHaveRecommendPlan"},
    {"MyPlans", "Plans",
     "get_PlansUI get_UI_DetailPage get_EnrollmentUI get_CalendarUI GetReserveWorkout PlansInit "
     "GetCourseRecomPlanAndSetUI SetPlanAndSetUI GetNextWeekday SetComRate"},
    {"LogicGroupRide", "LogicGroupRide",
     "EnterGroupRide OpenGroupRideHome CheckSettingUIInputeValue GetGroupRoomCode SpeedBoost"},
    {"PersonalProfile", "PersonalProfile",
     "OpenRunningActDetail ConfirmUnlinkSns ResetLinkedAccountPage ProfileInit "
     "OnlyOpenGroupRideRankUI OnGetOneActivityData Click_UI_Profile Leave_UI_Profile Click_UI_Activity "
     "Leave_UI_Activity Click_UI_Friends Leave_UI_Friends"},
    {"LogicLogin", "LogicLogin",
     "OpenSignInPage CheckQuickLogin ClearQuickLoginData SetSignInFinish ClearSigninAcc "
     "ShowSigninErr OpenSelectServerPage OpenProfileAvatarPage"},
    {"MailBox", "MailBox", "MailBoxInit"},
    {"LogicMileage", "LogicMileage", "INIT"},
    {"Store", "StoreSystem", "Setup"},
    {"GRChallengeRRMode", "GRChallengeRRMode", Rules},
    {"GRChallengeTTMode", "GRChallengeTTMode", Rules},
    {"GRRunningRRMode", "GRRunningRRMode", Rules},
    {"GRRunningTTMode", "GRRunningTTMode", Rules}};

TEST(LogicTest, EachLibraryOffersWhatIsCalledInIt) {
  Interpreter scripts;
  for (const HotType& type : Types) {
    std::vector<std::string> problems;
    const auto library = JoinedLibrary::Read(fs::path(SOURCE_FOLDER) / "logic" / type.library, type.library, problems);
    EXPECT_TRUE(problems.empty()) << type.library;
    scripts.Load(type.library, library.text, library.lines);
    const auto found = scripts.Find(type.library, type.name);
    ASSERT_TRUE(found) << type.name;
    for (const std::string& function : Split(type.functions, " "))
      EXPECT_TRUE(function.empty() || found->Has(function)) << type.name << "." << function;
  }
  const auto plans = scripts.Find("MyPlans", "Plans");
  auto next = [&](const char* date, int day) {
    const Value values[] = {date, day};
    return plans->CallStatic("GetNextWeekday", values).ToText();
  };
  EXPECT_EQ(next("2025-06-11 08:00:00.0000", 3), "2025-06-11 08:00:00.0000") << "a Wednesday";
  EXPECT_EQ(next("2025-12-30 00:00:00.0000", 0), "2026-01-04 00:00:00.0000");
}

}  // namespace
}  // namespace vorlix
