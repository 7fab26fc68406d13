#include "app/training/modes/FTPManager.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/training/modes/WorkoutMode.h"
#include "app/ui/Entrance.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

using UI = FTPUIManager::UIType;
using Part = FTPManager::Part;
constexpr Part Shorter[] = {{300, 0.3f}, {20, 0.9f},  {20, 1.1f},   {20, 1.3f}, {180, 0.6f},
                            {180, 1.1f}, {120, 1.2f}, {360, 0.55f}, {1200, 1},  {300, 0.6f}};
constexpr Part Standard[] = {{1200, 0.3f}, {20, 0.9f},  {20, 1.1f},  {20, 1.3f}, {20, 0.9f},
                             {20, 1.1f},   {20, 1.3f},  {20, 0.9f},  {20, 1.1f}, {20, 1.3f},
                             {300, 0.6f},  {300, 1.1f}, {600, 0.6f}, {1200, 1},  {600, 0.6f}};
constexpr float TestGrade = 3;              // percent: the harder one pushes, the more it gives
constexpr int Tolerance = 25;               // W beside the target
constexpr int Results[] = {107, 215, 413};  // W, up to each a word of its own

}  // namespace

std::span<const Part> FTPManager::PartsOf(TimeMode mode) {
  return mode == TimeMode::Shorter ? std::span<const Part>(Shorter) : std::span<const Part>(Standard);
}

LessonRideInfo FTPManager::MakeRide(TimeMode mode, int baseWatts, int ftp) {
  LessonRideInfo ride;
  ride.LessonName = "FTP";
  ride.IsFtpTest = true;
  ride.CanChangeIntensity = false;
  const auto parts = PartsOf(mode);
  for (size_t i = 0; i < parts.size(); ++i) {
    const bool isRoad = i >= TestPartOf(mode);  // it stays as it is for the cool-down
    const float watts = float(RoundToInt(parts[i].power * float(baseWatts)));
    const float input = isRoad ? TestGrade : Ratio(watts, float(ftp));
    ride.Inputs.push_back({.StartTime = ride.Duration,
                           .EndTime = ride.Duration + parts[i].seconds,
                           .IsSlope = isRoad,
                           .StartInput = input,
                           .EndInput = input});
    ride.Duration += parts[i].seconds;
  }
  return ride;
}

// ---- Before the start

void FTPManager::OpenPage() {
  m_setup->SetActive(true);
  m_running->SetActive(false);
  SetActive(true);
}

void FTPManager::Init() {
  InitBtnBack({this, &FTPManager::ClosePage});
  m_shorter->Clicked.Add({this, &FTPManager::FTPSetTimer, 1});
  m_standard->Clicked.Add({this, &FTPManager::FTPSetTimer, 2});
  int level = 0;
  for (auto [button, watts] :
       {std::pair{&m_recreational, 130}, {&m_regular, 180}, {&m_dedicated, 250}, {&m_worldClass, 350}})
    (*button)->Clicked.Add({this, [this, watts, mode = ++level] {
                              WattCustom->SetText(std::to_string(watts));
                              FTPSetWatt(mode);
                            }});
  for (size_t part = 0; part <= TestPartOf(TimeMode::Standard); ++part) {
    G_Standard->Find(std::to_string(part))->Get<Button>()->Clicked.Add({this, &FTPManager::ToNextLevel, part});
    if (Object* step = G_Shorter->Find(std::to_string(part)))
      step->Get<Button>()->Clicked.Add({this, &FTPManager::ToNextLevel, part});
  }
  StartButton->Clicked.Add({this, &FTPManager::PressStart});
  FTPSetTimer(1);
  WattCustom->SetText(std::to_string(TrainingFtp()));
  FTPSetWatt(OwnLevel);
}

void FTPManager::FTPSetTimer(int mode) {
  if (mode != 1 && mode != 2) return;
  timeMode = TimeMode(mode - 1);
  m_shorterMark->SetActive(timeMode == TimeMode::Shorter);
  m_standardMark->SetActive(timeMode == TimeMode::Standard);
}

void FTPManager::FTPSetWatt(int mode) {
  if (mode < 1 || mode > OwnLevel) return;
  FTPwatt = int(ParseInteger(WattCustom->GetText()).value_or(FTPwatt));
  if (mode != OwnLevel) return;
  FTPwatt = std::clamp(FTPwatt, LowestBase, HighestBase);
  WattCustom->SetText(std::to_string(FTPwatt));
}

void FTPManager::PressStart() {
  FTPSetWatt(OwnLevel);  // somebody may have written into the field
  WorkoutRide::Begin(MakeRide(timeMode, FTPwatt, TrainingFtp()), ControllerType::Test);
}

// ---- On the way

void FTPManager::ToNextLevel(size_t part) {
  if (isOpenCheatCode && part > m_part) m_ride->JumpTo(part);
}

void FTPManager::OpenWattSlider(bool isOpen) { wattSlider->SetActive(isOpen && isOpenCheatCode); }

std::optional<int> FTPManager::GetSliderWatts() const {
  return wattSlider->IsActive() ? std::optional(int(wattSlider->GetValue())) : std::nullopt;
}

/// How much of a part is over.
static void FillLine(Object& step, float share) {
  auto& fill = *Rectangle::On(*step.Find("Line/Fill"));
  fill.SetActive(share > 0);
  fill.SetAnchors({0, 0}, {share, 1});
}

Object& FTPManager::StepObject(size_t part) const {
  return *(timeMode == TimeMode::Shorter ? G_Shorter : G_Standard)->Find(std::to_string(part));
}

void FTPManager::OpenRunning(WorkoutMode& ride) {
  m_ride = ride;
  m_setup->SetActive(false);
  m_running->SetActive(true);
  m_exit->Clicked.Clear();
  InitBtnBack({&ride, &WorkoutMode::OnClickExitBtn});
  m_exit->SetBack(false);  // a key pressed by accident doesn't stop a test
  G_Shorter->SetActive(timeMode == TimeMode::Shorter);
  G_Standard->SetActive(timeMode == TimeMode::Standard);
  g_SportStatus->SetActive(true);
  for (Object* later : {g_Finish.Get(), m_tip.Get(), &Power->GetObject()}) later->SetActive(false);
  FTPUI->OpenEffect(false);
  FTPUI->ScriptInit();
  FTPUI->SetUIDesplay(UI::watt, "0");
  FTPUI->SetUIDesplay(UI::timeinfo, TextOf("FTP_TEST_COUNTDOWN"));
  WattInit();
}

/// The parts as they're before the first one.
void FTPManager::WattInit() {
  const auto parts = PartsOf(timeMode);
  for (size_t i = 0; i <= TestPartOf(timeMode); ++i) {
    StepObject(i).Find("Watt")->Get<Text>()->SetText(
        i == TestPartOf(timeMode) ? TextOf("RIDE_HEAD_TEST")
                                  : std::to_string(RoundToInt(parts[i].power * float(FTPwatt))) + "w");
    FillLine(StepObject(i), 0);
    for (const char* name : {"Text", "Watt"})
      StepObject(i).Find(name)->Get<Text>()->SetColour(Style::GetColour("muted"));
  }
}

void FTPManager::ShowCountDown(int seconds) {
  FTPUI->SetUIDesplay(UI::watt, std::to_string(seconds));
  FTPUI->SetUIDesplay(UI::wattinfo, TextOf("RIDE_STATE_GET_READY"));
  FTPUI->SetUIDesplay(UI::time, "");
}

void FTPManager::NextWattLevel(size_t part) {
  m_part = part;
  const size_t test = TestPartOf(timeMode);
  for (size_t i = 0; i <= std::min(part, test); ++i) {
    const Colour ink = Style::GetColour(i == part ? "text" : "muted");
    FillLine(StepObject(i), i < part ? 1 : 0);
    for (const char* name : {"Text", "Watt"}) StepObject(i).Find(name)->Get<Text>()->SetColour(ink);
  }
  g_SportStatus->SetActive(part < test);  // from now on only what counts
  FTPUI->OpenEffect(part == test);
  if (part == test) Say("FTP_TIPS03", 20);
  if (part > test) FTPUI->SetUIDesplay(UI::timeinfo, TextOf("ERG_TYPE_COOLDOWN"));
}

void FTPManager::ShowTime(float left, float length) {
  if (m_part < TestPartOf(timeMode)) FillLine(StepObject(m_part), std::clamp(1 - Ratio(left, length), 0.f, 1.f));
  const int seconds = int(std::ceil(std::max(left, 0.f)));
  FTPUI->SetUIDesplay(UI::time, FormatDuration(seconds, "mm:ss"));
  if (m_part != TestPartOf(timeMode)) return;
  for (auto [at, key] : {std::pair{60, "FTP_TIPS04"}, {30, "FTP_TIPS05"}, {10, "FTP_TIPS06"}})
    if (seconds == at && !m_guiding.IsRunning()) Say(key, 5);
}

void FTPManager::DisplayWatt(int watts, int target) {
  if (m_part > TestPartOf(timeMode)) return;  // the result stands there
  const bool isTest = m_part == TestPartOf(timeMode);
  SetWattEffect(watts);
  FTPUI->SetUIDesplay(UI::watt, std::to_string(watts));
  FTPUI->SetUIDesplay(UI::wattinfo, isTest ? TextOf("FTP_TEST_WATTS")
                                           : Replace(TextOf("FTP_TEST_OF_WATTS"), "[WATTS]", std::to_string(target)));
  FTPUI->ProgressBar(isTest ? 1 : std::clamp(Ratio(float(watts), float(target)), 0.f, 1.f));
  if (isTest)
    Power->SetActive(false);
  else
    PowerWarn(watts, target);
}

void FTPManager::SetWattEffect(int watts) {
  if (Effect) Effect->Show(watts);
}

void FTPManager::PowerWarn(int watts, int target) {
  const bool isLow = watts <= target - Tolerance, isHigh = watts >= target + Tolerance;
  Power->SetActive(isLow || isHigh);
  if (!isLow && !isHigh) return;
  m_powerText->SetText(TextOf(isLow ? "FTP_TIPS01" : "FTP_TIPS02"));
  Power->SetSprite(Sprites::Find(isLow ? "icon_up" : "icon_down"));
}

void FTPManager::Say(const std::string& textKey, double seconds) {
  m_guiding.Stop();
  m_guiding = GuideText(TextOf(textKey), seconds);
}
Step FTPManager::GuideText(std::string text, double seconds) {
  warnText->SetText(text);
  m_tip->SetActive(true);
  co_await Seconds(seconds);
  m_tip->SetActive(false);
}

void FTPManager::SetFTPEffect(std::optional<int> ftp) {
  m_guiding.Stop();
  m_tip->SetActive(false);
  Power->SetActive(false);
  const auto word = std::ranges::count_if(Results, [ftp](int most) { return ftp > most; }) + 1;
  resultText->SetText(TextOf(ftp ? fmt::format("FTP_RESULT{:02}", word) : "FTP_NO_RESULT"));
  g_Finish->SetActive(true);
  const int watts = ftp.value_or(TrainingFtp());
  FTPUI->SetUIDesplay(UI::watt, std::to_string(watts) + "w");
  FTPUI->SetUIDesplay(UI::wattinfo, TextOf("FTP_RESULT"));
  SetWattEffect(watts);
}

// ---- What the ride does besides by itself

void FTPManager::StartSport() { m_ride->Start(); }
void FTPManager::PauseSport() { m_ride->PauseRide(); }
void FTPManager::ContinueSport() { m_ride->ContinueRide(); }
void FTPManager::EndSport() { m_ride->Finish(); }
void FTPManager::Close() { m_ride->Leave(); }

void FTPManager::Describe(Description<FTPManager>& type) {
  using T = FTPManager;
  type.Offers<&T::isOpenCheatCode, &T::Init, &T::OpenPage, &T::ClosePage, &T::InitBtnBack, &T::FTPSetTimer,
              &T::FTPSetWatt, &T::PressStart, &T::StartSport, &T::PauseSport, &T::ContinueSport, &T::EndSport,
              &T::Close, &T::OpenTestAids, &T::OpenWattSlider>();
}
static const Registered<FTPManager> registered;
static const Entrance entrance(LobbyButton::FtpTest,
                               [] { VorlixSystem::System->DynamicPage("FTP").Get<FTPManager>()->OpenPage(); });

}  // namespace vorlix
