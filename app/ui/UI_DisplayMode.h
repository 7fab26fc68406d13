// How a route can be ridden: in the world, as a film, by figures alone. Each way is a tag, and one of them is chosen.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class UI_DisplayMode : public Component {
 public:
  /// Shows the tags of these names ("3D", "VIDEO", "DASHBOARD"), chooses the first one and reports it. Without an
  /// action the tags only tell what there is.
  void Init(const std::vector<std::string>& displayModes, Action<DisplayMode> clickDisplayAction);
  void SetDisplayModeEvent(Action<DisplayMode> action) { m_displayMode = std::move(action); }
  /// Chooses a tag; the action hears of it when `click` says so.
  void SetUIDisplayType(DisplayMode mode, bool click);
  void OpenGroup(bool isShown) { SetActive(isShown); }
  /// Shows the tags of these names only.
  void ShowTags(const std::vector<std::string>& displayModes);
  void CloseAllTag();
  // By a tag's object: "3DGroup". None for nobody's focus.
  void SetBtnFocus(const std::string& chosen);
  void SetTagNormal(const std::string& tag) { SetPicture(tag, m_TagNormal); }
  void SetTagFocus(const std::string& tag) { SetPicture(tag, m_TagFocus); }
  static void Describe(Description<UI_DisplayMode>& type);

 private:
  void OnToggle(size_t tag, bool isOn);
  void SetPicture(const std::string& tag, const Sprite& picture);

  // In the order of the modes that they stand for.
  Child<Toggle> m_tags[3]{{this, "3DGroup"}, {this, "VIDEOGroup"}, {this, "DASHBOARDGroup"}};
  Child<Text> m_names[3]{{this, "3DGroup/Name"}, {this, "VIDEOGroup/Name"}, {this, "DASHBOARDGroup/Name"}};
  Sprite m_TagNormal, m_TagFocus;
  Action<DisplayMode> m_displayMode;
};

}  // namespace vorlix
