#include "sport/records/FitFileHandler.h"

#include <gmock/gmock.h>

#include <cstdio>

#include "engine/base/Clock.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/records/ActivityDataReader.h"
#include "sport/records/FitMessages_test.h"
#include "sport/records/RecordFileIO.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct FitTest : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-fit-" + ToHex(RandomBytes(6)));
  FitRider rider;

  FitTest() {
    rider.profile.DisplayName = "Zoë";
    rider.profile.Height = 181;
    rider.profile.SetBirthday(DateTime::Of(1994, 3, 2));
    rider.language = "de-DE";
    rider.appVersion = "2.15.3";
    rider.today = DateTime::Of(2024, 3, 1);
  }
  ~FitTest() override {
    Clock::Reset();
    Delete(folder);
  }

  /// A minute at 36 km/h and 200 W, five minutes of pause. Samples come a little late, every other one more so.
  ActivityFile Ride(float late = 0, float later = 0) {
    RecordFileIO file(folder);
    file.CreareFile("70000", "20240301083015");
    file.SetActivityID(24030108301570000);
    file.SetMemberID("70000");
    file.SetDate(DateTime::Of(2024, 3, 1, 8, 30, 15));
    file.SetFTP(250);
    file.SetWeight(70.5f);
    file.CloseWriter();
    RecordField data{-404070523, 1804000000, 12.4f, 140, 90, 0, 36, 200};
    for (int t = 1; t <= 60; ++t) {
      data.TotalTime = float(t) + (t % 2 ? late : later);
      data.Distance = t * 10.f;
      file.SetRawDataWithGeo(data);
      if (t == 30) file.SetRawDataForEquipmentChange(data);
    }
    Clock::Drive(DateTime::Of(2024, 3, 1, 8, 36, 15));
    file.SetEndTime();
    file.CloseWriter();
    return *ActivityDataReader::ReadActivityFile(file.GetFilePath());
  }
};

// The values are those that two decoders of other makers read from this file, without an error.
TEST_F(FitTest, HoldsTheRide) {
  auto fit = FitFileHandler::ConvertToFitFormat(ActivityDataReader::ConvertToNetworkData(Ride().record), rider);
  auto messages = FitMessages(fit);
  ASSERT_EQ(messages.size(), 68u) << "8 summaries and a record a second, none for the change of devices";
  messages.resize(9);
  // 1078216215 is 08:30:15, 1078216275 a minute later.
  EXPECT_THAT(
      messages,
      ElementsAre(
          "0: 0=4 4=1078216215 5=0", "3: 23=70110100 22=4465 0=Zoë 1=1 3=181 4=705 5=3 14=0 6=0 30=0 13=0 7=0 2=29",
          "23: 0=0 5=215 27=Vorlix", "21: 253=1078216215 3=0 0=0 1=0", "21: 253=1078216275 3=0 0=0 1=4",
          "19: 254=0 253=1078216275 2=1078216215 7=360000 8=59000 9=59000 11=12 13=10000 14=10000 15=140 16=140 "
          "17=90 18=90 19=200 20=200 21=0 24=7",
          "18: 254=0 253=1078216275 2=1078216215 7=360000 8=59000 9=59000 11=12 14=10000 15=10000 16=140 17=140 "
          "18=90 19=90 20=200 21=200 22=0 50=2562 71=2562 45=250 25=0 26=1 5=2 6=58",
          "34: 253=1078216275 0=360000 1=1 2=0 3=26 4=1",
          "20: 8=ffffff 0=-404070523 1=1804000000 2=2562 3=140 4=90 5=1000 6=10000 7=200 253=1078216216"));
}

// After a pause they may come at any part of a second.
TEST_F(FitTest, HasOneRecordASecond) {
  RunningActInfo run;
  run.CreateTime = DateTime::Of(2024, 3, 1, 8, 30, 15).AddSeconds(0.38);
  for (auto [late, later] : {std::pair(0.6f, 0.64f), {-0.03f, 0.03f}, {0.03f, -0.03f}, {0.47f, 0.53f}}) {
    run.RawData = Ride(late, later).record.RawDatas;
    auto messages = FitMessages(FitFileHandler::ConvertToFitFormat(run, rider));
    ASSERT_EQ(messages.size(), 68u);
    const int first = int(*ParseInteger(messages[8].substr(messages[8].find(" 253=") + 5)));
    EXPECT_NEAR(first, 1078216216, 1);
    for (int second = 0; second < 60; ++second)
      EXPECT_THAT(messages[size_t(8 + second)], HasSubstr(fmt::format(" 253={}", first + second)));
    EXPECT_THAT(messages[4], HasSubstr(fmt::format(" 253={}", first + 59))) << "the clock stops with the last";
  }
}

TEST_F(FitTest, IsReadByAnotherProgram) {
  fs::path file = folder / "ride.fit";
  WriteFile(file, FitFileHandler::ConvertToFitFormat(ActivityDataReader::ConvertToNetworkData(Ride().record), rider));
  std::string command = "gpsbabel -t -i garmin_fit -f " + file.string() + " -o unicsv -F - 2>&1", output;
  FILE* pipe = popen(command.c_str(), "r");
  char part[4096];
  while (size_t count = fread(part, 1, sizeof part, pipe)) output.append(part, count);
  EXPECT_EQ(pclose(pipe), 0);
  auto lines = Split(std::string(Trim(output)), "\n");
  ASSERT_EQ(lines.size(), 61u) << output;
  EXPECT_THAT(lines[0], HasSubstr("No,Latitude,Longitude,Altitude,Speed,Heartrate,Cadence,Power,Date,Time"));
  EXPECT_THAT(lines[1], HasSubstr("1,-33.868800,151.209533,12.4,10.00,140,90,200.0,2024/03/01,08:30:16"));
  EXPECT_THAT(lines[60], HasSubstr("60,-33.868800,151.209533,12.4,10.00,140,90,200.0,2024/03/01,08:31:15"));
}

TEST_F(FitTest, HoldsARunAndWhatWasCutOff) {
  RunningActInfo run;
  run.MemberID = 7;
  run.CreateTime = DateTime::Of(2024, 3, 1, 8, 30, 15);
  run.FTP = 180;
  run.BurnedCalories = 41.9f;
  run.RawData = Ride().record.RawDatas;
  rider.profile.Gender = GenderType::Other;
  rider.profile._birthdayText = {};
  rider.appVersion = "1..2";
  auto messages = FitMessages(FitFileHandler::ConvertToFitFormat(run, rider));
  EXPECT_THAT(messages[1], HasSubstr(" 1=255 "));
  EXPECT_EQ(messages[1].find(" 2="), std::string::npos) << "no age without a birthday";
  EXPECT_THAT(messages[2], HasSubstr(" 5=102 "));
  EXPECT_THAT(messages[5], HasSubstr(" 7=60000 8=59000 9=59000 11=41 ")) << "without an end, what was recorded counts";
  EXPECT_THAT(messages[6], HasSubstr(" 11=41 "));
  EXPECT_THAT(messages[6], HasSubstr(" 45=180 25=0 26=1 5=1 6=58"));
  EXPECT_THAT(messages[6], HasSubstr(" 18=45 19=45 ")) << "90 steps a minute, 45 of each foot";
  EXPECT_THAT(messages[8], HasSubstr(" 4=45 "));

  PersonalActivityWithInfo same;  // as the result page has it
  same.Activity.Sport = SportMode::Running, same.Activity.BurnedCalories = 41.9f;
  EXPECT_THAT(FitMessages(FitFileHandler::ConvertToFitFormat(same, rider))[6], HasSubstr(" 11=41 "));
  EXPECT_THAT(FitMessages(FitFileHandler::ConvertToFitFormat(PersonalActivityWithInfo(), rider))[6],
              HasSubstr(" 11=65535 "))
      << "without a power meter nobody knows what a ride burned";

  run.RawData.clear();
  messages = FitMessages(FitFileHandler::ConvertToFitFormat(run, rider));
  EXPECT_EQ(messages.size(), 8u);
  EXPECT_THAT(messages[7], HasSubstr("253=1078216215 0=0 "));
}

}  // namespace
}  // namespace vorlix
