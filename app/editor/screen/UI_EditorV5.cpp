#include "app/editor/screen/UI_EditorV5.h"

#include "app/avatar/figure/DressedFigure.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/editor/tables/glo_Main.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/platform/Window.h"

namespace vorlix {

std::string EditorText(const std::string& name) {
  std::string key = "EDIT_" + ToUpper(name);
  for (char& letter : key)
    if (letter == ' ' || letter == '-') letter = '_';
  return LanguageManager::Instance().ContainKey(key) ? key : name;
}

// ---- Opening

void UI_EditorV5::On_Init() {
  Log::Info("啟用遊戲包中的UI_Editor腳本");
  RegClickEvent(_oExitBtn.Get(), {this, &UI_EditorV5::OnClick_BtnExit});
  RegClickEvent(_oLenExitBtn.Get(), {this, &UI_EditorV5::CallBack_OnClickLenExitBtn});
  RegClickEvent(&_MenuCtrlBtn->GetObject(), {this, &UI_EditorV5::CallBack_MenuCtrlBtn});
  RegClickEvent("BtnApplyIK", {this, &UI_EditorV5::OnClick_BtnApplyIK});
  RegClickEvent("BtnResetIK", {this, &UI_EditorV5::OnClick_BtnResetIK});
  RegClickEvent("BtnApplyLen", {this, &UI_EditorV5::OnClick_BtnApplyLen});
  RegClickEvent("BtnAnimPause", {this, &UI_EditorV5::OnClick_BtnAnimPause});
  RegClickEvent("BtnAnimLoop", {this, &UI_EditorV5::OnClick_BtnAnimLoop});
  RegClickEvent("BtnDefualtDeform", {this, &UI_EditorV5::CallBack_OnClickDefualtDeform});
  RegClickEvent("BtnSaveRace", {this, &UI_EditorV5::CallBack_BtnSaveRace});
  RegClickEvent("BtnResetRace", {this, &UI_EditorV5::CallBack_BtnResetRace});
  RegClickEvent("BtnUndo", {this, &UI_EditorV5::OnClick_BtnUndo});
  RegClickEvent("BtnKeepDesign", {this, &UI_EditorV5::OnClick_BtnKeepDesign});
  RegClickEvent("BtnDropDesign", {this, &UI_EditorV5::OnClick_BtnDropDesign});
  m_designName->Changed.Set({this, &UI_EditorV5::ShowNamedDesign});
}

void UI_EditorV5::On_Open(const ccData&) {
  if (!GameMain::GetInstance()) return;
  Log::Info("啟動菜單初始設置");
  m_isOpen = _bInitUI = true;
  Begin();
}

Step UI_EditorV5::Begin() {
  _oMenu->SetActive(false);  // its patterns have samples in them
  f_CheckLoadUI();
  co_await EndOfFrame();  // so that somebody who waits sees for what
  try {
    Build();
    _oMenu->SetActive(true);
    OfferUnsaved();
  } catch (const std::exception& fault) {
    Log::Error("編輯器設置有誤，啟動失敗！ {}", fault.what());
    VorlixSystem::System->PopupUI->ShowPopup(TextOf("EDIT_FAILED"), TextOf("BTN_LABEL_BACK"), TextScale(),
                                             {this, [this](int) { Leave(); }});
  }
  _bInitUI = false;
}

void UI_EditorV5::Build() {
  m_designs.f_Init();
  FindUnsaved();
  f_InitRoleControl();
  if (!_RoleControl) throw std::runtime_error("there's nobody to dress");
  TakeSaved();
  f_InitPageView();
  f_InitScrollDlg();
  f_OpenBGCamera();
  TakeKeptLight();
  f_InitMessage();
  glo_Main::GetInstance()->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_GameMainUI, false);
  _RoleControl->f_SetAnimRider();
  InitAnimGroup();
  for (auto* group : {_oSaveGroup.Get(), _oDeformerGroup.Get(), _oLenGroup.Get(), _oIKGroup.Get(), _oAnimGroup.Get(),
                      m_designGroup.Get()})
    group->SetActive(false);
}

void UI_EditorV5::f_InitRoleControl() {
  _RoleControl = GameMain::GetInstance()->f_CreateRole("EditorModel", StaticValue::iGender, StaticValue::iRace);
  if (!_RoleControl) return;
  if (auto* figure = _RoleControl->Get<DressedFigure>()) figure->IsFine = StaticValue::iMesh != 0;
  if (auto* shadow = _RoleControl->Find("Video_shadow")) shadow->SetActive(true);
}

// ---- What it hears

void UI_EditorV5::f_InitMessage() {
  auto& main = *glo_Main::GetInstance();
  main.m_UIMessagePool.f_AddListener(UIMessageDef::UI_MenuBtn, {this, &UI_EditorV5::CallBack_OnClickMenuBtn});
  main.m_GameMessagePool.f_AddListener(UIMessageDef::UI_DeformChange, {this, &UI_EditorV5::f_OpenBtnSaveRace});
  _SpeedInput->Changed.Set({this, &UI_EditorV5::f_SetBikeSpeed});
  EventSystem::KeyPressed().Add({this, &UI_EditorV5::OnKey});
  m_tour->f_RegCompleteCallBack({this, &UI_EditorV5::OnTimeLine});
  WireRole();
}

void UI_EditorV5::f_UnMessage() {
  if (auto* main = glo_Main::GetInstance()) {
    main->m_UIMessagePool.f_RemoveListener(UIMessageDef::UI_MenuBtn, {this, &UI_EditorV5::CallBack_OnClickMenuBtn});
    main->m_GameMessagePool.f_RemoveListener(UIMessageDef::UI_DeformChange, {this, &UI_EditorV5::f_OpenBtnSaveRace});
  }
  _SpeedInput->Changed.Clear();
  EventSystem::KeyPressed().Remove({this, &UI_EditorV5::OnKey});
}

/// Each new figure, like the first one.
void UI_EditorV5::WireRole() {
  _iLoadState = {};
  _RoleControl->OnPlayerDressStart.Set({this, &UI_EditorV5::f_LoadStart, 0});
  _RoleControl->OnPlayerDressEnd.Set({this, &UI_EditorV5::f_LoadEnd, 0});
  _RoleControl->OnLoadAvatarStart.Set({this, &UI_EditorV5::f_LoadStart, 1});
  _RoleControl->OnLoadAvatarEnd.Set({this, &UI_EditorV5::f_LoadEnd, 1});
  _RoleControl->OnPlayDressAnimStart.Set({this, &UI_EditorV5::f_LoadStart, 2});
  _RoleControl->OnPlayDressAnimEnd.Set({this, &UI_EditorV5::f_LoadEnd, 2});
}

// ---- The stage

void UI_EditorV5::f_OpenBGCamera() {
  _BGSceneInfor->f_OpenMap();
  glo_Main::GetInstance()->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_GameMap, false);
  _BGSceneInfor->f_OpenMainObj(_RoleControl->GetObject(), true);
  _CameraPos = _BGSceneInfor->f_GetGameObj("CameraPos");
  if (!_CameraPos) throw std::runtime_error("CameraPos為空！無法搜尋攝影機目標設置！");
  MakeCameraPos();
  _oMap = _BGSceneInfor->f_GetGameObj("Map");
  auto* eye = _BGSceneInfor->f_GetGameObj("SRCamera");
  _CameraManager.f_InitCamera(eye);
  _CameraManager.f_InitMainPos(_RoleControl->GetObject().GetParent());
  _PlayerRaw->Film(*eye->Get<Camera>());
  m_points->Show(_RoleControl.Get(), _PlayerRaw->GetCamera());
  f_InitPos();
  if (auto* whole = SCTools::f_GetMenuDTForEnum(int(GameEM::EM_RolePart::animation)))
    LookAt(whole->szCameraPoint, whole->szEnumName);
}

void UI_EditorV5::f_CloseBGCamera() {
  _PlayerRaw->ExitMap();
  if (auto* main = GameMain::GetInstance()) main->f_CloseLen(), main->f_DelRole();
  _BGSceneInfor->f_CloseMap();
}

void UI_EditorV5::f_InitPos() {
  if (auto* start = _BGSceneInfor->f_GetSceneInitPos()) _RoleControl->f_InitPos(start->GetWorldPosition());
}

// ---- While something takes long

void UI_EditorV5::f_LoadStart(int what) {
  _iLoadState[size_t(what)] = 1;
  m_loadStart = Clock::RealTime();
}

/// A figure tells its end up to a second late. Only what isn't done a moment after that has a mark.
void UI_EditorV5::f_CheckLoadUI() {
  constexpr double Late = 1, Patience = 0.2;
  const bool isBusy = std::ranges::count(_iLoadState, 1) > 0;
  _oLoadGroup->SetActive(_bInitUI || (isBusy && Clock::RealTime() - m_loadStart > Late + Patience));
}

void UI_EditorV5::On_Update() {
  if (!m_isOpen) return;
  f_CheckLoadUI();
  if (!_RoleControl) return;
  f_DisplayHeight();
  f_OpenBtnSaveRace();
  NoteStep();
}

// ---- And closing

void UI_EditorV5::CallBack_MenuCtrlBtn() {
  const bool isHidden = _oMenu->IsActive();
  _oMenu->SetActive(!isHidden);
  isHidden ? _MenuCtrlBtn->f_Select() : _MenuCtrlBtn->f_UnSelect();
}

void UI_EditorV5::OnClick_BtnExit() {
  if (!_bInitUI) AskFirst("EDIT_ASK_SAVE", {this, &UI_EditorV5::Leave});
}

void UI_EditorV5::Leave() {
  On_Close();
  SetActive(false);
  if (_LoginUI) _LoginUI->SetActive(true);
  const auto onLeft = OnLeft;
  onLeft();
}

void UI_EditorV5::On_Close() {
  if (!std::exchange(m_isOpen, false)) return;
  f_UnMessage();
  f_CloseBGCamera();
  if (auto* main = glo_Main::GetInstance()) {
    main->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_GameMap, true);
    main->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_GameMainUI, true);
  }
}

void UI_EditorV5::Describe(Description<UI_EditorV5>& type) { type.Offers<&UI_EditorV5::_LoginUI>(); }
static const Registered<UI_EditorV5> registered;

}  // namespace vorlix
