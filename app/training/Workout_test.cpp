#include <gmock/gmock.h>

#include "app/training/Ftp.h"
#include "app/training/modes/FTPManager.h"
#include "app/training/modes/PowerLamps.h"
#include "app/training/modes/WorkoutMode.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/workouts/LessonFiles.h"

namespace vorlix {
namespace {

/// A workout on a ride that only has a clock. Its rider's FTP is the usual one, 130 W.
struct WorkoutTest : testing::Test {
  std::shared_ptr<RideFrame> now = std::make_shared<RideFrame>();
  std::shared_ptr<WorkoutMode> mode;

  WorkoutTest() { VorlixSystem::CurrentIntensity = 0; }
  ~WorkoutTest() override { VorlixSystem::CurrentIntensity = 0; }
  void Make(const char* blocks, WorkoutRules rules = {.StopsWithRider = false}) {
    auto lesson = LessonFiles::GetLesson(
        fmt::format("<workout_file><author/><name/><description/><sportType/><workout>{}</workout></workout_file>",
                    blocks),
        "x");
    mode = std::make_shared<WorkoutMode>(rules, LessonRideInfo::Of(lesson.value()));
    mode->Now = now;
    now->IsRecording = now->MayMove = true;
  }
  /// What the trainer is asked for so many seconds ahead: "26 W" or "1 %".
  std::string AskedAt(float seconds, float ahead = 0) {
    now->RecordSeconds = seconds;
    mode->OnRiderUpdate(false);
    return Asked(ahead);
  }
  std::string Asked(float ahead = 0) {
    bool isSlope = false;
    const float value = mode->GetCustomDampingParameter(false, ahead, isSlope);
    return fmt::format("{:.0f} {}", value, isSlope ? "%" : "W");
  }
  /// Ten frames a second. Between the two last times the trainer is out of reach.
  void Ride(double seconds, int (*watts)(double), double lostFrom, double lostTo) {
    Clock::Drive(DateTime::Of(2026, 1, 1));
    for (double t = 0; t < seconds; t += 0.1) {
      Clock::Advance(0.1);
      now->RecordSeconds = float(t);
      now->Devices.PowerWatts = watts(t);
      now->Devices.IsPowerLost = t >= lostFrom && t < lostTo;
      mode->OnRiderUpdate(false);
    }
    Clock::Reset();
  }
};

TEST_F(WorkoutTest, EachBlockAsItBegins) {
  Make(R"(<Warmup Duration="100" PowerLow="0.5" PowerHigh="1"/><IntervalsT Repeat="2" OnDuration="10" OffDuration="20"
          OnPower="2" OffPower="0.5"/><FreeRide Duration="60" FlatRoad="1"/><SteadyState Duration="60" Power="1"/>)");
  EXPECT_EQ(Asked(), "65 W") << "nobody falls into a hole at the start";
  for (auto [seconds, asked] : {std::pair(0.f, "65 W"),
                                {50.f, "98 W"},
                                {99.9f, "130 W"},
                                {100.f, "260 W"},
                                {110.f, "65 W"},
                                {130.f, "260 W"},
                                {140.f, "65 W"},
                                {160.f, "1 %"},
                                {220.f, "130 W"}})
    EXPECT_EQ(AskedAt(seconds), asked) << seconds;
}

TEST_F(WorkoutTest, ATrainerHearsOfTheNextBlockEarlyButNeverMixesAGradeWithAPower) {
  Make(R"(<SteadyState Duration="100" Power="1"/><SteadyState Duration="100" Power="2"/><FreeRide Duration="60"/>)");
  EXPECT_EQ(AskedAt(99.9f, 0.25f), "260 W");
  EXPECT_EQ(Asked(), "130 W");
  EXPECT_EQ(AskedAt(199.9f, 0.25f), "260 W") << "not one percent, and not a grade of 260";
}

TEST_F(WorkoutTest, HarderEasierAndAfterARest) {
  Make(R"(<SteadyState Duration="100" Power="1"/>)");
  EXPECT_EQ(AskedAt(1), "130 W");
  VorlixSystem::CurrentIntensity = 0.1f;
  EXPECT_EQ(Asked(), "143 W");
  VorlixSystem::CurrentIntensity = -1;
  EXPECT_EQ(Asked(), "0 W");
  VorlixSystem::CurrentIntensity = 0;

  Clock::Drive(DateTime::Of(2026, 1, 1));
  for (int i = 0; i < 60; ++i) Clock::Advance(0.05), mode->OnRiderUpdate(true);
  EXPECT_EQ(Asked(), "32 W") << "a quarter to start again with";
  for (int i = 0; i < 13; ++i) Clock::Advance(0.05), mode->OnRiderUpdate(false);
  EXPECT_EQ(Asked(), "83 W");
  for (int i = 0; i < 13; ++i) Clock::Advance(0.05), mode->OnRiderUpdate(false);
  EXPECT_EQ(Asked(), "130 W");
  Clock::Reset();
}

/// Which of the rider's efforts counts as reached, seen by the plan.
TEST_F(WorkoutTest, AShortDropOutCostsNoBlock) {
  struct {
    const char* what;
    int (*watts)(double);
    double lostFrom, lostTo;
    bool isReached;
  } const rides[] = {
      {"at once", [](double) { return 260; }, 0, 0, true},
      {"a late start", [](double t) { return t < 3 ? 130 : 260; }, 0, 0, false},
      {"a rider who gives up", [](double t) { return t < 12 ? 260 : 130; }, 0, 0, false},
      {"a short drop-out", [](double t) { return t >= 10 && t < 11.5 ? 0 : 260; }, 10, 11.5, true},
      {"the same as a rest", [](double t) { return t >= 10 && t < 11.5 ? 0 : 260; }, 0, 0, false},
      {"a long one", [](double t) { return t >= 5 && t < 15 ? 0 : 260; }, 5, 15, false},
  };
  for (auto& ride : rides) {
    Make(R"(<SteadyState Duration="20" Power="2"/><SteadyState Duration="20" Power="1"/>)");
    Ride(20.1, ride.watts, ride.lostFrom, ride.lostTo);
    EXPECT_EQ(mode->GetReached(), int(ride.isReached)) << ride.what;
  }
}

/// The FTP test from its twenty minutes on.
struct FtpRide : WorkoutMode {
  static constexpr auto Time = FTPManager::TimeMode::Shorter;
  explicit FtpRide(std::shared_ptr<RideFrame> now)
      : WorkoutMode({.StopsWithRider = false}, FTPManager::MakeRide(Time, 150, 200)) {
    Now = std::move(now);
    JumpTo(FTPManager::TestPartOf(Time));
  }
  void OnFtpTested(std::optional<int> watts) override { found = watts; }
  std::optional<int> found = -1;
};

TEST_F(WorkoutTest, NobodyHasAnFtpThatHeDidNotRide) {
  struct {
    const char* what;
    int (*watts)(double);
    double lostFrom, lostTo;
    std::optional<int> ftp;
  } const rides[] = {
      {"all of it", [](double) { return 280; }, 0, 0, 266},
      {"a short drop-out", [](double t) { return t >= 600 && t < 610 ? 0 : 280; }, 600, 610, 266},
      {"a trainer that's gone", [](double t) { return t < 300 ? 280 : 0; }, 300, 1300, {}},
      {"a rider who gives up", [](double t) { return t < 1000 ? 280 : 0; }, 0, 0, {}},
      {"nobody", [](double) { return 0; }, 0, 0, {}},
  };
  for (auto& ride : rides) {
    *now = {.IsRecording = true, .MayMove = true};
    const auto test = std::make_shared<FtpRide>(now);
    mode = test;
    Ride(1200.1, ride.watts, ride.lostFrom, ride.lostTo);
    EXPECT_EQ(test->found, ride.ftp) << ride.what;
  }
}

TEST(WorkoutTests, HaveALevelForTheirLength) {
  for (auto [seconds, perKilogram, isMan, level] : {std::tuple(6, 16.f, true, "HIGH"),
                                                    {6, 16.f, false, "DEVELOPMENT"},
                                                    {6, 23.f, true, "ELITE"},
                                                    {30, 5.9f, true, "BEGINNER"},
                                                    {30, 5.f, false, "NORMAL"},
                                                    {240, 6.f, true, "NORMAL"}})
    EXPECT_EQ(WorkoutMode::LevelOfTest(seconds, perKilogram, isMan), level) << seconds << " s at " << perKilogram;
}

TEST(FtpTest, ScheduleAndResult) {
  using Mode = FTPManager::TimeMode;
  const auto ride = FTPManager::MakeRide(Mode::Shorter, 150, 200);
  std::vector<int> watts;
  for (auto& input : ride.Inputs)
    watts.push_back(input.IsSlope ? -int(input.StartInput) : RoundToInt(input.StartInput * 200));
  EXPECT_THAT(watts, testing::ElementsAre(45, 135, 165, 195, 90, 165, 180, 82, -3, -3));
  EXPECT_EQ(ride.Duration, 45 * 60);
  EXPECT_EQ(FTPManager::MakeRide(Mode::Standard, 150, 200).Inputs.at(FTPManager::TestPartOf(Mode::Standard)).StartTime,
            2580);
  EXPECT_EQ(FtpOfTwentyMinutes(300), 285);
  EXPECT_EQ(FtpOfTwentyMinutes(60), 57);
  EXPECT_EQ(UsableFtp(57), 75);
  for (auto [watts, lamp] : {std::pair{-5, -1}, {0, -1}, {17, 0}, {18, 1}, {600, 27}})
    EXPECT_EQ(PowerLamps::LampOf(watts), lamp) << watts;
}

/// What a coach would ask first, of each workout that comes with the app.
TEST(WorkoutContent, BeginsAndEndsEasilyAndSpeaksBothLanguages) {
  const fs::path content = fs::path(SOURCE_FOLDER) / "content";
  const std::string texts = ReadFile(content / "texts/languages_ride_data.txt").value();
  auto isTranslated = [&](const std::string& key) { return texts.find("\nERG_" + ToUpper(key) + " ") != texts.npos; };
  const auto files = ListFiles(content / "workouts/vorlix", ".xml");
  EXPECT_GE(files.size(), 12u);
  for (auto& file : files) {
    const auto lesson = LessonFiles::GetLesson(ReadFile(file).value(), file.stem().string());
    ASSERT_TRUE(lesson) << file;
    const auto ride = LessonRideInfo::Of(*lesson);
    EXPECT_EQ(ride.Duration, lesson->Duration) << file;
    EXPECT_TRUE(ride.Duration >= 20 * 60 && ride.Duration <= 75 * 60) << file;
    EXPECT_LE(ride.Inputs.front().StartInput, 0.5f) << file;
    EXPECT_GE(ride.Inputs.front().EndTime, 300) << file;
    EXPECT_LE(ride.Inputs.back().EndInput, 0.45f) << file;
    for (auto& text : {lesson->Name, lesson->Description}) EXPECT_TRUE(isTranslated(text)) << text;
    for (auto& text : ride.Texts) {
      EXPECT_TRUE(isTranslated(text.Message)) << text.Message;
      EXPECT_LT(text.TriggerTime, ride.Duration) << file;
    }
  }
}

}  // namespace
}  // namespace vorlix
