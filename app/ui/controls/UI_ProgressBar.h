// Bars that fill up with a part of a plan, and the group that colours them.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class UI_ProgressBar : public Component {
 public:
  void Init();
  void SetProgress(float progress);  // 0 to 1
  void SetProgreeBgColor(Colour colour) { m_img_progress->GetOwnMaterial().SetColour("_Color0", colour); }
  void SetZoneTextColor(Colour colour) { m_text_zone->SetColour(colour); }
  void SetProgressTextColor(Colour colour) { m_text_progress->SetColour(colour); }
  static void Describe(Description<UI_ProgressBar>& type);

 private:
  Child<Image> m_img_progress{this, "img_progress"};
  Child<Text> m_text_zone{this, ""}, m_text_progress{this, "text_progress"};
};

class UI_ProgressBarManager : public Component {
 public:
  void Init();
  void SetColors(Colour text, Colour progressBackground, Colour background);
  void SetProgress(int index, float progress) { m_progressBars.at(size_t(index))->SetProgress(progress); }
  static void Describe(Description<UI_ProgressBarManager>& type);

 private:
  std::vector<Ref<UI_ProgressBar>> m_progressBars;
  Child<Image> m_bg{this, ""};
};

/// Texts that change their colour with a toggle.
class ColorSwitcher : public Component {
 public:
  struct TextSettings {
    StyleColour color;
    static void Describe(Description<TextSettings>& type);
  };
  void OnValueChanged(bool isOn);
  static void Describe(Description<ColorSwitcher>& type);

 private:
  std::vector<Ref<Text>> targets;
  TextSettings onSettings, offSettings;
};

}  // namespace vorlix
