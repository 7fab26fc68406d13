// What a member has ridden: alone, on foot, and in groups. The library "PersonalProfile" fills these pages.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

/// A ride that was.
class UI_ActivityRecord : public Panel {
 public:
  Child<Button> btn_ActivityRecord{this, ""};
  void SetActivityTypeIcon(Sprite icon, StyleColour colour);
  void SetName(const std::string& name) { text_title.Set(name); }
  void SetDate(const std::string& date) { text_date->SetText(date); }
  void SetDuration(float seconds);
  void SetDistance(float km);
  void SetTSS(float tss);
  /// A runner's, in the place of the stress.
  void SetPace(float km, float seconds);
  /// A long name slides by.
  void Marquee() { text_title.Slide(); }
  void TextMarquee(Text& text, float width);
  void CloseTextMarquee() { text_title.Stop(), m_sliding.Stop(); }
  void OnEnabled() override { Marquee(); }
  void OnDisabled() override { CloseTextMarquee(); }
  static void Describe(Description<UI_ActivityRecord>& type);

 private:
  Child<Image> img_icon_activitytype{this, "icon_activitytype"};
  SlidingName text_title{this, "img_Mask/text_title", "img_Mask"};
  Child<Text> text_date{this, "text_date"}, text_value_Duration{this, "DATA_HEAD_DURATION/value"},
      text_value_Distance{this, "DATA_HEAD_DISTANCE/value"}, text_value_TSS{this, "DATA_HEAD_TSS/value"};
  ScaledText text_TSS{this, "DATA_HEAD_TSS"};
  Step m_sliding;
};

class UI_Activity : public Panel {
 public:
  void Open(float textScale);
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
  UI_ActivityRecord* AddActivity(int64_t id, Sprite icon, StyleColour iconColour, const std::string& name,
                                 float textScale, const std::string& date, float seconds, float km, float tss,
                                 Action<> onPressed);
  UI_ActivityRecord* AddRunningAct(int64_t id, Sprite icon, StyleColour iconColour, const std::string& name,
                                   float textScale, const std::string& date, float seconds, float km, float tss,
                                   Action<> onPressed);
  ScrollView* GetCyclingList() const { return m_cycling.scroll.Get(); }
  ScrollView* GetRunningList() const { return m_running.scroll.Get(); }
  /// Nothing came: the same rows may ask once more.
  void AskAgain() { m_cycling.askedAt = m_running.askedAt = -1; }
  void ClearAllActivity() { Clear(m_cycling); }
  void ClearAllRunning() { Clear(m_running); }

  // The tabs of the two lists: "BtnCycling" and "BtnRunning".
  void SetBtnCycling() {
    m_cycling.tab->Clicked.Set({this, [this] { Choose(m_cycling); }});
  }
  void SetBtnRunning() {
    m_running.tab->Clicked.Set({this, [this] { Choose(m_running); }});
  }
  void SetTagFocus(const std::string& tab) { SetTag(tab, true); }
  void SetTagNormal(const std::string& tab) { SetTag(tab, false); }
  void OnCreated() override;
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
  UI_ActivityRecord* Add(SportList& list, int64_t id, Sprite icon, StyleColour iconColour, const std::string& name,
                         const std::string& date, float seconds, float km, float tss, Action<> onPressed);
  void SetTag(const std::string& tab, bool isChosen);
  void Clear(SportList& list);
  void AskForMore(SportList& list);
  void Choose(SportList& chosen);
  void TurnToRuns();
  float m_textScale = 1;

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
class UI_GroupRideRecordOBJ : public Panel {
 public:
  Child<Button> btn_Record{this, ""};
  void SetTitle(const std::string& name) { text_title.Set(name); }
  void SetDate(const std::string& date) { text_date.Set(date); }
  void SetInvitedby(const std::string& name) { text_Invitedby.Set(name); }
  void SetIntensity(const std::string& name) { text_Intensity.Set(name); }
  void SetRiders(const std::string& count) { text_Riders.Set(count); }
  /// What the count is of.
  void SetSport(SportMode sport);
  void SetTypeIcon(const std::string& cover);
  static void Describe(Description<UI_GroupRideRecordOBJ>& type);

 private:
  Child<Image> img_icon_activitytype{this, "icon_activitytype"};
  ScaledText text_title{this, "text_title"}, text_date{this, "text_date"},
      text_Invitedby{this, "DATA_HEAD_CREATEDBY/value"}, text_Intensity{this, "DATA_HEAD_WKG_INTENSITY/value"},
      m_riders{this, "RIDE_HEAD_PLAYER"}, text_Riders{this, "RIDE_HEAD_PLAYER/value"};
};

class UI_GroupRide : public Panel {
 public:
  void AddGroupRideInfo(const GroupRideListData& ride, Action<> onPressed);
  void Clear() { m_rows.Clear(); }
  static std::string GetIntensityText(float intensity);
  void OnCreated() override { m_rows.Init(*rect_Content); }
  static void Describe(Description<UI_GroupRide>& type);

 private:
  Child<> rect_Content{this, "GroupRideList/Scroll View/ViewPort/Content"};
  RowList<UI_GroupRideRecordOBJ> m_rows;
};

}  // namespace vorlix
