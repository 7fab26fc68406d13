// Small things that texts, pictures and buttons of a page carry. Each stands for itself.
#pragma once
#include "engine/ui/Controls.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Keeps a text's words together, except in English: lines don't break at its blanks.
class NonBreakingSpaceTextComponent : public Component {
 public:
  static constexpr std::string_view no_breaking_space = "\u00a0";
  void OnCreated() override { OnLateFrame(); }
  void OnLateFrame() override;
  static void Describe(Description<NonBreakingSpaceTextComponent>& type);
};

/// A button that something else than a pointer touches.
class ButtonEffect : public Component {
 public:
  void OnTriggerEnter();
  void OnTriggerExit();
  static void Describe(Description<ButtonEffect>& type);

 private:
  void Show(Colour picture, Colour text);
  Ref<Text> button_Text;
  Ref<Image> button_Image;
  StyleColour color_Normal = Colour{}, color_Press = Colour{195 / 255.f, 75 / 255.f, 63 / 255.f, 1};
};

/// Shows what the camera "Camera" draws.
class GetPlayerImage : public Component {
 public:
  void OnFixedStep() override;
  static void Describe(Description<GetPlayerImage>& type);
};

/// An icon in the middle of the width that a text needs.
class IconTextFollw : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<IconTextFollw>& type);

 private:
  Ref<Text> Target;
  Ref<Rectangle> Icon;
};

/// The scroll bar is there while the content moves.
class ScrollEffect : public Component {
 public:
  void PressBack();
  void OnStarted() override { PressBack(); }
  void OnEnabled() override { PressBack(); }
  void OnFrame() override;
  static void Describe(Description<ScrollEffect>& type);

 private:
  Step HideLater(double seconds);
  Ref<Object> ui_bar;
  Ref<Rectangle> ui_content;
  Vec2 pos{0};
  float time = 0;  // at rest, in seconds
  bool isDisappeart = false;
};

/// Digits as a date while they're typed: 12/31/1990.
class ShowDate : public Component {
 public:
  static std::string ToDate(const std::string& digits);
  void OnFixedStep() override;
  static void Describe(Description<ShowDate>& type);

 private:
  Ref<Text> InputText, ShowText;
};

/// Titles side by side, each as wide as its text.
class TitleFollow : public Component {
 public:
  /// 1 to 3: which of them stand there, and in which order.
  void SetTextPos(int type);
  void OnStarted() override;
  static void Describe(Description<TitleFollow>& type);

 private:
  std::vector<Ref<Text>> text_title;
  std::array<Ref<Rectangle>, 6> rect_title;
  float TextSpace = 0;
};

/// An icon and a text as one, in the middle of so much width.
void CentreTogether(Rectangle& icon, Text& text, float width);

/// The same, again and again, for those in its own rectangle.
class UiCenter : public Component {
 public:
  void OnFixedStep() override;
  static void Describe(Description<UiCenter>& type);

 private:
  Ref<Rectangle> m_icon;
  Ref<Text> m_text;
};

/// A button with two pictures that take turns.
class M_ChangeBtnImageWhenClick : public Component {
 public:
  Event<> ToDefaultEven, ToChangeEven;
  void OnCreated() override;
  static void Describe(Description<M_ChangeBtnImageWhenClick>& type);

 private:
  void OnClick();
  Sprite DefaultImage, ChangeImage;
  Ref<Button> button;
  Ref<Image> p_w_picpath;
  bool ChangeType = false;  // the second one is showing
};

/// The figures of a ride, written as they come.
class v_bicycleroutedata : public Component {
 public:
  void SetSpeedValue(float value) { Show(speedValue, value); }
  void SetCadenceValue(float value) { Show(cadenceValue, value); }
  void SetPulseValue(float value) { Show(pulseValue, value); }
  void SetElevationValue(float value) { Show(elevationValue, value); }
  void SetdistanceValue(float value);
  void SetwattValue(float value) { Show(wattValue, value); }
  void SettimeValue(float value) { Show(timeValue, value); }
  static void Describe(Description<v_bicycleroutedata>& type);

 private:
  static void Show(const Ref<Text>& text, float value);
  Ref<Text> speedValue, cadenceValue, pulseValue, elevationValue, distanceValue, wattValue, timeValue;
};

/// The texts about a road, for whoever fills them.
class SetRodeInfo : public Component {
 public:
  Ref<Text> t_Class, t_Difficulty, t_WorldZone, t_Location, t_RodeType, t_RodeName, t_RodeDescription, t_Distance,
      t_Slope, t_TotalElevation;
  static void Describe(Description<SetRodeInfo>& type);
};

}  // namespace vorlix
