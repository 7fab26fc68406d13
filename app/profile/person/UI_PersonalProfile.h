// All about a member: five pages under tabs, and what opens from them. The library "PersonalProfile" fills it and binds
// its buttons.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_PersonalProfile : public Component {
 public:
  Child<Button> btn_Home{this, "UI_ProfilePage/BTN_LABEL_HOME"};

  /// "Profile", "Activity", "Friends", "Achievement" or "GroupRide". Runs when the tab opens.
  void SetTabEvent(const std::string& tab, Action<> onOpen) { TabOf(tab).onOpen = std::move(onOpen); }
  void OpenTab(const std::string& tab) { TabOf(tab).button->Press(); }
  /// One of the pages and dialogs, by the name of its view: "UI_FTPEdit".
  Component& GetView(const std::string& name) const;
  /// For good: the next visit begins anew.
  void Close() { GetObject().Destroy(); }
  void OnCreated() override;
  static void Describe(Description<UI_PersonalProfile>& type);

 private:
  struct Tab {
    std::string_view name;
    Child<Button> button;
    Child<> page;
    Action<> onOpen;
  };
  Tab& TabOf(std::string_view name);
  void Choose(Tab& chosen);
  Tab m_tabs[5]{{"Profile", {this, "UI_ProfilePage/btn_Profile"}, {this, "UI_ProfilePage/UI_Profile"}, {}},
                {"Activity", {this, "UI_ProfilePage/btn_Activity"}, {this, "UI_ProfilePage/UI_Activity"}, {}},
                {"Friends", {this, "UI_ProfilePage/btn_Friends"}, {this, "UI_ProfilePage/UI_Friends"}, {}},
                {"Achievement", {this, "UI_ProfilePage/btn_Achievement"}, {this, "UI_ProfilePage/UI_Achievement"}, {}},
                {"GroupRide", {this, "UI_ProfilePage/btn_Groupride"}, {this, "UI_ProfilePage/UI_GroupRide"}, {}}};
};

}  // namespace vorlix
