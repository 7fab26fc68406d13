#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

struct Item_Server : Component {
  Child<Button> Row{this, ""};
  Child<Text> Title{this, "Text_Title"};
  Child<> Selected{this, "Selected"}, BottomLine{this, "BottomLine"};
  Child<Image> State{this, "State"};
  static void Describe(Description<Item_Server>&) {}
};

/// The window with all game servers, a row each.
class Page_ServerList : public Component {
 public:
  /// Shows a row; a click on it tells the server's id. Rows that the window doesn't have are left out.
  void SetServersTitle(int index, const std::string& title, int serverId, bool isSelected, int ping,
                       Action<int> action);
  void CloseBottomLine(int index);
  void CloseAllItem();
  void InitBtnBG(Action<> action) { m_btnBG->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_ServerList>& type);

 private:
  Item_Server* Row(int index) const { return size_t(index) < m_rows.size() ? &m_rows[size_t(index)] : nullptr; }

  Child<Button> m_btnBG{this, "Btn_BG"};
  Children<Item_Server> m_rows{this, "Window_Server/{0}", 0};
  Sprite m_circle;
  std::vector<StyleColour> m_level;  // from the nearest to the farthest
};

}  // namespace vorlix
