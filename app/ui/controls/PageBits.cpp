#include "app/ui/controls/PageBits.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"

namespace vorlix {

// ---- Texts

void NonBreakingSpaceTextComponent::OnLateFrame() {
  auto& text = *Get<Text>();
  if (text.GetText().find(' ') == std::string::npos || LanguageManager::Instance().GetNowLangKey() == "en-US") return;
  text.SetText(Replace(text.GetText(), " ", no_breaking_space));
}

std::string ShowDate::ToDate(const std::string& digits) {
  const int length = LengthUtf16(digits);
  if (length < 2) return digits;
  const std::string date = SubstringUtf16(digits, 0, 2) + "/";
  if (length < 4) return date + SubstringUtf16(digits, 2);
  return date + SubstringUtf16(digits, 2, 2) + "/" + SubstringUtf16(digits, 4);
}
void ShowDate::OnFixedStep() {
  if (InputText && ShowText) ShowText->SetText(ToDate(InputText->GetText()));
}

void v_bicycleroutedata::Show(const Ref<Text>& text, float value) {
  if (text) text->SetText(Shortest(value));
}
void v_bicycleroutedata::SetdistanceValue(float value) {
  if (distanceValue) distanceValue->SetText(Format(value, "0.00"));
}

// ---- Buttons and pictures

void ButtonEffect::Show(Colour picture, Colour text) {
  if (!button_Image) button_Image = Get<Image>();
  if (button_Image) button_Image->SetColour(picture);
  if (button_Text) button_Text->SetColour(text);
}
void ButtonEffect::OnTriggerEnter() {
  Log::Info("OnTriggerEnter");
  Show(color_Press, color_Normal);
}
void ButtonEffect::OnTriggerExit() {
  Log::Info("OnTriggerExit");
  Show(color_Normal, {0, 0, 0, 1});
}

void GetPlayerImage::OnFixedStep() {
  auto& image = *Get<RawImage>();
  if (image.GetTexture()) return;
  const auto* object = World::Find("Camera");
  const auto* camera = object ? object->Get<Camera>() : nullptr;
  if (!camera || !camera->Picture) return Log::Info("未找到頭像攝影機");
  image.SetTexture(camera->Picture->Picture());
}

void M_ChangeBtnImageWhenClick::OnCreated() {
  if (!button) button = Get<Button>();
  if (button) button->Clicked.Add({this, &M_ChangeBtnImageWhenClick::OnClick});
}
void M_ChangeBtnImageWhenClick::OnClick() {
  if (!p_w_picpath) p_w_picpath = Get<Image>();
  ChangeType = !ChangeType;
  if (p_w_picpath) p_w_picpath->SetSprite(ChangeType ? ChangeImage : DefaultImage);
  (ChangeType ? ToChangeEven : ToDefaultEven).Raise();
}

// ---- Places

void IconTextFollw::OnFrame() {
  if (Target && Icon) Icon->SetX(Target->GetPreferredWidth() / 2);
}

void TitleFollow::OnStarted() {
  for (size_t i = 0; i < std::min(text_title.size(), rect_title.size()); ++i) {
    if (!text_title[i]) continue;
    rect_title[i] = text_title[i]->GetRectangle();
    rect_title[i]->SetWidth(text_title[i]->GetPreferredWidth());
  }
  SetTextPos(1);
}

void TitleFollow::SetTextPos(int type) {
  static constexpr size_t Chains[3][3] = {{3, 1, 2}, {0, 4, 2}, {0, 1, 5}};
  if (type < 1 || type > 3) return;
  const auto& chain = Chains[type - 1];
  for (size_t slot : chain)
    if (!rect_title[slot]) return;
  for (size_t i = 1; i < 3; ++i) {
    const size_t left = chain[i - 1], right = chain[i];
    const float widths = text_title[left]->GetPreferredWidth() + text_title[right]->GetPreferredWidth();
    rect_title[right]->SetPosition(
        {rect_title[left]->GetPosition().x + widths / 2 + TextSpace, rect_title[chain[0]]->GetPosition().y});
  }
}

void CentreTogether(Rectangle& icon, Text& text, float width) {
  constexpr float Gap = 10;
  const float iconWidth = icon.GetWidth(), textWidth = text.GetPreferredWidth();
  const float left = (width - (iconWidth + Gap + textWidth)) / 2;
  const float x = width * std::clamp(Ratio(left + iconWidth / 2, width), 0.f, 1.f) - width / 2;
  icon.SetPosition({x, 0});
  text.GetRectangle().SetSize({textWidth, text.GetPreferredHeight()});
  text.GetRectangle().SetPosition({x + iconWidth / 2 + Gap + textWidth / 2, 0});
}
void UiCenter::OnFixedStep() {
  if (m_icon && m_text) CentreTogether(*m_icon, *m_text, Get<Rectangle>()->GetWidth());
}

// ---- The scroll bar

void ScrollEffect::PressBack() {
  if (!ui_bar) return;
  ui_bar->SetActive(true);
  HideLater(0.5);
}

Step ScrollEffect::HideLater(double seconds) {
  co_await Seconds(seconds);
  if (ui_bar) ui_bar->SetActive(false);
}

void ScrollEffect::OnFrame() {
  constexpr float Rest = 0.3f;
  if (!ui_bar || !ui_content) return;
  const Vec2 place = ui_content->GetPosition(), way = place - pos;
  if (glm::dot(way, way) > 1e-10f) {
    pos = place;
    time = 0, isDisappeart = false;
    return ui_bar->SetActive(true);
  }
  time += Clock::FrameTime();
  if (time <= Rest || std::exchange(isDisappeart, true)) return;
  time = 0;
  HideLater(0.01);
}

// ---- Descriptions

void NonBreakingSpaceTextComponent::Describe(Description<NonBreakingSpaceTextComponent>& type) { type.Needs<Text>(); }
void ButtonEffect::Describe(Description<ButtonEffect>& type) {
  using T = ButtonEffect;
  type.Offers<&T::button_Text, &T::button_Image, &T::color_Normal, &T::color_Press, &T::OnTriggerEnter,
              &T::OnTriggerExit>();
}
void GetPlayerImage::Describe(Description<GetPlayerImage>& type) { type.Needs<RawImage>(); }
void IconTextFollw::Describe(Description<IconTextFollw>& type) {
  type.Offers<&IconTextFollw::Target, &IconTextFollw::Icon>();
}
void ScrollEffect::Describe(Description<ScrollEffect>& type) {
  type.Offers<&ScrollEffect::ui_bar, &ScrollEffect::ui_content, &ScrollEffect::PressBack>();
}
void ShowDate::Describe(Description<ShowDate>& type) { type.Offers<&ShowDate::InputText, &ShowDate::ShowText>(); }
void TitleFollow::Describe(Description<TitleFollow>& type) {
  type.Offers<&TitleFollow::text_title, &TitleFollow::TextSpace, &TitleFollow::SetTextPos>();
}
void UiCenter::Describe(Description<UiCenter>& type) {
  type.Needs<Rectangle>().Offers<&UiCenter::m_icon, &UiCenter::m_text>();
}
void M_ChangeBtnImageWhenClick::Describe(Description<M_ChangeBtnImageWhenClick>& type) {
  using T = M_ChangeBtnImageWhenClick;
  type.Offers<&T::DefaultImage, &T::ChangeImage, &T::button, &T::p_w_picpath, &T::ToDefaultEven, &T::ToChangeEven>();
}
void v_bicycleroutedata::Describe(Description<v_bicycleroutedata>& type) {
  using T = v_bicycleroutedata;
  type.Offers<&T::speedValue, &T::cadenceValue, &T::pulseValue, &T::elevationValue, &T::distanceValue, &T::wattValue,
              &T::timeValue, &T::SetSpeedValue, &T::SetCadenceValue, &T::SetPulseValue, &T::SetElevationValue,
              &T::SetdistanceValue, &T::SetwattValue, &T::SettimeValue>();
}
void SetRodeInfo::Describe(Description<SetRodeInfo>& type) {
  using T = SetRodeInfo;
  type.Offers<&T::t_Class, &T::t_Difficulty, &T::t_WorldZone, &T::t_Location, &T::t_RodeType, &T::t_RodeName,
              &T::t_RodeDescription, &T::t_Distance, &T::t_Slope, &T::t_TotalElevation>();
}
static const Registered<NonBreakingSpaceTextComponent, ButtonEffect, GetPlayerImage, IconTextFollw, ScrollEffect,
                        ShowDate, TitleFollow, UiCenter, M_ChangeBtnImageWhenClick, v_bicycleroutedata, SetRodeInfo>
    registered;

}  // namespace vorlix
