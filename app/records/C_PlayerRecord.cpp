#include "app/records/C_PlayerRecord.h"

#include <algorithm>

#include "app/core/language/LanguageManager.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"

namespace vorlix {

RecordingHost* C_PlayerRecord::Host = nullptr;
std::shared_ptr<Recording> C_PlayerRecord::RecordFile;
std::shared_ptr<Recording> C_PlayerRecord::SavedRecord;
int64_t C_PlayerRecord::c_tempActID = -1;
int32_t C_PlayerRecord::c_tempActType = -1;
std::shared_ptr<PersonalActivityWithInfo> C_PlayerRecord::c_TempCatchActivity;
std::shared_ptr<RunningActInfo> C_PlayerRecord::c_TempRunningAct;

namespace {

/// The activity at hand, or an empty one.
const PersonalActivity& Ride() {
  static const PersonalActivity none;
  return C_PlayerRecord::c_TempCatchActivity ? C_PlayerRecord::c_TempCatchActivity->Activity : none;
}
const RunningActInfo& Run() {
  static const RunningActInfo none;
  return C_PlayerRecord::c_TempRunningAct ? *C_PlayerRecord::c_TempRunningAct : none;
}

bool IsRunning() { return C_PlayerRecord::RecordFile && C_PlayerRecord::RecordFile->IsRunning(); }

std::string DurationText(float seconds) { return FormatDuration(RoundHalfEven(seconds)); }
std::string FitFileName(DateTime start, const std::string& title) {
  return Format(start, "yyyyMMddHHmm") + "_" + title + ".fit";
}

}  // namespace

void C_PlayerRecord::Reset() {
  Host = nullptr;
  ResetResult();
  ClearCatch();
}

void C_PlayerRecord::StartRecordData(ActivityType type, SportMode sport, std::string_view title, float gradScale,
                                     int offset) {
  RecordFile = Recording::Start(*Host, type, sport, title, gradScale, offset);
}

bool C_PlayerRecord::ReadRecordData(const std::string& path, int offset) {
  RecordFile = Recording::Continue(*Host, path, offset);
  return RecordFile != nullptr;
}

void C_PlayerRecord::SetRawData(const RecordField& data) {
  if (IsRunning()) RecordFile->File().SetRawData(data);
}
void C_PlayerRecord::SetRawDataWithGeo(const RecordField& data) {
  if (IsRunning()) RecordFile->File().SetRawDataWithGeo(data);
}
void C_PlayerRecord::SetRawDataWithSegment(const RecordField& data) {
  if (IsRunning()) RecordFile->File().SetRawDataWithSegment(data);
}
void C_PlayerRecord::SetRawDataWithGeoAndSegment(const RecordField& data) {
  if (IsRunning()) RecordFile->File().SetRawDataWithGeoAndSegment(data);
}
void C_PlayerRecord::SetRawDataForEquipmentChange(const RecordField& data) {
  if (IsRunning()) RecordFile->File().SetRawDataForEquipmentChange(data);
}

// Whoever stops what never began, or was stopped before, must not reach the file of another ride.
void C_PlayerRecord::StopRecordData(bool isSave, bool isComplete, Recording::Stopped callback) {
  if (!IsRunning()) return callback(false, {});
  if (isSave) {
    SavedRecord = RecordFile;
    c_tempActID = RecordFile->ActivityID();
    c_tempActType = RecordFile->Sport();
  }
  RecordFile->Stop(isSave, isComplete, callback);
}

std::string C_PlayerRecord::GetRecordPath() {
  if (IsExistNewData()) return RecordFile->File().GetFilePath().string();
  Log::Info("No activity file was created");
  return "";
}

bool C_PlayerRecord::IsOnDisk() {
  auto& recording = IsRunning() ? RecordFile : SavedRecord;
  return !recording || recording->File().IsWritten();
}

void C_PlayerRecord::DeleteRecordFile() {
  if (IsExistNewData()) RecordFile->DeleteFile();
  ResetResult();
}

void C_PlayerRecord::BeginCheckActData(const std::string& memberId) { Recording::SendLeftOver(Host, memberId); }

std::string C_PlayerRecord::GetEquipJsonText() { return ToJson(Recording::DevicesOf(Host->GetContext())); }

std::string C_PlayerRecord::GetEquipControl() {
  auto control = Host->GetContext().devices[4];
  return control && !control->model.empty() ? control->model : "No Device";
}

int C_PlayerRecord::DegToSemi(double degree) {
  return int(std::clamp(degree * GPS_DEG_TO_SEMI, -2147483648.0, 2147483647.0));
}

void C_PlayerRecord::ClearCatch() {
  c_TempCatchActivity = nullptr;
  c_TempRunningAct = nullptr;
  SavedRecord = nullptr;
  c_tempActID = c_tempActType = -1;
}

float C_PlayerRecord::GetCatchDistance() { return Ride().Distance; }
DateTime C_PlayerRecord::GetCatchCreateTime() { return Ride().CreateTime; }
std::string C_PlayerRecord::GetCatchDurationText() { return DurationText(Ride().Duration); }

void C_PlayerRecord::SaveCatchToFitfile() {
  if (!c_TempCatchActivity) return;
  const RecordingContext context = Host->GetContext();
  RecordFileIO::NetActToSaveFitfile(context.dataFolder, *c_TempCatchActivity, Recording::FitRiderOf(context));
}
Bytes C_PlayerRecord::GetFit(const PersonalActivityWithInfo& ride) {
  return FitFileHandler::ConvertToFitFormat(ride, Recording::FitRiderOf(Host->GetContext()));
}
std::string C_PlayerRecord::GetCatchFitPath() {
  return FitFileHandler::GetFitFilePath(Host->GetContext().dataFolder, Ride().MemberID, Ride().GetFitName()).string();
}
std::string C_PlayerRecord::GetCatchFitFileName(const std::string& title) {
  return FitFileName(Ride().CreateTime, title);
}
std::optional<Bytes> C_PlayerRecord::GetCatchFitBinaryData() {
  return RecordFileIO::GetFitFileBinaryData(Host->GetContext().dataFolder, Ride().MemberID, Ride().GetFitName());
}

float C_PlayerRecord::GetTempRunningDistance() { return Run().Distance; }
DateTime C_PlayerRecord::GetTempRunningTime() { return Run().CreateTime; }
std::string C_PlayerRecord::GetTempRunningDurationText() { return DurationText(Run().Duration); }
Bytes C_PlayerRecord::GetTempRunningFit() {
  return FitFileHandler::ConvertToFitFormat(Run(), Recording::FitRiderOf(Host->GetContext()));
}
std::string C_PlayerRecord::GetTempRunningFileName(const std::string& title) {
  return FitFileName(Run().CreateTime, title);
}

std::string C_PlayerRecord::GetTssMsg(float tss) {
  constexpr std::string_view Words[] = {"TSS_RESULT_EASY", "TSS_RESULT_COOL", "TSS_RESULT_WOW", "TSS_RESULT_EPIC"};
  return TextOf(Words[GetTssLv(tss)]);
}

void C_PlayerRecord::Describe(Description<C_PlayerRecord>& type) {
  type.Operation("StartRecordData", &StartRecordData)
      .Operation("StopRecordData", &StopRecordData)
      .Operation("BeginCheckActData", &BeginCheckActData)
      .Operation("IsExistNewData", &IsExistNewData)
      .Operation("GetEquipJsonText", &GetEquipJsonText)
      .Operation("GetEquipControl", &GetEquipControl)
      .Operation("GetSpeedMode", &Recording::GetSpeedMode)
      .Operation("DegToSemi", &DegToSemi)
      .Operation("ClearCatch", &ClearCatch)
      .Operation("GetCatchActID", &GetCatchActID)
      .Operation("GetCatchActType", &GetCatchActType)
      .Operation("GetCatchState", &GetCatchState)
      .Operation("GetCatchData", &GetCatchData)
      .Operation("CatchActivityData", &CatchActivityData)
      .Offers<&GetTssLv, &GetTssMsg, &GetDeviceName>()
      .Operation("GetTempRunningData", &GetTempRunningData)
      .Operation("CatchRunningAData", &CatchRunningAData)
      .Operation("GetTempRunningDistance", &GetTempRunningDistance)
      .Operation("GetTempRunningTime", &GetTempRunningTime)
      .Operation("GetTempRunningDurationText", &GetTempRunningDurationText)
      .Operation("GetTempRunningFileName", &GetTempRunningFileName);
}

static const Registered<C_PlayerRecord> registered;
static const ResetByNewApp reset(&C_PlayerRecord::Reset);

}  // namespace vorlix
