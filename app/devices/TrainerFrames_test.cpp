#include "app/devices/TrainerFrames.h"

#include <gmock/gmock.h>

namespace vorlix {
namespace {

using Kind = TrainerTarget::Kind;
using enum TrainerProtocol;

TEST(TrainerFrames, EachCommandByteForByte) {
  const struct {
    TrainerProtocol protocol;
    Kind kind;
    float value;
    const char* bytes;
  } cases[] = {
      {FTMS, Kind::Power, 250, "05 FA 00"},
      {FTMS, Kind::Power, 0, "05 00 00"},
      {FTMS, Kind::Grade, 5, "11 00 00 F4 01 28 33"},
      {FTMS, Kind::Grade, -1.5f, "11 00 00 6A FF 28 33"},
      {FTMS, Kind::Grade, -0.004f, "11 00 00 00 00 28 33"},
      {FTMS, Kind::Resistance, 12, "04 78"},
      {FTMS, Kind::Resistance, 30, "04 FF"},
      {FTMS, Kind::Resistance, -1, ""},
      {FTMS, Kind::Grade, NAN, ""},
      {Tacx, Kind::Power, 250, "A4 09 4E 05 31 FF FF FF FF FF E8 03 C3"},
      {Tacx, Kind::Grade, 5, "A4 09 4E 05 33 FF FF FF FF 14 50 50 C1"},
      {Tacx, Kind::Grade, 0, "A4 09 4E 05 33 FF FF FF FF 20 4E 50 EB"},
      {Tacx, Kind::Power, 20000, "A4 09 4E 05 31 FF FF FF FF FF FF FF 28"},
      {Tacx, Kind::Resistance, 5, ""},
      {CycleOps, Kind::Power, 250, "00 10 01 FA 00 00 00 00 00 00"},
      {CycleOps, Kind::Grade, 3, "00 10 02 7E 1D 1E 00 00 00 00"},
      {CycleOps, Kind::Grade, -2, "00 10 02 7E 1D EC FF 00 00 00"},
      {FitnessEquipment, Kind::Grade, -300, "33 FF FF FF FF 00 00 50"},
      {FitnessEquipment, Kind::Grade, 250, ""},
      {FitnessEquipment, Kind::Resistance, 8, "30 FF FF FF FF FF FF 50"},
      {Tablet, Kind::Grade, -0.004f, "02 00 00 00 00"},
      {Tablet, Kind::Resistance, 8, ""},
      {Phone, Kind::Resistance, 8, "03 A0 0F 00 00"},
      {NoControl, Kind::Power, 250, ""},
  };
  for (auto& one : cases)
    EXPECT_EQ(ToHex(TrainerFrames::Make(one.protocol, {one.kind, one.value}, 75.5f)), ToHex(FromHex(one.bytes)))
        << one.bytes << " for " << one.value;
}

TEST(TrainerFrames, GravelHoldsTheTyres) {
  for (auto [rolling, sent] :
       {std::pair(120, "11000000007833"), std::pair(0, "11000000000033"), std::pair(999, "1100000000ff33")})
    EXPECT_EQ(ToHex(TrainerFrames::Make(FTMS, {Kind::Grade, 0, rolling}, 75)), sent);
}

TEST(TrainerFrames, ATrainersOwnScale) {
  std::vector<float> rows;
  for (int grade = 25; grade >= -25; --grade) rows.push_back(float(grade) * 2);
  rows[25 - 3] = 3, rows[25 - 4] = 4.6f;
  const std::pair<float, float> cases[] = {{3, 3},     {3.5f, 3.8f}, {0.5f, 1}, {0, 0},
                                           {-0.5f, 0}, {-3.5f, -6},  {30, 50},  {-30, -50}};
  for (auto [grade, sent] : cases) EXPECT_FLOAT_EQ(CalibratedGrade(rows, grade), sent) << grade;
  EXPECT_EQ(CalibratedGrade({}, 3.5f), 3.5f);
  rows.pop_back();
  EXPECT_EQ(CalibratedGrade(rows, 3.5f), 3.5f) << "half a table is none";
}

}  // namespace
}  // namespace vorlix
