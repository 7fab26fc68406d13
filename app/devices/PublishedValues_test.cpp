// What makers and standards have published, against what comes of it here.
#include <gtest/gtest.h>

#include "app/devices/ant/AntMonitor.h"
#include "app/devices/firmware/DFUManager.h"
#include "app/devices/platforms/FitnessService.h"
#include "app/devices/platforms/TabletBike.h"

namespace vorlix {
namespace {

using Message = ANT_Response;
using Serial = FtinessServiceApi;

std::string Answer(uint8_t channel, uint8_t command) {
  return ToHex(AntFrames::Make(Message::ChannelEvent, Bytes{channel, command, 0}));
}

std::string InWords(std::string_view kind, ByteView page) {
  ChannelDataBase readings;
  return AntMonitor::InWords(kind, page, readings, 0);
}

/// Who a search has heard, and what he said.
std::string Heard(const char* frame, std::string_view kind) {
  Bytes bytes = FromHex(frame);
  const auto message = AntFrames::Take(bytes);
  const auto device = message ? AntDevice::From(message->messageContents) : std::nullopt;
  if (!device) return "nobody";
  return device->name + ": " + InWords(kind, ByteView(message->messageContents).subspan(1, 8));
}

TEST(Devices, SpeakAsItIsPublished) {
  const Bytes image = FromHex("31 32 33 34 35 36 37 38 39");  // "123456789"
  const auto package = FirmwarePackage::Read(FirmwarePackage::Write(image));
  const Bytes page250W = TrainerFrames::EquipmentPower(250);
  Bytes toChannel5{5};
  toChannel5.insert(toChannel5.end(), page250W.begin(), page250W.end());

  const struct {
    const char* what;
    std::string ours, published;
  } values[] = {
      {"the stick starts", ToHex(AntFrames::Make(Message::StartUp, Bytes{0x20})), "a4016f20ea"},
      {"the key is set", Answer(0, Message::NetworkKey), "a40340004600a1"},
      {"a channel is assigned", Answer(1, Message::AssignChannel), "a40340014200a4"},
      {"its device is known", Answer(1, Message::ChannelId), "a40340015100b7"},
      {"its frequency", Answer(1, Message::RadioFrequency), "a40340014500a3"},
      {"its period", Answer(1, Message::ChannelPeriod), "a40340014300a5"},
      {"it's open", Answer(1, Message::OpenChannel), "a40340014b00ad"},
      {"a strap is found", Heard("A4 0E 4E 02 84 FF A5 E2 A5 E6 CA 3C 80 52 62 78 71 D6", "AntHeartRate"),
       "HR-Strap 25170: 60 bpm"},
      {"and a power meter",
       Heard("A4 14 4E 01 10 23 FF 00 19 9F 00 00 E0 EB 26 0B 05 10 00 68 00 D0 9B A5", "AntPower"),
       "Power 9963: 0 W 0 rpm"},
      {"power without cadence", InWords("AntPower", FromHex("10 EF FF FF 35 79 4B 00")), "75 W"},
      {"a trainer at rest", InWords("AntFEC", FromHex("10 19 00 00 00 00 FF 24")), "0 km/h"},
      {"its power", InWords("AntFEC", FromHex("19 03 FF 00 00 00 40 20")), "0 W"},
      {"250 W for a trainer", ToHex(AntFrames::Make(Message::AcknowledgedData, toChannel5)),
       "a4094f0531ffffffffffe803c2"},
      {"a flat road", ToHex(TrainerFrames::EquipmentGrade(0, 40)), "33ffffffff204e50"},
      {"no wind", ToHex(TrainerFrames::EquipmentWind(0)), "32ffffffffff7fff"},
      {"the image's checksum", fmt::format("{:04X}", FirmwarePackage::Checksum(image)), "29B1"},
      {"what announces it", ToHex(package.initPacket), "ffffffffffffffff0100feffb129"},
      {"its size", ToHex(DFUManager::testImageSize()), "0000000000000000fc910000"},
      {"200 W through a cable", ToHex(Serial::GetWriteData(Serial::DataType::TargetPower, Bytes{0xc8, 0})),
       "4432c80076"},
      {"a tablet's 250 W and 90 rpm", ToHex(PelotonBleApi::MakeFrame(false, 250, 90)), "00fa005a00"},
  };
  for (auto& value : values) EXPECT_EQ(value.ours, value.published) << value.what;
}

}  // namespace
}  // namespace vorlix
