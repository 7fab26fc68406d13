#include "sport/records/RecordFileIO.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

constexpr const char* Devices = R"({"quality":2,"equip_power":{"equip_model":"Zoë 😀"}})";

struct RecordingTest : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("vorlix-records-" + ToHex(RandomBytes(6)));
  RecordFileIO file{folder};

  RecordingTest() { Clock::Drive(DateTime::Of(2024, 3, 1, 8, 36, 15)); }
  ~RecordingTest() override {
    Clock::Reset();
    Delete(folder);
  }

  void Start() {
    file.CreareFile("1234", "20240301083015");
    file.SetActivityID(2403010830151234);
    file.SetMemberID("1234");
    file.SetActivityType(2);
    file.SetSportMode(0);
    file.SetTitle("Hill repeats");
    file.SetDate(DateTime::Of(2024, 3, 1, 8, 30, 15));
    file.SetTimeZone(-3);
    file.SetFTP(250);
    file.SetEquip("{}");
    file.SetWeight(70.5f);
    file.SetHeight(181);
    file.SetGradScale(0.5f);
    file.SetSpeedDeviceType(1);
    file.CloseWriter();
  }
  RecordField Second(int i) {
    RecordField data{404070523, -500, 12.5f,   140,           90, i * 10.f, 36, uint16_t(200 + i),
                     3,         7,    Devices, 1709281816000, 95};
    data.TotalTime = float(i);
    return data;
  }
  void RideAllShapes() {
    file.SetRawData(Second(1));
    file.SetRawDataWithGeo(Second(2));
    file.SetRawDataForEquipmentChange(Second(2));
    file.SetRawDataWithSegment(Second(3));
    file.SetRawDataWithGeoAndSegment(Second(4));
  }
  void Stop() {
    file.SetCompleteFlag(1);
    file.SetEndTime();
    file.SetEquip(Devices);
    file.CloseWriter();
  }
  std::string Content() { return ReadFile(file.GetFilePath()).value(); }
};

TEST_F(RecordingTest, WritesTheAgreedBytes) {
  Start();
  EXPECT_EQ(file.GetFilePath(), folder / "Activity/1234/20240301083015.activty");
  auto head = ToHex(AsBytes(Content()));
  EXPECT_EQ(head.substr(0, 2 * 26),
            "0009766f726c6978616374"
            "01422eec8e86890800"
            "020431323334");
  EXPECT_NE(head.find("0517b1d5070000000000000000"), head.npos);

  size_t before = Content().size();
  auto sample = Second(0);
  sample.BloodSugar = 0;
  sample.TotalTime = 1;
  file.SetRawData(sample);
  EXPECT_EQ(ToHex(AsBytes(Content().substr(before))), "6506038c045a060000104207c8000c0000fd0000803f");
}

TEST_F(RecordingTest, IsReadBackWhole) {
  Start();
  file.SetTimeOffset(2000);
  RideAllShapes();
  Stop();

  auto record = file.GetLocalRecordData().value();
  EXPECT_EQ(record.ID, 2403010830151234);
  EXPECT_EQ(record.MemberID, 1234);
  EXPECT_EQ(record.Type, ActivityType::Workout);
  EXPECT_EQ(record.Title, "Hill repeats");
  EXPECT_EQ(record.CreateTime, DateTime::Of(2024, 3, 1, 8, 30, 15));
  EXPECT_EQ(record.EndTime, DateTime::Of(2024, 3, 1, 8, 36, 17));
  EXPECT_EQ(record.Equip, Devices) << "the last one counts";
  EXPECT_EQ(record.TimeZone, -3);
  EXPECT_THAT((std::array{record.Weight, record.Height, record.GradientScale}), ElementsAre(70.5f, 181, 0.5f));
  EXPECT_THAT((std::array{record.FTP, int16_t(record.CompleteFlag), int16_t(record.SpeedInput)}),
              ElementsAre(250, 1, 1));

  std::vector<std::string> groups;
  ForEachGroup(record.RawDatas, [&](std::span<const SampleField> fields) {
    std::string text;
    for (auto [tag, value] : fields) text += fmt::format("{}:{} ", int(tag), value);
    groups.push_back(text);
  });
  EXPECT_THAT(
      groups,
      ElementsAre("3:140 4:90 6:36 7:201 12:95 253:1 ",
                  "0:404070523 1:-500 2:12.5 3:140 4:90 5:20 6:36 7:202 12:95 253:2 ", "10:0 253:2 ",
                  "3:140 4:90 6:36 7:203 8:3 9:7 11:1709281818000 12:95 253:3 ",
                  "0:404070523 1:-500 2:12.5 3:140 4:90 5:40 6:36 7:204 8:3 9:7 11:1709281818000 12:95 253:4 "));
  auto samples = ActivityDataReader::ParseRawData(record.RawDatas);
  ASSERT_EQ(samples.size(), 4u) << "a change of devices is no sample";
  EXPECT_EQ(samples[3].Distance, 40);
  EXPECT_EQ(samples[3].FlagSerial, 7);

  auto activity = ActivityDataReader::ConvertToNetworkData(record);
  EXPECT_EQ(activity.Activity.RawData, record.RawDatas);
  EXPECT_EQ(activity.Activity.MaxPower, 204);
  EXPECT_EQ(activity.Activity.Duration, 3);
  EXPECT_EQ(activity.DeviceEquip.Quality, 2);
}

// Wherever the app dies: all seconds before are there, none is invented, and the ride can go on.
TEST_F(RecordingTest, SurvivesACutAtEveryByte) {
  Log::SetLevel(Log::Level::Error);
  Start();
  std::vector<size_t> ends;  // of each group
  size_t header = Content().size();
  for (int i = 1; i <= 3; ++i) {
    file.SetRawDataWithGeoAndSegment(Second(i));
    ends.push_back(Content().size());
  }
  file.SetRawDataForEquipmentChange(Second(3));
  Stop();
  std::string whole = Content();
  auto all = ActivityDataReader::ParseRawData(file.GetLocalRecordData()->RawDatas);

  for (size_t cut = 0; cut < whole.size(); ++cut) {
    SCOPED_TRACE(cut);
    WriteFile(file.GetFilePath(), whole.substr(0, cut));
    auto found = *ActivityDataReader::ReadActivityFile(file.GetFilePath());
    auto samples = ActivityDataReader::ParseRawData(found.record.RawDatas);
    auto expected = size_t(std::count_if(ends.begin(), ends.end(), [&](size_t end) { return end <= cut; }));
    ASSERT_EQ(samples.size(), expected);
    for (size_t i = 0; i < expected; ++i) ASSERT_EQ(samples[i].Power, all[i].Power);

    RecordFileIO next(folder);
    if (!next.ReadFile(file.GetFilePath())) {
      ASSERT_LT(cut, header) << "only a ride that hadn't begun can't go on";
      continue;
    }
    next.SetRawData(Second(4));
    samples = ActivityDataReader::ParseRawData(next.GetLocalRecordData()->RawDatas);
    ASSERT_EQ(samples.size(), expected + 1);
    ASSERT_EQ(samples.back().Power, 204);
  }
  Log::SetLevel(Log::Level::Info);
}

TEST_F(RecordingTest, ADamagedByteCostsNoMoreThanItsSeconds) {
  Log::SetLevel(Log::Level::Error);
  Start();
  std::vector<size_t> ends;
  for (int i = 1; i <= 6; ++i) {
    i % 2 ? file.SetRawDataWithGeo(Second(i)) : file.SetRawDataWithGeoAndSegment(Second(i));
    ends.push_back(Content().size());
  }
  Stop();
  const std::string whole = Content();
  for (size_t place = ends[0]; place < ends[2]; ++place)
    for (int bit = 1; bit < 256; bit *= 2) {
      SCOPED_TRACE(fmt::format("{} ^ {}", place, bit));
      std::string content = whole;
      content[place] = char(content[place] ^ bit);
      const auto found = ActivityDataReader::ParseActivityFile(AsBytes(content));
      const auto samples = ActivityDataReader::ParseRawData(found.record.RawDatas);
      ASSERT_GE(samples.size(), 4u);
      ASSERT_EQ(samples.back().Power, 206);
      ASSERT_EQ(found.record.ID, 2403010830151234);
      ASSERT_EQ(found.record.CreateTime, DateTime::Of(2024, 3, 1, 8, 30, 15));
      ASSERT_EQ(found.wholeBytes, whole.size());
    }
  Log::SetLevel(Log::Level::Info);
}

TEST_F(RecordingTest, TakesWhatStandsBeforeUnknownBytes) {
  std::vector<std::string> errors;
  Log::SetListener([&](auto level, auto& text) {
    if (level == Log::Level::Error) errors.push_back(text);
  });
  Start();
  file.SetRawData(Second(1));
  std::string whole = Content();
  for (auto rubbish : {std::string("\x10\x01", 2), std::string("\x65\x02\xFD\0\0\0\0\x0D\x01", 9)}) {
    WriteFile(file.GetFilePath(), whole + rubbish);
    auto found = *ActivityDataReader::ReadActivityFile(file.GetFilePath());
    EXPECT_EQ(found.wholeBytes, whole.size());
    EXPECT_EQ(found.record.RawDatas.size(), 21u);
  }
  EXPECT_THAT(errors, ElementsAre("Unknown data type 16.", "Unknown rawdata type 13."));
  Log::SetListener(nullptr);

  // A stream from the service is trusted no further than it goes.
  Bytes endless = FromHex("01 0a ff ff ff ff");
  EXPECT_TRUE(ActivityDataReader::ParseRawData(endless).empty());
}

TEST_F(RecordingTest, WaitsWhileTheDiskRefuses) {
  Log::SetLevel(Log::Level::Error);
  fs::path place = folder / "Activity/1234/20240301083015.activty";
  fs::create_directories(place);
  Start();
  file.SetRawData(Second(1));
  ASSERT_TRUE(file.GetLocalRecordData()) << "it can be sent all the same";
  fs::remove(place);
  file.SetRawData(Second(2));
  auto found = ActivityDataReader::ReadActivityFile(place);
  EXPECT_EQ(ActivityDataReader::ParseRawData(found->record.RawDatas).size(), 2u);
  Log::SetLevel(Log::Level::Info);
}

TEST_F(RecordingTest, IsWholeAgainWhenItWasRemovedInMidRide) {
  Start();
  file.SetRawData(Second(1));
  Delete(folder);
  file.SetRawData(Second(2));
  EXPECT_EQ(ActivityDataReader::ParseRawData(file.GetLocalRecordData()->RawDatas).size(), 2u);
  EXPECT_EQ(Content().size(), ActivityDataReader::ReadActivityFile(file.GetFilePath())->wholeBytes);
  EXPECT_EQ(ActivityDataReader::ReadActivityFile(file.GetFilePath())->lastTime, 2);
}

TEST_F(RecordingTest, GoesOnBeforeTheZerosThatAPowerCutLeft) {
  Log::SetLevel(Log::Level::Error);
  Start();
  file.SetRawData(Second(1));
  WriteFile(file.GetFilePath(), Content() + std::string(77, '\0'));
  RecordFileIO next(folder);
  ASSERT_TRUE(next.ReadFile(file.GetFilePath()));
  next.SetRawData(Second(2));
  EXPECT_EQ(ActivityDataReader::ReadActivityFile(file.GetFilePath())->lastTime, 2);
  Log::SetLevel(Log::Level::Info);
}

TEST_F(RecordingTest, FindsRecordingsAmongOtherFiles) {
  Start();
  Stop();
  fs::path other = folder / "Activity/1234/notes.txt";
  for (std::string content :
       {std::string("\x01\x09vorlixact"), std::string("\0\x09vorlixbct", 11), std::string("\0", 1)}) {
    WriteFile(other, content);
    EXPECT_THAT(RecordFileIO::FindNotUploadPaths(folder, "1234"), ElementsAre(file.GetFilePath()));
    EXPECT_FALSE(RecordFileIO(folder).ReadFile(other));
    EXPECT_EQ(ReadFile(other), content);
  }
  EXPECT_TRUE(RecordFileIO::FindNotUploadPaths(folder, "5").empty());

  file.CopyData();
  file.DeleteData();
  EXPECT_FALSE(fs::exists(file.GetFilePath()));
  EXPECT_TRUE(RecordFileIO::IsZurovFile(folder / "Activity/1234/20240301083015.copyact"));
  EXPECT_TRUE(RecordFileIO::FindNotUploadPaths(folder, "1234").empty());
}

}  // namespace
}  // namespace vorlix
