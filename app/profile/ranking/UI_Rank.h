// A leaderboard: the route with its stretches, the ranked riders below it, and the chosen one on a podium.
#pragma once
#include <map>

#include "app/avatar/stages/RankStageProcess.h"
#include "app/profile/ranking/RankWindow.h"
#include "app/training/WorkoutDrawing.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/lists/UI_Notice.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"
#include "sport/service/Rankings.h"

namespace vorlix {

/// A rider's result. The chosen one is bright and tells more below.
class UI_obj_Rank : public Component {
 public:
  /// A flag that isn't there leaves its room to the name.
  void Show(const SegmentRankInfo& rank, bool isByPower, Sprite flag);
  /// All ride a workout as long as the others: how hard it was for them ranks them.
  void ShowWorkout(const SegmentRankInfo& rank, bool isByPower);
  /// In place of what only pedals give.
  void ShowRun(const BaseSegmentRank& run, float height);
  void SetDevice(std::string text) { m_device = std::move(text); }
  virtual void SetSelected();
  virtual void SetLeave();
  static std::string GetResultText(const SegmentRankInfo& rank, bool isByPower);
  static std::string GetWeightText(bool isMetric, float weight);
  static void Describe(Description<UI_obj_Rank>& type);

 protected:
  void SetHeight(float height);

 private:
  void Paint(Colour ground, Colour ink, bool isOpen);
  void ResetComposing();

  Child<Image> img_Flag{this, "info_simple/img_Flag"}, img_SimpleInfo{this, "info_simple"},
      img_icon_friend{this, "info_simple/text_DisplayName/img_icon_friend"};
  Child<> img_DetailInfo{this, "info_detail"};
  Child<Text> text_Rank{this, "info_simple/text_Rank"}, text_DisplayName{this, "info_simple/text_DisplayName"},
      text_Result{this, "info_simple/text_Result"}, text_AvgWKG{this, "info_simple/text_AvgWKG"},
      text_AvgPower{this, "info_simple/text_AvgPower"}, text_AvgSpeed{this, "info_simple/text_AvgSpeed"},
      text_Weight{this, "info_simple/text_WeightSet"}, m_cadenceHead{this, "info_detail/DATA_HEAD_AVG_CADENCE"},
      text_AvgCadence{this, "info_detail/DATA_HEAD_AVG_CADENCE/text_value"},
      text_AvgHR{this, "info_detail/DATA_HEAD_AVG_HR/text_value"},
      text_Work{this, "info_detail/DATA_HEAD_WORK/text_value"},
      text_Effort{this, "info_detail/RIDE_HEAD_EFFORT/text_value"},
      text_Date{this, "info_detail/RIDE_HEAD_DATE/text_value"};
  SlidingName text_Device{this, "info_detail/RIDE_HEAD_DEVICE/img_text_Mask/text_value",
                          "info_detail/RIDE_HEAD_DEVICE/img_text_Mask"};
  std::string m_device;
};

/// In a group ride, the chosen one also shows the lines of the ride: power on its own scale, the others on another.
class UI_GroupRideRankObj : public UI_obj_Rank {
 public:
  struct Lines {
    std::vector<Vec2> Power, Cadence, Speed, HeartRate;
    float MinPower = 0, MaxPower = 0, MinOther = 0, MaxOther = 0;
    bool IsRun = false;
  };
  /// What wasn't measured has no line.
  void ShowLines(const Lines& lines);
  void SetSelected() override;
  void SetLeave() override;
  static void Describe(Description<UI_GroupRideRankObj>& type);

 private:
  void Open();

  Child<> m_lines{this, "Lines"};
  ScaledText m_cadenceName{this, "Lines/Legend/Cadence"};
  Child<Polyline> m_power{this, "Lines/DataLineYellow"}, m_cadence{this, "Lines/DataLineGreen"},
      m_speed{this, "Lines/DataLineBlue"}, m_heartRate{this, "Lines/DataLineRed"};
  Child<Text> text_PowerMax{this, "Lines/text_Powermax"}, text_PowerMid{this, "Lines/text_Powermid"},
      text_PowerMin{this, "Lines/text_Powermin"}, text_OtherMin{this, "Lines/text_min"},
      text_OtherMax{this, "Lines/text_max"}, text_OtherMid{this, "Lines/text_mid"};
  bool m_hasLines = false, m_isSelected = false;
};

/// Another ranking of the same route, and the member's own place there.
class UI_obj_SectionSelect : public Component {
 public:
  void SetTitleOnly(const std::string& title);
  void SetTitleDuration(const std::string& title, const std::string& dates);
  void SetResult(int rank, float seconds);
  void SetSelected(bool isSelected);
  void SetButtonEvent(Action<> action) { Get<Button>()->Clicked.Set(std::move(action)); }
  static void Describe(Description<UI_obj_SectionSelect>& type);

 private:
  ScaledText text_TitleOnly{this, "text_Title"}, text_Title{this, "obj_TitleDuration/text_Title"};
  Child<Text> text_Duration{this, "obj_TitleDuration/text_Duration"}, text_Result{this, "text_Result"},
      text_Rank{this, "text_Rank"};
  Child<> obj_TitleDuration{this, "obj_TitleDuration"};
};

/// The route's other rankings: its seasons and its events.
class UI_SectionSelect : public Component, public ClickHandler {
 public:
  Action<> OnChallenge, OnEvent;  // a tab was chosen: somebody fills it
  void ShowChallenges() { OnChallenge(); }
  void ShowEvents() { OnEvent(); }

  /// On one of its tabs.
  void Open(bool isEvent);
  void Close();
  void SetMainTitle(const std::string& title) { text_MainTitle.Set(title); }
  UI_obj_SectionSelect& AddSectionObj() { return m_entries.Add(); }
  /// In place of entries.
  void SayNone(const std::string& textKey) { UI_Notice::Say(m_list.Get(), textKey); }
  void Clear();
  void OnCreated() override;
  void OnPointerClick(PointerEvent& event) override;
  static void Describe(Description<UI_SectionSelect>& type);

 private:
  Child<Button> btn_Close{this, "btn_Close"};
  Child<Toggle> btn_Challenge{this, "img_bottom/obj_Types/btn_Challenge"},
      btn_Event{this, "img_bottom/obj_Types/btn_Event"};
  ScaledText text_MainTitle{this, "img_bottom/img_SelectionInfo/text_MainTitle"};
  Child<Rectangle> m_window{this, "img_bottom"};
  Child<ScrollView> m_list{this, "img_bottom/Scroll View"};
  Child<> rect_Content{this, "img_bottom/Scroll View/Viewport/Content"};
  RowList<UI_obj_SectionSelect> m_entries;
};

/// Rows have keys, counted from 1. Only those around what's seen exist.
class UI_Rank : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_More{this, "Scroll View/img_TopBar/btn_more"},
      btn_LiveRanking{this, "Scroll View/img_BottomBar/text_LiveRanking"};
  Child<UI_SectionSelect> sectionSelect{this, "UI_SectionSelect"};
  Child<RankStageProcess> img_Avatar{this, "img_PlayerStage"};
  ScaledText text_MainTitle{this, "Scroll View/img_TopBar/text_MainTitle"},
      text_LiveRanking{this, "Scroll View/img_BottomBar/text_LiveRanking"};
  Action<UI_obj_Rank&, int> OnFill;      // a row was made for this key
  Action<UI_obj_Rank&, int> OnSelected;  // a row is about to tell more

  void SetOrderMode(RankOrder order);
  const char* GetKeyOf(RankOrder order) const;  // by which a text names it
  /// The route and which part of it, side by side.
  void SetRoute(const std::string& title, const std::string& info);
  void SetStageName(const std::string& name) { text_StageName->SetText(name); }
  void SetNoRanking(bool isNone);
  /// A workout's blocks stand where a route goes up and down.
  void SetWorkout(const LessonInfo& lesson);
  /// Runners have other figures than cyclists.
  void SetRunning(bool isRunning);

  // ---- The list
  ScrollView* GetList() const { return scroll_Rankings.Get(); }
  void RemoveAllRank() { SetRankCount(0); }
  void SetRankCount(int count);
  /// Chooses it, and the list glides there.
  void ShowRank(int key);
  void SetRankSelect(int key);

  // ---- The route. Places along it go from 0 to 1.
  void SetSlopeLine(TexturePtr picture);
  /// Only this part of it is bright, with a sign that a press there leads back to the whole.
  void ShowStretch(float start, float end);
  /// An empty number has no sign on top.
  void AddFlag(float at, const std::string& number, bool isFinal = false);
  void AddStretch(const std::string& key, float start, float end, Action<> onPressed);
  void RemoveFlag();

  /// A row has grown.
  void Rebuild() { contentRect->RebuildLayout(); }

  void OnCreated() override;
  void OnLateFrame() override;
  static void Describe(Description<UI_Rank>& type);

 private:
  void FillWindow();
  float GetPlace(int key) const;
  Step MoveToRank(int key);

  Child<Rectangle> contentRect{this, "Scroll View/Viewport/Content"};
  Child<ScrollView> scroll_Rankings{this, "Scroll View"};
  Child<> flagRect{this, "obj_Flag"};
  Child<Rectangle> rect_SlopeLine{this, "img_SlopeLine_Mask/obj_SlopeLine"},
      img_SlopeLineMask{this, "img_SlopeLine_Mask"}, rect_UnSelectSlopeLine{this, "obj_SlopeLine_Unselect"},
      img_icon_Select{this, "img_SlopeLine_Mask/obj_SlopeLine/img_icon_Select"};
  Child<RawImage> m_line{this, "img_SlopeLine_Mask/obj_SlopeLine/Slope Img"},
      m_faintLine{this, "obj_SlopeLine_Unselect/Mask Img"};
  Child<WorkoutDrawing> m_workout{this, "Workout"};
  ScaledText text_RouteTitle{this, "Scroll View/img_TopBar/text_RouteTitle"},
      text_RouteInfo{this, "Scroll View/img_TopBar/text_RouteTitle/text_RouteInfo"},
      text_SortModeResult{this, "Scroll View/img_TopBar/text_SortMode"},
      text_RankSortMode{this, "Scroll View/img_TopInfo/RIDE_HEAD_RESULT"},
      text_WKG{this, "Scroll View/img_TopInfo/DATA_HEAD_WKG"},
      text_Power{this, "Scroll View/img_TopInfo/DATA_HEAD_POWER"},
      text_Speed{this, "Scroll View/img_TopInfo/DATA_HEAD_SPEED"};
  Child<Text> text_StageName{this, "img_PlayerStage/text_StageName"};
  Child<> text_NoRankHint{this, "Scroll View/INITIAL_LEADERBOARD_NODATA"}, img_NoRankHint{this, "img_NoRankHint"};

  bool m_isWorkout = false;
  RankWindow m_window;
  RowList<UI_obj_Rank> m_rows;
  std::map<int, Ref<UI_obj_Rank>> map_UI_Rank;
  int m_selected = 0, m_firstRow = 0;  // its key; where rows begin among the content's children
  RowList<Image> m_flags;
  std::vector<Ref<Object>> m_stretches;
  Step m_moving;
};

}  // namespace vorlix
