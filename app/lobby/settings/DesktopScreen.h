// How the app stands on a desktop: in a window, on the whole screen, or in a window as large as that.
#pragma once
#include "engine/scene/Component.h"
#include "engine/render/Rect.h"

namespace vorlix {

struct ResolutionData {
  int width = 0, height = 0;
  bool full = false, borderless = false;
};

/// It's on the app's central object. The settings choose among its modes.
class DesktopScreen : public Component {
 public:
  int m_NowValue = 0;

  void OnCreated() override;
  void Init();
  void CheckDropdown();
  /// In the middle of the screen.
  Rect GetScreenPosition() const;
  /// Takes the edge off the window, once it stands.
  Step ChangeBorder();
  static void Describe(Description<DesktopScreen>& type);

 private:
  const ResolutionData& GetMode() const;
  std::vector<std::string> m_Dropdown{"Window", "FullScreen", "Borderless"};
  std::vector<ResolutionData> m_Resolution;
};

}  // namespace vorlix
