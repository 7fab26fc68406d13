// Where on a route to start: its profile with a number at each entry, and the same numbers to press.
#pragma once
#include "app/world/routes/RouteHill.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class Page_Entrance : public Component {
 public:
  void InitBtnBack(Action<> action) { btn_Back->Clicked.Set(std::move(action)); }
  /// Hears the number of the entry, from 0 on.
  void InitBtnItems(Action<int> action) { m_choose = std::move(action); }
  /// All entries of a route, on a picture of its profile.
  void Show(TexturePtr hill, const Utility::RoadDatas& profile, const RouteV2& route);
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<Page_Entrance>& type);

 private:
  void AddItem(int index, const RouteV2& route, const RouteSegmentV2& entry);

  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  Child<RouteHill> m_hill{this, "Hill"};
  Child<Button> m_Btn_Prefab{this, "List/Viewport/Content/Item"};
  Action<int> m_choose;
};

}  // namespace vorlix
