#include "app/profile/ranking/UI_Rank.h"

namespace vorlix {

void UI_Rank::OnCreated() {
  RankingView::OnCreated();
  sectionSelect->InitBtnCloseEvent({sectionSelect.Get(), &UI_SectionSelect::Close});
}

void UI_Rank::InitBtnMoreEvent(Action<> action) {
  btn_More->SetActive(bool(action));
  if (action) btn_More->Clicked.Set(std::move(action));
}

UI_obj_Rank& UI_Rank::AddRank(int key) {
  constexpr int Recycled = 10;
  if (IsExistRank(key)) return RankOf(key);
  const int first = CurrentMinIndex(), last = CurrentMaxIndex();
  if (last - first + 1 >= MaxRankCount)
    key > last ? RemoveRankRange(first, first + Recycled - 1) : RemoveRankRange(last - Recycled + 1, last);
  auto& row = static_cast<UI_obj_Rank&>(AddRow(key));
  row.SetOnSelectEvent({this, &UI_Rank::OnRank, key});
  return row;
}

void UI_Rank::RemoveRankRange(int start, int end) {
  for (int key = start; key <= end; ++key) RemoveRow(key);
}

void UI_Rank::SetRankSelect(int key) {
  if (IsExistRank(key)) RankOf(key).ClickRankSelect();
}

void UI_Rank::OnRank(int key) {
  if (key == m_selected) return;
  if (IsExistRank(m_selected)) RankOf(m_selected).SetLeave();
  m_selected = key;
  RankOf(key).SetSelected();
}

void UI_Rank::Describe(Description<UI_Rank>& type) {
  using T = UI_Rank;
  type.Base<RankingView>()
      .Offers<&T::sectionSelect, &T::InitBtnMoreEvent, &T::AddRank, &T::RemoveRankRange, &T::SetRankSelect,
              &T::SetAvatar>();
}
static const Registered<UI_Rank> registered;

}  // namespace vorlix
