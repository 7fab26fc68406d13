// A route's profile on a page, with a number at each place where riders may start.
#pragma once
#include "app/core/helpers/Utility.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"
#include "sport/service/Routes.h"

namespace vorlix {

class RouteHill : public Component {
 public:
  /// The profile says how high the picture reaches. Without a picture the marks aren't there either.
  void Show(TexturePtr hill, const Utility::RoadDatas& profile, const RouteV2& route);
  static void Describe(Description<RouteHill>& type);

 private:
  /// On the hill, at a part of its width and height.
  void SetItemIcon(int number, Vec2 place);
  void SetFinalIcon(float height) { CreateDot(*obj_FinalIcon, {1, height}); }
  Object& CreateDot(const Object& mark, Vec2 place);

  Child<RawImage> m_hillImage{this, ""};
  Child<> obj_SegmentIcon{this, "obj_SegmentIcon"}, obj_FinalIcon{this, "obj_FinalIcon"};
  std::vector<Ref<Object>> SGIcons;
};

}  // namespace vorlix
