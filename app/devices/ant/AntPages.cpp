// What the pages of ANT+ devices say, as readings.
#include <cmath>

#include "app/devices/ant/AntSensor.h"
#include "app/devices/bluetooth/Gatt.h"

namespace vorlix {
namespace {

constexpr uint8_t NoValue = 0xff;
constexpr uint16_t NoWord = 0xffff;

/// On its way into the readings.
struct Page {
  ByteView bytes;
  ChannelDataBase& readings;
  double now;
  BleDataType kinds{};

  int GetNumber() const {
    constexpr uint8_t Toggle = 0x80;  // changes with every fourth message, and says nothing else
    return bytes[0] & ~Toggle;
  }
  uint16_t GetWord(size_t place) const { return ByteReader{bytes, place}.Get<uint16_t>(); }
  float GetSeconds(size_t place) const { return float(GetWord(place)) / 1024; }

  void TakeCadence(uint8_t rpm) {
    if (rpm != NoValue) readings.RPM = rpm, kinds.CadenceData = true;
  }
  void CountNews(uint8_t count) {
    if (std::exchange(readings.newsCount, int(count)) != count) readings.newsAt = now;
  }
  void CountCrank(size_t at) {
    Gatt::CountCrank(GetWord(at + 2), GetSeconds(at), readings.CSC_CumulativeCrankRevolutions,
                     readings.CSC_LastCrankEventTime, readings, now);
    kinds.CadenceData = true;
  }
  void CountWheel(size_t at) {
    Gatt::CountWheel(GetWord(at + 2), GetSeconds(at), readings.CSC_CumulativeWheelRevolutions,
                     readings.CSC_LastWheelEventTime, readings, now);
    kinds.SpeedData = true;
  }
};

// ---- One page each

void ReadGeneralData(Page& page) {
  const uint16_t speed = page.GetWord(4);
  const uint8_t heart = page.bytes[6];  // some trainers hear a strap themselves
  if (speed != NoWord) page.readings.Speed = std::floor(float(speed) * 0.0036f + 0.5f), page.kinds.SpeedData = true;
  if (heart != 0 && heart != NoValue) page.readings.BPM = heart, page.kinds.HeartRateData = true;
}

void ReadTrainerData(Page& page) {
  constexpr int NoPower = 0xfff;
  const int watts = page.GetWord(5) & NoPower;
  if (watts != NoPower) page.readings.Watt = watts, page.kinds.PowerData = true;
  page.TakeCadence(page.bytes[2]);
}

void ReadPower(Page& page) {
  const uint16_t watts = page.GetWord(6);
  if (watts != NoWord) page.readings.Watt = watts, page.kinds.PowerData = true;
  page.TakeCadence(page.bytes[3]);
  page.CountNews(page.bytes[1]);
}

void ReadHeartRate(Page& page) {
  const uint8_t heart = page.bytes[7];
  if (heart != NoValue) page.readings.BPM = heart, page.kinds.HeartRateData = true;
  page.CountNews(page.bytes[6]);
}

// ---- One kind of device each

void ReadTrainer(Page& page) {
  constexpr int GeneralData = 16, TrainerData = 25;
  if (page.GetNumber() == GeneralData) ReadGeneralData(page);
  if (page.GetNumber() == TrainerData) ReadTrainerData(page);
}
void ReadPowerMeter(Page& page) {
  constexpr int PowerOnly = 16;
  if (page.GetNumber() == PowerOnly) ReadPower(page);
}
constexpr int LastCount = 5;  // the pages up to there end with a turn's time, and how many there were
void ReadCadence(Page& page) {
  if (page.GetNumber() <= LastCount) page.CountCrank(4);
}
void ReadSpeed(Page& page) {
  if (page.GetNumber() <= LastCount) page.CountWheel(4);
}
void ReadSpeedAndCadence(Page& page) { page.CountCrank(0), page.CountWheel(4); }

constexpr struct {
  std::string_view kind;
  void (*read)(Page& page);
} Readers[] = {{"AntFEC", ReadTrainer}, {"AntPower", ReadPowerMeter},    {"AntCadence", ReadCadence},
               {"AntSpeed", ReadSpeed}, {"AntHeartRate", ReadHeartRate}, {"AntSpeedCadence", ReadSpeedAndCadence}};

}  // namespace

AntPages::Kinds AntPages::Read(std::string_view kind, ByteView bytes, ChannelDataBase& readings, double now) {
  if (bytes.size() != 8) return std::nullopt;
  Page page{bytes, readings, now};
  for (auto& one : Readers)
    if (one.kind == kind) one.read(page);
  return page.kinds == BleDataType() ? std::nullopt : Kinds(page.kinds);
}

}  // namespace vorlix
