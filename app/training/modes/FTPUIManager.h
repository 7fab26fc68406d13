// What counts from second to second in a test: time and power, and around them a ring that fills up to the target.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class FTPUIManager : public Component {
 public:
  enum class UIType { time, watt, timeinfo, wattinfo };
  void SetUIDesplay(UIType type, const std::string& text) { Of(type).SetText(text); }
  std::string GetUIDesplay(UIType type) const { return Of(type).GetText(); }
  /// How full the ring gets, 0 to 1.
  void ProgressBar(float bar) { targetBar = bar; }
  void OpenEffect(bool isOpen) { effectGameobject->SetActive(isOpen); }
  /// Empty at once.
  void ScriptInit();
  void OnFrame() override;
  static void Describe(Description<FTPUIManager>& type);

 private:
  Text& Of(UIType type) const;
  void ShowBar(float fill);

  Child<Text> timeText{this, "timeText"}, wattText{this, "wattText"};
  Child<Text> timeinfoText{this, "timeinfoText"}, wattinfoText{this, "wattinfoText"};
  Child<Image> wattBar{this, "wattBar"};
  Child<> wattBarO{this, "wattBarO"};  // where it ends
  Child<> effectGameobject{this, "effectGameobject"};
  float targetBar = 0;
};

}  // namespace vorlix
