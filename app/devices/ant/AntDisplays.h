// The ANT+ devices that a phone's own service holds, one of each kind. The service reckons their values and tells them
// as messages: each is an operation here, and an object that's called like the class gets it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>

#include "app/devices/DeviceData.h"
#include "app/devices/ant/TrainerReplies.h"
#include "engine/base/values/Numbers.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// The phone's service. It answers with messages: the receiver's name, what happened, and a text.
class AntPhoneService {
 public:
  using Text = const std::string&;
  using Receiver = std::function<void(Text object, Text message, Text text)>;
  virtual ~AntPhoneService() = default;
  virtual void SetReceiver(Receiver receiver) = 0;

  virtual void start_multiple_device_search(Text object, bool speedCadence, bool heartRate, bool cadence, bool speed,
                                            bool power, bool fitness) = 0;
  virtual void connect_cadence(Text object, float wheel, bool ownUi, bool skipsSearch, int device, bool isCombined) = 0;
  virtual void connect_speed(Text object, float wheel, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void connect_power(Text object, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void connect_heartrate(Text object, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void connect_fitness(Text object, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void Set_fitness_TargetPower(int watts) = 0;
  virtual void Set_fitness_SimulationMode(int percent) = 0;
  virtual void Set_fitness_Resistance(int resistance) = 0;
  virtual void Set_fitness_UserConfiguration(float bikeWeight, float userWeight) = 0;
  virtual void Request_trainer_capabilities() = 0;
  virtual void Request_CommandStatus() = 0;
  virtual void Request_UserConfig() = 0;
};

/// What all kinds have alike.
class AntDisplay : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;
  static constexpr const char* Service = "AndroidAnt";

  struct Kind {
    const char* word;
    std::string_view service;  // the Bluetooth service that measures the same
    UIDeviceType role;
    std::vector<const char*> values;  // what it measures
  };
  const Kind kind;
  std::shared_ptr<AntPhoneService> phone;
  int deviceID = 0;  // 0 while there's none
  bool connected = false;
  Action<Text, Text> ConnectAction, DisConnectAction;
  Action<Text, Text, Text> DiscoveredCharacteristicAction;
  std::map<Text, Action<Text, Text, Text, Bytes>> NotifyAction;  // by the value that somebody wants
  Text Flag = "0000";  // whether it has told power, cadence, speed and heart rate
  Action<Text, Text> BleTypeChange;

  /// "12345_Fec": its number and its kind.
  Text GetId() const { return fmt::format("{}_{}", deviceID, kind.word); }
  /// Asks the service for the device.
  void StartScan() { Connect(deviceID); }
  void AntPlusToDisConnect(int id);
  /// Says so when it tells more than before.
  void SetFlag();
  static void Describe(Description<AntDisplay>& type);

 protected:
  explicit AntDisplay(Kind own) : kind(std::move(own)) {}
  virtual void Connect(int device) = 0;
  virtual void OnConnected() {}
  void Tell(const char* value, Id text);
  static float Number(Id text) { return float(ParseNumber(text).value_or(0)); }

 private:
  void ANTPLUG_ConnectEvent(Id resultCode);
  void ANTPLUG_StateChange(Id newDeviceState);
  void Free();

  std::set<Text> m_told;      // its values so far
  bool m_isReleased = false;  // the service hasn't answered that yet
};

class CadenceDisplay : public AntDisplay {
 public:
  CadenceDisplay();
  static void Describe(Description<CadenceDisplay>& type);

 private:
  void Connect(int device) override;
  void ANTPLUG_Receive_calculatedCadence(Id s) { Tell("AntCadence", s); }
};

class SpeedDisplay : public AntDisplay {
 public:
  SpeedDisplay();
  float distance = 0;  // m
  static void Describe(Description<SpeedDisplay>& type);

 private:
  void Connect(int device) override;
  void ANTPLUG_Receive_calculatedSpeed(Id s) { Tell("AntSpeed", s); }
  void ANTPLUG_Receive_CalculatedAccumulatedDistance(Id s) { distance = Number(s); }
};

class PowerMeterDisplay : public AntDisplay {
 public:
  PowerMeterDisplay();
  static void Describe(Description<PowerMeterDisplay>& type);

 private:
  void Connect(int device) override;
  void ANTPLUG_Receive_calculatedPower(Id s) { Tell("AntPower", s); }
  void ANTPLUG_Receive_calculatedCadence(Id s) { Tell("AntCadence", s); }
};

class HeartRateDisplay : public AntDisplay {
 public:
  HeartRateDisplay();
  static void Describe(Description<HeartRateDisplay>& type);

 private:
  void Connect(int device) override;
  void ANTPLUG_Receive_computedHeartRate(Id s) { Tell("AntHeartRate", s); }
};

/// A trainer. What it's told and asked does nothing without one, and an answer that nobody asked for changes nothing.
class FitnessEquipmentDisplay : public AntDisplay {
 public:
  FitnessEquipmentDisplay();
  TrainerCapabilities trainerCapabilities;
  UserConfiguration userConfiguration;
  float heartRate = 0, elapsedTime = 0, distanceTraveled = 0;  // of a strap that it hears; s, m

  void SetTrainerTargetPower(int targetpower);
  void SetTrainerSlope(int slope);  // percent
  void SetTrainerResistance(int resistance);
  void SetTrainerUserConfiguration(float bikeWeight, float userWeight);
  void RequestTrainerCapabilities();
  void RequestCommandStatus();
  void RequestUserConfig();
  // What answers say, in the log.
  static void ReadCommandStatus(const CommandStatus& status);
  static void ReadUserConFig(const UserConfiguration& config);
  static void Describe(Description<FitnessEquipmentDisplay>& type);

 private:
  void Connect(int device) override;
  void OnConnected() override;
  void ANTPLUG_Receive_trainer_instantaneousPower(Id s) { Tell("AntPower", s); }
  void ANTPLUG_Receive_trainer_instantaneousCadence(Id s) { Tell("AntCadence", s); }
  void ANTPLUG_Receive_instantaneousSpeed(Id s) { Tell("AntSpeed", s); }
  void ANTPLUG_Receive_instantaneousHeartRate(Id s) { heartRate = Number(s); }
  void ANTPLUG_Receive_elapsedTime(Id s) { elapsedTime = Number(s); }
  void ANTPLUG_Receive_cumulativeDistance(Id s) { distanceTraveled = Number(s); }
  void ANTPLUG_Receive_trainer_capabilities(Id jsonstring);
  void ANTPLUG_Receive_Trainer_commandStatus(Id jsonstring);
  void ANTPLUG_Receive_userConfiguration(Id jsonstring);
  void ANTPLUG_Receive_trainer_userconfig(Id) {}  // the same once more, from older services

  std::set<uint8_t> m_asked;  // pages that carry the answers
};

}  // namespace vorlix
