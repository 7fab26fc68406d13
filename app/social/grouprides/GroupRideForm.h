// The fields of a group ride's plan: what, where, when and how.
#pragma once
#include "app/social/grouprides/C_CheckTimeAndDate.h"
#include "app/social/grouprides/RoutePreview.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// On or off. Each half is a button, and only one is there.
class OptionSwitch : public Component {
 public:
  bool IsOn() const { return m_isOn; }
  void SetOn(bool isOn);
  void OnCreated() override;
  static void Describe(Description<OptionSwitch>& type);

 private:
  Child<Button> m_on{this, "ImageOn"}, m_off{this, "ImageOFF"};
  bool m_isOn = false;
};

/// What the fields say. One that says nothing isn't there.
struct GroupRideTexts {
  std::string Mode, Race, Sport, Privacy, Route, Lesson, Intensity, From, To, Distance, Speed;
  int Seconds = 0;  // that it will take
  static void Describe(Description<GroupRideTexts>& type);
};

class GroupRideForm : public Component {
 public:
  Child<Button> btn_Mode{this, "group5/Btn_Mode"}, btn_Sport{this, "group5/Btn_Event"}, btn_Race{this, "group5/Race"},
      btn_Privacy{this, "Head/Privacy"}, btn_Route{this, "Where/Btn_Route"}, btn_ERG{this, "Where/Btn_ERG"},
      btn_Intensity{this, "Where/Btn_Intensity"}, btn_From{this, "group1/StartingP"}, btn_To{this, "group1/EndingP"},
      btn_Speed{this, "VORLIX_SPEED/Choice"};
  Child<RoutePreview> Preview{this, "Mask"};
  Child<OptionSwitch> StayTogether{this, "StayTogether"}, DraftSet{this, "DraftSet"},
      SmartTrainerOnly{this, "Smart Trainer Only"};

  void Show(const GroupRideTexts& texts);
  void SetCover(const std::string& id);
  void SetTitle(const std::string& title) { m_title->SetText(title); }
  std::string GetTitle() const;
  /// 0 for a text that's no number of laps.
  int GetLaps() const;
  /// 0: there are none to choose.
  void SetLaps(int laps);
  /// Runners have none of them.
  void OpenRideSettingsUI(bool isOpen);

  void SetTimes(const GroupRideTimes& times);
  TypedTimes GetTimes() const;
  /// Somebody has changed the name, a time, a day or the laps.
  Action<> InputChangeEven;
  /// Below the block of that name; only one is there at a time.
  void ShowError(const std::string& block, const std::string& text);
  void BringErrorIntoView();

  void OnCreated() override;
  static void Describe(Description<GroupRideForm>& type);

 private:
  Child<RawImage> m_cover{this, "group5/Btn_Mode/Icon"};
  ScaledText m_mode{this, "group5/Btn_Mode/RIDE_HEAD_CHALLENGE"}, m_race{this, "group5/Race/RIDE_HEAD_CHALLENGE"},
      m_sport{this, "group5/Btn_Event/Text"}, m_privacy{this, "Head/Privacy/Text"},
      m_route{this, "Where/Btn_Route/BTN_LABEL_SELECT"}, m_lesson{this, "Where/Btn_ERG/ERG_Lession"},
      m_intensity{this, "Where/Btn_Intensity/BTN_LABEL_SELECT"}, m_from{this, "group1/StartingP/P"},
      m_to{this, "group1/EndingP/P"}, m_speed{this, "VORLIX_SPEED/Choice/Text"},
      m_distance{this, "Mask/Figures/DATA_HEAD_DISTANCE/Text"},
      m_time{this, "Mask/Figures/DATA_HEAD_ESTIMATED_TIME/Text"};
  Child<> m_distanceMark{this, "Mask/Figures/DATA_HEAD_DISTANCE"}, m_places{this, "group1"},
      m_lapField{this, "group1/Btn_Lap"}, m_advanced{this, "DATA_HEAD_ADV_SETTING"}, m_speedBlock{this, "VORLIX_SPEED"},
      m_titleMessage{this, "TitleMessage"};
  Child<InputField> m_title{this, "Head/Title_TMP"}, m_laps{this, "group1/Btn_Lap/InputField"};
  Child<InputField> m_year{this, "group2/Date/Year"}, m_month{this, "group2/Date/Month"},
      m_day{this, "group2/Date/Day"}, m_enterHour{this, "group2/EnterTime/Hour"},
      m_enterMin{this, "group2/EnterTime/Min"}, m_startHour{this, "group2/StartTime/Hour"},
      m_startMin{this, "group2/StartTime/Min"}, m_endYear{this, "group3/Date/Year"},
      m_endMonth{this, "group3/Date/Month"}, m_endDay{this, "group3/Date/Day"},
      m_limitHour{this, "group3/LimitTime/Hour"}, m_limitMin{this, "group3/LimitTime/Min"};
  /// Where something may be wrong: its text and the line above it.
  struct Block {
    Block(Component* owner, std::string_view name, std::string_view text, std::string_view line)
        : name(name), text(owner, text), line(owner, line) {}
    std::string_view name;
    Child<Text> text;
    Child<Image> line;
  };
  Block m_blocks[7]{{this, "Title", "TitleMessage/Text", "Head/Title_TMP/Line"},
                    {this, "Date", "group2/Date/Text", "group2/Date/Line"},
                    {this, "EnterTime", "group2/EnterTime/Text", "group2/EnterTime/Line"},
                    {this, "StartTime", "group2/StartTime/Text", "group2/StartTime/Line"},
                    {this, "EndDate", "group3/Date/Text", "group3/Date/Line"},
                    {this, "LimitTime", "group3/LimitTime/Text", "group3/LimitTime/Line"},
                    {this, "Lap", "group1/Btn_Lap/ErrorText", "group1/Btn_Lap/Line"}};
};

}  // namespace vorlix
