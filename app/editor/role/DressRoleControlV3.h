// The figure that designers dress, out of the editor's tables.
#pragma once
#include <set>

#include "app/avatar/bicycle/BicycleAvater.h"
#include "app/avatar/bicycle/IKManager.h"
#include "app/avatar/figure/DeformerManager.h"
#include "app/avatar/files/ByteBuffers.h"
#include "app/editor/role/DressRoleActionControllerV3.h"
#include "app/editor/role/PetControl.h"

namespace vorlix {

class DressRoleControlV3 : public BaseRoleControllV2 {
 public:
  Event<> OnPlayerDressStart, OnPlayerDressEnd;      // around whatever is put on or taken off
  Event<> OnLoadAvatarStart, OnLoadAvatarEnd;        // around whatever is read from a file
  Event<> OnPlayDressAnimStart, OnPlayDressAnimEnd;  // around whatever it begins to do

  // ---- The beginning
  using BaseRoleControllV2::f_Init;
  /// At a place, or where it is.
  void f_Init(std::unique_ptr<DressRoleActionControllerV3> controller, Object* place);
  bool f_CheckInit() const { return _bInitOK; }
  /// Whose figure it is. Anew it wears what was saved for them, else the usual things; otherwise it keeps its clothes.
  void f_InitUserData(int gender, int race, bool isAnew);
  void f_InitUserGender(int gender);
  void f_InitUserRace(int race) { _iRace = race, f_ResetRole(false); }
  void f_ResetRole(bool isAnew);
  void f_ResetAvatar(bool isAnew);

  // ---- Where it is
  void f_InitPos(Vec3 position);
  void f_InitPos(Vec3 position, Quat rotation);
  /// Soles on the ground.
  void f_InitBodyPos();
  Vec3 _vOriginRoleGet() const { return _vOriginRole; }
  void f_SetDisplayBike(bool isShown);

  // ---- The body (measures from 0 to 100)
  void f_Deformer(const std::string& slider, float value);
  /// Without the skeleton: only what's worn takes its shape.
  void DeformerBone(const std::string& slider, float value);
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

  // ---- Its pet
  void f_ChangePet(AvatarClassDT* thing);
  void f_ChangePet(AvatarClassDT* thing, Object* model);
  void f_DelPet();
  /// Null when the figure has no such place.
  Object* f_GetPetTarget(const std::string& name) const;
  Bytes f_GetPetBuf() const;
  void f_SetPetAnimClip(const std::string& state);

  // ---- What it does
  void f_SetAnimDefault();  // stands
  void f_SetAnimRider();    // rides
  void f_SetPlayAnim(AvatarClassDT* motion);
  void f_ReAnim();  // what it did last
  /// -1 rides, 0 stands, else the motion's id.
  int m_iCurPlayerAnimDT() const { return iCurPlayerAnimDT; }
  void f_DressPlayAnim(int state, const std::string& rider = "", const std::string& bicycle = "");
  // From the animator.
  void f_FadeAnim(const std::string& state);
  void f_StopAnim(const std::string& state);
  /// To hold feet (1) or hands (2) on the bicycle, or let them go, within so many seconds.
  void f_SetIK(bool isHeld, int which, float seconds);
  // Nothing happens before it's ready.
  void f_SetBikeSpeed(float speed);  // 1 is the usual one
  void f_SetAnimPause(bool isHeld);
  void f_SetAnimLoop(bool isLooping);
  void f_SetAccessoriesAnimClip(const std::string& state);
  std::string f_GetRoleAnimClipName() const { return Controller() ? Controller()->f_GetRoleAnimClipName() : ""; }
  /// Where a bone is now, with the figure's movement.
  Object* f_GetAvatarBone(HumanBone bone) const { return Controller() ? Controller()->f_GetAvatarBone(bone) : nullptr; }

  // ---- Files
  Bytes f_CreateBuf() const;        // 173 bytes: all that's worn, and the body
  Bytes f_CreateAvatarBuf() const;  // 105 bytes: all that's worn
  void f_SaveRole();
  void f_SaveAvatar();
  void f_SaveRace();
  /// Clothes and body, or neither when the disk refuses one of them.
  void SaveLook();
  /// `isAloneCosplay` puts on a suit that hides the body without touching the clothes below it.
  void f_LoadAvatarBuf(const Bytes& bytes, bool isAloneCosplay);
  void f_LoadRoleBuf(const Bytes& bytes, bool isAloneCosplay);
  void f_LoadAvatarRace(const Bytes& bytes);
  /// All that designers change about it. Without points its bicycle has those of its files.
  struct Design {
    Bytes dress, body, points;
    bool operator==(const Design&) const = default;
    static Design Read(const Bytes& look);  // a role's file; nothing when it isn't whole
  };
  Design GetDesign() const { return {f_CreateAvatarBuf(), f_GetDeformerBuf(), f_GetIKBuf()}; }
  void Wear(const Design& design);

  // ---- Where the bicycle has hands, feet and hips
  const BicycleAvater& GetBicycle() const { return _BicycleAvater; }
  /// Moves one of them: "Seat", "LeftHandle2" …
  void f_SetIKPoint(const std::string& name, Vec3 position, Vec3 angles);
  /// Whether some were moved and aren't in a file yet.
  bool HasMovedPoints() const { return GetPoints() != m_savedPoints; }
  void NotePointsAsSaved() { m_savedPoints = GetPoints(); }
  /// The parts that have a file for it: whole bicycle, frame, bar tape and saddle; 0 for none.
  std::array<int, 4> f_GetIKInt() const;
  Bytes f_GetIKBuf() const { return _BicycleAvater.f_GetIKBuf(); }
  Bytes f_GetFootIKBuf() const { return _BicycleAvater.f_GetFootIKBuf(); }
  Bytes f_GetHandleIKBuf() const { return _BicycleAvater.f_GetHandleIKBuf(); }
  Bytes f_GetSeatIKBuf() const { return _BicycleAvater.f_GetSeatIKBuf(); }
  /// The variant that a thing has for this figure; null when there's none.
  AvaterPartDT* FindVariant(int id) const;
  /// Puts the parts on again whose files are gone.
  void f_DeleteIKData();

  bool _useAutoInit = false;
  /// Writes the role's file, and again whenever something has changed.
  bool _useAutoSave = false;
  void AutoSave() override;
  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<DressRoleControlV3>& type);

 private:
  DressRoleActionControllerV3* Controller() const {
    return static_cast<DressRoleActionControllerV3*>(_BaseActionController.get());
  }
  void InsertMainBody();
  void AddStates();
  bool FitsMe(AvatarClassDT& thing) const { return thing.f_ChechGenderAndSizeAndRace(_iGender, GetSize(), _iRace); }
  void f_ChangeAvaterClass(AvatarClassDT& thing, std::set<int>& worn);
  void CallBack_SetSmrMesh(Object& model, AvatarClassDT& thing);
  void f_ChangeMaterial(AvatarClassDT& thing);
  std::map<int, Bytes> GetPoints() const;  // by the parts that they belong to
  void WearDefault(int id);
  void f_DressState(int state);  // 0 begins, 1 ends
  void f_DressLoad(int state);
  void Load(const char* fault, const Action<>& read);
  void ReadDress(ReadBuf& from, bool isAloneCosplay);
  void ReadBody(ReadBuf& from);
  void Save(std::string_view what, const Bytes& bytes) const;
  Step WaitDoAct(float seconds, Action<> act);
  void f_RePosAndAnim(const ccData&);

  /// What goes with a motion: when feet and hands take hold or let go ("delay-on-seconds"), and when the bicycle comes
  /// and goes ("delay-on"); several of them between ";".
  struct Timing {
    std::vector<std::string> strFootIK, strHandIK, strBike;
  };
  static Timing TimingOf(const AvatarClassDT& motion);
  void SettleAfter(float seconds, const std::string& rider, const std::string& bicycle);
  void Begin(const std::string& rider, const std::string& bicycle, const std::string& pet);
  void f_FadeFootIK(const ccData& held) { FadeIK(held, 1); }
  void f_FadeHandIK(const ccData& held) { FadeIK(held, 2); }
  void FadeIK(const ccData& held, int which);
  void f_FadeBikeDisplay(const ccData& isShown);

  int _iGender = 1, _iRace = 1;
  RoleAvater _RoleAvater;
  BicycleAvater _BicycleAvater;
  AccessoriesAvater _AccessoriesAvater;
  Ref<PetControl> _PetControl;
  std::unique_ptr<DeformerManager> _DeformerManager;
  std::unique_ptr<IKManager> _IKManager;
  Vec3 _vOriginRole{0};
  Ref<Object> _MainBody;                                      // moves all of the body, and the figure stays
  int iPlayAnimTime = 0, iAnimMsgTime = 0, m_motionTime = 0;  // timers of what comes next
  int iCurPlayerAnimDT = 0;
  Timing m_timing;
  bool m_isLoading = false;
  std::map<int, Bytes> m_savedPoints;
  Bytes m_saved;  // by itself
};

}  // namespace vorlix
