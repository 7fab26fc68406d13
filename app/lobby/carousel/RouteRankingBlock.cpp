#include "app/lobby/carousel/RouteRankingBlock.h"

namespace vorlix {

void RouteRankingBlock::SetShowRankingEvent(Action<> action) {
  btn_ShowRanking->Clicked.Set(action);
  btn_AllRanking->Clicked.Set(std::move(action));
}

void RouteRankingBlock::SetRankingInfo(size_t row, int ranking, const std::string& name, const std::string& duration,
                                       TexturePtr head, Action<> onClick) {
  m_rows[row].Clicked.Set(std::move(onClick));
  text_Ranking[row].SetText(std::to_string(ranking));
  text_Name[row].SetText(name);
  text_Duration[row].SetText(duration);
  img_Player[row].SetTexture(head);
  ShowPlayer(row, true, head != nullptr);
}

void RouteRankingBlock::SetRankingInfoClose(size_t row) { ShowPlayer(row, false, false); }

void RouteRankingBlock::ClearRankingInfo() {
  for (size_t row = 0; row < m_rows.size(); ++row) {
    SetRankingInfoClose(row);
    text_Name[row].SetText("");
    text_Duration[row].SetText("");
    img_Player[row].SetTexture(nullptr);
  }
}

void RouteRankingBlock::ShowPlayer(size_t row, bool isThere, bool hasHead) {
  for (auto* text : {&text_Ranking, &text_Name, &text_Duration}) (*text)[row].SetActive(isThere);
  img_bar[row].SetActive(isThere);
  img_NoPlayer[row].SetActive(!hasHead);
  img_Player[row].SetColour({1, 1, 1, hasHead ? 1.f : 0.f});
}

void RouteRankingBlock::Describe(Description<RouteRankingBlock>& type) {
  using T = RouteRankingBlock;
  type.Offers<&T::SetRankingLoading, &T::IsRankingLoading, &T::SetRankingActive, &T::SetNoRanking, &T::SetNoRankingText,
              &T::SetShowRankingActive, &T::SetShowRankingEvent, &T::SetRankingTotal, &T::SetRankingInfo,
              &T::SetRankingInfoClose, &T::ClearRankingInfo>();
}

}  // namespace vorlix
