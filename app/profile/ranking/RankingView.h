// What all rankings show: titles above, the road with its stretches, the ranked riders below it, and the chosen one on
// a podium. Somebody else fills it.
#pragma once
#include <map>

#include "app/avatar/stages/RankStageProcess.h"
#include "app/core/helpers/Utility.h"
#include "app/profile/ranking/RankRow.h"
#include "app/ui/lists/RowList.h"
#include "engine/ui/ScrollView.h"
#include "sport/roads/ErSmoothRoad.h"
#include "sport/service/Rankings.h"

namespace vorlix {

/// Rows have keys in the order of the list. Whoever fills it makes only those around what's seen, and more when the
/// list is pulled to an end.
class RankingView : public Component {
 public:
  using Road = Ref<ErSmoothRoad>;

  int MaxRankCount = 40;  // rows that are there at a time
  // On the road's flags: the sign under a number and that of the finish on it, and the font of the numbers.
  std::vector<Sprite> img_icon_Flags;
  std::string Font_iconText;

  void Open() { SetActive(true); }
  /// For good: the next one begins anew.
  void Close() { GetObject().Destroy(); }

  // ---- Titles and buttons
  void SetMainTitle(const std::string& title, float scale) { text_MainTitle.Set(title, scale); }
  void SetRouteTitle(const std::string& title, float scale) { text_RouteTitle.Set(title, scale), FitRoute(scale); }
  void SetRouteInfo(const std::string& info, float scale) { text_RouteInfo.Set(info, scale), FitRoute(scale); }
  void SetLiveRanking(const std::string& place, float scale) { text_LiveRanking.Set(place, scale); }
  void SetOrderMode(RankOrder order);
  const char* GetKeyOf(RankOrder order) const;  // by which a text names it
  void InitBtnBackEvent(Action<> action) { btn_Back->Clicked.Set(std::move(action)); }
  void InitBtnLiveRankingEvent(Action<> action) { btn_LiveRanking->Clicked.Set(std::move(action)); }

  // ---- The list
  ScrollView* GetList() const { return scroll_Rankings.Get(); }
  bool IsExistRank(int key) const { return m_ranks.contains(key); }
  // 0 when there's none.
  int CurrentMinIndex() const { return m_ranks.empty() ? 0 : m_ranks.begin()->first; }
  int CurrentMaxIndex() const { return m_ranks.empty() ? 0 : m_ranks.rbegin()->first; }
  void RemoveAllRank();
  /// More is on its way, above the others or below them.
  void SetListLoading(bool isActive, bool isTop);
  void SetNoRanking(bool isNone);
  /// On, whatever is said: nobody wants a list that doesn't move.
  void SetScrollRectActive(bool) { scroll_Rankings->SetEnabled(true); }
  /// The list glides there until the rider takes hold of it. Either way the action runs.
  void MoveToRank(int key, Action<> onComplete);
  /// 1 is the upper end, 0 the lower one.
  void MoveContent(float position, Action<> onComplete);
  // The list was pulled to an end.
  Action<> OnScrollBottom, onScrollTop;
  void InitOnScrollBottomEvent(Action<> action) { OnScrollBottom = std::move(action), contentRect->RebuildLayout(); }
  void InitOnScrollTopEvent(Action<> action) { onScrollTop = std::move(action), contentRect->RebuildLayout(); }
  void CheckScrollBottom();

  void SetStageName(const std::string& name) { text_StageName->SetText(name); }

  // ---- The road. Places along it go from 0 to 1.
  /// That of the ranked route, where it's known.
  void SetRoad(const Road& road) { m_road = road; }
  /// Part of it, from one entry segment to another.
  void SetSlopeLine(int start, int end, int laps) { ShowRoad(m_road, start, end, laps, 0); }
  /// Of another road, and higher.
  void SetComSlopeLine(const Road& road, int laps, int start, int end) { ShowRoad(road, start, end, laps, 80); }
  void ShowSlope(const Utility::RoadDatas& profile, float lowest);
  void RemoveSlopeLine();
  /// Its number is that of the entry segment, counted from 1; the last one has the finish flag.
  void createFlag(bool isFinal, bool isSetIcon, int index, float place);
  /// A stretch between two flags. Pressed, only this part of the road is bright; pressed again, all of it.
  void AddFlag(bool isFinal, bool isSetIcon, int startIndex, int endIndex, float start, float end, Action<> onSelect);
  void RemoveFlag();
  /// Runs when the chosen stretch is pressed again.
  void InitSelectFullRouteEvent(Action<> action) { onSelectFullRoute = std::move(action); }

  void OnCreated() override;
  void OnLateFrame() override { CheckScrollBottom(); }
  static void Describe(Description<RankingView>& type);

 protected:
  /// The one that's there already, else a new one in its place among the others.
  RankRow& AddRow(int key);
  RankRow& RowOf(int key) const { return *m_ranks.at(key); }
  void RemoveRow(int key);

  Child<RankStageProcess> img_Avatar{this, "img_PlayerStage"};
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_More{this, "Scroll View/img_TopBar/btn_more"},
      btn_LiveRanking{this, "Scroll View/img_BottomBar/text_LiveRanking"};
  ScaledText text_SortModeResult{this, "Scroll View/img_TopBar/text_SortMode"};
  const char *m_timeKey = "BTN_LABEL_RANK_BY_TIME", *m_timeHead = "DATA_HEAD_DURATION";
  int m_selected = -1;  // key of the chosen row

 private:
  void FitRoute(float scale);
  float GetPlace(int key) const;
  float GetGoal(int key) const;
  Step Glide(std::function<float()> goal, Action<> onComplete);
  void ShowRoad(const Road& road, int start, int end, int laps, float lowest);
  void ShowStretch(float start, float end);
  void OnStretch(const std::string& key, float start, float end, const Action<>& onSelect);

  Child<Rectangle> contentRect{this, "Scroll View/Viewport/Content"};
  Child<ScrollView> scroll_Rankings{this, "Scroll View"};
  Child<> obj_Loading{this, "Scroll View/Viewport/Content/obj_Loading"}, flagRect{this, "obj_Flag"};
  Child<Rectangle> rect_SlopeLine{this, "img_SlopeLine_Mask/obj_SlopeLine"},
      img_SlopeLineMask{this, "img_SlopeLine_Mask"}, rect_UnSelectSlopeLine{this, "obj_SlopeLine_Unselect"},
      img_icon_Select{this, "img_SlopeLine_Mask/obj_SlopeLine/img_icon_Select"};
  Child<RawImage> m_line{this, "img_SlopeLine_Mask/obj_SlopeLine/Slope Img"},
      m_faintLine{this, "obj_SlopeLine_Unselect/Mask Img"};
  ScaledText text_MainTitle{this, "Scroll View/img_TopBar/text_MainTitle"},
      text_RouteTitle{this, "Scroll View/img_TopBar/text_RouteTitle"},
      text_RouteInfo{this, "Scroll View/img_TopBar/text_RouteTitle/text_RouteInfo"},
      text_LiveRanking{this, "Scroll View/img_BottomBar/text_LiveRanking"},
      text_RankSortMode{this, "Scroll View/img_TopInfo/RIDE_HEAD_RESULT"};
  Child<Text> text_StageName{this, "img_PlayerStage/text_StageName"};
  Child<> text_NoRankHint{this, "Scroll View/INITIAL_LEADERBOARD_NODATA"}, img_NoRankHint{this, "img_NoRankHint"};

  RowList<RankRow> m_rows;
  std::map<int, Ref<RankRow>> m_ranks;
  int m_end = 1;  // at which end the list has told that it's there: 1 is the upper one, -1 the lower one, 0 none
  Step m_moving;
  Road m_road;
  RowList<Image> m_flags;
  std::map<int, Ref<Object>> map_Flags;
  std::vector<Ref<Object>> m_stretches;
  std::string currentSelectKey;  // of the chosen stretch
  Action<> onSelectFullRoute;
};

}  // namespace vorlix
