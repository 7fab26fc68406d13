// A list to pick from: rows with an icon, a title and a mark. A press beside it closes it.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_PageList : public Component {
 public:
  void Init();
  /// -1 marks none. The list stays open until somebody closes it.
  void ShowPageList(int selected, const std::vector<Sprite>& icons, const std::vector<std::string>& titles, float scale,
                    Action<int> action);
  void Close();
  static void Describe(Description<UI_PageList>& type);

 private:
  void PlaceList();

  Child<Rectangle> m_content{this, "obj_PageList"};
  Child<Button> btn_BG{this, "Btn_BG"};
  Ref<Object> obj_Button;  // the pattern of a row
};

}  // namespace vorlix
