// The leaderboard of a route, an event or a race. Its page decides what it shows.
#pragma once
#include "app/profile/ranking/RankingView.h"
#include "app/profile/ranking/UI_SectionSelect.h"

namespace vorlix {

class UI_Rank : public RankingView {
 public:
  Child<UI_SectionSelect> sectionSelect{this, "UI_SectionSelect"};

  /// There's nothing more without an action.
  void InitBtnMoreEvent(Action<> action);

  /// Rows at the other end go when there are too many.
  UI_obj_Rank& AddRank(int key);
  void RemoveRankRange(int start, int end);
  /// As a press on that row does.
  void SetRankSelect(int key);

  void SetAvatar(int race, int gender, int morph, const MemberAppearance& wear, int index, int rank) {
    img_Avatar->SetAvatar(race, gender, morph, wear, index, rank);
  }
  void OnCreated() override;
  static void Describe(Description<UI_Rank>& type);

 private:
  UI_obj_Rank& RankOf(int key) const { return static_cast<UI_obj_Rank&>(RowOf(key)); }
  void OnRank(int key);
};

}  // namespace vorlix
