// A route's map on a page, and over it whether the route's files are on this computer.
#pragma once
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// On the object "UI_Route_Map" of every page that shows a route. What it says is decided by `RouteFetcher`.
class RouteMapArea : public Component {
 public:
  // ---- The map
  void SetMapActive(bool isActive) { img_MapView->SetActive(isActive); }
  /// Fades in. With `isMatch` the view gets the picture's shape, at its own height.
  void SetMapView(TexturePtr picture, bool isMatch);
  bool IsMapViewSet() const { return img_MapView->GetTexture() != nullptr; }
  Vec2 GetMapViewSize() const { return img_MapView->GetRectangle().GetSize(); }
  /// What's there before the map comes.
  void SetImageMapView(TexturePtr picture) { img_initial->SetTexture(std::move(picture)); }

  // ---- The files
  void SetResourceInfoActive(bool isActive) { obj_ResourceInfo->SetActive(isActive); }
  void SetResourceMessage(const std::string& text, float scale) { text_ResourceMessage.Set(text, scale); }
  void SetResourceProgressActive(bool isActive) { obj_ResourceProgress->SetActive(isActive); }
  void SetResourceProgress(float share) { img_Resource_Progress->SetFill(share); }

  // ---- And their button
  void ShowResourceBtn(bool isShown) { btn_Resource->SetActive(isShown); }
  void SetResourceBtn(const std::string& text, float scale) { text_BtnResourceMessage.Set(text, scale); }
  /// Whether it can be pressed.
  void SetResourceBtnActive(bool isActive) { btn_Resource->SetInteractable(isActive); }
  void SetResourceBtnEvent(Action<> action) { btn_Resource->Clicked.Set(std::move(action)); }
  void ClickResourceBtn() { btn_Resource->Clicked.Raise(); }
  /// In the colour of what the page is for, or a plain one.
  void SetResourceBtnMain(bool isMain);
  static void Describe(Description<RouteMapArea>& type);

 private:
  Step mapShowUp();

  Child<RawImage> img_MapView{this, "img_mapview"}, img_initial{this, "img_mapview_initial"};
  Child<> obj_ResourceInfo{this, "obj_ResourceInfo"}, obj_ResourceProgress{this, "obj_ResourceInfo/img_progress_BG"};
  Child<Image> img_Resource_Progress{this, "obj_ResourceInfo/img_progress_BG/img_progress"};
  Child<Button> btn_Resource{this, "obj_ResourceInfo/btn"};
  ScaledText text_ResourceMessage{this, "obj_ResourceInfo/text_message"},
      text_BtnResourceMessage{this, "obj_ResourceInfo/btn/text_btnMessage"};
  Step m_showing;
};

}  // namespace vorlix
