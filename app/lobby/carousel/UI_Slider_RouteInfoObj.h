// A page of a carousel: all about one route, whoever rides there. The carousel decides what it says.
#pragma once
#include "app/core/helpers/Utility.h"
#include "app/lobby/carousel/RouteRankingBlock.h"
#include "app/ui/lists/UI_Slider.h"
#include "app/world/routes/RouteFetcher.h"

namespace vorlix {

class UI_Slider_RouteInfoObj : public UI_Slider_ObjBase, public RouteRankingBlock {
 public:
  UI_Slider_RouteInfoObj() : RouteRankingBlock(this) {}
  RouteFetcher& Fetcher() const { return *m_fetcher; }

  // ---- What it is
  void SetCover(TexturePtr photo) { img_Cover->SetSprite(Sprite(photo)); }
  void SetTitle(const std::string& text, float scale) { text_route_Title.Set(text, scale); }
  void SetSubTitle(const std::string& text, float scale);  // on one line
  /// As much as fits; the rest stands behind a press on it.
  void SetDescription(const std::string& text, float scale);
  /// Ends in "more" where it's too long, and then a press on the description does something.
  void SetTextWithEllipsis(Text& text, const std::string& value);
  void InitSeeMoreBtnAction(Action<> action) { btn_SeeMore->Clicked.Set(std::move(action)); }
  void SetSponcor(TexturePtr logo);
  void SetNoSponcor() { img_sponcor_BG->SetActive(false); }
  void SetNotOpen();

  // ---- How hard it gets
  void SetDifficulty(const std::string& text, float scale) { text_Route_Difficulty.Set(text, scale); }
  void SetAvgGrade(const std::string& title, const std::string& value, float scale) {
    SetFigure(text_AvgGrade, title, value, "%", scale);
  }
  void SetEleGain(const std::string& title, const std::string& value, float scale) {
    SetFigure(text_EleGain, title, value, "m", scale);
  }
  void SetMountainLine(TexturePtr picture);
  /// It's drawn at the size at which it's shown, whatever the window's shape.
  void DrawMountainLine(Utility::RoadDatas profile);
  void CloseMountainLine();
  void SetMoutainLineAltitude(size_t label, const std::string& metres) { m_altitudes[label].SetText(metres + " m"); }
  void SetMoutainLineDistance(size_t label, const std::string& km) { m_distances[label].SetText(km + " km"); }
  void SetAltitudeDistribution(size_t band, float share, const std::string& km);

  // ---- Its map, and over it what's said of its files. The fetcher does all that by itself.
  void SetMapActive(bool isActive) { m_map->SetMapActive(isActive); }
  void SetMapView(TexturePtr picture, bool isMatch) { m_map->SetMapView(std::move(picture), isMatch); }
  bool IsMapViewSet() const { return m_map->IsMapViewSet(); }
  Vec2 GetMapViewSize() const { return m_map->GetMapViewSize(); }
  void SetImageMapView(TexturePtr picture) { m_map->SetImageMapView(std::move(picture)); }
  void SetResourceInfoActive(bool isActive) { m_map->SetResourceInfoActive(isActive); }
  void SetResourceMessage(const std::string& text, float scale) { m_map->SetResourceMessage(text, scale); }
  void SetResourceProgressActive(bool isActive) { m_map->SetResourceProgressActive(isActive); }
  void SetResourceProgress(float share) { m_map->SetResourceProgress(share); }
  void ShowResourceBtn(bool isShown) { m_map->ShowResourceBtn(isShown); }
  void SetResourceBtn(const std::string& text, float scale) { m_map->SetResourceBtn(text, scale); }
  void SetResourceBtnActive(bool isActive) { m_map->SetResourceBtnActive(isActive); }
  void SetResourceBtnEvent(Action<> action) { m_map->SetResourceBtnEvent(std::move(action)); }
  void ClickResourceBtn() { m_map->ClickResourceBtn(); }

  void OnLateFrame() override;
  static void Describe(Description<UI_Slider_RouteInfoObj>& type);

 private:
  static void SetFigure(ScaledText& text, const std::string& title, const std::string& value, std::string_view unit,
                        float scale);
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
  std::string originDescription;
  std::optional<Utility::RoadDatas> m_profile;
  int m_profileHeight = 0;  // of its picture
  Step m_fitting;
};

}  // namespace vorlix
