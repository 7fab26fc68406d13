// Buttons that switch parts of a ride's picture while one watches: the hour, fog, shadows, and what's done to the
// finished picture.
#pragma once
#include "app/core/GraphicsQuality.h"
#include "app/world/sky/DynamicPostProcessTool.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// Its label has one colour for a feature that's on and another for one that's off.
class VorlixInputDebug_Button : public Component {
 public:
  bool isOn = false;
  void SetText(const std::string& text) { m_text->SetText(text); }
  void SetTextColor(StyleColour colour) { m_text->SetColour(colour); }
  void SetBtnBehavior(Action<VorlixInputDebug_Button&> action);
  void SetStatus(bool on) { isOn = on; }
  void SetInteractivity(bool on) { Get<Button>()->SetInteractable(on); }
  static void Describe(Description<VorlixInputDebug_Button>&) {}

 private:
  Child<Text> m_text{this, "Text"};
};

class VorlixInputDebug : public Component {
 public:
  using Feature = VorlixInputDebug_Button;

  /// The last ten stay.
  void AddLine(const std::string& text);
  /// As soon as there's a world whose picture can be changed.
  void CreateButtonsForTestingPostEffects();
  void SetGaiaHour(int hour);

  void OnCreated() override;
  void OnDestroyed() override;
  static void Describe(Description<VorlixInputDebug>& type);

 private:
  /// What a group of the finished picture is called, and its flag.
  struct Effect {
    const char* Name;
    bool LookOverDay::*IsActive;
  };
  static const Effect Effects[];

  Step FindRef();
  Feature& CreateButton(const std::string& label, bool isOn, Action<Feature&> action);
  void Show(Feature& button, bool isOn);
  void SetEffect(const Effect* effect, Feature& button);
  void SetPostLayer(Feature& button);
  void SetPostEffectButtonTexts(bool enabled);
  void SetFog(Feature& button);
  void SetShadow(Feature& button);
  void SetShadowDistance(Feature& button);
  void AddTime(int hours);

  StyleColour col_enabled, col_disabled;
  float coolDown = 0.1f;  // seconds between two changes of the hour
  double lastTime = -1;
  std::vector<std::string> lines;
  Ref<DynamicPostProcessTool> m_layer;
  float originalShadowDist = 0;  // metres
  size_t shadowDists_idx = 0;
  std::vector<Ref<Feature>> postEffectButtons;
  Ref<Feature> shadowButton;
  Child<Text> m_text{this, "Canvas/text"}, m_timeText{this, "Canvas/timeText"};
  Child<Button> m_create{this, "Canvas/btn_Create"};
  Child<Object> content{this, "Canvas/Scroll View/Viewport/Content"};
  Child<Object> go_button{this, "Canvas/Scroll View/Viewport/Content/Button"};
};

}  // namespace vorlix
