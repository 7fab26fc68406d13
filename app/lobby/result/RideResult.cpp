#include "app/lobby/result/RideResult.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/resources/VorlixResource.h"
#include "app/lobby/account/VorlixSocialLogin.h"
#include "app/lobby/result/ExportDialogs.h"
#include "app/records/C_PlayerRecord.h"
#include "app/records/DeviceText.h"
#include "app/service/Ask.h"
#include "app/service/Strava.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/ui/pictures/ChartScale.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {

// ---- Which ride

bool RideResult::Open(Action<> onClosed) {
  const int64_t id = C_PlayerRecord::GetCatchActID();
  if (id < 1) return false;
  auto& result = VorlixSystem::System->DynamicPage("UI_RiderResult").GetOrAdd<RideResult>();
  result.m_onClosed = std::move(onClosed);
  if (std::exchange(result.m_id, id) != id || !result.m_loading.IsRunning()) result.m_loading = result.Load();
  return true;
}

void RideResult::OnCreated() {
  Page().InitBtnClose({this, &RideResult::Close});
  Page().InitBtnMore({this, &RideResult::OnRiderResultMoreClick});
}

/// What this computer has of a ride that the service didn't get yet.
static std::optional<PersonalActivityWithInfo> GetKeptRide() {
  if (C_PlayerRecord::GetCatchState() != RecordingState::Kept) return {};
  const auto record = C_PlayerRecord::SavedRecord->File().GetLocalRecordData();
  return record ? std::optional(ActivityDataReader::ConvertToNetworkData(*record)) : std::nullopt;
}

static void OpenSaved(SportMode sport, int64_t id, Action<> onClosed) {
  if (C_PlayerRecord::GetCatchActID() != id) C_PlayerRecord::ClearCatch();
  C_PlayerRecord::c_tempActID = id;
  C_PlayerRecord::c_tempActType = int(sport);
  RideResult::Open(std::move(onClosed));
}
void RideResult::OpenPast(int64_t id, Action<> onClosed) { OpenSaved(SportMode::Cycling, id, std::move(onClosed)); }
void RideResult::OpenPastRun(int64_t id, Action<> onClosed) { OpenSaved(SportMode::Running, id, std::move(onClosed)); }

/// A run has no power; all else is shown as for a ride.
static PersonalActivityWithInfo RideOf(const RunningActInfo& run) {
  PersonalActivityWithInfo ride;
  auto& data = ride.Activity;
  data.ID = run.ID, data.MemberID = run.MemberID, data.Type = run.Type, data.Sport = SportMode::Running;
  data.Title = run.Title, data.CreateTime = run.CreateTime, data.EndTime = run.EndTime, data.TimeZone = run.TimeZone;
  data.Distance = run.Distance, data.Duration = run.Duration, data.ElevationGain = run.ElevationGain;
  data.Weight = run.Weight, data.Height = run.Height, data.BurnedCalories = run.BurnedCalories;
  data.AvgHearteRate = run.AvgHearteRate, data.MaxHearteRate = run.MaxHearteRate;
  data.AvgSpeed = run.AvgSpeed, data.MaxSpeed = run.MaxSpeed;
  data.AvgCadence = run.AvgCadence, data.MaxCadence = run.MaxCadence;
  data.TSS = RoundToInt(run.RTSS), data.IF = run.IF, data.RawData = run.RawData;
  ride.DeviceEquip.Device.Model = run.DeviceModel;
  return ride;
}

static std::string GetTitle(ActivityType type, const std::string& title) {
  BaseActivity ride;
  ride.Type = type, ride.Title = title;
  return GetRideTitle(ride, false);
}

Step RideResult::Load() {
  auto& system = *VorlixSystem::System;
  system.OpenLightLoading(TextOf("RIDE_MSG_SENDING"));
  co_await Until([] { return C_PlayerRecord::GetCatchState() != RecordingState::Sending; });
  std::optional<PersonalActivityWithInfo> ride = GetKeptRide();
  if (ride) {
    system.ShowToast(C_PlayerRecord::IsOnDisk() ? "TOAST_MSG_RIDE_KEPT" : "TOAST_MSG_DISK_FULL", 5);
  } else if (SportMode(C_PlayerRecord::GetCatchActType()) == SportMode::Running) {
    auto run = Ask(VorlixDomain::GetRunningActInfo, C_PlayerRecord::GetCatchActID());
    co_await run.Sent;
    if (run) ride = RideOf(*run);
  } else {
    auto sent = Ask(VorlixDomain::GetActivity, C_PlayerRecord::GetCatchActID());
    co_await sent.Sent;
    ride = *sent.Answer;
  }
  system.CloseLightLoading();
  if (!ride) {
    const bool isRefused = C_PlayerRecord::SavedRecord && C_PlayerRecord::GetCatchState() == RecordingState::None;
    system.ShowToast(isRefused ? "TOAST_MSG_RIDE_REFUSED" : "ALERT_MSG_INTERNET_UNSTABLE", 5);
    Close();
    co_return;
  }
  C_PlayerRecord::CatchActivityData(std::make_shared<PersonalActivityWithInfo>(*ride));
  SetResultPage(*ride);
  system.UpdateCoin();  // it may have brought a new level
}

void RideResult::Close() {
  C_PlayerRecord::ClearCatch();
  Page().Close();
  m_onClosed();
}

// ---- How it went

static bool IsGroupRideCode(const std::string& title) {
  return title.size() == 18 && title.starts_with("gr") && title.find_first_not_of("0123456789abcdef", 2) == title.npos;
}

std::string GetRideTitle(const BaseActivity& ride, bool isForStrava) {
  auto& texts = LanguageManager::Instance();
  const std::string title = ride.Title;
  switch (ride.Type) {
    case ActivityType::FreeRide:
      return texts.GetRouteTitle(title);
    case ActivityType::Event:
      return texts.GetEventTitle(title);
    case ActivityType::Competition:
      return texts.GetCompetitionTitle(title);
    case ActivityType::GroupRide:  // one that the service hasn't named yet has its code
      return isForStrava || IsGroupRideCode(title) ? TextOf("RIDE_HEAD_GROUPRIDE") : title;
    default:
      return title;
  }
}

void RideResult::SetResultPage(const PersonalActivityWithInfo& ride) {
  const ZurovActivityData data = ActivityDataReader::ConvertToZurovActivityData(ride);
  auto& page = Page();
  ShowNames(data);
  page.SetDateTimeText(Utility::VorlixFormat(data.Date, true, true));
  page.SetDurationText(FormatDuration(RoundToInt(data.Duration)));
  page.SetDistanceText(Format(data.Distance / 1000, "0.0"));
  page.SetELText(Format(data.ELGain, "0"));
  const bool isRun = ride.Activity.Sport == SportMode::Running;
  const bool hasPower = data.MaxPower > 0;
  const float calories = isRun ? ride.Activity.BurnedCalories : data.KCal;
  page.SetCaloriesText(calories > 0 ? Format(calories, "0") : "");
  page.SetWorkText(Format(data.Work, "#,##0"));
  page.SetTSSState(Format(data.TSS, "0"), MemberInfo::Profile().Gender != GenderType::Female,
                   C_PlayerRecord::GetTssLv(data.TSS), C_PlayerRecord::GetTssMsg(data.TSS), TextScale());
  page.OpenTSSState(hasPower || data.TSS > 0);
  auto known = [](float figure, bool isKnown) { return isKnown ? Format(figure, "0.##") : "–"; };
  page.SetVIText(known(data.VI, data.AvgPower > 0));
  page.SetIFText(known(data.IF, data.FTP > 0));
  page.SetEFText(known(data.EF, data.AvgPulse > 0));
  page.SetPWHRText(known(data.PWHR, data.HasDrift));
  if (isRun && data.Type == int(ActivityType::FreeRide)) page.SetTitleText(TextOf("DATA_HEAD_RUNNING"));
  if (isRun && data.Type == int(ActivityType::GroupRide)) page.SetTitleText(TextOf("RIDE_HEAD_GROUPRUN"));
  page.OpenPowerFigures(hasPower);
  page.Cadence->SetUnit(isRun ? "spm" : "rpm");
  page.Cadence->SetName(isRun ? "DATA_HEAD_AVG_STRIDE_FREQ" : "DATA_HEAD_AVG_CADENCE");
  if (isRun)
    page.SetDeviceInfo("", TextScale());  // what's kept of a run names the computer alone
  else
    ShowDevices(ride.DeviceEquip);
  ShowCharts(data, isRun);
  const int ftp = ride.Activity.FTP;
  if (hasPower && ftp == MemberInfo::Profile().FTP && ftp == GuessFtp(ride.Activity.Weight)) LookForFtpTest(true);
}

/// A new member's FTP is a guess, until the first test. The tests stand among other records, a page at a time.
void RideResult::LookForFtpTest(bool isFirst) {
  VorlixDomain::Instance()->GetCyclingAbility(
      isFirst,
      {this,
       [this](const std::vector<CyclingAbilityData>& list) {
         auto isTest = [](auto& one) { return one.Type == CyclingAbilityType::FTP; };
         if (std::ranges::none_of(list, isTest)) LookForFtpTest(false);
       }},
      {this,
       [this] {
         const std::string ftp = std::to_string(MemberInfo::Profile().FTP);
         Page().OfferFtpTest(Replace(TextOf("RESULT_MSG_FTP_IS_A_GUESS"), "[FTP]", ftp),
                             {this, [this] {
                                Close();
                                Entrance::Open(LobbyButton::FtpTest);
                              }});
       }},
      {});
}

void RideResult::ShowNames(const ZurovActivityData& data) {
  constexpr std::string_view Heads[] = {"", "CHALLENGE", "WORKOUT", "EVENT", "TEST", "COMPETITION", "GROUPRIDE"};
  if (data.Type == 0 || data.Type >= std::size(Heads)) return;
  Page().SetTitleText(TextOf("RIDE_HEAD_" + std::string(Heads[data.Type])));
  Page().SetRouteNameText(GetTitle(ActivityType(data.Type), data.Title));
}

using NumberText = std::string (*)(float);
static std::string Whole(float value) { return Format(value, "0"); }
static std::string Tenths(float value) { return Format(value, value == 0 ? "0" : "0.0"); }
/// Who hardly moves has none.
static std::string PaceOf(float kmh) { return kmh < 1 ? "–" : Utility::GetTimeSpeedWord(kmh); }

/// Hidden when nothing was measured.
static void ShowChart(Page_ResultChart& chart, const std::vector<Vec2>& line, float low, float average, float high,
                      NumberText write) {
  chart.SetActive(high > 0);
  if (high <= 0) return;
  const ChartScale scale(low, high);
  chart.SetMaxText(write(high));
  chart.SetAvgText(write(average));
  chart.SetRawMaxText(write(scale.High));
  chart.SetMidText(write(scale.Middle()));
  chart.SetMinText(write(scale.Low));
  chart.SetChartLine(scale.Place(line));
}

void RideResult::ShowCharts(const ZurovActivityData& data, bool isRun) {
  auto& page = Page();
  page.Power->SetNpText(Format(data.NP, "0"));
  ShowChart(*page.Power, data.Powers, data.MinPower, data.AvgPower, data.MaxPower, Whole);
  ShowChart(*page.Cadence, data.Cadences, data.MinCadence, data.AvgCadence, data.MaxCadence, Whole);
  ShowChart(*page.HeartRate, data.Pulses, data.MinPulse, data.AvgPulse, data.MaxPulse, Whole);
  page.Pace->SetActive(isRun);
  page.Speed->SetActive(!isRun);
  ShowChart(isRun ? *page.Pace : *page.Speed, data.Speeds, data.MinSpeed, data.AvgSpeed, data.MaxSpeed,
            isRun ? PaceOf : Tenths);
  ShowChart(*page.BloodSugar, data.Bloods, data.MinBlood, data.AvgBlood, data.MaxBlood, Whole);
}

void RideResult::ShowDevices(const ActivityEquipDevice& devices) {
  Page().SetDeviceInfo(GetDeviceText(devices.Device.Model, devices.Control.Brand, devices.Control.Model), TextScale());
}

// ---- Taking it home

void RideResult::OnRiderResultMoreClick() {
  VorlixSystem::System->MenuListUI->ShowList({TextOf("BTN_LABEL_SHARETOSTRAVA"), TextOf("BTN_LABEL_EXP_ACTIV_FIT")}, 1,
                                             -1, {this, &RideResult::OnMoreChosen});
}

void RideResult::OnMoreChosen(int index) {
  VorlixSystem::System->MenuListUI->CloseList();
  VorlixSystem::System->SignalUI->CloseSignal();  // what it says of the ride would lie over the dialog's buttons
  if (!C_PlayerRecord::GetCatchData()) return;
  index == 0 ? OpenShareStravaWindow() : OpenExportFitWindow();
}

void RideResult::OpenShareStravaWindow() {
  auto& dialog = *VorlixSystem::System->DynamicPage("UI_SravaUpload").Get<UI_StravaUpload>();
  dialog.SetCallback(GetRideTitle(C_PlayerRecord::GetCatchData()->Activity, true),
                     {this, [this](bool isSharing, const std::string& title, const std::string& words) {
                        if (isSharing) ShareToStrava(title, words);
                      }});
}

/// The ride on the page, also kept on this computer. None when the disk is full, and then the rider is told.
static std::optional<Bytes> MakeFit() {
  std::optional<Bytes> fit;
  if (Guard("FIT file", &C_PlayerRecord::SaveCatchToFitfile)) fit = C_PlayerRecord::GetCatchFitBinaryData();
  if (!fit) VorlixSystem::System->ShowToast("TOAST_MSG_DISK_FULL", 5);
  return fit;
}

/// Once, a member signs in there; after that the tokens are renewed for each ride.
Step RideResult::ShareToStrava(std::string title, std::string words) {
  auto& toast = *VorlixSystem::System->SignalUI;
  toast.ShowLoading(TextOf("TOAST_MSG_SHARE_IN_PROGRESS"), 5);  // who signs in may take long, or think better of it
  SNSOAuth link = MemberInfo::GetSnsInfo(SocialProvider::STRAVA);
  const bool isNew = link.ID.empty(), wasLinked = !link.RefreshToken.empty();
  auto tokens = std::make_shared<std::optional<StravaTokens>>();
  if (!wasLinked) {
    auto& login = VorlixSocialLogin::Instance();
    auto refusal = std::make_shared<std::optional<std::string>>();  // empty for who has signed in
    login.GetInfo(SocialProvider::STRAVA,
                  {this, [refusal](bool isIn, const std::string& text) { *refusal = isIn ? "" : text; }});
    auto hasAnswer = [refusal] { return refusal->has_value(); };
    Until answer(hasAnswer);
    co_await answer;
    if (!(*refusal)->empty()) {
      toast.ShowSignal(**refusal, 4);
      co_return;
    }
    *tokens = StravaTokens{login.GetAccessToken(), login.GetRefreshToken()};
    if (isNew) {
      link = login.GetAccount();
      link.MemberID = MemberInfo::ID();
    }
  } else {
    Action<const std::optional<StravaTokens>&> onTokens = [tokens](const auto& answer) { *tokens = answer; };
    co_await StravaComponent::RefreshStravaToken(link.RefreshToken, onTokens).Outcome();
  }
  if (!*tokens) {
    toast.ShowSignal(TextOf("ERROR_MSG_STRAVA_ERROR_ACCESS_FAILED"), 3);
    co_return;
  }
  if (const StravaTokens& fresh = **tokens; isNew) {
    VorlixDomain::AddSNSLink(
        link, [link] { MemberInfo::AddSNSInfo(link); },
        [](int code) {  // it's shared all the same
          if (code == 409) VorlixSystem::System->ShowToast("LOGIN_SNS_TAKEN", 4);
        });
  } else if (fresh.access_token != std::string(link.AccessToken)) {
    link.AccessToken = fresh.access_token, link.RefreshToken = fresh.refresh_token;
    VorlixDomain::UpdateSNSLink(link);
    MemberInfo::SetSnsToken(SocialProvider::STRAVA, fresh.access_token, fresh.refresh_token);
  }
  const auto fit = MakeFit();
  if (!fit) co_return;
  toast.ShowLoading(TextOf("TOAST_MSG_SHARE_IN_PROGRESS"), 0);
  // The rider may leave the page meanwhile.
  Action<const std::string&> onShared = {
      &toast, [wasLinked](const std::string& error) {
        auto& signal = *VorlixSystem::System->SignalUI;
        if (error.empty()) return signal.ShowWelldone(TextOf("TOAST_MSG_SUCCESS_SHARE_TO_STRAVA"), 3);
        Log::Warning("上傳STAVA失敗{}", error);
        signal.ShowSignal(wasLinked ? error : TextOf("ERROR_MSG_STRAVA_ERROR_ACTIVITY_DATA_INCORRECT"), 3);
      }};
  co_await StravaComponent::UploadActivity((*tokens)->access_token, title, words, *fit, onShared);
}

static std::string SportName(const PersonalActivity& ride) {
  return TextOf(ride.Sport == SportMode::Running ? "DATA_HEAD_RUNNING" : "DATA_HEAD_CYCLING");
}

void RideResult::OpenExportFitWindow() {
  const PersonalActivity& ride = C_PlayerRecord::GetCatchData()->Activity;
  auto& dialog = *VorlixSystem::System->DynamicPage("UI_ExportFit").Get<UI_ExportFit>();
  dialog.SetMailAddress(MemberInfo::Account().Email);
  dialog.SetSport(SportName(ride));
  dialog.SetActivity(GetRideTitle(ride, false));
  dialog.SetDate(Format(ToLocal(ride.CreateTime), "MM/dd/yyyy HH:mm"));
  const int hundredths = int(ride.Duration * 100);
  dialog.SetDuration(fmt::format("{:02}:{:02}:{:02}<size=30>.{:02}</size>", hundredths / 360000, hundredths / 6000 % 60,
                                 hundredths / 100 % 60, hundredths % 100));
  dialog.SetDistance(Format(ride.Distance, "0.#") + "<size=30> km</size>");
  dialog.SetBtnCallback({this, [this, page = Ref<UI_ExportFit>(&dialog)](bool isSending) {
                           if (isSending) SendFit(page->GetMailAddress());
                         }});
}

/// A service on this computer sends nothing, so the rider learns where both lie.
static void TellWhereFitIs() {
  auto& system = *VorlixSystem::System;
  const std::string outbox = OutboxOnThisComputer();
  if (outbox.empty()) return system.SignalUI->ShowWelldone(TextOf("TOAST_MSG_SEND_SUCCESS"), 3);
  system.SignalUI->CloseSignal();
  const std::string fit = ForReaders(fs::path(C_PlayerRecord::GetCatchFitPath()).parent_path());
  const std::string message = Replace(TextOf("RESULT_MSG_FIT_IS_HERE"), "[FIT_FOLDER]", fit);
  system.PopupUI->ShowPopup(Replace(message, "[MAIL_FOLDER]", outbox), TextOf("BTN_LABEL_OK"), TextScale(), {});
}

void RideResult::SendFit(std::string address) {
  const PersonalActivity& ride = C_PlayerRecord::GetCatchData()->Activity;
  const std::string title = GetRideTitle(ride, false);
  auto& toast = *VorlixSystem::System->SignalUI;
  const auto fit = MakeFit();
  if (!fit) return;
  MailData mail;
  mail.Receivers = {address};
  mail.FileName = C_PlayerRecord::GetCatchFitFileName(title);
  mail.File = *fit;
  mail.Subject = Replace(TextOf("SYS_EMAIL_EXP_ACTIV_SUBJECT"), "[ACTIV_TITLE]", title);
  std::string body = TextOf("SYS_EMAIL_EXP_ACTIV_CONTENT_HTML");
  for (auto& [name, value] : std::initializer_list<std::pair<std::string_view, std::string>>{
           {"[display_name]", MemberInfo::Profile().DisplayName},
           {"[ACTIV_TITLE]", title},
           {"[ACTIV_SPORT]", SportName(ride)},
           {"[ACTIV_DATETIME]", Format(ToLocal(ride.CreateTime), "MM/dd/yyyy HH:mm")},
           {"[ACTIV_DURATION]", C_PlayerRecord::GetCatchDurationText()},
           {"[ACTIV_DISTANCE]", Format(ride.Distance, "0.#") + "km"}})
    body = Replace(body, name, EscapeHtml(value));
  mail.HTMLBody = body;
  toast.ShowLoading(TextOf("TOAST_MSG_SEND_IN_PROGRESS"), 0);
  VorlixDomain::SendEmail(mail, {&toast, [] { TellWhereFitIs(); }},
                          {&toast, &UI_Signal::ShowSignal, TextOf("TOAST_MSG_SEND_FAIL"), 3.f});
}

void RideResult::Describe(Description<RideResult>& type) {
  type.Needs<UI_RiderResult>()
      .Operation("Open", &Open)
      .Operation("OpenPast", &OpenPast)
      .Operation("OpenPastRun", &OpenPastRun)
      .Operation("GetTitle", &GetTitle);
}
static const Registered<RideResult> registered;

}  // namespace vorlix
