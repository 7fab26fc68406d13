// Where on a route to start: its profile with a number at each entry, and the same numbers to press.
#pragma once
#include "app/core/Utility.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "sport/service/Routes.h"

namespace vorlix {

class Page_Entrance : public Component {
 public:
  void InitBtnBack(Action<> action) { btn_Back->Clicked.Set(std::move(action)); }
  /// Hears the number of the entry, from 0 on.
  void InitBtnItems(Action<int> action) { m_choose = std::move(action); }
  void SetHillImage(TexturePtr hill);
  /// All entries of a route, with its end.
  void Show(const RouteV2& route, const Utility::RoadDatas& profile);
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<Page_Entrance>& type);

 private:
  void AddItem(int index, const RouteV2& route, const RouteSegmentV2& entry);
  /// On the hill, at a part of its width and height.
  void SetItemIcon(int number, Vec2 place);
  void SetFinalIcon(float height) { CreateDot(*obj_FinalIcon, {1, height}); }
  Object& CreateDot(const Object& mark, Vec2 place);

  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  Child<RawImage> m_hill{this, "Hill"};
  Child<> obj_SegmentIcon{this, "Marks/SegmentIcon"}, obj_FinalIcon{this, "Marks/FinalIcon"};
  Child<Button> m_Btn_Prefab{this, "List/Viewport/Content/Item"};
  Action<int> m_choose;
};

}  // namespace vorlix
