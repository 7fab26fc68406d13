// On a route's page: the three fastest, and the way to all others.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class RouteRankingBlock {
 public:
  // ---- One of these is seen
  void SetRankingLoading(bool isShown) { obj_Ranking_Loading->SetActive(isShown); }
  bool IsRankingLoading() const { return obj_Ranking_Loading->IsActiveInHierarchy(); }
  void SetRankingActive(bool isShown) { obj_Ranking_HasData->SetActive(isShown); }
  void SetNoRanking(bool isShown) { obj_Ranking_NoData->SetActive(isShown); }
  /// Why there's none, by its key.
  void SetNoRankingText(std::string key) { obj_Ranking_NoData.Show(std::move(key)); }

  // ---- The way to the others
  void SetShowRankingActive(bool isShown) { btn_ShowRanking->SetActive(isShown); }
  void SetShowRankingEvent(Action<> action);
  /// On the button below the rows.
  void SetRankingTotal(const std::string& text, float scale) { text_viewAll.Set(text, scale); }

  // ---- The rows
  size_t CountRankings() const { return m_rows.size(); }
  /// Without a picture of his head there's a sign for him.
  void SetRankingInfo(size_t row, int ranking, const std::string& name, const std::string& duration, TexturePtr head,
                      Action<> onClick);
  /// Nobody is seen there.
  void SetRankingInfoClose(size_t row);
  void ClearRankingInfo();
  static void Describe(Description<RouteRankingBlock>& type);

 protected:
  explicit RouteRankingBlock(Component* page) : m_page(page) {}

 private:
  void ShowPlayer(size_t row, bool isThere, bool hasHead);

  Component* m_page;
  Child<> obj_Ranking_Loading{m_page, "UI_Route_Ranking/obj_Loading"},
      obj_Ranking_HasData{m_page, "UI_Route_Ranking/obj_HasRanking"};
  ScaledText obj_Ranking_NoData{m_page, "UI_Route_Ranking/obj_NoRanking"};
  Child<Button> btn_ShowRanking{m_page, "UI_Route_Ranking/btn_ShowRanking"},
      btn_AllRanking{m_page, "UI_Route_Ranking/obj_HasRanking/btn_AllRanking"};
  ScaledText text_viewAll{m_page, "UI_Route_Ranking/obj_HasRanking/btn_AllRanking/text_viewAll"};
  Children<Button> m_rows{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}", 1};
  Children<Text> text_Ranking{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}/text_Ranking", 1},
      text_Name{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}/text_Name", 1},
      text_Duration{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}/text_Duration", 1};
  Children<RawImage> img_Player{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}/img_Player", 1};
  Children<> img_NoPlayer{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}/img_NoPlayer", 1},
      img_bar{m_page, "UI_Route_Ranking/obj_HasRanking/obj_{0}/img_bar", 1};
};

}  // namespace vorlix
