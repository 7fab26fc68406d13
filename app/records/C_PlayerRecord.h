// The app's one current recording, and the activity that was saved last: what ride, result page and scripts share.
#pragma once
#include "app/records/Recording.h"

namespace vorlix {

class C_PlayerRecord {
 public:
  static constexpr double GPS_DEG_TO_SEMI = 11930464.711111112;

  /// To be set before anything else is called.
  static RecordingHost* Host;
  static std::shared_ptr<Recording> RecordFile;
  static std::shared_ptr<Recording> SavedRecord;                         // stopped and saved last, until `ClearCatch`
  static int64_t c_tempActID;                                            // of the activity saved last; -1 for none
  static int32_t c_tempActType;                                          // its sport; -1 for none
  static std::shared_ptr<PersonalActivityWithInfo> c_TempCatchActivity;  // the one on the result page
  static std::shared_ptr<RunningActInfo> c_TempRunningAct;
  static void Reset();  // for a new app

  static void StartRecordData(ActivityType type, SportMode sport, std::string_view title, float gradScale, int offset);
  static bool ReadRecordData(const std::string& path, int offset);
  /// Whether the ride in that file was ended, so that nobody can go on with it.
  static bool IsOver(const std::string& path) { return Recording::IsOver(*Host, path); }
  static void SetRawData(const RecordField& data);
  static void SetRawDataWithGeo(const RecordField& data);
  static void SetRawDataWithSegment(const RecordField& data);
  static void SetRawDataWithGeoAndSegment(const RecordField& data);
  static void SetRawDataForEquipmentChange(const RecordField& data);
  static void StopRecordData(bool isSave, bool isComplete, Recording::Stopped callback = {});
  /// Empty without a recording.
  static std::string GetRecordPath();
  /// Forgets the recording; its file stays.
  static void ResetResult() { RecordFile = nullptr; }
  static void DeleteRecordFile();
  /// Where the ride of `GetCatchActID` is on its way home. While it's being sent, the service doesn't know it yet.
  static RecordingState GetCatchState() { return SavedRecord ? SavedRecord->GetState() : RecordingState::None; }
  /// Whether all of the recording, or of the ride saved last, is on the disk.
  static bool IsOnDisk();
  static bool IsExistNewData() { return RecordFile && RecordFile->HasFile(); }
  /// Sends what earlier rides left.
  static void BeginCheckActData(const std::string& memberId);

  static std::string GetEquipJsonText();
  static std::string GetEquipControl();
  static int DegToSemi(double degree);

  static void ClearCatch();
  static int64_t GetCatchActID() { return c_tempActID; }
  static int GetCatchActType() { return c_tempActType; }
  static std::shared_ptr<PersonalActivityWithInfo> GetCatchData() { return c_TempCatchActivity; }
  static void CatchActivityData(std::shared_ptr<PersonalActivityWithInfo> data) { c_TempCatchActivity = data; }
  static std::shared_ptr<RunningActInfo> GetTempRunningData() { return c_TempRunningAct; }
  static void CatchRunningAData(std::shared_ptr<RunningActInfo> data) { c_TempRunningAct = data; }

  // Of the activity on the result page.
  static float GetCatchDistance();  // km
  static DateTime GetCatchCreateTime();
  static std::string GetCatchDurationText();
  static void SaveCatchToFitfile();
  /// Any ride of the member's, as a file for others.
  static Bytes GetFit(const PersonalActivityWithInfo& ride);
  static std::string GetCatchFitPath();
  /// For others to read: "202403010830_" and the title.
  static std::string GetCatchFitFileName(const std::string& title);
  /// None unless it was saved.
  static std::optional<Bytes> GetCatchFitBinaryData();

  // What a ride's stress comes to: four levels from 0, and a word for each.
  static constexpr float c_tss_lv01 = 75, c_tss_lv02 = 150, c_tss_lv03 = 225;
  static int GetTssLv(float tss) { return (tss >= c_tss_lv01) + (tss >= c_tss_lv02) + (tss >= c_tss_lv03); }
  static std::string GetTssMsg(float tss);
  /// What a phone or computer is sold as, by its model.
  static std::string GetDeviceName(const std::string& model);

  static float GetTempRunningDistance();  // km
  static DateTime GetTempRunningTime();
  static std::string GetTempRunningDurationText();
  static Bytes GetTempRunningFit();
  static std::string GetTempRunningFileName(const std::string& title);

  static void Describe(Description<C_PlayerRecord>& type);
};

}  // namespace vorlix
