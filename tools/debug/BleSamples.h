// Two small uses of the Bluetooth bridge from end to end: scan, connect, write and listen, with every callback in a
// log.
#pragma once
#include "app/devices/bluetooth/PluginBleBridge.h"
#include "engine/scene/Child.h"
#include "engine/stage/Stage.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class SimPeripheral;

class BleSample : public Component {
 public:
  using Text = std::string;

  std::string deviceName;  // whom it looks for

  void Scan();
  void Connect();
  void Disconnect();
  void updateLog(const std::string& newline);
  const std::string& GetDeviceId() const { return deviceId; }

  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<BleSample>& type);

 protected:
  /// Where there's no radio, a simulated device takes its place.
  virtual std::unique_ptr<SimPeripheral> MakeTwin() const = 0;
  virtual void OnCharacteristic(Text id, Text service, Text characteristic) = 0;
  virtual void OnLost() {}
  void DidWriteCharacteristic(Text id, Text service, Text characteristic);

  bool isServiceWithDescriptors = false;  // where the log names it; else with characteristics
  std::string deviceId;                   // found by the last scan
  std::unique_ptr<PluginBleBridge> bleBridge;

 private:
  void OnDiscovered(Text id, Text name);
  void OnDisconnected(Text id, Text name);

  Child<vorlix::Text> logText{this, "Controls/scrollRect/Viewport/logText"};
  Child<Button> m_scan{this, "Controls/Buttons/Scan"}, m_connect{this, "Controls/Buttons/Connect"};
  Child<Button> m_disconnect{this, "Controls/Buttons/Disconnect"};
};

/// Moves two servos 25 times a second, each by a slider or by the phone's tilt.
class ServoReceiverSample : public BleSample {
 public:
  static constexpr const char* receiverServiceUuid = "E4377D72-3993-43D7-A941-CD96530783A4";
  static constexpr const char* fastServoControlUuid = "32094D1D-3BE7-4C4E-B14C-4BFD6EA57739";

  struct Channel {
    bool IsInverted = false, IsAccel = false;
    float RawValue = 0.5f, centerOffset = 25, range = 205;
    uint8_t GetValue() const;
  };
  Channel ch1, ch2;
  Vec3 Acceleration{0, 0, -1};  // of the phone, in g
  bool isConnected = false;

  void onValueChanged();
  Bytes GetFrame();

  ServoReceiverSample() { deviceName = "Servo Receiver"; }
  void OnStarted() override;
  static void Describe(Description<ServoReceiverSample>& type);

 protected:
  std::unique_ptr<SimPeripheral> MakeTwin() const override;
  void OnCharacteristic(Text id, Text service, Text characteristic) override;
  void OnLost() override;

 private:
  Step UpdateServoValue();

  Child<vorlix::Text> debugText{this, "Controls/debugText"};
  Child<Toggle> accelToggleCh1{this, "Controls/Ch1/accelToggleCh1"},
      invertToggleCh1{this, "Controls/Ch1/invertToggleCh1"};
  Child<Toggle> accelToggleCh2{this, "Controls/Ch2/accelToggleCh2"},
      invertToggleCh2{this, "Controls/Ch2/invertToggleCh2"};
  Child<Slider> sliderCh1{this, "Controls/Ch1/sliderCh1"}, sliderCh2{this, "Controls/Ch2/sliderCh2"};
};

/// What a sensor measures: its value, its switch and how often it tells.
struct SensorTagSensor {
  SensorTagSensor(const std::string& base, const std::string& data, const std::string& configuration,
                  const std::string& period);
  std::string DataUuid, ConfigurationUuid, PeriodUuid;
};

/// Tilts a thing on the screen with a sensor kit's accelerometer.
class SensorTag : public BleSample {
 public:
  static constexpr const char* baseUuid = "F0000000-0451-4000-B000-000000000000";
  Vec3 gravity{0, 0, -1};  // smoothed, as the scene has it

  SensorTag() { deviceName = "SensorTag", isServiceWithDescriptors = true; }
  void OnStarted() override;
  void OnDestroyed() override;
  void OnValue(Text id, Text service, Text characteristic, Bytes data);
  static void Describe(Description<SensorTag>& type);

 protected:
  std::unique_ptr<SimPeripheral> MakeTwin() const override;
  void OnCharacteristic(Text id, Text service, Text characteristic) override;

 private:
  SensorTagSensor accelerometer{baseUuid, "AA11", "AA12", "AA13"};
  Child<vorlix::Text> accelerationText{this, "Controls/accelerationText"};
  Child<StageView> virtualTag{this, "virtualTag"};
  Ref<Object> m_tag;  // what it shows
};

}  // namespace vorlix
