// The first of the device pages: a tab for each sport, with a row for each thing that can be measured.
#pragma once
#include "app/devices/pages/SportPage.h"
#include "app/devices/pages/UI_DeviceList.h"

namespace vorlix {

class UI_DeviceConnection : public Component {
 public:
  Child<vorlix::UI_TypeCycling> UI_TypeCycling{this, "Type_Cycling"};
  Child<vorlix::UI_TypeRunning> UI_TypeRunning{this, "Type_Running"};
  Child<vorlix::UI_TypeHealth> UI_TypeHealth{this, "Type_Health"};
  UIBleType NowUIBleType = UIBleType::Cycling;
  Event<> SportTypeClicked;  // a tab of another sport than that of the ride

  void Init();
  void Open() { SetActive(true); }
  void Close();
  void ButtonInit() {}
  void SetAutoPairEvent(Action<bool> action) { tge_AutoPair->Changed.Add(action); }
  void SetAutoPairStatus(int isAuto);

  void ClickBtnCycling() { btn_Cycling->Press(); }
  void ClickBtnRunning() { btn_Running->Press(); }
  /// The marks at the sports that have a device.
  void SetSportTypeData();
  void SetOnCycling(bool isOn) { on_Cycling->SetActive(isOn); }
  void SetOnRunning(bool isOn) { on_Running->SetActive(isOn); }
  void SetOnHealth(bool isOn) { on_Health->SetActive(isOn); }

  // Sports by name: "Cycling", "Running", "Health"; tabs are called "Btn" and that.
  void SetBtnFocus(const std::string& sport);
  void SetTagNormal(const std::string& tab);
  void SetTagFocus(const std::string& tab);
  void SetTagNumber(const std::string& sport, int number);
  void OpenTypePage(const std::string& sport);

  static void Describe(Description<UI_DeviceConnection>& type);

 private:
  void ShowSport(UIBleType type);
  void StyleTab(const std::string& tab, const Sprite& background, float height, float fontSize, Colour colour);
  void LayOutTabs() { Layout::Rebuild(*rect_SportType); }

  Child<> rect_SportType{this, "SportType"};
  Child<Button> btn_Cycling{this, "SportType/BtnCycling"};
  Child<Button> btn_Running{this, "SportType/BtnRunning"};
  Child<Button> btn_Health{this, "SportType/BtnHealth"};
  Child<> on_Cycling{this, "SportType/BtnCycling/On"};
  Child<> on_Running{this, "SportType/BtnRunning/On"};
  Child<> on_Health{this, "SportType/BtnHealth/On"};
  Child<Toggle> tge_AutoPair{this, "CHECKBOX_LABEL_AUTO_PAIR/Toggle"};
  Sprite m_TagNormal, m_TagFocus;
};

}  // namespace vorlix
