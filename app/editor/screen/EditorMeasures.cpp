// The editor's page: how somebody is built, and where the bicycle has hands, feet and hips.
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "app/editor/tables/glo_Main.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "engine/base/values/Text.h"

namespace vorlix {

void UI_EditorV5::InitMeasures() {
  using enum GameEM::EM_Deformer;
  static constexpr GameEM::EM_Deformer Shown[] = {BodyHeight,
                                                  Spine,
                                                  UpLegHeight,
                                                  LowLegHeight,
                                                  UpLegBoneWidth,
                                                  LowLegBoneWidth,
                                                  HandHeight,
                                                  UpHandBoneWidth,
                                                  LowHandBoneWidth,
                                                  Shoulder,
                                                  Waist,
                                                  Chest,
                                                  Hand,
                                                  LegWidth,
                                                  Trapezius,
                                                  Buttocks,
                                                  Head};
  const auto measures = std::make_shared<GridItemList>();
  for (auto measure : Shown) {
    const int number = int(measure);
    measures->push_back(
        std::make_shared<GridItemDT>(GridItemDT{number, EditorText(NameOf(measure)), "", "", number, {}, false}));
  }
  _DeformerPage->f_Reset();
  _DeformerPage->f_Init(1, GridPageView::All, measures, {8, 1, {32, 32}}, {});
  _fBodyHight = _RoleControl->f_GetDeformerValue("BodyHeight");
}

void UI_EditorV5::f_DisplayHeight() {
  if (!_bUseDeformMenu) return;
  const float height = _RoleControl->f_GetModleHeight();
  const auto* size = PlayerDataTools::f_GetSizeDT(_RoleControl->f_GetDeformerValue("BodyHeight"));
  _HeightText->SetText(height < 0 ? TextOf("EDIT_TALL_UNKNOWN")
                                  : Replace(TextOf("EDIT_TALL"), "{0}", std::to_string(int(height))));
  _SizeText->SetText(size ? Replace(TextOf("EDIT_FITS"), "{0}", size->szName) : TextOf("EDIT_FITS_NONE"));
}

/// What fits somebody of another height is only found out once his measures are left.
void UI_EditorV5::f_ChangeBodyHight() {
  if (_RoleControl->f_GetDeformerValue("BodyHeight") == _fBodyHight) return;
  _RoleControl->f_ResetAvatar(false);
  f_InitScrollDlg();
}

void UI_EditorV5::TakeBody(const Bytes& body) {
  _RoleControl->f_LoadAvatarRace(body);
  glo_Main::GetInstance()->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_InitDeform);
}
void UI_EditorV5::CallBack_OnClickDefualtDeform() { TakeBody(GameMain::f_DefaultRaceBuf()); }
void UI_EditorV5::CallBack_BtnResetRace() {
  TakeBody(GameMain::f_CreateRaceBuf(StaticValue::iGender, StaticValue::iRace));
}

// ---- Points

void UI_EditorV5::OnClick_BtnApplyIK() {
  constexpr float Shown = 3;
  if (!TryOnDisk([] { GameMain::GetInstance()->f_CreateIKBuf(); })) return;
  VorlixSystem::System->SignalUI->ShowWelldone(TextOf("EDIT_SAVED"), Shown);
}

void UI_EditorV5::OnClick_BtnResetIK() {
  const auto answer = [this](int button) {
    if (button == 1) TryOnDisk([] { GameMain::GetInstance()->f_DeleteIKBuf(); });
  };
  Ask(TextOf("EDIT_ASK_POINTS"), "BTN_LABEL_CANCEL", "BTN_LABEL_OK", {this, answer});
}

}  // namespace vorlix
