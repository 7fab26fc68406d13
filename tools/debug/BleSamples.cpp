#include "tools/debug/BleSamples.h"

#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/bluetooth/BluezPlugin.h"
#include "app/devices/simulated/SimPlugin.h"
#include "app/world/ground/WorldLook.h"
#include "engine/base/Config.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- What both do

void BleSample::OnStarted() {
  logText->SetText("");
  m_scan->Clicked.Add({this, &BleSample::Scan});
  m_connect->Clicked.Add({this, &BleSample::Connect});
  m_disconnect->Clicked.Add({this, &BleSample::Disconnect});
  const bool isReal = Config::Get("devices") != "simulated";
  bleBridge = std::make_unique<PluginBleBridge>(isReal ? std::shared_ptr<BlePlugin>(std::make_shared<BluezPlugin>())
                                                       : std::make_shared<SimPlugin>(MakeTwin()));
  const auto log = [this](const char* what) {
    return Action<Text>{this, [this, what](const Text& text) { updateLog(what + text); }};
  };
  Action<> started{this, [this] { updateLog("Bridge: Startup"); }};
  Action<Text, Text> rssi{
      this, [this](const Text& id, const Text& value) { updateLog("Bridge: RSSI Update = " + value + ", " + id); }};
  bleBridge->Startup(true, {started, log("Error: "), log("Adapter: State Update = "), rssi});
}

void BleSample::OnDestroyed() {
  if (!bleBridge) return;
  if (!deviceId.empty()) bleBridge->DisconnectFromPeripheralWithIdentifier(deviceId, {});
  bleBridge->Cleanup();
}

void BleSample::updateLog(const std::string& newline) {
  constexpr size_t Most = 8000, Kept = 6000;  // characters: servos add a line 25 times a second
  std::string log = logText->GetText() + newline + "\n\n";
  if (log.size() > Most) log.erase(0, log.find("\n\n", log.size() - Kept) + 2);
  logText->SetText(log);
}

void BleSample::Scan() {
  updateLog("Applicaton: Scanning for ble devices...");
  deviceId.clear();
  bleBridge->ScanForPeripheralsWithServiceUUIDs(std::nullopt, {this, &BleSample::OnDiscovered});
}

void BleSample::OnDiscovered(Text id, Text name) {
  updateLog("Bridge: Discovered Device = " + name + ", " + id);
  if (name == deviceName) deviceId = id;
}

void BleSample::Connect() {
  if (deviceId.empty()) return updateLog("Applicaton: " + deviceName + " not found...");
  const auto log = [this](const char* what) {
    return Action<Text, Text>{this,
                              [this, what](const Text& id, const Text& name) { updateLog(what + name + ", " + id); }};
  };
  const auto onCharacteristic = [this](const Text& id, const Text& service, const Text& characteristic) {
    const Text of = isServiceWithDescriptors ? "" : service + ", ";
    updateLog("Bridge: Discovered Characteristic = " + characteristic + ", " + of + id);
    OnCharacteristic(id, service, characteristic);
  };
  const auto onDescriptor = [this](const Text& id, const Text& service, const Text& characteristic,
                                   const Text& descriptor) {
    const Text of = isServiceWithDescriptors ? service + ", " : "";
    updateLog("Bridge: Discovered Descriptor = " + descriptor + ", " + characteristic + ", " + of + id);
  };
  bleBridge->ConnectToPeripheralWithIdentifier(deviceId, {log("Bridge: Connected to Device = "),
                                                          log("Bridge: Discovered Service = "),
                                                          {this, onCharacteristic},
                                                          {this, onDescriptor},
                                                          {this, &BleSample::OnDisconnected}});
}

void BleSample::Disconnect() {
  if (deviceId.empty()) return updateLog("Applicaton: " + deviceName + " not found...");
  bleBridge->DisconnectFromPeripheralWithIdentifier(deviceId, {this, &BleSample::OnDisconnected});
}

void BleSample::OnDisconnected(Text id, Text name) {
  updateLog("Bridge: Disconnected from device = " + name + ", " + id);
  OnLost();
}

void BleSample::DidWriteCharacteristic(Text id, Text service, Text characteristic) {
  updateLog("Bridge: Did Write Characteristic = " + characteristic + ", " + service + ", " + id);
}

// ---- The servo receiver

namespace {

struct SimServo : SimPeripheral {
  SimServo(const std::string& ownName)
      : SimPeripheral("AA:BB:CC:00:00:21", ownName, {ServoReceiverSample::receiverServiceUuid}) {
    characteristics = {{ServoReceiverSample::receiverServiceUuid, ServoReceiverSample::fastServoControlUuid}};
  }
  std::vector<Report> Measure(const SimRider&) override { return {}; }
};

/// It lies on a table that somebody tilts slowly to and fro.
struct SimSensorTag : SimPeripheral {
  static constexpr std::string_view Service = "f000aa10-0451-4000-b000-000000000000",
                                    Data = "f000aa11-0451-4000-b000-000000000000",
                                    Configuration = "f000aa12-0451-4000-b000-000000000000",
                                    Period = "f000aa13-0451-4000-b000-000000000000";
  SimSensorTag(const std::string& ownName) : SimPeripheral("AA:BB:CC:00:00:22", ownName, {Service}) {
    characteristics = {{Service, Data}, {Service, Configuration}, {Service, Period}};
  }
  void Advance(float seconds, SimRider&) override { m_time += seconds; }
  std::vector<Report> OnWrite(std::string_view characteristic, ByteView value, SimRider&) override {
    if (value.empty()) return {};
    if (characteristic == ShortUUID(Configuration)) m_isOn = value[0] == 1;
    if (characteristic == ShortUUID(Period)) interval = std::max(value[0] * 0.01, 0.02);
    return {};
  }
  std::vector<Report> Measure(const SimRider&) override {
    if (!m_isOn) return {};
    const float tilt = 0.6f * std::sin(m_time);
    ByteWriter out;
    for (float g : {std::sin(tilt), 0.f, -std::cos(tilt)}) out.Put(int8_t(std::lround(g * 64)));
    return {{Data, out.data}};
  }

 private:
  float m_time = 0;
  bool m_isOn = false;
};

}  // namespace

std::unique_ptr<SimPeripheral> ServoReceiverSample::MakeTwin() const { return std::make_unique<SimServo>(deviceName); }

void ServoReceiverSample::OnStarted() {
  BleSample::OnStarted();
  for (auto* toggle : {accelToggleCh1.Get(), invertToggleCh1.Get(), accelToggleCh2.Get(), invertToggleCh2.Get()})
    toggle->Changed.Add({this, &ServoReceiverSample::onValueChanged});
  for (auto* slider : {sliderCh1.Get(), sliderCh2.Get()})
    slider->Changed.Add({this, &ServoReceiverSample::onValueChanged});
  UpdateServoValue();
}

void ServoReceiverSample::onValueChanged() {
  ch1.IsInverted = invertToggleCh1->IsOn(), ch2.IsInverted = invertToggleCh2->IsOn();
  ch1.IsAccel = accelToggleCh1->IsOn(), ch2.IsAccel = accelToggleCh2->IsOn();
  ch1.RawValue = sliderCh1->GetValue(), ch2.RawValue = sliderCh2->GetValue();
}

void ServoReceiverSample::OnCharacteristic(Text id, Text service, Text characteristic) {
  if (id != deviceId || service != receiverServiceUuid || characteristic != fastServoControlUuid) return;
  isConnected = true;
  updateLog("Application: " + deviceName + " connected");
}

void ServoReceiverSample::OnLost() {
  deviceId.clear();
  isConnected = false;
  updateLog("Application: " + deviceName + " disconnected");
}

uint8_t ServoReceiverSample::Channel::GetValue() const {
  const float raw = std::clamp(RawValue, 0.f, 1.f);  // a push tilts by more than 1 g
  return uint8_t(int((IsInverted ? raw : 1 - raw) * range + centerOffset));
}

Bytes ServoReceiverSample::GetFrame() {
  if (ch1.IsAccel) ch1.RawValue = (Acceleration.y + 1) * 0.5f;
  if (ch2.IsAccel) ch2.RawValue = (Acceleration.x + 1) * 0.5f;
  return {6, ch1.GetValue(), ch2.GetValue(), 128, 128, 128, 128, 128, 128};
}

Step ServoReceiverSample::UpdateServoValue() {
  while (true) {
    co_await Seconds(0.04);
    if (!isConnected || deviceId.empty()) continue;  // a new scan has forgotten whom it wrote to
    debugText->SetText("(" + Format(Acceleration.x, "0.00") + ", " + Format(Acceleration.y, "0.00") + ", " +
                       Format(Acceleration.z, "0.00") + ")");
    bleBridge->WriteCharacteristicWithIdentifiers(deviceId, receiverServiceUuid, fastServoControlUuid, GetFrame(),
                                                  false, {this, &ServoReceiverSample::DidWriteCharacteristic});
  }
}

// ---- The sensor kit

SensorTagSensor::SensorTagSensor(const std::string& base, const std::string& data, const std::string& configuration,
                                 const std::string& period) {
  const auto of = [&](const std::string& id) { return ToUpper(base.substr(0, 4) + id + base.substr(8)); };
  DataUuid = of(data), ConfigurationUuid = of(configuration), PeriodUuid = of(period);
}

void SensorTag::OnStarted() {
  BleSample::OnStarted();
  Object& stage = Object::Make("SensorTag");
  stage.SetPosition({0, -500, 0});  // far from all that others see
  Object& tag = Object::Make("Tag", &stage);
  m_tag = &tag;
  const MeshPtr body = MeshBuilder()
                           .Paint({0.85f, 0.2f, 0.15f})
                           .Box({1, 0.2f, 1.5f})
                           .Paint({0.95f, 0.95f, 0.95f})
                           .At({0, 0.13f, 0.45f})
                           .Box({0.3f, 0.06f, 0.3f})
                           .Finish();
  ShowModel(tag, body, {SurfaceOf("model")});
  tag.layer = AvatarLayer;
  Object& eye = Object::Make("Camera", &stage);
  eye.SetPosition({0, 1.6f, -3.2f});
  eye.SetAngles({26, 0, 0});
  virtualTag->SetCamera(&AddStageCamera(eye));
}

void SensorTag::OnDestroyed() {
  BleSample::OnDestroyed();
  if (m_tag) m_tag->GetParent()->Destroy();
}

std::unique_ptr<SimPeripheral> SensorTag::MakeTwin() const { return std::make_unique<SimSensorTag>(deviceName); }

void SensorTag::OnCharacteristic(Text id, Text service, Text characteristic) {
  const auto write = [&](uint8_t value) {
    bleBridge->WriteCharacteristicWithIdentifiers(id, service, characteristic, Bytes{value}, true,
                                                  {this, &SensorTag::DidWriteCharacteristic});
  };
  if (characteristic == accelerometer.DataUuid) {
    updateLog("Application: Subscribing to accelerometer notifications...");
    const auto onState = [this](const Text& from, const Text& of, const Text& what) {
      updateLog("Bridge: Did Update Notification State = " + what + ", " + of + ", " + from);
    };
    bleBridge->SubscribeToCharacteristicWithIdentifiers(id, service, characteristic, {this, onState},
                                                        {this, &SensorTag::OnValue}, false);
  } else if (characteristic == accelerometer.ConfigurationUuid) {
    updateLog("Application: Enabling accelerometer...");
    write(1);
  } else if (characteristic == accelerometer.PeriodUuid) {
    updateLog("Application: Updating accelerometer notification period...");
    write(10);
  }
}

void SensorTag::OnValue(Text id, Text, Text characteristic, Bytes data) {
  if (id != deviceId || characteristic != accelerometer.DataUuid || data.size() < 3) return;
  const auto read = [&](size_t i) { return float(int8_t(data[i])) / 64; };
  const float x = read(0), y = read(1), z = read(2);
  gravity += (Vec3(-x, z, y) - gravity) * 0.25f;
  const Vec3 up = Normalized(-gravity), ahead = std::abs(up.z) > 0.99f ? Up : Forward;
  m_tag->SetRotation(LookRotation(Normalized(ahead - up * glm::dot(ahead, up)), up));
  accelerationText->SetText("X:" + Format(x, "0.000") + " Y:" + Format(y, "0.000") + " Z:" + Format(z, "0.000"));
}

void BleSample::Describe(Description<BleSample>& type) {
  type.Offers<&BleSample::deviceName, &BleSample::Scan, &BleSample::Connect, &BleSample::Disconnect>();
}
void ServoReceiverSample::Describe(Description<ServoReceiverSample>& type) {
  type.Base<BleSample>().Offers<&ServoReceiverSample::Acceleration, &ServoReceiverSample::isConnected>();
}
void SensorTag::Describe(Description<SensorTag>& type) { type.Base<BleSample>().Offers<&SensorTag::gravity>(); }
static const Registered<ServoReceiverSample, SensorTag> registered;

}  // namespace vorlix
