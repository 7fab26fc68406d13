// Where on a route to start: its profile with a number at each entry, and the same numbers to press.
#pragma once
#include "app/world/routes/RouteHill.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class Page_Entrance : public Component {
 public:
  static constexpr int ITEM_COUNT = 15;  // that are there from the start; more come when they're needed

  void InitBtnBack(Action<> action) { btn_Back->Clicked.Add(std::move(action)); }
  /// Hears the number of the entry, from 0 on.
  void InitBtnItems(Action<int> action);
  void SetItemActive(int index, bool isActive) { Item(index).SetActive(isActive); }
  void SetItemTitle(int index, const std::string& text) { SetText(index, "Title", text); }
  void SetItemDist(int index, const std::string& text) { SetText(index, "Dist/Value", text); }
  void SetItemEL(int index, const std::string& text) { SetText(index, "Title/EL", text); }

  void SetHillImage(TexturePtr hill) { m_hill->SetHillImage(std::move(hill)); }
  RouteHill& Hill() const { return *m_hill; }
  // Marks on it, at a part of its width and height.
  void SetItemIcon(const std::string& text, float x, float y) { m_hill->SetItemIcon(text, x, y); }
  void SetFinalIcon(float y) { m_hill->SetFinalIcon(y); }

  void Close() { GetObject().Destroy(); }
  static void Describe(Description<Page_Entrance>& type);

 private:
  Object& Item(int index);
  void SetText(int index, std::string_view path, const std::string& text) {
    FindChild<Text>(Item(index), path)->SetText(text);
  }

  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  Child<RouteHill> m_hill{this, "Hill"};
  Child<Button> m_Btn_Prefab{this, "List/Viewport/Content/Item"};
  std::vector<Ref<Object>> m_Btns;
  Action<int> m_choose;
};

}  // namespace vorlix
