#include "app/devices/pages/UI_DeviceConnection.h"

#include "app/devices/BleManager.h"
#include "app/ui/controls/ButtonExpansion.h"

namespace vorlix {

static const std::string Sports[] = {"Cycling", "Running", "Health"};

void UI_DeviceConnection::Init() {
  UI_TypeCycling->Init();
  UI_TypeRunning->Init();
  UI_TypeHealth->Init();
  SetSportTypeData();
  btn_Cycling->Clicked.Add({this, &UI_DeviceConnection::ShowSport, UIBleType::Cycling});
  btn_Running->Clicked.Add({this, &UI_DeviceConnection::ShowSport, UIBleType::Running});
  btn_Health->Clicked.Add({this, &UI_DeviceConnection::ShowSport, UIBleType::Health});
  BleManager::Instance->GetRideSport() == SportMode::Running ? ClickBtnRunning() : ClickBtnCycling();
}

void UI_DeviceConnection::Close() {
  SetActive(false);
  tge_AutoPair->Changed.Clear();
}

void UI_DeviceConnection::SetAutoPairStatus(int isAuto) {
  if (isAuto == 0 || isAuto == 1) tge_AutoPair->SetOn(isAuto == 1);
}

// ---- Sports

void UI_DeviceConnection::ShowSport(UIBleType type) {
  const auto& sport = Sports[int(type)];
  SetBtnFocus(sport);
  OpenTypePage(sport);
  NowUIBleType = type;
  auto ride = BleManager::Instance->GetRideSport();
  bool isOther = type == UIBleType::Cycling   ? ride == SportMode::Running
                 : type == UIBleType::Running ? ride != SportMode::Running
                                              : true;
  if (isOther) SportTypeClicked.Raise();
}

void UI_DeviceConnection::SetSportTypeData() {
  auto& registry = *BleManager::Instance;
  SetOnCycling(registry.GetCyclingData());
  SetOnRunning(registry.GetRunningData());
  SetOnHealth(registry.GetHealthData());
  LayOutTabs();
}

void UI_DeviceConnection::OpenTypePage(const std::string& sport) {
  for (auto& one : Sports) Find("Type_" + one)->SetActive(one == sport);
}

// ---- Tabs

void UI_DeviceConnection::SetBtnFocus(const std::string& sport) {
  if (!sport.empty()) {
    for (auto& one : Sports) SetTagNormal("Btn" + one);
    SetTagFocus("Btn" + sport);
  }
  LayOutTabs();
}

void UI_DeviceConnection::SetTagNormal(const std::string& tab) { StyleTab(tab, m_TagNormal, 80, 48, {}); }
void UI_DeviceConnection::SetTagFocus(const std::string& tab) {
  StyleTab(tab, m_TagFocus, 100, 56, {5 / 255.f, 235 / 255.f, 250 / 255.f, 1});
}

void UI_DeviceConnection::StyleTab(const std::string& tab, const Sprite& background, float height, float fontSize,
                                   Colour colour) {
  auto* object = rect_SportType->Find(tab);
  if (!object) return;
  object->Get<Image>()->SetSprite(background);
  Rectangle::AddTo(*object).SetHeight(height);
  for (auto* text : object->GetAllBelow<Text>(true)) text->SetFontSize(TextSize(fontSize));
  object->Get<ButtonExpansion>()->SetNormalColour(colour);
}

void UI_DeviceConnection::SetTagNumber(const std::string& sport, int number) {
  if (auto* value = rect_SportType->Find("Btn" + sport + "/Number/Value"))
    value->Get<Text>()->SetText(std::to_string(number));
}

void UI_DeviceConnection::Describe(Description<UI_DeviceConnection>& type) {
  using T = UI_DeviceConnection;
  type.Offers<&T::UI_TypeCycling, &T::UI_TypeRunning, &T::UI_TypeHealth, &T::NowUIBleType, &T::m_TagNormal,
              &T::m_TagFocus, &T::Init, &T::Open, &T::Close, &T::ButtonInit, &T::SetAutoPairEvent,
              &T::SetAutoPairStatus, &T::ClickBtnCycling, &T::ClickBtnRunning, &T::SetSportTypeData, &T::SetOnCycling,
              &T::SetOnRunning, &T::SetOnHealth, &T::SetBtnFocus, &T::SetTagNormal, &T::SetTagFocus, &T::SetTagNumber,
              &T::OpenTypePage>();
}
static const Registered<UI_DeviceConnection> registered;

}  // namespace vorlix
