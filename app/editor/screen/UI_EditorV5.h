// The avatar editor's page: for whom, what he wears and rides, how he's built, and what of it is saved.
#pragma once
#include "app/editor/framework/ccUILogicBase.h"
#include "app/editor/role/GameMain.h"
#include "app/editor/screen/BikePoints.h"
#include "app/editor/screen/CameraManager.h"
#include "app/editor/screen/DressingRoomMain.h"
#include "app/editor/screen/SceneInfor_3D.h"
#include "app/editor/screen/ScrollDlg.h"
#include "app/editor/screen/TimeLine.h"
#include "app/editor/tables/FilePool.h"
#include "engine/ui/InputField.h"

namespace vorlix {

class UI_EditorV5 : public ccUILogicBase {
 public:
  Ref<Object> _LoginUI;  // what's there when the editor is left
  Action<> OnLeft;

  void On_Init() override;
  void On_UpdateGUI() override {}
  void On_Update() override;
  /// Without the editor's ground it's only a picture of itself.
  void On_Open(const ccData&) override;
  void On_Close() override;
  void OnDestroyed() override { On_Close(); }
  static void Describe(Description<UI_EditorV5>& type);

 private:
  enum class UIGroup { Race, BikePoint, Anim, Len, Deformer, BikeNull, Design };

  // ---- The page itself (UI_EditorV5.cpp)
  Step Begin();
  void Build();
  void f_InitRoleControl();
  void f_InitMessage();
  void f_UnMessage();
  void WireRole();
  void f_OpenBGCamera();
  void f_CloseBGCamera();
  void f_InitPos();
  void f_LoadStart(int what);
  void f_LoadEnd(int what) { _iLoadState[size_t(what)] = 0; }
  void f_CheckLoadUI();
  void CallBack_MenuCtrlBtn();
  void OnClick_BtnExit();
  void Leave();

  // ---- Motion (EditorMotion.cpp)
  void InitAnimGroup();
  void OnClick_BtnAnimLoop() { SetAnimLoop(!_bAnimLoop); }
  void OnClick_BtnAnimPause() { SetAnimPause(!_bAnimPause); }
  void SetAnimLoop(bool isLooping);
  void SetAnimPause(bool isPaused);
  void f_SetBikeSpeed(const std::string& text);
  void f_ResetRoleAnim(int animation);
  void PlayMotion(AvatarClassDT& motion);
  void OnTimeLine(const ccData& message);

  // ---- For whom (EditorWhom.cpp)
  void f_InitPageView();
  void f_InitSkinPage();
  static void FillPage(GridPageView& page, GridPageView::List list, const GridShape& shape, int64_t chosen,
                       Action<GridItem&> onClick);
  void CallBack_OnSettingBtn(GridItem& cell);
  void ChangeWhom(int gender, int race);
  void f_ResetRole(bool keepsBody);
  void ShowSavedRaces();

  // ---- What can be chosen (EditorMenu.cpp)
  void f_InitScrollDlg();
  void AddMenu(EnumTypeDT& menu);
  static int f_GetPageIndex(int menu);
  void f_CreatePage(int depth);
  void f_AddData();
  void AddThing(AvatarClassDT& thing);
  int WornIn(GameEM::EM_RolePart slot) const;
  void ShowWorn();
  void ShowLists(const EnumTypeDT& menu);

  // ---- Clicks on it (EditorClicks.cpp)
  void CallBack_OnClick(GridItem& cell);
  void OpenMenu(const EnumTypeDT& menu);
  void TakeOff(const EnumTypeDT& menu);
  void Choose(AvatarClassDT& thing);
  void CallBack_OnClickMenuBtn(const ccData& value);
  void ShowGroups(const EnumTypeDT& menu);
  void SuitMotion(const EnumTypeDT& menu, bool wasMeasured);
  void ShowHair(const EnumTypeDT& menu);
  void f_SetMenuCameraTarget(const EnumTypeDT& menu);
  void f_SetItemCameraTarget(const AvatarClassDT& thing);
  void LookAt(const std::string& target, const std::string& menu);
  void MakeCameraPos();
  void ShowLight(const AvatarClassDT* light);
  void CallBack_OnClickLenExitBtn();
  void OnClick_BtnApplyLen();
  void KeepLight(const AvatarClassDT* light);
  void TakeKeptLight();

  // ---- The body, and the points on the bicycle (EditorMeasures.cpp)
  void InitMeasures();
  void f_DisplayHeight();
  void f_ChangeBodyHight();
  void TakeBody(const Bytes& body);
  void CallBack_OnClickDefualtDeform();
  void CallBack_BtnResetRace();
  void OnClick_BtnApplyIK();
  void OnClick_BtnResetIK();

  // ---- What's saved (EditorSaving.cpp)
  void TakeSaved();
  bool HasNewBody() const;
  bool HasNewLook() const;  // or clothes
  bool HasChanges() const;  // or points on the bicycle
  /// Changes that somebody would miss: clothes that are saved for another one have come along by themselves.
  bool HasWork() const;
  void f_OpenBtnSaveRace();
  /// Says so, and is false, when the disk refuses.
  static bool TryOnDisk(const std::function<void()>& change, const std::string& otherwise = "EDIT_NOT_SAVED");
  bool Save();
  void CallBack_BtnSaveRace() { Save(); }
  void NoteStep();
  void GoTo(size_t step);
  void OnClick_BtnUndo() { GoTo(m_step - 1); }
  void OnKey(const InputEvent& key);
  /// Goes on at once when nothing would be lost.
  void AskFirst(const std::string& question, Action<> goOn);
  void Ask(const std::string& question, const std::string& no, const std::string& yes, Action<int> answer);

  // ---- Looks that are kept (EditorDesigns.cpp)
  void Wear(const DressRoleControlV3::Design& design);
  void AddDesigns();
  void WearDesign(const std::string& name);
  const FilePoolDT* GetNamedDesign() const;
  void ShowNamedDesign();
  void OnClick_BtnKeepDesign();
  void KeepDesign(const std::string& name);
  void OnClick_BtnDropDesign();
  static void FindUnsaved();
  void OfferUnsaved();
  void ForgetUnsaved();

  // ---- Its parts
  Child<> _oMenu{this, "Panel/Menu"}, _oRaceAndSkinPage{this, "Panel/Menu/RaceAndSkinPage"},
      _oAnimGroup{this, "Panel/Menu/Tools/AnimGroup"}, _oIKGroup{this, "Panel/Menu/Tools/IKGroup"},
      _oLenGroup{this, "Panel/Menu/Tools/LenGroup"}, m_designGroup{this, "Panel/Menu/Tools/DesignGroup"},
      _oDeformerGroup{this, "Panel/Menu/DeformerGroup"}, _oSaveGroup{this, "Panel/Menu/SaveGroup"},
      _oLoadGroup{this, "Panel/LoadGroup"}, _oExitBtn{this, "Panel/BtnExit"}, _oLenExitBtn{this, "Panel/BtnLenExit"},
      _BG{this, "Panel/BG"}, m_studio{this, "Panel/Studio"};
  Child<ccButton> _MenuCtrlBtn{this, "Panel/BtnDisplayUI"};
  Child<ScrollDlg_Multilayer> _ScrollDlg{this, "Panel/Menu/ScrollMenu"};
  Child<GridPageView> _DeformerPage{this, "Panel/Menu/DeformerMenu"},
      _GenderPage{this, "Panel/Menu/RaceAndSkinPage/GenderPage"},
      _MeshPage{this, "Panel/Menu/RaceAndSkinPage/MeshPage"}, _RacePage{this, "Panel/Menu/RaceAndSkinPage/RacePage"},
      _SkinPage{this, "Panel/Menu/RaceAndSkinPage/SkinPage"};
  Child<Text> _HeightText{this, "Panel/Menu/DeformerGroup/HeightText"},
      _SizeText{this, "Panel/Menu/DeformerGroup/SizeText"},
      _BtnAnimPauseText{this, "Panel/Menu/Tools/AnimGroup/BtnAnimPause/Text"},
      _BtnAnimLoopText{this, "Panel/Menu/Tools/AnimGroup/BtnAnimLoop/Text"};
  Child<InputField> _SpeedInput{this, "Panel/Menu/Tools/AnimGroup/SpeedInput/Field"};
  Child<InputField> m_designName{this, "Panel/Menu/Tools/DesignGroup/NameInput"};
  Child<Button> m_btnApplyLen{this, "Panel/Menu/Tools/LenGroup/BtnApplyLen"},
      m_btnDropDesign{this, "Panel/Menu/Tools/DesignGroup/BtnDropDesign"};
  Child<DressingRoomMain> _PlayerRaw{this, "Panel/View/PlayerRaw"};
  Child<BikePoints> m_points{this, "Panel/View/PlayerRaw/BikePoints"};
  Child<SceneInfor_3D> _BGSceneInfor{this, "BGScene"};
  Child<TimeLineMessageControll> m_tour{this, "Tour"};

  // ---- Its state
  Ref<DressRoleControlV3> _RoleControl;
  CameraManager _CameraManager;
  Ref<Object> _CameraPos, _oMap;
  const AvatarClassDT *_SelLenDT = nullptr, *m_keptLight = nullptr;  // the light that's tried, and the one that stays
  const EnumTypeDT* m_openMenu = nullptr;
  std::string m_lookTarget, m_lookMenu;
  int m_motionBefore = -1;  // what the figure did before it was measured
  bool m_isOpen = false, _bInitUI = false, _bUseDeformMenu = false, _bAnimLoop = true, _bAnimPause = false;
  float _fBodyHight = 25;            // what the lists were made for
  std::array<int, 3> _iLoadState{};  // dressing, reading a file, changing the motion: 1 while it goes on
  double m_loadStart = 0;
  DressRoleControlV3::Design m_saved;
  bool m_hasDressed = false;                        // anybody
  Bytes m_cameIn;                                   // clothes of the one before, when they're saved for him
  std::vector<DressRoleControlV3::Design> m_steps;  // as he was, one change after another
  size_t m_step = 0;                                // and as he is
  FilePool m_designs;
};

/// "Dark brown" reads as the text EDIT_DARK_BROWN, when there's such a text.
std::string EditorText(const std::string& name);

}  // namespace vorlix
