#include "app/hud/RideUI_CompetitionInfo.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr Colour Red{1, 0, 0, 1}, White{1, 1, 1, 1};

void RideSubUI_Info::Init() {
  fontsize_text_StartIn = text_StartIn->GetFontSize();
  col_temp_TStartIn = text_T_StartIn->GetColour();
}

void RideSubUI_Info::SetStartIn(String value, float scale) {
  text_StartIn->SetText(value);
  text_StartIn->SetFontSize(float(ScaledFontSize(fontsize_text_StartIn, scale)));
}

void RideSubUI_Info::SetChangeBG() {
  op_ChangeBG.Stop();
  op_ChangeBG = Flash();
}
Step RideSubUI_Info::Flash() {
  ChangeBG(true);
  co_await Seconds(0.5);
  ChangeBG(false);
}
void RideSubUI_Info::ChangeBG(bool isRed) {
  img_BG_StartIn->SetColour(isRed ? Red : White);
  text_T_StartIn->SetColour(isRed ? White : col_temp_TStartIn);
  text_StartIn->SetColour(isRed ? White : Colour{0, 0, 0, 1});
}

void RideSubUI_Info::LoadCountSounds() {
  for (int second = 0; m_sounds && second <= 10; ++second)
    SetCountDownAudioClip(second, m_sounds->GetSoundClip(fmt::format("competition-countdown-{:02}", second)));
}
void RideSubUI_Info::PlayCountHint(int second) {
  auto clip = map_audioClip.find(second);
  audio_CountHint.Stop();
  if (clip == map_audioClip.end() || !clip->second) return;
  if (m_sounds) audio_CountHint.SetVolume(m_sounds->GetSoundVolume());
  audio_CountHint.Play(clip->second);
}

void RideUI_CompetitionInfo::Init() {
  auto take = [this]<class T>(Ref<T>& part, std::string_view name) {
    if (auto* object = Find(name)) part = object->Get<T>();
    if (part) part->Init();
  };
  take(Info, "SubUI_Info");
  take(LapRecord, "SubUI_LapRecord");
  take(CloseCountDown, "SubUI_CloseCountDown");
}

// ---- Descriptions

void RideSubUI_Info::Describe(Description<RideSubUI_Info>& type) {
  using T = RideSubUI_Info;
  type.Offers<&T::Open, &T::Close, &T::ShowInfo, &T::SetStartIn, &T::SetRiders, &T::SetLap, &T::SetDistance,
              &T::SetEleGain, &T::SetAvgGrade, &T::SetChangeBG, &T::LoadCountSounds, &T::PlayCountHint,
              &T::IsCountHintPlaying>();
}
void RideSubUI_LapRecord::Describe(Description<RideSubUI_LapRecord>& type) {
  using T = RideSubUI_LapRecord;
  type.Operation("SetLapRecord", static_cast<void (T::*)(String, String, String, String)>(&T::SetLapRecord))
      .Operation("SetLapRecord", static_cast<void (T::*)(String)>(&T::SetLapRecord))
      .Offers<&T::Open, &T::Close, &T::TryGetTempLapRecord>();
}
void RideSubUI_CloseCountDown::Describe(Description<RideSubUI_CloseCountDown>& type) {
  using T = RideSubUI_CloseCountDown;
  type.Offers<&T::Open, &T::Close, &T::SetTime>();
}
void RideUI_CompetitionInfo::Describe(Description<RideUI_CompetitionInfo>& type) {
  using T = RideUI_CompetitionInfo;
  type.Base<RidePanel>().Offers<&T::Info, &T::LapRecord, &T::CloseCountDown, &T::Init>();
}
static const Registered<RideSubUI_Info, RideSubUI_LapRecord, RideSubUI_CloseCountDown, RideUI_CompetitionInfo>
    registered;

}  // namespace vorlix
