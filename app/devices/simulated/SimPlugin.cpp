/*
 * Plays a Bluetooth stack on a clock that only Poll moves. Most calls do little at once: they
 * queue with After or AfterOn what is to happen and what the app is to hear. Poll moves the rider,
 * runs the queue up to the present, then lets each device advance and, when it is connected and
 * its interval is over, report. A link goes from None over Wanted to Up, and its connection
 * number, raised with each attempt, keeps old actions away from newer connections. Queued actions
 * find their device again by id and hold no pointer to it.
 */
#include "app/devices/simulated/SimPlugin.h"

#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

// How long real devices take, in seconds.
constexpr double Found = 0.2, FoundAgain = 1, Connected = 0.3, Discovered = 0.01, Answered = 0.02;
constexpr const char* SignalStrength = "-58";

}  // namespace

// The order shows: Advertise goes through the devices as they were added, so a scan tells of the
// trainer first.
SimPlugin::SimPlugin() {
  Add(std::make_unique<SimTrainer>());
  Add(std::make_unique<SimPowerMeter>());
  Add(std::make_unique<SimHeartRateStrap>());
  Add(std::make_unique<SimSpeedSensor>());
  Add(std::make_unique<SimFootPod>());
  Add(std::make_unique<SimTreadmill>());
}

void SimPlugin::Add(std::unique_ptr<SimPeripheral> peripheral) { m_devices.push_back({std::move(peripheral)}); }

SimPlugin::Device* SimPlugin::FindDevice(Text id) {
  for (auto& one : m_devices)
    if (one.peripheral->id == id) return &one;
  return nullptr;
}

// The check is made at the time of the call, but the error goes through the queue, so the app
// hears it from a Poll and not inside its own call. Actions queued after a successful check look
// the characteristic up again without testing for null: they count on a device keeping its
// characteristics as long as a connection lasts.
SimPlugin::Device* SimPlugin::Reach(Text id, Text characteristic) {
  auto* device = FindDevice(id);
  if (device && device->link == Device::Link::Up && device->peripheral->Find(ShortUUID(characteristic))) return device;
  After(0, [=, this] { TellText("OnError", fmt::format("{} has no {} at hand", id, characteristic)); });
  return nullptr;
}

// The connection number is taken now and compared when the time has come. An answer queued on
// connection 1 is dropped if the device has meanwhile been connected anew as 2, even though its
// link is Up again.
void SimPlugin::AfterOn(Device& device, double seconds, std::function<void()> action) {
  Text id = device.peripheral->id;
  After(seconds, [=, this, connection = device.connection, action = std::move(action)] {
    auto* now = FindDevice(id);
    if (now && now->connection == connection && now->link == Device::Link::Up) action();
  });
}

// Only a link that is Up has to be broken. One that is Wanted stays so until Poll finds the device
// back and connects it.
void SimPlugin::DropOut(std::string_view idOrName, double seconds) {
  auto* peripheral = Find(idOrName);
  if (!peripheral) return;
  auto& device = *FindDevice(peripheral->id);
  device.absentUntil = m_now + seconds;
  if (device.link == Device::Link::Up) After(0, [this, id = peripheral->id] { Break(*FindDevice(id)); });
}

// ---- The calls

void SimPlugin::Startup(Receiver receiver, bool) {
  m_receiver = std::move(receiver);
  After(0, [this] {
    TellText("OnBleStateUpdate", "Powered On");
    TellText("OnStartup", "");
  });
}

// The queue is cleared before OnShutdown is put into it; the other way round the app would never
// hear of the end.
void SimPlugin::Shutdown() {
  m_isScanning = false;
  for (auto& device : m_devices) device.link = Device::Link::None;
  m_due.clear();
  After(0, [this] { TellText("OnShutdown", ""); });
}

void SimPlugin::ScanForPeripheralsWithServiceUUIDs(const UuidList&) {
  m_isScanning = true;
  // Each scan has a number of its own, which ends the rounds of an earlier one. Without it,
  // stopping and scanning again within a second would leave two chains of Advertise running, and
  // devices would be told of twice as often.
  After(Found, [this, scan = ++m_scan] {
    if (scan == m_scan) Advertise();
  });
}

void SimPlugin::Advertise() {
  if (!m_isScanning) return;
  for (auto& device : m_devices) {
    if (!device.IsPresent(m_now) || device.link == Device::Link::Up) continue;
    auto& peripheral = *device.peripheral;
    for (auto service : peripheral.advertised)
      Tell("OnAdvertisementDataServiceUUID", {peripheral.id, WidenedUUID(service)});
    if (!peripheral.machine.empty())
      Tell("OnAdvertisementDataServiceData",
           {peripheral.id, WidenedUUID(BleUUID::Service_FitnessMachine), ToBase64(peripheral.machine)});
    Tell("OnDiscoveredPeripheral", {peripheral.id, peripheral.name});
    Tell("OnRssiUpdate", {peripheral.id, SignalStrength});
  }
  After(FoundAgain, [this, scan = m_scan] {
    if (scan == m_scan) Advertise();
  });
}

void SimPlugin::ConnectToPeripheralWithIdentifier(Text id) {
  auto* device = FindDevice(id);
  if (!device || device->link != Device::Link::None) return;
  device->link = Device::Link::Wanted;
  // The number tells attempts apart. After connect, disconnect and connect within 0.3 s, the first
  // timer carries 1 but finds 2 and does nothing, so the second attempt gets its full time.
  After(Connected, [this, id, connection = ++device->connection] {
    auto* now = FindDevice(id);
    // For an absent device the link just stays Wanted, without a message; Poll completes the
    // connection on its return.
    if (now && now->connection == connection && now->link == Device::Link::Wanted && now->IsPresent(m_now))
      Connect(*now);
  });
}

void SimPlugin::Connect(Device& device) {
  device.link = Device::Link::Up;
  device.measuresAt = m_now + device.peripheral->interval;
  auto& peripheral = *device.peripheral;
  Tell("OnConnectedPeripheral", {peripheral.id, peripheral.name});
  // Each discovery comes 0.01 s after the one before: a service with three characteristics is told
  // at 0.01, they at 0.02, 0.03 and 0.04. A service is told whenever it differs from the last
  // entry's, so one whose entries stood apart would be discovered twice.
  double at = 0;
  std::string_view service;
  for (auto& one : peripheral.characteristics) {
    one.isSubscribed = false;
    if (one.service != service)
      AfterOn(device, at += Discovered, [this, id = peripheral.id, uuid = WidenedUUID(one.service)] {
        Tell("OnDiscoveredService", {id, uuid});
      });
    service = one.service;
    AfterOn(device, at += Discovered,
            [this, id = peripheral.id, uuid = WidenedUUID(one.service), own = WidenedUUID(one.uuid)] {
              Tell("OnDiscoveredCharacteristic", {id, uuid, own});
            });
  }
}

void SimPlugin::DisconnectFromPeripheralWithIdentifier(Text id) {
  auto* device = FindDevice(id);
  if (!device) return;
  // An attempt that is withdrawn ends without a message: the action below runs only on a link that
  // is Up.
  if (device->link == Device::Link::Wanted) device->link = Device::Link::None;
  AfterOn(*device, Answered, [this, id] { Break(*FindDevice(id)); });
}

void SimPlugin::Break(Device& device) {
  device.link = Device::Link::None;
  const std::string id = device.peripheral->id, name = device.peripheral->name;  // it may come back as something else
  device.peripheral->OnDisconnected(rider);
  Tell("OnDisconnectedPeripheral", {id, name});
}

// The break has a connected device told once, however many of its services match. Without a list,
// any service it advertises will do.
void SimPlugin::RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services) {
  After(0, [=, this] {
    for (auto& device : m_devices)
      for (auto service : device.peripheral->advertised)
        if (device.link == Device::Link::Up && (!services || services->find(service) != std::string::npos)) {
          Tell("OnRetrievedPeripheralWithServiceUUIDs", {device.peripheral->id, device.peripheral->name});
          break;
        }
  });
}

void SimPlugin::RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids) {
  After(0, [=, this] {
    for (auto& device : m_devices)
      if (!ids || ToLower(*ids).find(ToLower(device.peripheral->id)) != std::string::npos)
        Tell("OnRetrievedPeripheralWithUUID", {device.peripheral->id, device.peripheral->name});
  });
}

void SimPlugin::SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, bool) {
  if (auto* device = Reach(id, characteristic))
    AfterOn(*device, Answered, [=, this] {
      FindDevice(id)->peripheral->Find(ShortUUID(characteristic))->isSubscribed = true;
      Tell("OnDidUpdateNotificationStateForCharacteristicAction", {id, service, characteristic});
    });
}
// Takes effect at once and tells the app nothing, whereas a subscription waits its 0.02 s and is
// confirmed.
void SimPlugin::UnSubscribeFromCharacteristicWithIdentifiers(Text id, Text, Text characteristic) {
  if (auto* device = Reach(id, characteristic))
    device->peripheral->Find(ShortUUID(characteristic))->isSubscribed = false;
}

void SimPlugin::ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) {
  if (auto* device = Reach(id, characteristic))
    AfterOn(*device, Answered, [=, this] {
      auto& value = FindDevice(id)->peripheral->Find(ShortUUID(characteristic))->value;
      Tell("OnBluetoothData", {id, service, characteristic, ToBase64(value)});
    });
}

void SimPlugin::WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                                   bool withResponse) {
  auto* device = Reach(id, characteristic);
  if (!device) return;
  // The data is only a view of the caller's bytes, so the action, which runs in a later Poll,
  // takes a copy along.
  AfterOn(*device, Answered, [=, this, bytes = Bytes(data.begin(), data.end())] {
    if (withResponse) Tell("OnDidWriteCharacteristic", {id, service, characteristic});
    auto& reached = *FindDevice(id);
    Report(reached, reached.peripheral->OnWrite(ShortUUID(characteristic), bytes, rider));
    // The wish to restart is taken and reset in one step, so it counts for this write only.
    // DropOut queues the break for the next poll, which lets the answers reported above reach the
    // app while the device is still connected.
    if (const double away = std::exchange(reached.peripheral->restartsFor, 0); away > 0) DropOut(id, away);
  });
}

void SimPlugin::ReadDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor) {
  if (auto* device = Reach(id, characteristic))
    AfterOn(*device, Answered, [=, this] {
      bool isOn = FindDevice(id)->peripheral->Find(ShortUUID(characteristic))->isSubscribed;
      Tell("OnDescriptorRead", {id, service, characteristic, descriptor, ToBase64(Bytes{uint8_t(isOn), 0})});
    });
}
void SimPlugin::WriteDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor,
                                               ByteView data) {
  // The first byte alone decides: 01 00 and 02 00 both subscribe, while 00 00 and an empty write
  // end the subscription.
  if (auto* device = Reach(id, characteristic))
    AfterOn(*device, Answered, [=, this, isOn = !data.empty() && data[0] != 0] {
      FindDevice(id)->peripheral->Find(ShortUUID(characteristic))->isSubscribed = isOn;
      Tell("OnDidWriteDescriptor", {id, service, characteristic, descriptor});
    });
}

// Queued with After and not AfterOn, so the answer comes whether or not the device is connected.
void SimPlugin::ReadRssiWithIdentifier(Text id) {
  After(Answered, [=, this] { Tell("OnRssiUpdate", {id, SignalStrength}); });
}

// ---- The time

void SimPlugin::Report(Device& device, const std::vector<SimPeripheral::Report>& reports) {
  for (auto& report : reports) {
    auto* characteristic = device.peripheral->Find(report.characteristic);
    if (characteristic && characteristic->isSubscribed)
      Tell("OnBluetoothData", {device.peripheral->id, WidenedUUID(characteristic->service),
                               WidenedUUID(report.characteristic), ToBase64(report.value)});
  }
}

void SimPlugin::RunDue() {
  // What an action asks for is done with the next poll.
  std::ranges::stable_sort(m_due, {}, &Due::at);
  // Actions due exactly now are included, and the stable sort keeps those of equal time in the
  // order they were asked for. They are moved out before any runs, because an action may add to
  // m_due and so invalidate its iterators.
  size_t count = std::ranges::upper_bound(m_due, m_now, {}, &Due::at) - m_due.begin();
  std::vector<Due> due(std::move_iterator(m_due.begin()), std::move_iterator(m_due.begin() + count));
  m_due.erase(m_due.begin(), m_due.begin() + count);
  for (auto& one : due) one.action();
}

void SimPlugin::Poll(double now) {
  // The first poll only sets the clock: starting at 100, it counts as 0 s and not as 100. A clock
  // that steps back counts as 0 too.
  float passed = m_now > 0 ? float(std::max(now - m_now, 0.0)) : 0;
  m_now = now;
  rider.Advance(passed);
  RunDue();
  for (size_t i = 0; i < m_devices.size(); ++i) {
    auto& device = m_devices[i];
    device.peripheral->Advance(passed, rider);
    // An absentUntil above 0 marks a device that has been away. Others that are Wanted must wait
    // for their timer from the connect call. If that timer still comes, it finds the link Up and
    // does nothing.
    if (device.link == Device::Link::Wanted && device.IsPresent(now) && device.absentUntil > 0) {
      device.absentUntil = 0;
      Connect(device);  // someone waited for its return
    }
    if (device.link != Device::Link::Up || now < device.measuresAt) continue;
    // Goes on to the first beat after now, so a late poll gives one report and not a burst. With
    // an interval of 1, due at 100.3 and polled at 102.5, the next is at 103.3. The tiny addend
    // makes a poll exactly on the beat move on by one interval instead of none.
    device.measuresAt +=
        device.peripheral->interval * std::ceil((now - device.measuresAt) / device.peripheral->interval + 1e-9);
    Report(device, device.peripheral->Measure(rider));
  }
}

}  // namespace vorlix
