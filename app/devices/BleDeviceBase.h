// One connected sensor or trainer: subscribes to what it offers, reads what it says, and sends it its load.
#pragma once
#include "app/devices/Gatt.h"
#include "app/devices/TrainerFrames.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// Lives from the wish to connect until the peripheral is gone. It hears the events of all peripherals and keeps to its
/// own.
class BleDeviceBase : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;

  std::string PeripheralID;
  TrainerProtocol DeviceControlType = TrainerProtocol::NoControl;
  float nowGrade = 0;  // confirmed by the trainer, percent
  /// All kinds of data that it's known to offer so far, each time there are more.
  Event<Text, BleDataType> KindsChanged;
  Event<Text> ControlTaken;

  void SetDeviceID(Id id);
  void BleConnect();
  void BleDisConnect();

  /// What the trainer should do from now on. It's told at once, but not more than once a second, and only news.
  void SetTarget(TrainerTarget target) { m_target = target; }
  void SetTargetPower(int watts) { SetTarget({TrainerTarget::Kind::Power, float(watts)}); }
  void SetTargetGrade(float grade) { SetTarget({TrainerTarget::Kind::Grade, grade}); }
  void SetTargetResistanceLevel(int level) { SetTarget({TrainerTarget::Kind::Resistance, float(level)}); }
  /// The grade on this trainer's own scale.
  float SlopeConversion(float grade) const;
  /// Whether we know that scale, and whether it's used: the rider may want grades as they are.
  bool HasSmartGrade() const { return !GetOwnGrades().empty(); }
  bool IsSmartGradeOn() const;
  void SetSmartGrade(bool isOn);

  void ValueChanged(Text id, Text characteristic, Bytes value);

  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<BleDeviceBase>& type);

 private:
  void DisConnectAction(Text id, Text name);
  void ReleaseAction(Text id);
  void GetBleCharacteristicAction(Text id, std::vector<Text> all, Text characteristic);
  void TakeControl(TrainerProtocol protocol);
  void AskForControl();
  void LoseControl();
  void HearAnswer(ByteView value);
  void OnWritten(Text id, Text characteristic);
  void SendTarget();
  void ShowTarget();
  Bytes MakeFrame() const;
  std::vector<float> GetOwnGrades() const;
  void SendFrame(const Bytes& frame);
  Step TellMaker();
  void KeepText(const Text& characteristic, ByteView value);
  void UpdateKinds();
  std::shared_ptr<ChannelDataBase> GetReadings() const;

  std::vector<std::string> m_characteristics;  // those that it has, each handled once
  BleDataType m_measured, m_promised, m_kinds;
  Gatt::Ages m_ages;
  TrainerTarget m_target, m_told;
  Bytes m_sent;
  double m_nextSend = 0;
  double m_writtenAt = 0;  // while it isn't known whether a command has arrived
  bool m_mustAsk = false;  // somebody else had the trainer's ear
};

}  // namespace vorlix
