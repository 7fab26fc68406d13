// A route's map on a page, and over it whether the route's files are on this computer.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// On the object "UI_Route_Map" of every page that shows a route. What it says is decided by `RouteFetcher`.
class RouteMapArea : public Component {
 public:
  // ---- The map
  void SetMapActive(bool isActive) { img_mapview->SetActive(isActive); }
  /// Fades in. With `isMatch` the view gets the picture's shape, at its own height.
  void SetMapView(TexturePtr picture, bool isMatch);
  /// What's there before the map comes.
  void SetImageMapView(TexturePtr picture) { img_initial->SetTexture(std::move(picture)); }
  Vec2 GetMapViewSize() const { return img_mapview->GetRectangle().GetSize(); }

  // ---- The files
  void SetResourceInfoActive(bool isActive) { obj_ResourceInfo->SetActive(isActive); }
  void SetResourceProgressActive(bool isActive) { obj_ResourceProgress->SetActive(isActive); }
  void SetResourceProgress(float share) { img_Resource_Progress->SetFill(share); }
  void SetResourceMessage(std::string text) { text_ResourceMessage.Set(std::move(text)); }
  /// Its one button; without an action it's hidden.
  void SetResourceBtn(std::string text, Action<> onPressed, bool isMain);
  void HideResourceBtn() { btn_Resource->SetActive(false); }
  static void Describe(Description<RouteMapArea>& type);

 private:
  Step mapShowUp();

  Child<RawImage> img_mapview{this, "img_mapview"}, img_initial{this, "img_mapview_initial"};
  Child<> obj_ResourceInfo{this, "obj_ResourceInfo"}, obj_ResourceProgress{this, "obj_ResourceInfo/img_progress_BG"};
  Child<Image> img_Resource_Progress{this, "obj_ResourceInfo/img_progress_BG/img_progress"};
  Child<Button> btn_Resource{this, "obj_ResourceInfo/btn"};
  ScaledText text_ResourceMessage{this, "obj_ResourceInfo/text_message"},
      text_BtnResourceMessage{this, "obj_ResourceInfo/btn/text_btnMessage"};
  Step m_showing;
};

}  // namespace vorlix
