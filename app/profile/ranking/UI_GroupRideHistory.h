// How a group ride went: a ranking too, with the lines of the chosen rider.
#pragma once
#include "app/profile/ranking/RankingView.h"
#include "app/training/WorkoutDrawing.h"

namespace vorlix {

class UI_GroupRideHistory : public RankingView {
 public:
  UI_GroupRideHistory() { MaxRankCount = 50; }

  /// Rows that are made from then on are of that sport, too.
  void SetRunOrCyplingUI(bool isCycling);
  /// A workout's blocks stand where a route goes up and down, and how hard it was for them ranks its riders.
  void SetWorkout(const LessonInfo& lesson);

  // ---- Titles and buttons
  void SetMainTitle(const std::string& title) { RankingView::SetMainTitle(title, TextScale()); }
  void SetRouteTitle(const std::string& title) { RankingView::SetRouteTitle(title, TextScale()); }
  void SetLiveRanking(const std::string& place) { RankingView::SetLiveRanking(place, TextScale()); }
  void InitBtnBackEvent(Action<> action) { btn_Back->Clicked.Add(std::move(action)); }
  void SetOnclickMoreBtnEven(Action<> action) { btn_More->Clicked.Set(std::move(action)); }
  /// With the order that it changes.
  void ShowMoreBtn(bool isShown) { btn_More->SetActive(isShown), text_SortModeResult->SetActive(isShown); }

  // ---- The list
  UI_GroupRideRankObj& AddRiderInfo(int index);
  UI_GroupRideRankObj& GetRankOBJ(int index) const { return static_cast<UI_GroupRideRankObj&>(RowOf(index)); }
  int CurrentMinRank() const { return CurrentMinIndex(); }
  int CurrentMaxRank() const { return CurrentMaxIndex(); }
  void RemoveAllRanks() { RemoveAllRank(); }
  /// -1 for none.
  int GetRankSelect() const { return m_selected; }
  void SetRankSelect(int index) { Select(index, &UI_GroupRideRankObj::ClickRankSelect); }
  void SetNoLineRankSelect(int index) { Select(index, &UI_GroupRideRankObj::SetNoLlineSelected); }
  /// The chosen one looks like the others, but still counts as chosen.
  void AllRankLeave();
  using RankingView::SetNoRanking;
  void SetNoRanking() { SetNoRanking(true); }

  // ---- The podium. Only the last number counts: the rider's place.
  void SetAvatar(const SegmentRankInfo& rider, int, int rank) { Stand(rider, rank, rank); }
  /// Without a place.
  void SetNoRankAvatar(const SegmentRankInfo& rider, int rank) { Stand(rider, rank, 0); }
  void SetRunningAvatar(int race, int gender, int morph, const MemberAppearance& wear, int, int rank) {
    img_Avatar->SetRunnerAvatar(race, gender, morph, wear, rank, rank);
  }
  static void Describe(Description<UI_GroupRideHistory>& type);

 private:
  void Select(int index, void (UI_GroupRideRankObj::*look)());
  void Stand(const SegmentRankInfo& rider, int index, int rank) {
    img_Avatar->SetAvatar(rider.AvatarRace, rider.AvatarGender, rider.AvatarMorph, rider.Appearance, index, rank);
  }

  bool IsCypling = false;
  Child<WorkoutDrawing> m_workout{this, "Workout"};
  Child<> m_road{this, "img_SlopeLine_Mask"}, m_faintRoad{this, "obj_SlopeLine_Unselect"}, m_flags{this, "obj_Flag"};
  ScaledText text_WKG{this, "Scroll View/img_TopInfo/DATA_HEAD_WKG"},
      text_Power{this, "Scroll View/img_TopInfo/DATA_HEAD_POWER"},
      text_Speed{this, "Scroll View/img_TopInfo/DATA_HEAD_SPEED"};
};

}  // namespace vorlix
