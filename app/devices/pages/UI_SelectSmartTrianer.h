// The trainer's maker, chosen before a search, with a way around it.
#pragma once
#include "app/ui/texts/TextFit.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// One maker, by his sign.
class UI_ManufacturerScan : public Component {
 public:
  void Init() {}
  void SetScanEvent(Action<> action) { btn_Scan->Clicked.Add(action); }
  /// A maker without a picture shows his name.
  void SetManufacturerImg(Sprite picture);
  static void Describe(Description<UI_ManufacturerScan>& type);

 private:
  Child<Button> btn_Scan{this, ""};
  Child<Image> img_Manufacturer{this, "Icon"};
  Child<Text> text_Name{this, "Name", Optional};
};

class UI_SelectSmartTrianer : public Component {
 public:
  using NameAction = Action<std::string>;

  void Init() {}
  void Open() { SetActive(true); }
  void Close();
  void SetTitleText(const std::string& text) { text_Title->SetText(text); }
  void SetScanEvent(Action<> action) { btn_Scan->Clicked.Add(action); }
  void SetScanText(const std::string& text) { text_Scan->SetText(WithoutTags(text)); }
  /// A button for each maker, with the picture of the same number.
  void SetManufacturerScan(const std::vector<std::string>& makers, const std::vector<Sprite>& pictures,
                           NameAction action);
  void OnItemClick(const std::string& name) { d_OnItemClick(name); }
  void SetCallback(NameAction action) { d_OnItemClick = action; }

  /// Three makers a line, and below them the way around.
  void UiComposing();
  /// Makes room for so many and gives half the height.
  float SetContentSize(int buttonCount);

  static void Describe(Description<UI_SelectSmartTrianer>& type);

 private:
  void RemoveMakers();

  Child<Button> btn_Scan{this, "Scroll View/Viewport/Content/Btn_Scan"};
  Child<Rectangle> scroll_Content{this, "Scroll View/Viewport/Content"};
  Child<Rectangle> rect_Line{this, "Scroll View/Viewport/Content/Line"};
  Child<Text> text_Title{this, "Title"};
  Child<Text> text_Scan{this, "Scroll View/Viewport/Content/Btn_Scan/Text"};
  Child<Text> text_NearbyDevices{this, "Scroll View/Viewport/Content/DEVICE_TITLE_ORTRY_NEARBY"};
  std::vector<Ref<Object>> go_Manufacturer;
  NameAction d_OnItemClick;
};

}  // namespace vorlix
