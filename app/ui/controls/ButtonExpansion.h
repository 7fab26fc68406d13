// A button whose icon and caption change colour with its state, and stand in its middle together.
#pragma once
#include "engine/ui/Controls.h"

namespace vorlix {

class ButtonExpansion : public Component, public PressHandler, public HoverHandler {
 public:
  bool GetMyInteractable();
  void SetMyInteractable(bool isInteractable);
  void UIOnDisable(bool isInteractable);
  /// The colour while nobody touches it: another one for the tab that's chosen.
  void SetNormalColour(Colour colour);
  void ToCenter();
  void SetLanguageFinished();

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnPointerEnter(PointerEvent&) override { Show(isPress ? color_pressed : color_highlighted); }
  void OnPointerExit(PointerEvent&) override { Show(color_normal); }
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  static void Describe(Description<ButtonExpansion>& type);

 private:
  /// While it's switched off it keeps the colour that says so.
  void Show(Colour colour) { Paint(isDisable ? color_disable : colour); }
  void Paint(Colour colour);

  Ref<Button> button;
  std::vector<Ref<Text>> button_text;
  std::vector<Ref<Image>> button_image;
  StyleColour color_normal, color_pressed, color_highlighted, color_disable;
  bool isCenter = false, isInteractable = false, isPress = false, isDisable = false;
};

/// Names a button's parts in its template, for who wants to change them.
class ButtonExtend : public Component {
 public:
  struct SpriteState {
    Sprite highlighted, pressed, selected, disabled;
    static void Describe(Description<SpriteState>& type);
  };
  Ref<Text> ButtonText, ButtonImage;  // the icon is a text as well
  SpriteState sprState;
  Ref<Button> button;
  static void Describe(Description<ButtonExtend>& type);
};

}  // namespace vorlix
