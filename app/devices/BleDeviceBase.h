// One connected sensor or trainer, whatever it speaks: what it offers, how fresh its values are, and its load.
#pragma once
#include "app/devices/BleAction.h"
#include "app/devices/TrainerFrames.h"
#include "app/devices/ValueAges.h"
#include "app/devices/bluetooth/BleUUID.h"

namespace vorlix {

/// Lives from the wish to connect until the peripheral is gone. It hears the events of all peripherals and keeps to its
/// own. A class derived from it knows the language: `GattDevice` that of Bluetooth.
class BleDeviceBase : public Component, public TrainerFrames, public UuidForms {
 public:
  using Text = std::string;
  using Id = const std::string&;

  std::string PeripheralID;
  std::vector<Text> ServiceList, CharacteristicList;  // what it has, the latter in their short form
  TrainerProtocol DeviceControlType = TrainerProtocol::NoControl;
  float nowGrade = 0;        // confirmed by the trainer, percent
  float AnswerTime = 0.25f;  // s from a command until the trainer has followed it, as last measured
  /// All kinds of data that it's known to offer so far, each time there are more.
  Event<Text, BleDataType> KindsChanged;
  Event<Text> ControlTaken, ConnectedStatus;

  void SetDeviceID(Id id);
  void BleConnect();
  void BleDisConnect();

  /// What the trainer should do from now on. It's told at once, but not more than once a second, and only news.
  void SetTarget(TrainerTarget target) {
    if (!m_isReleased) m_target = target;
  }
  void SetTargetPower(int watts) { SetTarget({TrainerTarget::Kind::Power, float(watts)}); }
  /// A road as trainers know it: rolling and air have no say here.
  void SetIndoorBikeSimulationParametersetTargetPower(int WindSpeed, float Grade, int, int) {
    SetTarget({TrainerTarget::Kind::Grade, Grade});
    SetWindSpeed(WindSpeed);
  }
  void SetTargetResistanceLevel(int level) { SetTarget({TrainerTarget::Kind::Resistance, float(level)}); }
  /// From the front, for trainers that know wind.
  virtual void SetWindSpeed(int /*kmh*/) {}
  /// The last target goes again within a second.
  void StartSendBleMassage();
  /// The grade on this trainer's own scale.
  float SlopeConversion(float grade) const;
  /// Whether it has a scale of its own, and whether it's used: the rider may want grades as they are.
  bool HasSmartGrade() const;
  bool IsSmartGradeOn() const;
  void SetSmartGrade(bool isOn);

  void ValueChanged(Text id, Text characteristic, Bytes value);
  /// The same from a script, which has bytes as a text.
  void Hear(Id id, std::string_view characteristic, Id value);
  // And one kind of message each.
  void GetIndoorBikeData(Id id, Id data) { Hear(id, BleUUID::Characteristic_IndoorBikeData, data); }
  void GetFitnessMachineStatus(Id id, Id data) { Hear(id, BleUUID::Characteristic_FitnessMachineStatus, data); }
  void GetFitnessMachineFeature(Id id, Id data) { Hear(id, BleUUID::Characteristic_FitnessMachineFeature, data); }
  void GetCyclingPowerMeasurement(Id id, Id data) { Hear(id, BleUUID::Characteristic_CyclingPowerMeasurement, data); }
  void GetCscMeasurement(Id id, Id data) { Hear(id, BleUUID::Characteristic_CSCMeasurement, data); }
  void GetHeartRateMeasurement(Id id, Id data) { Hear(id, BleUUID::Characteristic_HeartRateMeasurement, data); }
  /// Values that somebody else has read.
  void ConnectFitnessData(Text id, const FitnessData& data);
  BleDataType GetKinds() const { return m_kinds; }

  /// The device turns out to have something that can be read, heard or written: what's done about it.
  virtual void ToUseCharacteristic(Id characteristic) = 0;
  /// Whether it's one of the public ones, which have a short form.
  static bool isCooperation(std::string_view uuid) { return IsBasicUUID(uuid); }
  /// True the first time.
  bool CharacteristicFilter(Id characteristic);
  bool CanUseService(Id service) const;
  bool CanUseCharacteristic(std::string_view characteristic) const;
  /// An ANT+ device whose pages others read: after a moment it's offered for what its kind is for.
  Step WaitGetCharacteristic();
  /// Pages look by themselves what's connected; one of a later library may want to be told.
  void UIConnected(Id /*kinds*/) {}

  void OnFrame() override;
  void OnDestroyed() override;
  static void Describe(Description<BleDeviceBase>& type);

 protected:
  // ---- The language
  /// Puts what a characteristic says into its own readings, and tells which kinds of data that were; none for anything
  /// else.
  virtual std::optional<BleDataType> Read(Id characteristic, ByteView value, ChannelDataBase& readings) = 0;
  virtual void SendFrame(const Bytes& /*frame*/) {}
  /// Whether the trainer does as it's told. One that doesn't is asked to.
  virtual bool IsListening() { return true; }
  /// The target as this device can take it.
  virtual TrainerTarget Suited(TrainerTarget target) const { return target; }

  // ---- What the language finds out
  void Offer(const BleDataType& kinds);
  void TakeControl(TrainerProtocol protocol);
  void RepeatTarget() { m_sent.clear(); }
  /// The target on this trainer's own scale, and as it can take it.
  TrainerTarget GetSuited() const;
  void OnFollowed();
  static BleAction& Transport();

 private:
  void ConnectAction(Text id, Text name);
  void DisConnectAction(Text id, Text name);
  void ReleaseAction(Text id);
  void GetBleServiceAction(Text id, std::vector<Text> all);
  void GetBleCharacteristicAction(Text id, std::vector<Text> all, Text characteristic);
  void OnWritten(Text id, Text characteristic);
  void Take(const Text& place, const BleDataType& kinds, ChannelDataBase& said);
  void LoopSendControl();
  void SendTarget();
  void ShowTarget();
  Bytes MakeFrame() const;
  std::vector<float> GetOwnGrades() const;
  Step TellMaker();
  std::shared_ptr<ChannelDataBase> GetReadings() const;

  BleDataType m_kinds;
  std::map<Text, ChannelDataBase> m_said;  // by each characteristic alone
  ValueAges m_ages;
  TrainerTarget m_target, m_told;
  bool m_isReleased = false;  // a ride may still go on, but without it
  Bytes m_sent;
  double m_nextSend = 0;
  double m_sentAt = 0;     // while the trainer hasn't followed
  double m_writtenAt = 0;  // while it isn't known whether a command has arrived
};

}  // namespace vorlix
