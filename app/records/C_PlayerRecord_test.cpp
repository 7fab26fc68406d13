#include "app/records/C_PlayerRecord.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unicode/timezone.h>
#include <unistd.h>

#include <deque>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

const DateTime Morning = DateTime::Of(2024, 3, 1, 8, 30, 15);

/// Takes uploads and answers them when the test says so.
struct FakeHost : RecordingHost {
  struct Upload {
    LocalRecordData record;
    Action<PersonalActivityResponse> onSuccess;
    Action<int> onFailed;
    std::shared_ptr<Completion> isOver = std::make_shared<Completion>();
    void Answer(int code) { Attempt(code), isOver->Complete(); }
    void Attempt(int code) { code == 201 ? onSuccess({record.ID}) : onFailed(code); }
  };
  RecordingContext context;
  std::deque<Upload> uploads;
  std::vector<std::string> glucoseFiles;

  RecordingContext GetContext() override { return context; }
  Step RetryUploadSportRecord(LocalRecordData record, Action<PersonalActivityResponse> onSuccess,
                              Action<int> onFailed) override {
    uploads.push_back({record, onSuccess, onFailed});
    co_await std::shared_ptr(uploads.back().isOver);
  }
  void UploadGlucoseFit(const std::string& fileName, const Bytes& fit) override {
    glucoseFiles.push_back(fmt::format("{} {}", fileName, AsText(ByteView(fit).subspan(8, 4))));
  }
};

struct PlayerRecordTest : testing::Test {
  FakeHost host;
  std::vector<std::string> outcomes;

  PlayerRecordTest() {
    Clock::Drive(Morning);
    C_PlayerRecord::Host = &host;
    host.context.dataFolder = fs::temp_directory_path() / ("vorlix-player-" + ToHex(RandomBytes(6)));
    host.context.memberId = 1234;
    host.context.member.Weight = 70.5f;
    host.context.minRecordTime = 60;
  }
  ~PlayerRecordTest() override {
    NewApp();
    Delete(host.context.dataFolder);
  }

  /// Rides so many seconds and gives the file's path.
  fs::path Ride(int seconds, ActivityType type = ActivityType::FreeRide) {
    C_PlayerRecord::StartRecordData(type, SportMode::Cycling, "coast", 1, 0);
    for (int t = 1; t <= seconds; ++t) {
      Clock::Advance(1);
      RecordField second;
      second.Power = 200;
      second.TotalTime = float(t);
      C_PlayerRecord::SetRawData(second);
    }
    return C_PlayerRecord::GetRecordPath();
  }
  void Stop(bool isSave = true) {
    C_PlayerRecord::StopRecordData(isSave, true, [this](bool isSent, PersonalActivityResponse answer) {
      outcomes.push_back(fmt::format("{} {}", isSent, answer.ActivityID));
    });
  }
  static size_t Samples(const LocalRecordData& record) {
    return ActivityDataReader::ParseRawData(record.RawDatas).size();
  }
};

TEST_F(PlayerRecordTest, BeginsWithWhoRidesAndWithWhat) {
  icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("America/St_Johns"));  // UTC-3:30
  host.context.speedMode = SpeedMode::Speed;
  host.context.devices[4] = UsedDevice{"Maker", "T-1", "AA:BB", SourceType::BLE};
  C_PlayerRecord::StartRecordData(ActivityType::Event, SportMode::Running, "coast", 0.5f, 2500);
  icu::TimeZone::adoptDefault(icu::TimeZone::detectHostTimeZone());

  auto record = C_PlayerRecord::RecordFile->File().GetLocalRecordData().value();
  EXPECT_EQ(C_PlayerRecord::GetRecordPath(), host.context.dataFolder / "Activity/1234/20240301083017.activty");
  EXPECT_EQ(record.ID, 2403010830171234);
  EXPECT_EQ(Format(record.CreateTime, "HH:mm:ss.f"), "08:30:17.5");
  EXPECT_THAT((std::array<int, 5>{int(record.Type), record.Sport, record.FTP, record.SpeedInput, record.TimeZone}),
              ElementsAre(3, 1, 130, 2, -3));
  auto devices = FromJson<ActivityEquipDevice>(record.Equip);
  EXPECT_EQ(devices.Control.Model, "T-1");
  EXPECT_EQ(devices.Control.Source, SourceType::BLE);
  EXPECT_EQ(devices.Power.Model, "Unknown");
  EXPECT_EQ(C_PlayerRecord::GetEquipControl(), "T-1");
  EXPECT_EQ(C_PlayerRecord::DegToSemi(-33.8688), -404070523);
}

// The answer may come when the next ride is under way.
TEST_F(PlayerRecordTest, AnAnswerConcernsTheRideThatWasSent) {
  host.context.glucoseUser = "user7";
  auto first = Ride(3);
  Stop();
  EXPECT_EQ(C_PlayerRecord::c_tempActID, 2403010830151234);
  EXPECT_EQ(C_PlayerRecord::c_tempActType, 0);
  Clock::Advance(5);
  auto second = Ride(1);
  host.uploads.at(0).Answer(201);
  EXPECT_FALSE(fs::exists(first));
  EXPECT_TRUE(fs::exists(second));
  EXPECT_EQ(C_PlayerRecord::GetRecordPath(), second);
  EXPECT_THAT(outcomes, ElementsAre("true 2403010830151234"));
  EXPECT_THAT(host.glucoseFiles, ElementsAre("user7_20240301083015.fit .FIT"));
}

TEST_F(PlayerRecordTest, OnlyWhatTheServiceCannotUseIsDeleted) {
  using enum RecordingState;
  for (auto [code, state] : {std::pair(400, None), std::pair(409, Sent), std::pair(500, Kept), std::pair(0, Kept)}) {
    auto path = Ride(1);
    EXPECT_EQ(C_PlayerRecord::RecordFile->GetState(), Running);
    Stop();
    EXPECT_EQ(C_PlayerRecord::GetCatchState(), Sending);
    host.uploads.back().Answer(code);
    EXPECT_EQ(C_PlayerRecord::GetCatchState(), state) << code;
    EXPECT_EQ(fs::exists(path), state == Kept) << code;
    EXPECT_EQ(fs::exists(path.replace_extension(".copyact")), state == None) << "the service may be wrong";
    EXPECT_EQ(C_PlayerRecord::IsExistNewData(), state == Kept) << code;
    EXPECT_EQ(std::exchange(outcomes, {}).at(0).substr(0, 4), state == Sent ? "true" : "fals") << code;
  }
  auto path = Ride(1);
  Stop(false);
  EXPECT_FALSE(fs::exists(path));
  EXPECT_EQ(host.uploads.size(), 4u);
  EXPECT_THAT(outcomes, ElementsAre("false 0"));
}

TEST_F(PlayerRecordTest, ASignInDuringTheUploadSendsNothingTwice) {
  auto path = Ride(3);
  Stop();
  C_PlayerRecord::BeginCheckActData("1234");
  host.uploads[0].Attempt(500);
  C_PlayerRecord::BeginCheckActData("1234");
  EXPECT_EQ(host.uploads.size(), 1u) << "it's tried again by itself";
  host.uploads[0].Answer(201);
  EXPECT_EQ(C_PlayerRecord::GetCatchState(), RecordingState::Sent);
  EXPECT_FALSE(fs::exists(path));
  EXPECT_THAT(outcomes, ElementsAre("false 0")) << "said once";
}

TEST_F(PlayerRecordTest, ASignInThatEndsInMidRideLosesNothing) {
  Ride(3);
  host.context = {.dataFolder = host.context.dataFolder};
  Stop();
  EXPECT_EQ(host.uploads.at(0).record.MemberID, 1234);
  host.uploads[0].Answer(401);
  EXPECT_EQ(C_PlayerRecord::GetCatchState(), RecordingState::Kept);
}

TEST_F(PlayerRecordTest, StoppingWhatNeverBeganHarmsNothing) {
  Stop(false);
  auto kept = Ride(1);
  Stop();
  host.uploads[0].Answer(500);
  Stop(false);
  EXPECT_TRUE(fs::exists(kept));
  EXPECT_THAT(outcomes, ElementsAre("false 0", "false 0", "false 0"));
}

TEST_F(PlayerRecordTest, SendsWhatEarlierRidesLeft) {
  auto cut = [](const fs::path& path, size_t size) { WriteFile(path, ReadFile(path)->substr(0, size)); };
  auto diedShort = Ride(59, ActivityType::Workout);
  auto diedLong = Ride(61, ActivityType::Workout);
  auto torn = Ride(10);
  cut(torn, fs::file_size(torn) - 5);
  auto begun = Ride(0);
  cut(begun, 30);
  Clock::Advance(1);
  auto unridden = Ride(0);
  Clock::Advance(1);
  auto useless = Ride(1), known = Ride(1), unlucky = Ride(1), running = Ride(1);

  C_PlayerRecord::BeginCheckActData("1234");
  int codes[] = {201, 201, 400, 409, 500};
  for (size_t i = 0; i < 5; ++i) {
    ASSERT_EQ(host.uploads.size(), i + 1) << "one after the other";
    host.uploads[i].Answer(codes[i]);
  }
  EXPECT_EQ(host.uploads.size(), 5u);
  EXPECT_EQ(Samples(host.uploads[0].record), 61u);
  EXPECT_EQ(host.uploads[0].record.EndTime.SecondsSince(host.uploads[0].record.CreateTime), 61);
  EXPECT_EQ(Samples(host.uploads[1].record), 9u);
  for (auto& gone : {diedShort, diedLong, torn, begun, unridden, useless, known})
    EXPECT_FALSE(fs::exists(gone)) << gone;
  EXPECT_TRUE(fs::exists(unlucky));
  EXPECT_TRUE(fs::exists(running)) << "it isn't over yet";
}

TEST_F(PlayerRecordTest, KeepsARideWhoseBeginningIsDamaged) {
  auto path = Ride(5);
  C_PlayerRecord::ResetResult();
  WriteFile(path, ReadFile(path)->replace(11, 1, "?"));
  C_PlayerRecord::BeginCheckActData("1234");
  EXPECT_TRUE(host.uploads.empty()) << "nobody knows when it was";
  EXPECT_FALSE(fs::exists(path));
  EXPECT_TRUE(fs::exists(path.replace_extension(".copyact")));
}

TEST_F(PlayerRecordTest, ARideIsAsLongWhateverTheClockIsSetTo) {
  for (double jump : {-3 * 3600.0, -80.0, 5 * 3600.0}) {
    SCOPED_TRACE(jump);
    auto workout = Ride(100, ActivityType::Workout);
    const double ridden = Clock::RealTime();
    Clock::Drive(Clock::UtcNow().AddSeconds(jump - ridden));
    Clock::Advance(ridden);
    RecordField finish;
    finish.TotalTime = 100;
    finish.Timestamp = Clock::UtcNow().UnixMilliseconds();
    C_PlayerRecord::SetRawDataWithSegment(finish);
    Stop();
    host.uploads.back().Answer(500);
    const size_t tries = host.uploads.size();
    C_PlayerRecord::BeginCheckActData("1234");
    ASSERT_EQ(host.uploads.size(), tries + 1) << "it isn't too short for a workout";
    const auto& record = host.uploads.back().record;
    EXPECT_NEAR(record.EndTime.SecondsSince(record.CreateTime), 100, 0.01);
    ForEachGroup(record.RawDatas, [&](std::span<const SampleField> group) {
      for (auto [tag, value] : group)
        if (tag == SampleTag::RealTimestamp)
          EXPECT_NEAR(value / 1000, double(record.CreateTime.UnixMilliseconds()) / 1000 + 100, 0.01)
              << "so races count";
    });
    host.uploads.back().Answer(201);
    EXPECT_FALSE(fs::exists(workout));
  }
}

TEST_F(PlayerRecordTest, ARideOfTheSameSecondStaysBesideTheOther) {
  auto first = Ride(5);
  Stop();
  host.uploads.at(0).Answer(500);
  Clock::Drive(Morning);
  EXPECT_NE(Ride(1), first);
  EXPECT_EQ(Samples(ActivityDataReader::ReadActivityFile(first)->record), 5u);
}

// Neither does the service take it: then it's written as soon as there's room.
TEST_F(PlayerRecordTest, AFullDiskLosesNoRideThatHasEnded) {
  Log::SetLevel(Log::Level::Error);
  const fs::path place = host.context.dataFolder / "Activity/1234/20240301083015.activty";
  fs::create_directories(place);
  Ride(10);
  EXPECT_FALSE(C_PlayerRecord::IsOnDisk());
  Stop();
  host.uploads.at(0).Answer(0);
  EXPECT_FALSE(C_PlayerRecord::IsOnDisk());
  Delete(place);
  for (int i = 0; i < 5; ++i) Clock::Advance(1), Steps::RunFrame();
  EXPECT_TRUE(C_PlayerRecord::IsOnDisk());
  C_PlayerRecord::BeginCheckActData("1234");
  ASSERT_EQ(host.uploads.size(), 2u);
  EXPECT_EQ(Samples(host.uploads[1].record), 10u);
  host.uploads[1].Answer(201);
  Log::SetLevel(Log::Level::Info);
}

TEST_F(PlayerRecordTest, AKilledAppLosesNoSecond) {
  int ready[2];
  ASSERT_EQ(pipe(ready), 0);
  pid_t app = fork();
  if (app == 0) {
    auto path = Ride(100).string();
    if (write(ready[1], path.c_str(), path.size() + 1) > 0) pause();
    _exit(1);
  }
  char path[512] = {};
  ASSERT_GT(read(ready[0], path, sizeof path), 0);
  kill(app, SIGKILL);
  waitpid(app, nullptr, 0);
  close(ready[0]), close(ready[1]);

  // It can be ridden on, and is sent if it isn't.
  const fs::path moved = "/home/before" / fs::path(path).lexically_relative(host.context.dataFolder);
  ASSERT_TRUE(C_PlayerRecord::ReadRecordData(moved, 0)) << "whatever the home folder was called";
  RecordField next;
  next.TotalTime = 101;
  C_PlayerRecord::SetRawData(next);
  C_PlayerRecord::ResetResult();
  EXPECT_FALSE(C_PlayerRecord::ReadRecordData(std::string(path) + "x", 0));
  C_PlayerRecord::BeginCheckActData("1234");
  ASSERT_EQ(host.uploads.size(), 1u);
  EXPECT_EQ(Samples(host.uploads[0].record), 101u);
  host.uploads[0].Answer(201);
}

TEST_F(PlayerRecordTest, OnlyWhatWasCutOffCanGoOn) {
  const std::string path = Ride(100).string();
  EXPECT_FALSE(C_PlayerRecord::IsOver(path));
  Stop();
  EXPECT_TRUE(C_PlayerRecord::IsOver(path)) << "it's kept";
  host.uploads.at(0).Answer(201);
  EXPECT_TRUE(C_PlayerRecord::IsOver(path)) << "the service has it";
}

TEST_F(PlayerRecordTest, KeepsTheLastActivityAsFit) {
  EXPECT_EQ(C_PlayerRecord::GetCatchDurationText(), "00:00:00");
  auto activity = std::make_shared<PersonalActivityWithInfo>();
  activity->Activity.MemberID = 1234;
  activity->Activity.CreateTime = Morning;
  activity->Activity.Duration = 3661.5f;
  C_PlayerRecord::CatchActivityData(activity);
  EXPECT_EQ(C_PlayerRecord::GetCatchDurationText(), "01:01:02");
  EXPECT_EQ(C_PlayerRecord::GetCatchFitFileName("Coast Road"), "202403010830_Coast Road.fit");
  EXPECT_FALSE(C_PlayerRecord::GetCatchFitBinaryData());
  C_PlayerRecord::SaveCatchToFitfile();
  EXPECT_TRUE(fs::exists(host.context.dataFolder / "Fit/1234/20240301083015.fit"));
  EXPECT_EQ(AsText(ByteView(*C_PlayerRecord::GetCatchFitBinaryData()).subspan(8, 4)), ".FIT");
  C_PlayerRecord::ClearCatch();
  EXPECT_FALSE(C_PlayerRecord::GetCatchData());
}

}  // namespace
}  // namespace vorlix
