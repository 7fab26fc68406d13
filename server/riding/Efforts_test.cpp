#include "server/riding/Efforts.h"

#include <gmock/gmock.h>

#include "engine/base/values/Text.h"
#include "sport/records/ActivityDataReader.h"
#include "sport/records/FitFileHandler.h"
#include "sport/records/FitMessages_test.h"

namespace vorlix {
namespace {

constexpr int Ftp = 250;

/// A ride at 36 km/h, up in its first half and down in the second, with the marks of a route of three parts.
struct MadeUpRide {
  const char* what;
  int seconds;
  double (*watts)(int second);
  int laps = 1;
  int gapFrom = 0, gapTo = 0;  // nothing was recorded
  int pause = 0;               // s on the clock alone, in the middle
  int pulse = 150;
};

struct Figures {
  double seconds = 0, metres = 0, watts = 0, normalised = 0, stress = 0, kilojoules = 0, climb = 0;
};

/// As they're published: the fourth power of the rolling mean over 30 s, and the hour at threshold that counts 100.
Figures Published(const MadeUpRide& ride) {
  std::vector<double> watts;
  for (int second = 0; second <= ride.seconds; ++second) {
    const bool isGap = second > ride.gapFrom && second < ride.gapTo;
    watts.push_back(isGap ? watts.back() : ride.watts(second));
  }
  double sum = 0, powers = 0, rolling = 0;
  for (size_t i = 1; i < watts.size(); ++i) {
    sum += watts[i];
    rolling += watts[i] - (i > 30 ? watts[i - 30] : 0);
    if (i >= 30) powers += std::pow(rolling / 30, 4);
  }
  const double mean = sum / ride.seconds, normalised = std::pow(powers / (ride.seconds - 29), 0.25);
  return {double(ride.seconds),
          ride.seconds * 10.0,
          mean,
          normalised,
          ride.seconds * normalised * (normalised / Ftp) / (Ftp * 3600.0) * 100,
          sum / 1000,
          ride.seconds / 2 * 0.1};
}

Bytes Recording(const MadeUpRide& ride, DateTime start) {
  ByteWriter stream;
  int mark = 0;
  auto put = [&](int second, bool isMark) {
    stream.Put(uint8_t(isMark ? 9 : 6));
    stream.Put(SampleTag::Altitude), stream.Put(100 + 0.1f * float(std::min(second, ride.seconds - second)));
    stream.Put(SampleTag::HeartRate), stream.Put(uint8_t(ride.pulse));
    stream.Put(SampleTag::Distance), stream.Put(float(second * 10));
    stream.Put(SampleTag::Speed), stream.Put(36.f);
    stream.Put(SampleTag::Power), stream.Put(uint16_t(ride.watts(second)));
    if (isMark) {
      const int clock = second + (second > ride.seconds / 2 ? ride.pause : 0);
      stream.Put(SampleTag::Segment), stream.Put(uint8_t(mark % 3));
      stream.Put(SampleTag::FlagSerial), stream.Put(mark++);
      stream.Put(SampleTag::RealTimestamp), stream.Put(start.AddSeconds(clock).UnixMilliseconds());
    }
    stream.Put(SampleTag::RelatTimestamp), stream.Put(float(second));
  };
  const int part = ride.seconds / ride.laps / 3;
  for (int second = 0; second <= ride.seconds; ++second) {
    if (second % part == 0) put(second, true);
    if (second <= ride.gapFrom || second >= ride.gapTo) put(second, false);
  }
  return stream.data;
}

/// What a message of a FIT file says.
double FieldOf(const std::string& message, int number) {
  const auto place = message.find(fmt::format(" {}=", number));
  return place == message.npos ? -1 : std::stod(message.substr(message.find('=', place) + 1));
}

// Result page, service, FIT file and ranking tell of the same ride, and what's published about such figures.
TEST(MadeUpRides, AreTheSameEverywhere) {
  const MadeUpRide rides[] = {
      {"steady", 1200, [](int) { return 200.0; }},
      {"a sprint to the line", 1800, [](int t) { return t > 1795 ? 900.0 : 180.0; }},
      {"a pause of ten minutes", 1200, [](int t) { return t < 600 ? 220.0 : 160.0; }, 1, 0, 0, 600},
      {"ten seconds are missing", 1200, [](int) { return 230.0; }, 1, 500, 510},
      {"rolling for ten seconds each minute", 1800, [](int t) { return t % 60 < 10 ? 0.0 : 240.0; }},
      {"two laps, the second one harder", 2400, [](int t) { return t <= 1200 ? 180.0 : 240.0; }, 2},
      {"nobody wears a strap", 900, [](int) { return 150.0; }, 1, 0, 0, 0, 0},
  };
  const Value route = FromJson(R"({"route_id":"hill01","route_loop":true,"route_segments":[{},{},{}]})");
  const DateTime start = DateTime::Of(2025, 3, 1, 8, 30);
  for (auto& ride : rides) {
    SCOPED_TRACE(ride.what);
    const Figures wanted = Published(ride);
    PersonalActivityWithInfo kept;
    PersonalActivity& activity = kept.Activity;
    activity.CreateTime = start, activity.EndTime = start.AddSeconds(ride.seconds + ride.pause);
    activity.FTP = Ftp;
    activity.RawData = Recording(ride, start);
    ActivityDataReader::AssignCalculatedData(activity);  // as the service does
    EXPECT_NEAR(activity.Duration, wanted.seconds, 0.1);
    EXPECT_NEAR(activity.Distance, wanted.metres / 1000, 0.001);
    EXPECT_NEAR(activity.AvgPower, wanted.watts, 1.5);
    EXPECT_NEAR(activity.NPower, wanted.normalised, wanted.normalised * 0.03);
    EXPECT_NEAR(activity.TSS, wanted.stress, wanted.stress * 0.06 + 1);
    EXPECT_NEAR(activity.Work, wanted.kilojoules, wanted.kilojoules * 0.01);
    EXPECT_NEAR(activity.ElevationGain, wanted.climb, 0.1);

    const auto page = ActivityDataReader::ConvertToZurovActivityData(kept);
    EXPECT_EQ(page.Duration, activity.Duration);
    EXPECT_EQ(page.NP, activity.NPower);
    EXPECT_EQ(int(page.TSS), activity.TSS);

    const auto fit = FitMessages(FitFileHandler::ConvertToFitFormat(kept, {}));
    std::set<double> seconds;
    int records = 0, laps = 0;
    std::string session;
    for (auto& message : fit) {
      if (message.starts_with("19:")) ++laps;
      if (message.starts_with("18:")) session = message;
      if (message.starts_with("20:")) ++records, seconds.insert(FieldOf(message, 253));
    }
    EXPECT_EQ(records, ride.seconds + 1 - std::max(ride.gapTo - ride.gapFrom - 1, 0));
    EXPECT_EQ(seconds.size(), size_t(records)) << "one a second, at the route's marks too";
    EXPECT_EQ(laps, 1) << "the whole ride, however often it went round";
    EXPECT_EQ(FieldOf(session, 7), (wanted.seconds + ride.pause) * 1000) << "on the clock";
    EXPECT_EQ(FieldOf(session, 8), wanted.seconds * 1000) << "in the saddle";
    EXPECT_EQ(FieldOf(session, 9), wanted.metres * 100);
    EXPECT_EQ(FieldOf(session, 20), activity.AvgPower);
    EXPECT_NEAR(FieldOf(session, 22), wanted.climb, 1);
    EXPECT_EQ(FieldOf(session, 16), ride.pulse > 0 ? ride.pulse : 255);
    const auto efforts =
        EffortsOf(Value::Object({{"activity_FTP", Ftp}, {"sport_mode", "Cycling"}}), activity.RawData, route);
    const auto whole =
        std::ranges::find_if(efforts, [](auto& one) { return one["segment_id"] == Value("hill01_Full"); });
    ASSERT_NE(whole, efforts.end());
    EXPECT_EQ((*whole)["record_duration"].ToNumber() * ride.laps, wanted.seconds);
    EXPECT_EQ((*whole)["record_distance"].ToNumber() * ride.laps, wanted.metres);
    if (ride.laps == 1) EXPECT_EQ((*whole)["record_avgPower"].ToNumber(), FieldOf(session, 20));
  }
}

}  // namespace
}  // namespace vorlix
