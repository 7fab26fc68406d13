// The figure that designers dress, out of the editor's tables.
#pragma once
#include <set>

#include "app/avatar/bicycle/BicycleAvater.h"
#include "app/avatar/figure/DeformerManager.h"
#include "app/avatar/files/ByteBuffers.h"

namespace vorlix {

class DressRoleControlV3 : public Component {
 public:
  Event<> OnPlayerDressStart, OnPlayerDressEnd;  // around whatever is put on or taken off
  Event<> OnLoadAvatarStart, OnLoadAvatarEnd;    // around whatever is read from a file

  // ---- The beginning
  void f_Init();
  bool f_CheckInit() const { return _bInitOK; }
  /// Whose figure it is. Anew it wears what was saved for them, else the usual things; otherwise it keeps its clothes.
  void f_InitUserData(int gender, int race, bool isAnew);
  void f_InitUserRace(int race) { f_InitUserData(_iGender, race, false); }
  void f_ResetRole(bool isAnew);
  void f_ResetAvatar(bool isAnew);
  void f_InitPos(Vec3 position);
  void f_InitPos(Vec3 position, Quat rotation);
  void f_SetDisplayBike(bool isShown) { _BicycleAvater.f_DisPlayAvatar(isShown); }

  // ---- The body (measures from 0 to 100)
  void f_Deformer(const std::string& slider, float value);
  float f_GetDeformerValue(std::string_view slider) const { return _DeformerManager->f_GetDeformerValue(slider); }
  Bytes f_GetDeformerBuf() const { return _DeformerManager->f_GetDeformerBuf(); }
  int GetSize() const;  // of clothes; 0 when none fits
  /// In centimetres; -99 for a model without marks at crown and soles.
  float f_GetModleHeight() const;

  // ---- Clothes and bicycle
  /// As a file has it: an id of 0 or below, or of something that doesn't fit, takes off what's worn there.
  void f_LoadAvater(int id, int slot);
  /// Puts on a thing that has found its variant.
  void f_ChangeAvater(AvatarClassDT* thing);
  /// What everybody wears there takes its place, when there's such a thing.
  void f_TakeOff(int slot);
  void f_ChangeSkin(int index);
  int f_GetAvatarID(int slot) const;

  // ---- Files
  Bytes f_CreateBuf() const;        // 173 bytes: all that's worn, and the body
  Bytes f_CreateAvatarBuf() const;  // 105 bytes: all that's worn
  void f_SaveRole();
  void f_SaveAvatar();
  void f_SaveRace();
  /// `isAloneCosplay` puts on a suit that hides the body without touching the clothes below it.
  void f_LoadAvatarBuf(const Bytes& bytes, bool isAloneCosplay);
  void f_LoadRoleBuf(const Bytes& bytes, bool isAloneCosplay);
  void f_LoadAvatarRace(const Bytes& bytes);

  // ---- Where the bicycle has hands, feet and hips
  const BicycleAvater& GetBicycle() const { return _BicycleAvater; }
  /// The variant that a thing has for this figure; null when there's none.
  AvaterPartDT* FindVariant(int id) const;
  /// Puts the parts on again whose files are gone.
  void f_DeleteIKData();

  /// Writes the role's file whenever something has changed.
  bool _useAutoSave = false;
  void OnFrame() override;
  static void Describe(Description<DressRoleControlV3>& type);

 private:
  bool FitsMe(AvatarClassDT& thing) const { return thing.f_ChechGenderAndSizeAndRace(_iGender, GetSize(), _iRace); }
  void f_ChangeAvaterClass(AvatarClassDT& thing, std::set<int>& worn);
  void CallBack_SetSmrMesh(Object& model, AvatarClassDT& thing);
  void f_ChangeMaterial(AvatarClassDT& thing);
  void WearDefault(int id);
  void f_DressState(bool isEnd);
  void f_DressLoad(bool isEnd);
  void Load(const char* fault, const Action<>& read);
  void ReadDress(ReadBuf& from, bool isAloneCosplay);
  void ReadBody(ReadBuf& from);
  void Save(std::string_view what, const Bytes& bytes) const;
  Step EndDress();

  int _iGender = 1, _iRace = 1;
  RoleAvater _RoleAvater;
  BicycleAvater _BicycleAvater;
  AccessoriesAvater _AccessoriesAvater;
  std::unique_ptr<DeformerManager> _DeformerManager;
  Vec3 _vOriginRole{0};
  bool _bInitOK = false;
  Bytes m_saved;  // by itself
};

}  // namespace vorlix
