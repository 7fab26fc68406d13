#include "app/training/modes/FTPManager.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/ui/Entrance.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

using Part = FTPManager::Part;
constexpr Part Shorter[] = {{300, 0.3f}, {20, 0.9f},  {20, 1.1f},   {20, 1.3f}, {180, 0.6f},
                            {180, 1.1f}, {120, 1.2f}, {360, 0.55f}, {1200, 1},  {300, 0.6f}};
constexpr Part Standard[] = {{1200, 0.3f}, {20, 0.9f},  {20, 1.1f},  {20, 1.3f}, {20, 0.9f},
                             {20, 1.1f},   {20, 1.3f},  {20, 0.9f},  {20, 1.1f}, {20, 1.3f},
                             {300, 0.6f},  {300, 1.1f}, {600, 0.6f}, {1200, 1},  {600, 0.6f}};
constexpr float TestGrade = 3;              // percent: the harder one pushes, the more it gives
constexpr int Tolerance = 25;               // W beside the target
constexpr float RingRate = 0.5f;            // of the ring, a second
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

void FTPManager::Open() {
  auto& page = *VorlixSystem::System->DynamicPage("FTP").Get<FTPManager>();
  page.m_setup->SetActive(true);
  page.m_running->SetActive(false);
  page.SetActive(true);
}

void FTPManager::Init() {
  m_exit->Clicked.Add({this, &FTPManager::ClosePage});
  m_shorter->Clicked.Add({this, &FTPManager::FTPSetTimer, TimeMode::Shorter});
  m_standard->Clicked.Add({this, &FTPManager::FTPSetTimer, TimeMode::Standard});
  const std::pair<Button*, int> levels[] = {
      {m_recreational.Get(), 130}, {m_regular.Get(), 180}, {m_dedicated.Get(), 250}, {m_worldClass.Get(), 350}};
  for (size_t part = 0; part <= TestPartOf(TimeMode::Standard); ++part) {
    G_Standard->Find(std::to_string(part))->Get<Button>()->Clicked.Add({this, &FTPManager::ToNextLevel, part});
    if (Object* step = G_Shorter->Find(std::to_string(part)))
      step->Get<Button>()->Clicked.Add({this, &FTPManager::ToNextLevel, part});
  }
  for (auto [button, watts] : levels) button->Clicked.Add({this, &FTPManager::FTPSetWatt, watts});
  StartButton->Clicked.Add({this, &FTPManager::PressStart});
  FTPSetTimer(TimeMode::Shorter);
  FTPSetWatt(TrainingFtp());
}

void FTPManager::FTPSetTimer(TimeMode mode) {
  timeMode = mode;
  m_shorterMark->SetActive(mode == TimeMode::Shorter);
  m_standardMark->SetActive(mode == TimeMode::Standard);
}

void FTPManager::FTPSetWatt(int watts) {
  FTPwatt = std::clamp(watts, LowestBase, HighestBase);
  WattCustom->SetText(std::to_string(FTPwatt));
}

void FTPManager::PressStart() {
  FTPSetWatt(int(ParseInteger(WattCustom->GetText()).value_or(FTPwatt)));
  WorkoutRide::Begin(MakeRide(timeMode, FTPwatt, TrainingFtp()), ControllerType::Test);
}

void FTPManager::ClosePage() { GetObject().Destroy(); }

// ---- On the way

void FTPManager::ToNextLevel(size_t part) {
  if (isOpenCheatCode && part > m_part) OnJump(part);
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

void FTPManager::OpenRunning(Action<> onExit) {
  m_setup->SetActive(false);
  m_running->SetActive(true);
  m_exit->Clicked.Clear();
  m_exit->Clicked.Add(std::move(onExit));
  m_exit->SetBack(false);  // a key pressed by accident doesn't stop a test
  G_Shorter->SetActive(timeMode == TimeMode::Shorter);
  G_Standard->SetActive(timeMode == TimeMode::Standard);
  g_SportStatus->SetActive(true);
  for (Object* later : {g_Finish.Get(), m_tip.Get(), effectGameobject.Get(), &Power->GetObject()})
    later->SetActive(false);
  wattBar->SetFill(0);
  wattText->SetText("0");
  timeinfoText->SetText(TextOf("FTP_TEST_COUNTDOWN"));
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
  wattText->SetText(std::to_string(seconds));
  wattinfoText->SetText(TextOf("RIDE_STATE_GET_READY"));
  timeText->SetText("");
}

void FTPManager::ShowPart(size_t part) {
  m_part = part;
  const size_t test = TestPartOf(timeMode);
  for (size_t i = 0; i <= std::min(part, test); ++i) {
    const Colour ink = Style::GetColour(i == part ? "text" : "muted");
    FillLine(StepObject(i), i < part ? 1 : 0);
    for (const char* name : {"Text", "Watt"}) StepObject(i).Find(name)->Get<Text>()->SetColour(ink);
  }
  g_SportStatus->SetActive(part < test);  // from now on only what counts
  effectGameobject->SetActive(part == test);
  if (part == test) Say("FTP_TIPS03", 20);
  if (part > test) timeinfoText->SetText(TextOf("ERG_TYPE_COOLDOWN"));
}

void FTPManager::ShowTime(float left, float length) {
  if (m_part < TestPartOf(timeMode)) FillLine(StepObject(m_part), std::clamp(1 - Ratio(left, length), 0.f, 1.f));
  const int seconds = int(std::ceil(std::max(left, 0.f)));
  timeText->SetText(FormatDuration(seconds, "mm:ss"));
  if (m_part != TestPartOf(timeMode)) return;
  for (auto [at, key] : {std::pair{60, "FTP_TIPS04"}, {30, "FTP_TIPS05"}, {10, "FTP_TIPS06"}})
    if (seconds == at && !m_guiding.IsRunning()) Say(key, 5);
}

void FTPManager::ShowPower(int watts, int target) {
  if (m_part > TestPartOf(timeMode)) return;  // the result stands there
  const bool isTest = m_part == TestPartOf(timeMode);
  wattText->SetText(std::to_string(watts));
  wattinfoText->SetText(isTest ? TextOf("FTP_TEST_WATTS")
                               : Replace(TextOf("FTP_TEST_OF_WATTS"), "[WATTS]", std::to_string(target)));
  targetBar = isTest ? 1 : std::clamp(Ratio(float(watts), float(target)), 0.f, 1.f);
  if (isTest)
    Power->SetActive(false);
  else
    PowerWarn(watts, target);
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

void FTPManager::ShowResult(std::optional<int> ftp) {
  m_guiding.Stop();
  m_tip->SetActive(false);
  Power->SetActive(false);
  const auto word = std::ranges::count_if(Results, [ftp](int most) { return ftp > most; }) + 1;
  resultText->SetText(TextOf(ftp ? fmt::format("FTP_RESULT{:02}", word) : "FTP_NO_RESULT"));
  g_Finish->SetActive(true);
  wattText->SetText(std::to_string(ftp.value_or(TrainingFtp())) + "w");
  wattinfoText->SetText(TextOf("FTP_RESULT"));
}

void FTPManager::OnFrame() {
  if (!m_running->IsActive()) return;
  const float fill = MoveTowards(wattBar->GetFill(), targetBar, RingRate * Clock::FrameTime());
  wattBar->SetFill(fill);
  wattBarO->SetActive(fill > 0);
  wattBarO->SetAngles({0, 0, -360 * fill});
}

void FTPManager::Describe(Description<FTPManager>& type) {
  type.Operation("Open", &Open)
      .Offers<&FTPManager::isOpenCheatCode, &FTPManager::Init, &FTPManager::PressStart, &FTPManager::ClosePage,
              &FTPManager::OpenTestAids, &FTPManager::OpenWattSlider>();
}
static const Registered<FTPManager> registered;
static const Entrance entrance(LobbyButton::FtpTest, &FTPManager::Open);

}  // namespace vorlix
