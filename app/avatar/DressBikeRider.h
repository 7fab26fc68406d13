// A cyclist on a bicycle, dressed from the catalogue.
#pragma once
#include "app/avatar/bicycle/BicycleAvater.h"
#include "app/avatar/figure/DeformerManager.h"
#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/EquipInfos.h"

namespace vorlix {

class DressBikeRider : public Component {
 public:
  int m_gender = 1;  // 1 male, 2 female
  int m_race = 1;
  int m_size = 1;             // of clothes and bicycles: 1 male, 2 all others
  bool m_isHightMesh = true;  // the catalogue's fine models
  bool SaveTemp = false;      // resources are let go after the ride

  RoleAvater _RoleAvater;
  BicycleAvater _BicycleAvater;
  std::unique_ptr<DeformerManager> _DeformerManager;
  Ref<FullBodyIK> m_IK;

  void OnCreated() override;
  void f_Init(bool isHigh);
  void f_InitUserData(int gender, int race, bool isTemporary);
  void LoadDeformer(int gender);
  void LoadDefaultAvatar();
  /// Back on the bicycle of those who have chosen none.
  void LoadDefaultBike();
  /// What everybody wears there until they choose; 0 for nothing.
  static int GetDefaultId(int slot, int gender, int race);
  void f_LoadRoleAvater(int slot, int id);

  /// Wears a row of the catalogue; -1 takes off what's worn there.
  void ChangeRoleAvater(int slot, int id);
  void ChangeRoleAvater(GameEM::EM_RolePart slot, int id) { ChangeRoleAvater(int(slot), id); }
  void ChangeRoleSkin(int id);
  void f_ChangeSkin(int index);
  void ChangeBikeGroup(int bikeId);
  void ChangeBikeAvater(int slot, int id);
  void TakeOff(int slot) { _RoleAvater.f_TakeOff(slot); }
  void TakeOff(GameEM::EM_RolePart slot) { TakeOff(int(slot)); }
  /// The catalogue's id of what is in a slot of the body or the bicycle.
  int GetWorn(int slot) const;

  /// The build that the member has chosen.
  void SetMorph(int morph);
  void f_Deformer(std::string_view slider, float value);

  MaterialPtr GetNewMaterial(const EqPartData& part, bool isHigh) const;
  MaterialPtr GetBikeMat(const EqPartData& part, bool isHigh) const;
  MaterialPtr GetSkinMat(const std::string& material, const std::string& texture, std::string_view hue, float offset,
                         float brightness) const;
  static Colour GenHueColor(std::string_view hue);

  /// Off the bicycle, which can still be copied in this frame.
  void SetStandAni();
  Object* GetCurBike() const { return _BicycleAvater.f_GetCurBike(); }
  static Step WaitDoAct(Action<> act);
  void f_FadeAnim(const std::string&) {}
  void f_StopAnim(const std::string&) {}

  static void Describe(Description<DressBikeRider>& type);

 private:
  void Wear(const EquipData& row, const EqPartData& part);
  void LoadDefaults(int from, int to);
  void WearDesigned(int slot, int id);
};

}  // namespace vorlix
