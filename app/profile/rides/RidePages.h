// What a member has ridden: alone, on foot, and in groups. The library "PersonalProfile" fills these pages.
#pragma once
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

class UI_ActivityRecord : public Component {
 public:
  void SetPressed(Action<> action) { Get<Button>()->Clicked.Set(std::move(action)); }
  void SetActivityTypeIcon(const std::string& sprite, const std::string& colour);
  void SetName(const std::string& name) { text_title.Set(name); }
  void SetDate(const std::string& date) { text_date->SetText(date); }
  void SetDuration(float seconds);
  void SetDistance(float km);
  void SetTSS(float tss);
  /// A runner's, in the place of the stress.
  void SetPace(float km, float seconds);
  void OnDisabled() override { text_title.Stop(); }
  static void Describe(Description<UI_ActivityRecord>& type);

 private:
  Child<Image> img_icon_activitytype{this, "icon_activitytype"};
  SlidingName text_title{this, "img_Mask/text_title", "img_Mask"};
  Child<Text> text_date{this, "text_date"}, text_value_Duration{this, "DATA_HEAD_DURATION/value"},
      text_value_Distance{this, "DATA_HEAD_DISTANCE/value"}, text_value_TSS{this, "DATA_HEAD_TSS/value"};
  ScaledText text_TSS{this, "DATA_HEAD_TSS"};
};

class UI_Activity : public Component {
 public:
  /// Run when a list is pulled beyond its end: once for as many rows as it has.
  void SetBottomEvent(Action<> action) { m_cycling.onBottom = std::move(action); }
  void SetRunningBottomEvent(Action<> action) { m_running.onBottom = std::move(action); }
  void SetCount(int activities) { text_Count->SetText(Format(activities, "#,##0")); }
  void SetTotalTime(int seconds);
  void SetDistance(float km) { text_Distance->SetText(Format(km, "0.0") + "<size=36>km</size>"); }
  void SetElevationGain(float metres) { text_ElevationGain->SetText(Format(metres, "0") + "<size=36>m</size>"); }
  void SetCalories(float kcal) { text_Calories->SetText(Format(kcal, "0") + "<size=36>Kcal</size>"); }
  void OpenNoticeActivityEmpty(bool isOpen);
  void OpenNoticeRunningEmpty(bool isOpen) { m_running.notice->SetActive(isOpen); }
  /// None when the list has it already.
  UI_ActivityRecord* AddActivity(int64_t id) { return Add(m_cycling, id); }
  UI_ActivityRecord* AddRunningAct(int64_t id);
  ScrollView* GetCyclingList() const { return m_cycling.scroll.Get(); }
  ScrollView* GetRunningList() const { return m_running.scroll.Get(); }
  /// Nothing came: the same rows may ask once more.
  void AskAgain() { m_cycling.askedAt = m_running.askedAt = -1; }
  void ClearAllActivity() { Clear(m_cycling); }
  void ClearAllRunning() { Clear(m_running); }

  void OnCreated() override;
  void OnEnabled() override;
  static void Describe(Description<UI_Activity>& type);

 private:
  struct SportList {
    Child<Button> tab;
    Child<> panel, notice, content;
    Child<ScrollView> scroll;
    RowList<UI_ActivityRecord> rows;
    std::vector<int64_t> ids;
    Action<> onBottom;
    int askedAt = -1;  // so many rows there were when more were asked for
  };
  UI_ActivityRecord* Add(SportList& list, int64_t id);
  void Clear(SportList& list);
  void AskForMore(SportList& list);
  void Choose(SportList& chosen);
  void TurnToRuns();

  Child<Text> text_Count{this, "obj_ActivityInfo/img_activity_BG/PROFILE_TAB_RIDES/value"},
      text_TotalTime{this, "obj_ActivityInfo/img_activity_BG/DATA_HEAD_TTIME/value"},
      text_Distance{this, "obj_ActivityInfo/img_activity_BG/DATA_HEAD_TDISTANCE/value"},
      text_ElevationGain{this, "obj_ActivityInfo/img_activity_BG/DATA_HEAD_ELEGAIN/value"},
      text_Calories{this, "obj_ActivityInfo/img_activity_BG/DATA_HEAD_CALORIES/value"};
  SportList m_cycling{{this, "obj_ActivityInfo/SportType/BtnCycling"},
                      {this, "obj_ActivityInfo/obj_activity_list"},
                      {this, "obj_ActivityInfo/obj_activity_list/img_activity_initial_BG"},
                      {this, "obj_ActivityInfo/obj_activity_list/Scroll View/Viewport/Content"},
                      {this, "obj_ActivityInfo/obj_activity_list/Scroll View"}};
  SportList m_running{{this, "obj_ActivityInfo/SportType/BtnRunning"},
                      {this, "obj_ActivityInfo/obj_running_list"},
                      {this, "obj_ActivityInfo/obj_running_list/img_activity_initial_BG"},
                      {this, "obj_ActivityInfo/obj_running_list/Scroll View/Viewport/Content"},
                      {this, "obj_ActivityInfo/obj_running_list/Scroll View"}};
};

/// A group ride that was.
class UI_GroupRideRecordOBJ : public Component {
 public:
  /// Without an action there's nowhere to go from here.
  void Show(const GroupRideListData& ride, Action<> onPressed);
  static void Describe(Description<UI_GroupRideRecordOBJ>& type);

 private:
  Child<Image> img_icon_activitytype{this, "icon_activitytype"};
  Child<> m_go{this, "Go"};
  ScaledText text_title{this, "text_title"}, text_date{this, "text_date"},
      text_createdby{this, "DATA_HEAD_CREATEDBY/value"}, text_intensity{this, "DATA_HEAD_WKG_INTENSITY/value"},
      m_riders{this, "RIDE_HEAD_PLAYER"}, text_riders{this, "RIDE_HEAD_PLAYER/value"};
};

class UI_GroupRide : public Component {
 public:
  void AddGroupRideInfo(const GroupRideListData& ride, Action<> onPressed) {
    m_rows.Add().Show(ride, std::move(onPressed));
  }
  void Clear() { m_rows.Clear(); }
  static std::string GetIntensityText(float intensity);
  void OnCreated() override { m_rows.Init(*rect_Content); }
  static void Describe(Description<UI_GroupRide>& type);

 private:
  Child<> rect_Content{this, "GroupRideList/Scroll View/ViewPort/Content"};
  RowList<UI_GroupRideRecordOBJ> m_rows;
};

}  // namespace vorlix
