// A page of a carousel: all about one route, whoever rides there.
#pragma once
#include "app/core/helpers/Utility.h"
#include "app/ui/lists/UI_Slider.h"
#include "app/world/routes/RouteFetcher.h"

namespace vorlix {

/// The three fastest of a route, and the way to all others.
class RouteRankingBlock : public Component {
 public:
  enum class Shows { Loading, Rows, Nothing, Fault };
  void Show(Shows what);
  void SetFinishers(int count);
  void SetRankingInfo(size_t row, int ranking, const std::string& name, const std::string& duration);
  void SetHead(size_t row, TexturePtr head);
  void SetRankingInfoClose(size_t row);
  void ClearRankingInfo();
  size_t CountRows() const { return m_rows.size(); }
  /// What a press on a row or a button of the block does.
  void SetShowRankingEvent(Action<> action);
  static void Describe(Description<RouteRankingBlock>& type);

 private:
  Child<> obj_Loading{this, "obj_Loading"}, obj_HasRanking{this, "obj_HasRanking"};
  ScaledText obj_NoRanking{this, "obj_NoRanking"};
  Child<Button> btn_ShowRanking{this, "btn_ShowRanking"}, btn_AllRanking{this, "obj_HasRanking/btn_AllRanking"};
  ScaledText text_viewAll{this, "obj_HasRanking/btn_AllRanking/text_viewAll"};
  Children<Button> m_rows{this, "obj_HasRanking/obj_{0}", 1};
  Children<Text> text_Ranking{this, "obj_HasRanking/obj_{0}/text_Ranking", 1},
      text_Name{this, "obj_HasRanking/obj_{0}/text_Name", 1},
      text_Duration{this, "obj_HasRanking/obj_{0}/text_Duration", 1};
  Children<RawImage> img_Player{this, "obj_HasRanking/obj_{0}/img_Player", 1};
  Children<> img_NoPlayer{this, "obj_HasRanking/obj_{0}/img_NoPlayer", 1},
      img_bar{this, "obj_HasRanking/obj_{0}/img_bar", 1};
};

class RouteCard : public UI_Slider_ObjBase {
 public:
  RouteMapArea& Map() const { return *m_map; }
  RouteFetcher& Fetcher() const { return *m_fetcher; }
  RouteRankingBlock& Ranking() const { return *m_ranking; }

  // ---- What it is
  void SetCover(TexturePtr photo) { img_Cover->SetSprite(Sprite(photo)); }
  void SetTitle(std::string text) { text_route_Title.Set(std::move(text)); }
  void SetSubTitle(const std::string& text);  // on one line
  /// As much as fits; the rest stands behind a press on it.
  void SetDescription(std::string text);
  void InitSeeMoreBtnAction(Action<> action) { btn_SeeMore->Clicked.Set(std::move(action)); }
  void SetSponcor(TexturePtr logo);
  void SetNoSponcor() { img_sponcor_BG->SetActive(false); }
  void SetNotOpen();

  // ---- How hard it gets
  void SetDifficulty(std::string text) { text_Route_Difficulty.Set(std::move(text)); }
  void SetAvgGrade(const std::string& title, const std::string& value) { SetFigure(text_AvgGrade, title, value, "%"); }
  void SetEleGain(const std::string& title, const std::string& value) { SetFigure(text_EleGain, title, value, "m"); }
  /// It's drawn at the size at which it's shown, whatever the window's shape.
  void SetMountainLine(Utility::RoadDatas profile);
  void CloseMountainLine();
  void SetMoutainLineAltitude(size_t label, const std::string& metres) { m_altitudes[label].SetText(metres + " m"); }
  void SetMoutainLineDistance(size_t label, const std::string& km) { m_distances[label].SetText(km + " km"); }
  void SetAltitudeDistribution(size_t band, float share, const std::string& km);
  void OnLateFrame() override;
  static void Describe(Description<RouteCard>& type);

 private:
  static void SetFigure(ScaledText& text, const std::string& title, const std::string& value, std::string_view unit);
  Step I_SetDescription();

  ScaledText text_route_Title{this, "UI_Route_Description/obj_text_Route_Info/text_route_Title"},
      text_route_SubTitle{this, "UI_Route_Description/obj_text_Route_Info/text_route_SubTitle"},
      text_route_Description{this, "UI_Route_Description/obj_text_Route_Info/text_route_Description"};
  Child<Image> img_Cover{this, "img_Cover"};
  Child<Button> btn_SeeMore{this, "UI_Route_Description"};
  Child<Image> img_sponcor_BG{this, "UI_Route_Description/img_difficulty_bar/img_sponcor_BG"};
  Child<RawImage> img_sponcor{this, "UI_Route_Description/img_difficulty_bar/img_sponcor_BG/img_sponcor"};
  Child<> obj_NotOpen{this, "UI_Route_Description/img_difficulty_bar/img_sponcor_BG/ROUTE_STATUS_NOT_OPEN"};

  ScaledText text_Route_Difficulty{this, "UI_Route_DetailInfo/text_Route_Difficulty"},
      text_AvgGrade{this, "UI_Route_DetailInfo/UI_RouteInfoList/text_AvgGrade"},
      text_EleGain{this, "UI_Route_DetailInfo/UI_RouteInfoList/text_EleGain"};
  Child<RawImage> img_MountainLine{this, "UI_Route_DetailInfo/UI_Route_MountainLine/img_MountainLine"};
  Children<Text> m_distances{this, "UI_Route_DetailInfo/UI_Route_MountainLine/img_MountainLine/text_distance_{0}", 1,
                             5},
      m_altitudes{this, "UI_Route_DetailInfo/UI_Route_MountainLine/img_MountainLine/text_Altitude_{0}", 1, 3};
  Children<Image> m_bars{
      this, "UI_Route_DetailInfo/UI_Altitude_Distribution/obj_altitude_distribution_{0}/img_bar_BG/img_bar_level", 1,
      5};
  Children<Text> m_bandTexts{
      this, "UI_Route_DetailInfo/UI_Altitude_Distribution/obj_altitude_distribution_{0}/text_distance_Value", 1, 5};

  Child<RouteMapArea> m_map{this, "UI_Route_Map"};
  Child<RouteFetcher> m_fetcher{this, "UI_Route_Map"};
  Child<RouteRankingBlock> m_ranking{this, "UI_Route_Ranking"};
  std::string originDescription;
  std::optional<Utility::RoadDatas> m_profile;
  int m_profileHeight = 0;  // of its picture
  Step m_fitting;
};

}  // namespace vorlix
