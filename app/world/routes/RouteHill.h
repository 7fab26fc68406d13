// A route's profile on a page, with a number at each place where riders may start.
#pragma once
#include "app/core/helpers/Utility.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"
#include "sport/service/Routes.h"

namespace vorlix {

class RouteHill : public Component {
 public:
  /// The whole route. Without a picture the marks aren't there either.
  void Show(TexturePtr hill, const Utility::RoadDatas& profile, const RouteV2& route);

  // Or piece by piece. The profile says how high the picture reaches.
  void SetHillImage(TexturePtr hill);
  /// Where riders may start; nothing for a number that the route doesn't have.
  void SetSectionDataToUI(int entry, const RouteV2& route, const Utility::RoadDatas& profile);
  /// At the end: on a loop the first one again.
  void SetFinalSectionDataToUI(int entry, const RouteV2& route, const Utility::RoadDatas& profile);
  /// The same, but elsewhere there's a flag.
  void SetEnd(const RouteV2& route, const Utility::RoadDatas& profile);
  /// At a part of the picture's width and height.
  void SetItemIcon(const std::string& text, float x, float y);
  void SetFinalIcon(float y) { AddMark(*obj_FinalIcon, 1, y); }
  static void CreateDot(Rectangle& mark, float x, float y);
  /// Neither marks nor a picture.
  void CleanSgIcon();
  static void Describe(Description<RouteHill>& type);

 private:
  Object& AddMark(const Object& pattern, float x, float y);

  Child<RawImage> m_hillImage{this, ""};
  Child<> obj_SegmentIcon{this, "obj_SegmentIcon"}, obj_FinalIcon{this, "obj_FinalIcon"};
  std::vector<Ref<Object>> SGIcons;
};

}  // namespace vorlix
