// A list to pick one thing from. There's one for all pages: whoever opens it says what it offers and who hears of it.
#pragma once
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_MenuList : public Component {
 public:
  void Init();
  /// -1 marks none. The list stays open until somebody closes it.
  void ShowList(const std::vector<std::string>& titles, const std::vector<float>& scales, int selected,
                Action<int> action);
  void ShowList(const std::vector<std::string>& titles, float scale, int selected, Action<int> action) {
    ShowList(titles, std::vector<float>(titles.size(), scale), selected, action);
  }
  void SetSelected(int index);
  /// A press beside the list does that too: nothing is picked.
  void CloseList();
  void SetCallback(Action<int> action) { d_OnItemClick = action; }
  void OnItemClick(int index) { d_OnItemClick(index); }
  static void Describe(Description<UI_MenuList>& type);

 private:
  void FitScroll(size_t count);

  std::vector<Ref<Button>> m_Btns;
  Ref<Rectangle> m_window;
  Action<int> d_OnItemClick;
  float m_sizeTitle = 0;
};

}  // namespace vorlix
