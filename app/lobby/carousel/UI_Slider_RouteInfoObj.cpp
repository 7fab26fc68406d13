#include "app/lobby/carousel/UI_Slider_RouteInfoObj.h"

#include "app/ui/pictures/ElevationPicture.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Text.h"

namespace vorlix {

void UI_Slider_RouteInfoObj::SetSubTitle(const std::string& text, float scale) {
  text_route_SubTitle.Set(Replace(text, " ", "\u00A0"), scale);
}

void UI_Slider_RouteInfoObj::SetDescription(const std::string& text, float scale) {
  originDescription = Replace(Replace(text, "\n ", "\n"), "\n\n", "\n");
  text_route_Description.Set(originDescription, scale);
  m_fitting.Stop();
  m_fitting = I_SetDescription();
}

/// How much fits is known once title and subtitle have been laid out.
Step UI_Slider_RouteInfoObj::I_SetDescription() {
  co_await NextFrame();
  co_await NextFrame();
  SetTextWithEllipsis(*text_route_Description, originDescription);
}

void UI_Slider_RouteInfoObj::SetTextWithEllipsis(Text& text, const std::string& value) {
  text.SetText(value);
  const Shortened shown = DrawMore(text, TextOf("BTN_LABEL_MORE"), true);
  text.SetText(shown.Text);
  btn_SeeMore->SetInteractable(shown.IsShortened);
}

void UI_Slider_RouteInfoObj::SetSponcor(TexturePtr logo) {
  img_sponcor_BG->SetActive(true);
  img_sponcor->SetTexture(std::move(logo));
  img_sponcor->SetActive(true);
  obj_NotOpen->SetActive(false);
}

void UI_Slider_RouteInfoObj::SetNotOpen() {
  img_sponcor_BG->SetActive(true);
  img_sponcor->SetActive(false);
  obj_NotOpen->SetActive(true);
}

void UI_Slider_RouteInfoObj::SetFigure(ScaledText& text, const std::string& title, const std::string& value,
                                       std::string_view unit, float scale) {
  text.Set(fmt::format("<size={}>{}</size>  <color=#fff><size=48>{}</size> {}</color>", text.GetSize(scale), title,
                       value, unit),
           scale);
}

void UI_Slider_RouteInfoObj::SetMountainLine(TexturePtr picture) {
  m_profile.reset();
  img_MountainLine->SetTexture(std::move(picture));
  img_MountainLine->SetColour({});
}

void UI_Slider_RouteInfoObj::CloseMountainLine() {
  m_profile.reset();
  img_MountainLine->SetColour({1, 1, 1, 0});
}

void UI_Slider_RouteInfoObj::DrawMountainLine(Utility::RoadDatas profile) {
  m_profile = std::move(profile);
  m_profileHeight = 0;  // not drawn yet
}

void UI_Slider_RouteInfoObj::OnLateFrame() {
  constexpr int Width = 1160;
  const int height = int(img_MountainLine->GetRectangle().GetSize().y);
  if (!m_profile || height < 1 || height == m_profileHeight) return;
  m_profileHeight = height;
  img_MountainLine->SetTexture(DrawEleWhite(*m_profile, Width, height, 0, 0.2f));
  img_MountainLine->SetColour({});
}

void UI_Slider_RouteInfoObj::SetAltitudeDistribution(size_t band, float share, const std::string& km) {
  m_bars[band].SetFill(share);
  m_bandTexts[band].SetText(km + " km");
}

void UI_Slider_RouteInfoObj::Describe(Description<UI_Slider_RouteInfoObj>& type) {
  using T = UI_Slider_RouteInfoObj;
  type.Base<UI_Slider_ObjBase>()
      .Base<RouteRankingBlock>()
      .Offers<&T::SetCover, &T::SetTitle, &T::SetSubTitle, &T::SetDescription, &T::SetTextWithEllipsis,
              &T::InitSeeMoreBtnAction, &T::SetSponcor, &T::SetNoSponcor, &T::SetNotOpen, &T::SetDifficulty,
              &T::SetAvgGrade, &T::SetEleGain, &T::SetMountainLine, &T::CloseMountainLine, &T::SetMoutainLineAltitude,
              &T::SetMoutainLineDistance, &T::SetAltitudeDistribution, &T::SetMapActive, &T::SetMapView,
              &T::IsMapViewSet, &T::GetMapViewSize, &T::SetImageMapView, &T::SetResourceInfoActive,
              &T::SetResourceMessage, &T::SetResourceProgressActive, &T::SetResourceProgress, &T::ShowResourceBtn,
              &T::SetResourceBtn, &T::SetResourceBtnActive, &T::SetResourceBtnEvent, &T::ClickResourceBtn>();
}
static const Registered<UI_Slider_RouteInfoObj> registered;

}  // namespace vorlix
