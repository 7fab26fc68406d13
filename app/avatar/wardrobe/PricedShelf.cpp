// The scene "Prices": what riders wear as a shop would show it.
#include "app/avatar/files/EquipInfos.h"
#include "app/avatar/files/GameEM.h"
#include "app/avatar/wardrobe/PricedEquipment.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"

namespace vorlix {

/// On the page. Its tags choose a kind; the chosen thing tells more about itself.
class PricedShelf : public Component {
 public:
  void OnStarted() override {
    for (auto* tag : GetObject().GetAllBelow<SetEquipmentType>())
      tag->Get<Button>()->Clicked.Add({this, [this, kind = tag->thisType] { Show(kind); }});
    Show(EquipmentType::jersey);
  }
  int Count() const { return int(m_items.size()); }
  static void Describe(Description<PricedShelf>& type) { type.Offers<&PricedShelf::Count>(); }

 private:
  void Show(EquipmentType kind) {
    SetEquipmentType::activeType = kind;
    for (auto& item : m_items) item->GetObject().Destroy();
    m_items.clear();
    for (auto& row : EquipInfos::Data().GetTypeList(int(EnumOf<GameEM::EM_RolePart>(NameOf(kind)))))
      if (const auto* look = row.GetPartData(1, 0, 1)) AddItem(row, look->Icon);
  }

  /// What everybody has costs nothing.
  void AddItem(const EquipData& row, const std::string& icon) {
    Object& made = m_base->Copy(m_base->GetParent());
    made.SetActive(true);
    auto& item = *made.Get<SetEquipmentInfo>();
    item.CreateAvatarEquapmentIcon(row.ID, std::to_string(row.ID), false, icon, row.Novice == 0,
                                   {this, &PricedShelf::Choose}, {this, &PricedShelf::Tell});
    item.text_price->SetActive(row.Novice == 0);
    item.ClearFocus();
    m_items.emplace_back(item);
  }

  void Choose(int id) {
    for (auto& item : m_items) item->SetFocus(id);
  }

  void Tell(std::string define, std::string icon) {
    auto& words = LanguageManager::Instance();
    m_detail->SetActive(true);
    m_detail->SetDetail(words.GetEquipTitle(define), words.GetEquipDesc(define));
    m_detail->SetSprite(Sprite(VorlixSystem::Resource->GetTexture(icon, "AvatarDesign")));
  }

  Child<> m_base{this, "List/Viewport/Content/Item"};
  Child<SetEquipmentDetail> m_detail{this, "Detail"};
  std::vector<Ref<SetEquipmentInfo>> m_items;
};
static const Registered<PricedShelf> registered;

}  // namespace vorlix
