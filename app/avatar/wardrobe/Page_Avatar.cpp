#include "app/avatar/wardrobe/Page_Avatar.h"

#include "app/avatar/files/GameEM.h"
#include "app/avatar/stages/AvatarPlayerSystem.h"

namespace vorlix {

// ---- One thing

void Item_EquipInfo::SetItemInfo(int id, Sprite icon, const std::string& name) {
  m_equipID = id;
  m_icon->SetSprite(std::move(icon));
  m_eqName->SetText(name);
}

void Item_EquipInfo::InitBtnItem(Action<int> act) {
  m_button->Clicked.Add({this, [this, act] { act(m_equipID); }});
}
void Item_EquipInfo::InitBtnDetail(Action<int> act) {
  m_detail->Clicked.Add({this, [this, act] { act(m_equipID); }});
}

void Item_EquipInfo::SetFocus(int id) {
  const bool isChosen = id == m_equipID;
  m_detail->SetActive(isChosen);
  m_bg->SetColour(isChosen ? Style::GetColour("accent") : Colour{0, 0, 0, 0});
  m_eqName->SetColour(Style::GetColour(isChosen ? "on-accent" : "text"));
}

// ---- The page

void Page_Avatar::Init() {
  m_EquipItemBase->SetActive(false);
  m_takeoff->SetItemInfo(-1);
  m_tags->Changed.Add({this, &Page_Avatar::ScrollButtonActive});
  for (auto* toggle : m_tagRoot->GetAllBelow<Toggle>(true)) {
    // A tag is called like its slot, with a capital.
    std::string name = toggle->GetName();
    name[0] = char(std::tolower(name[0]));
    const int slot = int(EnumOf<GameEM::EM_RolePart>(name));
    toggle->Changed.Add({this, [this, slot](bool isOn) {
                           if (isOn) OnTypeTagClick(slot);
                         }});
  }
  btn_up->SetInteractable(false);
}

/// In a window that's higher than the picture, that fades above and below as it does at its sides.
void Page_Avatar::OnLateFrame() {
  const float room = (Rectangle::Of(GetObject())->GetHeight() - m_player->GetRectangle().GetHeight()) / 2;
  const float side = m_edges->GetSoftness().x;
  m_edges->SetSoftness({side, std::clamp(room, 0.f, side)});
}

void Page_Avatar::SetPlayerTexture(TexturePtr texture, Object& avatar) {
  m_player->SetTexture(std::move(texture));
  m_turn->Avatar = avatar;
  const float side = std::min(m_bg->GetHeight(), Rectangle::Of(GetObject())->GetHeight());
  m_player->GetRectangle().SetSize(Vec2(side));
}

void Page_Avatar::InitBtnTakeOff(Action<> act) {
  m_takeoff->InitBtnItem({this, [act](int) { act(); }});
}

void Page_Avatar::ScrollButtonActive(Vec2 position) {
  btn_up->SetInteractable(position.y <= 0.99f);
  btn_down->SetInteractable(position.y >= 0.01f);
}

void Page_Avatar::CreateItem(int id, Sprite icon, const std::string& name) {
  Object& entry = m_EquipItemBase->GetObject().Copy(m_EquipItemBase->GetObject().GetParent());
  entry.SetActive(true);
  entry.SetName(fmt::format("Item_{}", id));
  auto* item = entry.Get<Item_EquipInfo>();
  item->SetItemInfo(id, std::move(icon), name);
  item->InitBtnItem(m_onEqItemClick);
  item->InitBtnDetail(m_onEqDetailClick);
  m_equipItems.emplace_back(item);
}

void Page_Avatar::SetUIFocus(int id) {
  for (auto& item : m_equipItems)
    if (item) item->SetFocus(id);
}

void Page_Avatar::ClearItem() {
  for (auto& item : m_equipItems)
    if (item) item->GetObject().Destroy();
  m_equipItems.clear();
}

void Page_Avatar::SetMoreInfo(Sprite icon, const std::string& name, const std::string& description) {
  m_infoIcon->SetSprite(std::move(icon));
  m_infoScroll->SetVerticalPosition(1);
  m_infoName->SetText(name);
  m_infoDesc->SetText(description);
}

void Item_EquipInfo::Describe(Description<Item_EquipInfo>&) {}
void Page_Avatar::Describe(Description<Page_Avatar>& type) {
  type.Offers<&Page_Avatar::Init, &Page_Avatar::OnTypeTagClick>();
}
static const Registered<Item_EquipInfo, Page_Avatar> registered;

}  // namespace vorlix
