#include "app/devices/pages/UI_SelectSmartTrianer.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"

namespace vorlix {

void UI_ManufacturerScan::SetManufacturerImg(Sprite picture) {
  if (text_Name) text_Name->SetText(picture ? "" : GetName());
  img_Manufacturer->SetActive(bool(picture));
  img_Manufacturer->SetSprite(std::move(picture));
}

void UI_SelectSmartTrianer::RemoveMakers() {
  for (auto& maker : go_Manufacturer)
    if (maker) maker->Destroy();
  go_Manufacturer.clear();
}

void UI_SelectSmartTrianer::Close() {
  RemoveMakers();
  btn_Scan->Clicked.Clear();
  SetActive(false);
}

void UI_SelectSmartTrianer::SetManufacturerScan(const std::vector<std::string>& makers,
                                                const std::vector<Sprite>& pictures, NameAction action) {
  RemoveMakers();
  for (size_t i = 0; i < makers.size(); ++i) {
    auto& object = VorlixSystem::Resource->MakeUI("Btn_ManufacturerScan", scroll_Content->GetObject());
    object.SetName(makers[i]);
    auto& maker = *object.Get<UI_ManufacturerScan>();
    maker.Init();
    maker.SetManufacturerImg(pictures.at(i));
    maker.SetScanEvent({this, &UI_SelectSmartTrianer::OnItemClick, makers[i]});
    go_Manufacturer.push_back(object);
  }
  d_OnItemClick = std::move(action);
  UiComposing();
}

float UI_SelectSmartTrianer::SetContentSize(int buttonCount) {
  int rows = (buttonCount + 2) / 3;
  float height = float(rows * 140 + 22 + (rows - 1) * 28 + 400);
  scroll_Content->SetHeight(height);
  return height / 2;
}

void UI_SelectSmartTrianer::UiComposing() {
  float half = SetContentSize(int(go_Manufacturer.size())), last = 0;
  for (size_t i = 0; i < go_Manufacturer.size(); ++i) {
    last = half - 92 - float(i / 3) * 167;
    Rectangle::AddTo(*go_Manufacturer[i]).SetPosition({float(i % 3) * 438 - 434, last});
  }
  rect_Line->SetY(last - 105);
  text_NearbyDevices->GetRectangle().SetY(last - 170);
  btn_Scan->GetRectangle().SetY(last - 185);
}

void UI_ManufacturerScan::Describe(Description<UI_ManufacturerScan>& type) {
  type.Needs<Button>()
      .Offers<&UI_ManufacturerScan::Init, &UI_ManufacturerScan::SetScanEvent,
              &UI_ManufacturerScan::SetManufacturerImg>();
}

void UI_SelectSmartTrianer::Describe(Description<UI_SelectSmartTrianer>& type) {
  using T = UI_SelectSmartTrianer;
  type.Offers<&T::Init, &T::Open, &T::Close, &T::SetTitleText, &T::SetScanEvent, &T::SetScanText,
              &T::SetManufacturerScan, &T::OnItemClick, &T::SetCallback, &T::UiComposing, &T::SetContentSize>();
}
static const Registered<UI_ManufacturerScan, UI_SelectSmartTrianer> registered;

}  // namespace vorlix
