#include "app/avatar/wardrobe/PricedEquipment.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

void SetEquipmentInfo::CreateAvatarEquapmentIcon(int id, const std::string& define, bool isBike, std::string icon,
                                                 bool showsCoins, Action<int> onItemClick,
                                                 Action<std::string, std::string> onInfoClick) {
  btn = Get<Button>(), img_bg = Get<Image>();
  equipment_id = id, eqpt_define = define;
  icon = Replace(std::move(icon), "[gender]", NameOf(MemberInfo::Profile().Gender));
  GetObject().SetName(icon);
  tEquipmentName->SetText(LanguageManager::Instance().GetEquipTitle(define));
  if (const auto picture = VorlixSystem::Resource->GetTexture(icon, isBike ? "BikeDesign" : "AvatarDesign"))
    iEquipmentIcon->SetSprite(Sprite(picture));
  else
    Log::Error("[SetEquipmentInfo] Error: 找不到icon圖。裝備id：{}, 裝備圖源：{}", id, icon);
  iCoinImage->SetActive(showsCoins);
  if (auto* info = Find("info"))
    if (auto* place = Rectangle::On(*info)) place->RebuildLayout();
  btn->Clicked.Add({this, [=] { onItemClick(id); }});
  if (auto* detail = gDetail ? gDetail->Get<Button>() : nullptr)
    detail->Clicked.Add({this, [=] { onInfoClick(define, icon); }});
}

void SetEquipmentInfo::SetFocus(int id) { Show(id == equipment_id); }

void SetEquipmentInfo::Show(bool isChosen) {
  const Colour name = Style::GetColour(isChosen ? "on-accent" : "text");
  gDetail->SetActive(isChosen);
  if (img_bg) img_bg->SetColour(isChosen ? col_bg_focus : col_bg_normal);
  tEquipmentName->SetColour(name);
  if (iCoinImage->IsActive()) text_price->SetColour(name);
}

void SetEquipmentDetail::OnStarted() {
  if (auto* close = Find("bg/btn_close"))
    if (auto* button = close->Get<Button>()) button->Clicked.Add({this, &SetEquipmentDetail::CloseUI});
}

void SetEquipmentDetail::SetDetail(const std::string& name, const std::string& description) {
  scrollRect->SetVerticalPosition(1);
  tEquipmentName->SetText(name), tEquipmentDescription->SetText(description);
}

void SetEquipmentInfo::Describe(Description<SetEquipmentInfo>& type) {
  type.Offers<&SetEquipmentInfo::tEquipmentName, &SetEquipmentInfo::iEquipmentIcon, &SetEquipmentInfo::tCoinValue,
              &SetEquipmentInfo::iCoinImage, &SetEquipmentInfo::text_price, &SetEquipmentInfo::sCoinImage,
              &SetEquipmentInfo::gDetail, &SetEquipmentInfo::gLock, &SetEquipmentInfo::col_bg_normal,
              &SetEquipmentInfo::col_bg_focus, &SetEquipmentInfo::CreateAvatarEquapmentIcon,
              &SetEquipmentInfo::SetFocus, &SetEquipmentInfo::ClearFocus>();
}
void SetEquipmentDetail::Describe(Description<SetEquipmentDetail>& type) {
  type.Offers<&SetEquipmentDetail::iEquipmentIcon, &SetEquipmentDetail::tEquipmentName,
              &SetEquipmentDetail::tEquipmentDescription, &SetEquipmentDetail::scrollRect, &SetEquipmentDetail::CloseUI,
              &SetEquipmentDetail::SetDetail, &SetEquipmentDetail::SetSprite>();
}
void SetEquipmentType::Describe(Description<SetEquipmentType>& type) { type.Offers<&SetEquipmentType::thisType>(); }
static const Registered<SetEquipmentInfo, SetEquipmentDetail, SetEquipmentType> registered;
static const ResetByNewApp reset([] { SetEquipmentType::activeType = EquipmentBase::EquipmentType::Null; });

}  // namespace vorlix
