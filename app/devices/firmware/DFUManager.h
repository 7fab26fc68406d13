// Writes new firmware into a trainer, over Bluetooth: the trainer starts its bootloader, gets the image in small
// pieces, and starts anew with it.
#pragma once
#include <array>
#include <deque>

#include "app/devices/BleAction.h"
#include "app/devices/firmware/FirmwarePackage.h"

namespace vorlix {

/// One update at a time. Meanwhile the app leaves the trainer alone, and afterwards it gets its roles back. An update
/// that the app didn't survive goes on when its trainer is met again, which until then can't be ridden.
class DFUManager : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;
  static inline Ref<DFUManager> dfu;

  /// The device's record says where the new firmware is. Every update ends with one of the two middle actions.
  void DFU_Click(Id id, Action<> dfuStartAction, Action<> dfuFinish, Action<Text> dfuError, Action<float> dfuProgress);
  /// Once more, with the same device and actions.
  void StartDFU_click();
  bool IsUpdating() const { return m_update.IsRunning(); }

  // What a bootloader is told, by the published protocol.
  enum class FirmwareTypeEnum : uint8_t { SoftDevice = 1, BootLoader, Softdevice_Bootloader, Application };
  static Bytes startBootLoaderCommand(FirmwareTypeEnum firmwareType) { return {1, uint8_t(firmwareType)}; }
  static Bytes initialPacketStartCommand() { return {2, 0}; }
  static Bytes initialPacketCompleteCommand() { return {2, 1}; }
  static Bytes receiveFirmwareImageCommand() { return {3}; }
  static Bytes validateFirmwareCommand() { return {4}; }
  static Bytes activeAndResetCommand() { return {5}; }
  static Bytes resetCommand() { return {6}; }
  static Bytes reportReceivedImageSizeCommand() { return {7}; }
  static Bytes requestPacketReceiptNotificationCommand(uint16_t numberOfPackets) {
    return {8, uint8_t(numberOfPackets & 0xff), uint8_t(numberOfPackets >> 8)};
  }
  /// The radio's part, the bootloader, the application.
  static Bytes imageSizeCommand(std::array<uint32_t, 3> sizeOfImage);
  static Bytes testImageSize() { return imageSizeCommand({0, 0, 37372}); }
  static Bytes gattClientCharacteristicConfigurationDescriptorValueNotify() { return {1}; }  // the platform writes it

  void OnCreated() override;
  static void Describe(Description<DFUManager>& type);

 private:
  enum class Outcome { Done, Refused, LinkLost, Silent, Broken };
  Step StartDFU();
  Step FinishEarlier(Text id);
  Step DownloadFW();
  Step DownloadAsset(std::filesystem::path iAssetName, Text url);
  void FinishDownload(ByteView archive, const std::filesystem::path& folder);
  void Save(ByteView data, const std::filesystem::path& path);
  void UnzipFinish(const std::filesystem::path& folder);
  /// Keeps what will be written; false when a file has nothing in it.
  bool StartDFU(FirmwareTypeEnum type, Bytes dataFile, Bytes imageFile, uint32_t softDeviceSize,
                uint32_t bootLoaderSize);

  Step OpenBle();
  Step OpenDFUService();
  Step SwitchOnBootLoader();
  Step WaitUntilGone();
  /// Looks for the trainer in its bootloader, whatever that calls itself.
  Step ConnectToLinkFirmware();
  Step StartNotify(Text peripheralId);

  Step SendFirmware();
  void StarDfu();
  void StartPacket();
  /// Of each part. An image of two parts needs to be told their sizes.
  std::array<uint32_t, 3> GetSizeOfImage(uint32_t softDevice, uint32_t bootLoader) const;
  Step SendingImage();
  size_t NumberOfTimes() const;
  ByteView partialOfFirmwareImage(size_t offSet) const;
  Step WriteImageWait(size_t limitation);
  void WriteImage(ByteView trunks);
  static std::vector<ByteView> Slice(ByteView Tolist, size_t maxSizePerGroup);

  struct Reply {
    uint8_t command = 0;  // that it's the answer to, or the receipt of packets
    uint8_t result = 0;
    std::optional<uint32_t> received;  // bytes of the image
  };
  static Reply ProcessData(ByteView data);
  /// The device's next answer to a command; none in time, or a lost link, leave none.
  Step Hear(double seconds);
  void Command(Bytes bytes);
  void Packet(ByteView bytes);
  void End(const Text& problem);
  void Stop();
  void FirmareSuccededAction();

  void Meet(Id id);
  void OnFound(Text id, Text name, DeviceSource);
  void OnConnected(Text id, Text name);
  void OnDisconnected(Text id, Text name);
  void OnCharacteristic(Text id, std::vector<Text>, Text characteristic);
  void controlPoint_ValueChanged(Text id, Text characteristic, Bytes value);
  BleAction& Transport() const { return *Get<BleAction>(); }

  Text DFUDeviceID, m_bootloader;  // its bootloader may have the next address
  Text m_address;                  // of the new firmware
  Text m_problem;
  FirmwarePackage m_package;
  FirmwareTypeEnum firmwareType = FirmwareTypeEnum::Application;
  std::array<uint32_t, 3> initialSizes{};
  Action<> DfuStartAction, DfuFinishedAction;
  Action<Text> DfuErrorAction;
  Action<float> DfuProgressAction;

  std::deque<Bytes> m_answers;
  std::optional<Reply> m_answer;
  size_t sendedBytes = 0;
  Outcome m_outcome = Outcome::Done;
  bool m_isFound = false, m_isConnected = false, m_isReady = false;
  bool m_isLeftOver = false, m_hasLoader = false;
  int m_continued = 0;  // earlier updates taken up since the app started
  Step m_update, m_meeting;
};

}  // namespace vorlix
