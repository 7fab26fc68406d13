// The page where somebody chooses what to wear and ride: parts at the left, the choice at the right, the rider between.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

class UIScroll_AvatarTurn;

/// One thing to choose.
class Item_EquipInfo : public Component {
 public:
  int m_equipID = 0;

  void SetItemInfo(int id) { m_equipID = id; }
  void SetItemInfo(int id, Sprite icon, const std::string& name);
  void InitBtnItem(Action<int> act);
  void InitBtnDetail(Action<int> act);
  /// The chosen one stands out and tells more.
  void SetFocus(int id);
  static void Describe(Description<Item_EquipInfo>& type);

 private:
  Child<Button> m_button{this, ""}, m_detail{this, "icon/detail"};
  Child<Image> m_bg{this, ""}, m_icon{this, "icon"};
  Child<Text> m_eqName{this, "name"};
};

class Page_Avatar : public Component {
 public:
  Action<int> m_onTypeTagClick;  // a part slot
  Action<int> m_onEqItemClick;   // the id of a thing
  Action<int> m_onEqDetailClick;

  void Init();
  void OnLateFrame() override;
  /// Turned by dragging over the picture.
  void SetPlayerTexture(TexturePtr texture, Object& avatar);
  void OnTypeTagClick(int slot) { m_onTypeTagClick(slot); }

  void InitBtnTypeTag(Action<int> act) { m_onTypeTagClick = std::move(act); }
  void InitBtnEqItem(Action<int> act) { m_onEqItemClick = std::move(act); }
  void InitBtnDetail(Action<int> act) { m_onEqDetailClick = std::move(act); }
  void InitBtnBack(Action<> act) { m_btnBack->Clicked.Add(std::move(act)); }
  void InitBtnTakeOff(Action<> act);
  void InitBtnDiscard(Action<> act) { btn_discard->Clicked.Add(std::move(act)); }
  void InitBtnConfirm(Action<> act) { btn_confirm->Clicked.Add(std::move(act)); }
  void InitBtnCloseInfo(Action<> act) { m_btnClose->Clicked.Add(std::move(act)); }

  void ScrollButtonActive(Vec2 position);
  void ShowEquipList() { m_EquipItemRoot->SetActive(true); }
  void CreateItem(int id, Sprite icon, const std::string& name);
  void ShowTakeOff(bool isShown) { m_takeoff->SetActive(isShown); }
  void SetUIFocus(int id);
  void ClearItem();
  void OpenConfirmButton(bool isOpen) { btn_discard->SetActive(isOpen), btn_confirm->SetActive(isOpen); }
  void OpenInfoWindow(bool isOpen) { m_infoWindow->SetActive(isOpen); }
  void SetMoreInfo(Sprite icon, const std::string& name, const std::string& description);
  static void Describe(Description<Page_Avatar>& type);

 private:
  Child<Button> btn_up{this, "TypeTag/btn_up"}, btn_down{this, "TypeTag/btn_down"}, btn_discard{this, "Btn_Discard"},
      btn_confirm{this, "Btn_Confirm"}, m_btnBack{this, "Btn_Back"}, m_btnClose{this, "EquipInfo/frame/btn_close"};
  Child<ScrollView> m_tags{this, "TypeTag/ScrollView"}, m_infoScroll{this, "EquipInfo/frame/ScrollView"};
  Child<> m_tagRoot{this, "TypeTag/ScrollView/Viewport/Content"}, m_EquipItemRoot{this, "EquipList"},
      m_infoWindow{this, "EquipInfo"};
  Child<Item_EquipInfo> m_EquipItemBase{this, "EquipList/ScrollView/Viewport/Content/ItemBase"},
      m_takeoff{this, "EquipList/ScrollView/Viewport/Content/TakeOff"};
  Child<Image> m_infoIcon{this, "EquipInfo/frame/Icon"};
  Child<Text> m_infoName{this, "EquipInfo/frame/ScrollView/Viewport/Content/name"},
      m_infoDesc{this, "EquipInfo/frame/ScrollView/Viewport/Content/desc"};
  Child<RawImage> m_player{this, "Player"};
  Child<UIScroll_AvatarTurn> m_turn{this, "Player"};
  Child<Mask2D> m_edges{this, "Player"};
  Child<Rectangle> m_bg{this, "bg"};
  std::vector<Ref<Item_EquipInfo>> m_equipItems;
};

}  // namespace vorlix
