// Writes new firmware into a trainer, over Bluetooth: the trainer starts its bootloader, gets the image in small
// pieces, and starts anew with it.
#pragma once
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
  bool IsUpdating() const { return m_update.IsRunning(); }

  void OnCreated() override;
  static void Describe(Description<DFUManager>& type);

 private:
  enum class Outcome { Done, Refused, LinkLost, Silent, Broken };
  Step StartDFU();
  Step FinishEarlier(Text id);
  Step DownloadFW();
  Step SwitchOnBootLoader();
  Step FindBootLoader();
  Step SendFirmware();
  Step SendImage();
  /// The device's next answer to a command; none in time, or a lost link, leave `m_answer` empty.
  Step Hear(double seconds);
  bool HasAnswered(uint8_t command) const;
  void Command(Bytes bytes);
  void Packet(ByteView bytes);
  void ShowProgress(float from, float to, float share);
  void End(const Text& problem);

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
  Action<> DfuStartAction, DfuFinishedAction;
  Action<Text> DfuErrorAction;
  Action<float> DfuProgressAction;

  std::deque<Bytes> m_answers;
  Bytes m_answer;
  Outcome m_outcome = Outcome::Done;
  bool m_isFound = false, m_isConnected = false, m_isReady = false;
  bool m_isLeftOver = false, m_hasLoader = false;
  int m_continued = 0;  // earlier updates taken up since the app started
  Step m_update, m_meeting;
};

}  // namespace vorlix
