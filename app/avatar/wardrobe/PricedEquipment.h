// Things to wear as lists with prices show them.
#pragma once
#include "app/avatar/bicycle/EqptBikeInfo.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

class SetEquipmentInfo : public Component {
 public:
  Ref<Text> tEquipmentName, tCoinValue, text_price;
  Ref<Image> iEquipmentIcon, iCoinImage;
  std::vector<Sprite> sCoinImage;
  Ref<Object> gDetail, gLock;
  StyleColour col_bg_normal, col_bg_focus;
  Ref<Image> img_bg;
  Ref<Button> btn;
  int equipment_id = 0;
  std::string eqpt_define, m_eqid;

  void CreateAvatarEquapmentIcon(int id, const std::string& define, bool isBike, std::string icon, bool showsCoins,
                                 Action<int> onItemClick, Action<std::string, std::string> onInfoClick);
  /// The chosen one stands out and tells more.
  void SetFocus(int id);
  void ClearFocus() { Show(false); }
  static void Describe(Description<SetEquipmentInfo>& type);

 private:
  void Show(bool isChosen);
};

class SetEquipmentDetail : public Component {
 public:
  Ref<Image> iEquipmentIcon;
  Ref<Text> tEquipmentName, tEquipmentDescription;
  Ref<ScrollView> scrollRect;

  void OnStarted() override;
  void CloseUI() { SetActive(false); }
  void SetDetail(const std::string& name, const std::string& description);
  void SetSprite(Sprite sprite) { iEquipmentIcon->SetSprite(std::move(sprite)); }
  static void Describe(Description<SetEquipmentDetail>& type);
};

/// The tag of a kind.
class SetEquipmentType : public Component {
 public:
  EquipmentBase::EquipmentType thisType{};
  static inline EquipmentBase::EquipmentType activeType = EquipmentBase::EquipmentType::Null;
  static void Describe(Description<SetEquipmentType>& type);
};

}  // namespace vorlix
