#include "app/devices/simulated/SimPeripherals.h"

#include <cmath>

#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/firmware/FirmwarePackage.h"
#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {
namespace {

Bytes TextBytes(std::string_view text) { return {text.begin(), text.end()}; }

/// Goes towards an aim, most of the way within the given time.
void Follow(float& value, float aim, float seconds, float within) {
  value = within > 0 ? value + (aim - value) * (1 - std::exp(-4 * seconds / within)) : aim;
}

uint16_t Rounded(float value) { return uint16_t(std::lround(std::clamp(value, 0.f, 65535.f))); }

std::vector<SimCharacteristic> DeviceInformation(std::string_view model, std::string_view serial) {
  using U = BleUUID;
  return {{U::Service_DeviceInformation, U::Characteristic_ManufacturerName, TextBytes("Vorlix")},
          {U::Service_DeviceInformation, U::Characteristic_ModelNumber, TextBytes(model)},
          {U::Service_DeviceInformation, U::Characteristic_SerialNumber, TextBytes(serial)},
          {U::Service_DeviceInformation, U::Characteristic_FirmwareRevision, TextBytes("1.0.0")}};
}

}  // namespace

// ---- The rider

void SimRider::Advance(float seconds) {
  using Kind = TrainerTarget::Kind;
  bool isPedalling = power.value_or(1) > 0 && cadence.value_or(1) > 0;
  bool isHeld = m_load.kind == Kind::Power && isPedalling;
  float climb = std::clamp(Grade(), -10.f, 15.f);

  float watts = power.value_or(std::max(200 + 12 * (climb > 0 ? std::max(climb - 1, 0.f) : climb), 90.f));
  if (isHeld) watts = m_load.value;
  if (!isPedalling) watts = 0;
  float rpm = cadence.value_or(isPedalling ? 90 - 2 * std::max(climb - 1, 0.f) : 0);
  float bpm = heartRate.value_or(72 + 0.35f * m_watts);

  // What was asked for is there at once; what the body or the trainer does takes its time.
  constexpr float AtOnce = 0;
  Follow(m_watts, watts, seconds, power && !isHeld ? AtOnce : 2);
  Follow(m_rpm, rpm, seconds, cadence ? AtOnce : 3);
  Follow(m_bpm, bpm, seconds, heartRate ? AtOnce : 180);
}

float SimRider::Speed() const {
  HotfixPowerSpeed model;
  model.SetRiderWeight(70);
  model.SetBikeWeight(9);
  model.SetTemp(20);
  model.SetGrade(Grade());
  return model.GetSteadySpeed(m_watts);
}

void SimTurns::Advance(double seconds, double turnsPerMinute) {
  double rate = turnsPerMinute / 60, before = m_turns;
  m_turns += rate * seconds;
  if (std::floor(m_turns) > std::floor(before)) m_lastAt = m_now + (std::floor(m_turns) - before) / rate;
  m_now += seconds;
}

SimCharacteristic* SimPeripheral::Find(std::string_view uuid) {
  auto found = std::ranges::find(characteristics, ShortUUID(uuid), [](auto& one) { return ShortUUID(one.uuid); });
  return found == characteristics.end() ? nullptr : &*found;
}

// ---- The trainer

SimTrainer::SimTrainer()
    : SimPeripheral("AA:BB:CC:00:00:01", "Sim Trainer",
                    {BleUUID::Service_FitnessMachine, BleUUID::Service_DeviceInformation}) {
  using U = BleUUID;
  constexpr auto Machine = U::Service_FitnessMachine;
  machine = FromHex("01 20 00");  // a bike
  characteristics = DeviceInformation("Sim Trainer", "T-0001");
  for (SimCharacteristic one : std::initializer_list<SimCharacteristic>{
           // cadence, power; takes a resistance, a power or a simulated road
           {Machine, U::Characteristic_FitnessMachineFeature, FromHex("02 40 00 00 0C 20 00 00")},
           {Machine, U::Characteristic_SupportedPowerRange, FromHex("00 00 D0 07 01 00")},
           {Machine, U::Characteristic_SupportedResistanceLevelRange, FromHex("00 00 FA 00 01 00")},
           {Machine, U::Characteristic_IndoorBikeData},
           {Machine, U::Characteristic_FitnessMachineStatus},
           {Machine, U::Characteristic_FitnessMachineControlPoint}})
    characteristics.push_back(std::move(one));
  for (auto uuid : {U::_DFUControlPoint, U::_DFUPacket}) characteristics.push_back({U::_DFUserviceUUID, uuid});
}

// ---- Its bootloader

void SimTrainer::Restart(bool inLoader) {
  restartsFor = 1;
  loader.isOn = inLoader;
  loader.isStarted = loader.isReceiving = false;
}

std::vector<SimPeripheral::Report> SimTrainer::Load(std::string_view characteristic, ByteView data) {
  using U = BleUUID;
  enum : uint8_t { Start = 1, Initialize, Receive, Validate, Activate, Reset, Size };
  enum : uint8_t { Done = 1, InvalidState = 2, WrongChecksum = 5 };
  auto answer = [](uint8_t command, uint8_t result, std::optional<uint32_t> size = std::nullopt) {
    ByteWriter out;
    for (uint8_t byte : {uint8_t(16), command, result}) out.Put(byte);
    if (size) out.Put(*size);
    return std::vector<Report>{{U::_DFUControlPoint, out.data}};
  };
  if (characteristic == ShortUUID(U::_DFUPacket)) {
    if (!loader.isStarted) {
      loader.isStarted = true, loader.size = ByteReader{data, 8}.Get<uint32_t>();
      loader.image.clear(), loader.init.clear(), loader.packets = loader.group = 0;
      return answer(Start, Done);
    }
    auto& target = loader.isReceiving ? loader.image : loader.init;
    const int packet = loader.isReceiving ? loader.packets++ : -2;
    if (packet == loader.breaksAt) return loader.breaksAt = -1, Restart(true), std::vector<Report>();
    if (loader.losesPacket >= 0 && packet >= loader.losesPacket) {
      if (packet % 10 == 9) loader.losesPacket = -1;
    } else {
      target.insert(target.end(), data.begin(), data.end());
    }
    if (!loader.isReceiving) return {};
    if (loader.image.size() == loader.size) return answer(Receive, Done);
    if (++loader.group % 10 != 0) return {};
    ByteWriter receipt;
    receipt.Put(uint8_t(17)), receipt.Put(uint32_t(loader.image.size()));
    return {{U::_DFUControlPoint, receipt.data}};
  }
  switch (data[0]) {
    case Initialize:
      return data[1] == 0 ? std::vector<Report>() : answer(Initialize, loader.refuses ? WrongChecksum : Done);
    case Receive:
      loader.isReceiving = true;
      return {};
    case Size:
      return answer(Size, loader.isReceiving ? Done : InvalidState, uint32_t(loader.image.size()));
    case Validate: {
      const auto wanted = ByteReader{loader.init, loader.init.size() - 2}.Get<uint16_t>();
      return answer(Validate, FirmwarePackage::Checksum(loader.image) == wanted ? Done : WrongChecksum);
    }
    case Activate: {
      // The image tells its version in its first line.
      const std::string_view text = AsText(loader.image), line = text.substr(0, text.find('\n'));
      for (auto* all : {&m_own, &characteristics})
        for (auto& one : *all)
          if (one.uuid == U::Characteristic_FirmwareRevision) one.value = TextBytes(line.substr(line.rfind(' ') + 1));
      Restart(false);
      return {};
    }
    case Reset:
      Restart(false);
      return {};
    default:
      return {};
  }
}

std::vector<SimPeripheral::Report> SimTrainer::Measure(const SimRider& rider) {
  ByteWriter data;
  data.Put<uint16_t>(0x0044);  // speed, cadence, power
  data.Put(Rounded(rider.Speed() * 100));
  data.Put(Rounded(rider.Rpm() * 2));
  data.Put(Rounded(rider.Watts()));
  return {{BleUUID::Characteristic_IndoorBikeData, data.data}};
}

std::vector<SimPeripheral::Report> SimTrainer::OnWrite(std::string_view characteristic, ByteView command,
                                                       SimRider& rider) {
  using Kind = TrainerTarget::Kind;
  enum : uint8_t { RequestControl = 0, SetResistance = 4, SetPower = 5, Simulate = 0x11 };
  enum : uint8_t { Done = 1, NotSupported = 2, Invalid = 3, NotPermitted = 5 };
  if (command.empty()) return {};
  if (loader.isOn) return Load(characteristic, command);
  if (characteristic == ShortUUID(BleUUID::_DFUControlPoint) && command[0] == 1) Restart(true);
  if (characteristic != BleUUID::Characteristic_FitnessMachineControlPoint) return {};
  m_commands.emplace_back(command.begin(), command.end());

  uint8_t code = command[0], result = Done;
  ByteReader values{command, 1};
  TrainerTarget load;
  uint8_t status = 0;
  try {
    if (code != RequestControl && !m_isControlled && (code == SetResistance || code == SetPower || code == Simulate))
      result = NotPermitted;
    else if (code == RequestControl)
      m_isControlled = true;
    else if (code == SetResistance)
      load = {Kind::Resistance, values.Get<uint8_t>() * 0.1f}, status = 7;
    else if (code == SetPower)
      load = {Kind::Power, float(values.Get<int16_t>())}, status = 8;
    else if (code == Simulate)
      values.Take(2), load = {Kind::Grade, values.Get<int16_t>() * 0.01f}, status = 0x12;
    else
      result = NotSupported;
  } catch (const EndOfData&) {
    result = Invalid;
  }
  constexpr uint8_t Response = 0x80;
  std::vector<Report> reports{{characteristic, {Response, code, result}}};
  if (result == Done && status) {
    rider.SetLoad(load);
    Bytes changed(command.begin(), command.end());
    changed[0] = status;
    reports.push_back({BleUUID::Characteristic_FitnessMachineStatus, changed});
  }
  return reports;
}

void SimTrainer::OnDisconnected(SimRider& rider) {
  m_isControlled = false;
  rider.SetLoad({});
  // Its bootloader knows nothing but firmware.
  const bool hasLoader = m_own.empty();
  if (loader.isOn && hasLoader) {
    m_own = characteristics;
    std::erase_if(characteristics, [](auto& one) { return one.service != BleUUID::_DFUserviceUUID; });
    advertised = {BleUUID::_DFUserviceUUID}, machine.clear();
    name = "DfuTarg";
    if (loader.isNextAddress) id.back() = char(id.back() + 1);
  } else if (!loader.isOn && !hasLoader) {
    const SimTrainer fresh;
    characteristics = std::exchange(m_own, {});
    advertised = fresh.advertised, machine = fresh.machine, name = fresh.name, id = fresh.id;
  }
}

// ---- The sensors

SimPowerMeter::SimPowerMeter() : SimPeripheral("AA:BB:CC:00:00:02", "Sim Power", {BleUUID::Service_CyclingPower}) {
  using U = BleUUID;
  characteristics = {{U::Service_CyclingPower, U::Characteristic_CyclingPowerFeature, FromHex("08 00 00 00")},
                     {U::Service_CyclingPower, U::Characteristic_SensorLocation, FromHex("05")},
                     {U::Service_CyclingPower, U::Characteristic_CyclingPowerMeasurement}};
}
std::vector<SimPeripheral::Report> SimPowerMeter::Measure(const SimRider& rider) {
  ByteWriter data;
  data.Put<uint16_t>(0x20);  // crank turns
  data.Put(Rounded(rider.Watts()));
  data.Put(uint16_t(m_crank.Count()));
  data.Put(m_crank.LastAt(1024));
  return {{BleUUID::Characteristic_CyclingPowerMeasurement, data.data}};
}

SimHeartRateStrap::SimHeartRateStrap() : SimPeripheral("AA:BB:CC:00:00:03", "Sim HR", {BleUUID::Service_HeartRate}) {
  using U = BleUUID;
  characteristics = {{U::Service_HeartRate, U::Characteristic_HeartRateMeasurement},
                     {U::Service_HeartRate, U::Characteristic_BodySensorLocation, FromHex("01")}};
}
std::vector<SimPeripheral::Report> SimHeartRateStrap::Measure(const SimRider& rider) {
  constexpr uint8_t OnTheSkin = 6;
  return {
      {BleUUID::Characteristic_HeartRateMeasurement, {OnTheSkin, uint8_t(std::min<int>(Rounded(rider.Bpm()), 255))}}};
}

SimSpeedSensor::SimSpeedSensor()
    : SimPeripheral("AA:BB:CC:00:00:04", "Sim Speed", {BleUUID::Service_CyclingSpeedAndCadence}) {
  characteristics = {{BleUUID::Service_CyclingSpeedAndCadence, BleUUID::Characteristic_CSCMeasurement}};
}
void SimSpeedSensor::Advance(float seconds, SimRider& rider) {
  constexpr float Circumference = 2.102f;
  m_wheel.Advance(seconds, rider.Speed() / 3.6f / Circumference * 60);
  m_crank.Advance(seconds, rider.Rpm());
}
std::vector<SimPeripheral::Report> SimSpeedSensor::Measure(const SimRider&) {
  ByteWriter data;
  data.Put<uint8_t>(3);  // wheel and crank
  data.Put(m_wheel.Count());
  data.Put(m_wheel.LastAt(1024));
  data.Put(uint16_t(m_crank.Count()));
  data.Put(m_crank.LastAt(1024));
  return {{BleUUID::Characteristic_CSCMeasurement, data.data}};
}

SimTreadmill::SimTreadmill() : SimPeripheral("AA:BB:CC:00:00:06", "Sim Treadmill", {BleUUID::Service_FitnessMachine}) {
  using U = BleUUID;
  machine = FromHex("01 01 00");
  characteristics = {
      {U::Service_FitnessMachine, U::Characteristic_TreadmillData},
      {U::Service_FitnessMachine, U::Characteristic_SupportedInclinationRange, FromHex("0000 7800 0500")},
      {U::Service_FitnessMachine, U::Characteristic_FitnessMachineControlPoint}};
}
std::vector<SimPeripheral::Report> SimTreadmill::OnWrite(std::string_view characteristic, ByteView command, SimRider&) {
  enum : uint8_t { RequestControl = 0, SetIncline = 3, Done = 1, NotSupported = 2, Response = 0x80 };
  if (command.empty()) return {};
  const bool isIncline = command[0] == SetIncline && command.size() >= 3;
  if (isIncline) m_incline = ByteReader{command, 1}.Get<int16_t>();
  return {{characteristic, {Response, command[0], isIncline || command[0] == RequestControl ? Done : NotSupported}}};
}
std::vector<SimPeripheral::Report> SimTreadmill::Measure(const SimRider& rider) {
  ByteWriter data;
  data.Put(uint16_t(8));                             // with the incline, and its angle that nobody knows
  data.Put(uint16_t(rider.Watts() > 0 ? 1080 : 0));  // 10.8 km/h
  data.Put(m_incline), data.Put(int16_t(0x7fff));
  return {{BleUUID::Characteristic_TreadmillData, data.data}};
}

SimFootPod::SimFootPod()
    : SimPeripheral("AA:BB:CC:00:00:05", "Sim Foot Pod", {BleUUID::Service_RunningSpeedAndCadence}) {
  characteristics = {{BleUUID::Service_RunningSpeedAndCadence, BleUUID::Characteristic_RSCMeasurement}};
}
std::vector<SimPeripheral::Report> SimFootPod::Measure(const SimRider& rider) {
  constexpr uint8_t IsRunning = 4;
  bool runs = rider.Watts() > 0;
  ByteWriter data;
  data.Put(IsRunning);
  data.Put(uint16_t(runs ? 0x300 : 0));  // 10.8 km/h
  data.Put(uint8_t(runs ? 160 : 0));
  return {{BleUUID::Characteristic_RSCMeasurement, data.data}};
}

}  // namespace vorlix
