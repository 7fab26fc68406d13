// Makes the people that screens and rides show, and runs the page where a member chooses what to wear.
//
//   auto* rider = EquipmentManager::CreateRiderModel(profile.AvatarRace, profile.AvatarGender, profile.AvatarMorph,
//                                                    MemberInfo::Appearance(), false, &parent, true);
//   auto* animator = rider->Get<Animator>();
//   animator->SetFloat("speed", kmh), animator->SetFloat("freq", rpm), animator->SetFloat("power", percentOfFtp);
//   animator->SetFloat("slope", percent), animator->SetFloat("turn_axis", degrees);
//
// The rider then pedals by himself. A runner takes the same values, with steps a minute as "freq".
#pragma once
#include "app/avatar/DressBikeRider.h"
#include "sport/service/Appearance.h"

namespace vorlix {

class Page_Avatar;
class PetFigure;

class EquipmentManager : public StepOwner {
 public:
  static EquipmentManager& Instance();

  // ---- People. Their object is called "Model" and stands at the parent's own place.
  static DressBikeRider* CreateRiderModel(int race, int gender, int morph, const MemberAppearance& wear, bool isHigh,
                                          Object* parent, bool isTemporary);
  static Object* CreateRunnerModel(int race, int gender, int morph, const MemberAppearance& wear, bool isHigh,
                                   Object* parent);
  /// The animal that goes with everybody of a gender and race; null when designers gave them none.
  static PetFigure* CreatePet(int race, int gender, Object& parent);
  static void SetChildrenLayer(Object* parent, int layer);

  // ---- The page
  Ref<Page_Avatar> m_page;
  Ref<DressBikeRider> RoleLook;       // on the page's picture
  MemberAppearance m_tempAppearance;  // being changed
  int m_NowType = 0;                  // the chosen part slot; 50 is the bicycle
  int m_NowEquip = 0;                 // the chosen thing; -1 when the part was taken off
  Action<> OnLeavePage;

  void OpenAvatarUI();
  void SetLeaveDoing(Action<> act) { OnLeavePage = std::move(act); }
  void CopyMemberToTemp();
  void SaveTempData(int slot, int id);
  void CreateRoleList(int slot);
  void CreateBikeList();
  /// Puts on again what the member wears there.
  void DiscardRole(int slot) { PutBack(*RoleLook, slot); }
  static void PutBack(DressBikeRider& rider, int slot);
  void OpenDetail(int id);
  /// 10023 → "img_bike_10_023".
  static std::string GetBikeIconName(int id);

 private:
  void OnOwned(const std::vector<int>& ids);
  void ShowList();
  void OnWorn(const MemberAppearance& latest);
  void ShowRider();
  void KeepRider();
  void LookAtSlot(int slot);
  void ChooseType(int slot);
  void ChooseItem(int id);
  void TakeOff();
  void Discard();
  void Confirm();
  void LeavePage();
  void SetUIFocus();
  int ShownId(int slot, int id) const;
  static int FirstOf(int slot, int id);
  static const EqPartData* FindShownPart(const EquipData& row);
};

}  // namespace vorlix
