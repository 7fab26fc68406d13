#include "app/hud/OutputGauges.h"

#include "app/core/MemberInfo.h"
#include "app/core/helpers/Utility.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

constexpr Colour Rgb(int colour) {
  return {float(colour >> 16 & 255) / 255, float(colour >> 8 & 255) / 255, float(colour & 255) / 255, 1};
}

// Percent of the power that a rider holds for an hour.
constexpr ZoneLevel CyclingZones[] = {{"Z1", 0, Rgb(0x1CB9FF)},  {"Z2", 55, Rgb(0x2686DF)},  {"Z3", 75, Rgb(0x35AC01)},
                                      {"Z4", 90, Rgb(0xFEA100)}, {"Z5", 105, Rgb(0xFE5400)}, {"Z6", 120, Rgb(0xFF0000)},
                                      {"Z7", 150, Rgb(0xA800FF)}};
// Percent of the speed that a runner holds for an hour.
constexpr ZoneLevel RunningZones[] = {{"Z1", 0, Rgb(0x63C0ED)},
                                      {"Z2", 75, Rgb(0x35AC01)},
                                      {"Z3", 90, Rgb(0xFEA100)},
                                      {"Z4", 105, Rgb(0xFF0000)},
                                      {"Z5", 120, Rgb(0xA800FF)}};

constexpr float FillAtStart = OutputGauge::MIN_POWER_DEGREE / 360, FillAtEnd = OutputGauge::MAX_POWER_DEGREE / 360;

/// Something that eases arrives at last, so that the page can come to rest.
float Ease(float from, float to, float part, float near) {
  const float next = from + (to - from) * part;
  return std::abs(to - next) < near ? to : next;
}

}  // namespace

// ---- What all have

void OutputGauge::Show(Text& text, bool isUsed, String value) {
  text.SetText(isUsed ? value : std::string(TEXT_UNUSED_VALUE));
}

void OutputGauge::SetBloodSugarValue(bool isUsed, String value) {
  if (isUsed) _bloodSugarItem->SetActive(true);
  Show(*_bloodSugarValueTxt, isUsed, value);
}

void OutputGauge::ShowNoReadings() {
  SetLevelValue(false, "");
  SetCadenceValue(false, "");
  SetHeartRateValue(false, "");
  SetBloodSugarValue(false, "");
}

void OutputGauge::InitArc() {
  m_radius = _powerProgressMaskImg->GetRectangle().GetWidth() / 2 + 0.25f - _powerEndImg->GetRectangle().GetWidth() / 2;
  _powerProgressMaskImg->SetFill(FillAtStart);
}

float OutputGauge::MoveArc(float ratio) {
  const float target = FillAtStart + std::clamp(ratio, 0.f, 1.f) * (FillAtEnd - FillAtStart);
  const float fill = Ease(_powerProgressMaskImg->GetFill(), target, 0.2f, 0.0002f);
  _powerProgressMaskImg->SetFill(fill);
  const float shown = (fill - FillAtStart) / (FillAtEnd - FillAtStart);
  const float angle = glm::radians(fill * 360 - 180);
  _powerEndImg->GetRectangle().SetPosition(Vec2(std::sin(angle), std::cos(angle)) * m_radius);
  return shown;
}

const ZoneLevel& ZoneGauge::GetZoneLevel(float ratio) const {
  const int percent = int(m_full * ratio);
  for (size_t i = 0; i + 1 < m_zoneLevels.size(); ++i)
    if (m_zoneLevels[i].value <= percent && percent < m_zoneLevels[i + 1].value) return m_zoneLevels[i];
  return m_zoneLevels.back();
}

void ZoneGauge::ShowEffort(float ratio) {
  auto& zone = GetZoneLevel(MoveArc(ratio));
  _powerZoneTxt->SetText(std::string(zone.text));
  for (Graphic* part : {(Graphic*)_powerProgressMaskImg.Get(), (Graphic*)_powerZoneTxt.Get(),
                        (Graphic*)_powerEndImg.Get(), (Graphic*)_powerStartImg.Get()})
    part->SetColour(zone.color);
}

// ---- Cycling

RideUI_OutputInfo::RideUI_OutputInfo() : ZoneGauge(CyclingZones, 160) {}

void RideUI_OutputInfo::Init() {
  ShowNoReadings();
  InitArc();
  SetPowerValue(0, MemberInfo::Profile().FTP);
  SetSpeedValue(std::string(TEXT_DEFAULT_VALUE));
}

void RideUI_OutputInfo::SetPowerValue(int value, int ftp) {
  _powerValueTxt->SetText(std::to_string(value));
  ShowEffort(Ratio(float(value), FullShare() * float(ftp)));
}

// ---- Running

RunningUI_OutputInfo::RunningUI_OutputInfo() : ZoneGauge(RunningZones, 127.5f) {}

void RunningUI_OutputInfo::Init(int threshold) {
  // The same corner with a runner's things in it.
  auto show = [this](std::string_view path, bool isShown) {
    if (auto* part = Find(path)) part->SetActive(isShown);
  };
  show("Layout/UI_Cadence/Icon", false);
  show("Layout/UI_Cadence/Icon2", true);
  show("UI_Power/Value", false);
  show("UI_Power/TimeSpeed", true);
  show("UI_Power/Progress/Background", false);
  show("UI_Power/Progress/RunBackground", true);
  if (auto* unit = Find("Layout/UI_Cadence/Unit")) unit->Get<Text>()->SetText("spm");
  ShowNoReadings();
  InitArc();
  SetTimeSpeedValue(0, threshold);
  SetSpeedValue(std::string(TEXT_DEFAULT_VALUE));
}

void RunningUI_OutputInfo::SetTimeSpeedValue(float kmh, int threshold) {
  _powerValueTxt->SetText(Utility::GetTimeSpeedWord(kmh));
  ShowEffort(Ratio(float(threshold), Utility::GetTimeSpeed(kmh) * FullShare()));
}

// ---- Workouts

void RideUI_WorkoutOutputInfo::Init() {
  ShowNoReadings();
  _cadenceIconImg->SetColour(notReachedColor);
  RemoveCadenceTarget();
  InitArc();
  SetPowerRatio(0);
  SetPowerValue(std::string(TEXT_UNUSED_VALUE));
  RemovePowerTarget();
}

void RideUI_WorkoutOutputInfo::SetPowerRatio(float ratio) { MoveArc(ratio); }

void RideUI_WorkoutOutputInfo::SetPowerTarget(String value) {
  RemovePowerFree();
  _powerTargetTxt->SetText(value);
  _powerTargetTxt->SetActive(true);
}

void RideUI_WorkoutOutputInfo::SetPowerFree(String value, float scale) {
  RemovePowerTarget();
  _powerFreeTxt->SetText(value);
  _powerFreeTxt->SetFontSize(std::floor(_powerTargetTxt->GetFontSize() * scale));
  _powerFreeTxt->SetActive(true);
}

void RideUI_WorkoutOutputInfo::SetCadenceValue(bool isUsed, String value, bool isReached) {
  SetCadenceValue(isUsed, value);
  _cadenceIconImg->SetColour(isUsed && isReached ? targetColor : notReachedColor);
}

void RideUI_WorkoutOutputInfo::SetCadenceTarget(String target) {
  _cadenceTargetTxt->SetText("/" + target);
  _cadenceTargetTxt->SetActive(true);
}

void RideUI_WorkoutOutputInfo::SetPowerHint(bool isActive) {
  const float alpha = isActive ? 1 : 0;
  if (alpha == _currentTargetAlpha) return;
  m_fading.Stop();
  m_fading = FadeGlow(alpha);
}

Step RideUI_WorkoutOutputInfo::FadeGlow(float alpha) {
  _currentTargetAlpha = alpha;
  while (_powerGlowImg->GetColour().a != alpha) {
    _powerGlowImg->SetAlpha(Ease(_powerGlowImg->GetColour().a, alpha, 0.1f, 0.01f));
    co_await NextFrame();
  }
}

// ---- Descriptions

void OutputGauge::Describe(Description<OutputGauge>& type) {
  using G = OutputGauge;
  using Used = void (G::*)(bool, String);
  using Given = void (G::*)(String);
  type.Base<RidePanel>()
      .Operation("SetLevelValue", Used(&G::SetLevelValue))
      .Operation("SetLevelValue", Given(&G::SetLevelValue))
      .Operation("SetCadenceValue", Used(&G::SetCadenceValue))
      .Operation("SetCadenceValue", Given(&G::SetCadenceValue))
      .Operation("SetHeartRateValue", Used(&G::SetHeartRateValue))
      .Operation("SetHeartRateValue", Given(&G::SetHeartRateValue))
      .Operation("SetBloodSugarValue", Used(&G::SetBloodSugarValue))
      .Operation("SetBloodSugarValue", Given(&G::SetBloodSugarValue))
      .Operation("SetLevelDisplay", &G::SetLevelDisplay);
}
void ZoneGauge::Describe(Description<ZoneGauge>& type) { type.Base<OutputGauge>().Offers<&ZoneGauge::SetSpeedValue>(); }
void RideUI_OutputInfo::Describe(Description<RideUI_OutputInfo>& type) {
  type.Base<ZoneGauge>().Offers<&RideUI_OutputInfo::Init, &RideUI_OutputInfo::SetPowerValue>();
}
void RunningUI_OutputInfo::Describe(Description<RunningUI_OutputInfo>& type) {
  type.Base<ZoneGauge>().Offers<&RunningUI_OutputInfo::Init, &RunningUI_OutputInfo::SetTimeSpeedValue>();
}
void RideUI_WorkoutOutputInfo::Describe(Description<RideUI_WorkoutOutputInfo>& type) {
  using G = RideUI_WorkoutOutputInfo;
  type.Base<OutputGauge>()
      .Operation("SetPowerValue", static_cast<void (G::*)(String)>(&G::SetPowerValue))
      .Operation("SetPowerValue", static_cast<void (G::*)(String, bool)>(&G::SetPowerValue))
      .Operation("SetCadenceValue", static_cast<void (G::*)(bool, String, bool)>(&G::SetCadenceValue))
      .Offers<&G::targetColor, &G::notReachedColor, &G::Init, &G::SetPowerRatio, &G::SetPowerTarget, &G::SetPowerFree,
              &G::RemovePowerTarget, &G::RemovePowerFree, &G::SetCadenceTarget, &G::RemoveCadenceTarget,
              &G::SetPowerHint>();
}
static const Registered<RideUI_OutputInfo, RunningUI_OutputInfo, RideUI_WorkoutOutputInfo> registered;

}  // namespace vorlix
