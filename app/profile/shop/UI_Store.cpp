#include "app/profile/shop/UI_Store.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/StoreResources.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hotupdate/Modules.h"
#include "app/service/VorlixDomain.h"
#include "app/training/plans/Recommendation.h"
#include "app/ui/Entrance.h"
#include "engine/assets/Template.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void UI_Store::Init() {
  m_card = StoreResources::LoadPrefab("StoreCard");
  BtnBuy->SetInteractable(false);
  SetCoins(MemberInfo::Profile().Coin);
  m_about->SetText("");
  ShowRider();
}

void UI_Store::ShowRider() {
  auto& previews = AvatarPlayerSystem::Instance();
  const auto& profile = MemberInfo::Profile();
  previews.Init();
  auto* preview = previews.GetAvatarPlayer(MemberInfo::ID(), profile.AvatarRace, profile.AvatarGender,
                                           profile.AvatarMorph, MemberInfo::Appearance(), AvatarPlayerType::Avatar);
  m_rider = preview->m_Role;
  m_rider->GetObject().SetAngles({0, -58, 0});
  m_player->SetTexture(preview->AvatarTexture());
  m_turn->Avatar = m_rider->GetObject();
}

void UI_Store::SetCoins(int coins) { m_coins->SetText(Format(coins, "#,##0")); }

void UI_Store::OnDestroyed() { StoreResources::UnLoad(); }

void UI_Store::ClearProducts() { m_products->DestroyChildren(); }

void UI_Store::AddProduct(int equipment, const std::string& title, int price, bool isOwned, Action<> onClick) {
  if (!m_card) throw std::runtime_error("the shop's cards aren't there");
  auto& row = m_card->Make(m_products.Get());
  row.SetName(std::to_string(equipment));
  auto picture = VorlixSystem::Resource->GetTexture("img_" + row.GetName(), "AvatarDesign");
  if (!picture)
    picture = VorlixSystem::Resource->GetTexture(EquipmentManager::GetBikeIconName(equipment), "AvatarDesign");
  FindChild<Image>(row, "icon")->SetSprite(Sprite(picture));
  FindChild<Text>(row, "name")->SetText(title);
  FindChild<Text>(row, "Price/text_value")->SetText(Format(price, "#,##0"));
  row.Find("Price")->SetActive(!isOwned);
  row.Find("Owned")->SetActive(isOwned);
  row.Get<Button>()->Clicked.Add(std::move(onClick));
}

Object* UI_Store::FindRow(int equipment) const { return m_products->Find(std::to_string(equipment)); }

void UI_Store::Recommend(int equipment) {
  if (Object* row = FindRow(equipment)) row->Find("Fits")->SetActive(!row->Find("Owned")->IsActive());
}

void UI_Store::Choose(int equipment, int slot, const std::string& about) {
  for (auto* row : m_products->GetChildren()) row->Find("Mark")->SetActive(row == FindRow(equipment));
  m_about->SetText(about);
  if (m_triedOn != slot) EquipmentManager::PutBack(*m_rider, m_triedOn);
  m_triedOn = slot;
  slot == int(GameEM::EM_RolePart::bike) ? m_rider->ChangeBikeGroup(equipment)
                                         : m_rider->ChangeRoleAvater(slot, equipment);
}

void UI_Store::SetBuy(const std::string& text, bool isOn) {
  m_buyText->SetText(text);
  BtnBuy->SetTints(true);
  BtnBuy->SetInteractable(isOn);
  // What can't be bought says why, and nothing fades that.
  BtnBuy->SetTints(isOn);
  BtnBuy->Get<Image>()->SetColour(Style::GetColour(isOn ? "accent" : "raised"));
  m_buyText->SetColour(Style::GetColour(isOn ? "on-accent" : "text"));
}

void UI_Store::Describe(Description<UI_Store>& type) {
  using T = UI_Store;
  type.Offers<&T::BtnBack, &T::BtnBuy, &T::Products, &T::Init, &T::Close, &T::SetCoins, &T::ClearProducts,
              &T::AddProduct, &T::Recommend, &T::Choose, &T::SetBuy>();
}

/// What the library asks of the app.
class StoreTools {
 public:
  static UI_Store& GetPage() { return *VorlixSystem::System->DynamicPage("UI_Store").Get<UI_Store>(); }
  /// Numbers of the products that fit the member. An answer may never come.
  static void AskWhatFits(Action<const std::vector<int>&> use) {
    vorlix::AskWhatFits(VorlixDomain::GetItemRecom, std::move(use));
  }
  static void Describe(Description<StoreTools>& type) { type.Offers<&StoreTools::GetPage, &StoreTools::AskWhatFits>(); }
};
static const Registered<UI_Store, StoreTools> registered;
static const Entrance entrance(LobbyButton::Store, [] { StoreModule::Instance().Setup(); });

}  // namespace vorlix
