/*
 * Drives Bluetooth on Linux through the BlueZ service on the system bus. A local copy of the
 * service's objects is fetched once and then kept up by signals, and nearly every question is
 * answered from it. Calls from the app mostly note what is wanted, and Poll brings the service
 * towards it: it reports the adapter's state, gives postponed answers, starts or ends discovery
 * and moves each link from search to connection to exploration. Reads and writes go through a
 * queue for each link, one at a time.
 */
#include "app/devices/bluetooth/BluezPlugin.h"

#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

constexpr const char *Service = "org.bluez", *Adapter = "org.bluez.Adapter1", *Device = "org.bluez.Device1",
                     *GattService = "org.bluez.GattService1", *Characteristic = "org.bluez.GattCharacteristic1",
                     *Descriptor = "org.bluez.GattDescriptor1", *Manager = "org.freedesktop.DBus.ObjectManager";

// Seconds, as in the time given to Poll: the wait for a device's first attributes, the pause after
// a refused call and the pause between attempts to open the bus.
constexpr double ServicesTime = 2, RetryTime = 0.5, ReopenTime = 10;

std::string ValueText(const Value& bytes) { return ToBase64(AsBytes(bytes.ToText())); }

}  // namespace

// ---- What the service knows

void BluezPlugin::Startup(Receiver receiver, bool) {
  m_receiver = std::move(receiver);
  // Makes the next poll that knows the service's objects tell OnStartup, also after an earlier
  // start.
  m_isStartTold = false;
  Open();
}

// The time is noted before the attempt, so a bus that can't be opened is tried again only after
// ReopenTime. Listening starts before LearnAll, or changes made during the fetch would be missed.
void BluezPlugin::Open() {
  m_openedAt = m_now;
  m_bus = SystemBus::Open();
  if (!m_bus) return;
  auto signal = [](const char* sender, const char* rest) {
    return fmt::format("type='signal',sender='{}',{}", sender, rest);
  };
  m_bus->Listen(signal(Service, "interface='org.freedesktop.DBus.Properties',member='PropertiesChanged'"),
                [this](auto& changed) { OnChanged(changed); });
  m_bus->Listen(signal(Service, "member='InterfacesAdded'"),
                [this](auto& added) { Learn(added.arguments.At(0).ToText(), added.arguments.At(1)); });
  m_bus->Listen(signal(Service, "member='InterfacesRemoved'"),
                [this](auto& removed) { Forget(removed.arguments.At(0).ToText(), removed.arguments.At(1)); });
  m_bus->Listen(signal("org.freedesktop.DBus", "member='NameOwnerChanged',arg0='org.bluez'"), [this](auto& changed) {
    // The service came, went or restarted, so the copied objects are out of date. The third
    // argument is the new owner, and it's empty when nobody took over.
    LoseService();
    if (!changed.arguments.At(2).ToText().empty()) LearnAll();
  });
  LearnAll();
}

void BluezPlugin::LearnAll() {
  // Holds Poll back until the reply is in. Otherwise it would report "No Adapter" just because
  // nothing has been learned yet.
  m_isLearning = true;
  Call("/", Manager, "GetManagedObjects", [this](const Value& results, const std::string&) {
    for (auto& [path, interfaces] : results.At(0).Members()) Learn(path, interfaces);
    m_isLearning = false;  // an error means that there's no service, for now
  });
}

// The links stay. Their paths no longer resolve, so UpdateLink finds those that were up
// unconnected and tells of the disconnection.
void BluezPlugin::LoseService() {
  m_objects.clear();
  m_subscribed.clear();
  m_adapter.clear();
  m_isDiscovering = false;
}

void BluezPlugin::Learn(const std::string& path, const Value& interfaces) {
  // An object may be announced again with more interfaces. Its attributes are told to an explored
  // link on the first announcement only, so the app doesn't hear of them twice.
  bool isNew = !m_objects.contains(path);
  auto& object = m_objects[path];
  for (auto& [interface, properties] : interfaces.Members()) object[interface] = properties;
  if (m_adapter.empty() && object.contains(Adapter)) m_adapter = path;
  if (object.contains(Device)) Advertise(path);
  for (auto& [id, link] : m_links)  // some attributes come after the others
    if (isNew && link.isExplored && path.starts_with(link.path + "/")) TellAttribute(id, path);
}

// Interfaces go one by one, but an object that is neither adapter nor device any more is dropped
// whole, along with its subscription.
void BluezPlugin::Forget(const std::string& path, const Value& interfaces) {
  auto place = m_objects.find(path);
  if (place == m_objects.end()) return;
  for (auto& interface : interfaces.Items()) place->second.erase(interface.ToText());
  if (place->second.contains(Adapter) || place->second.contains(Device)) return;
  m_objects.erase(place);
  m_subscribed.erase(path);
  if (path != m_adapter) return;
  m_adapter.clear();
  // Discovery ended with its adapter. Clearing this lets UpdateDiscovery start it on another one,
  // the last in path order if several are left.
  m_isDiscovering = false;
  for (auto& [other, object] : m_objects)
    if (object.contains(Adapter)) m_adapter = other;
}

void BluezPlugin::OnChanged(const SystemBus::Signal& signal) {
  std::string interface = signal.arguments.At(0).ToText();
  auto place = m_objects.find(signal.path);
  if (place == m_objects.end()) return;
  const Value changed = signal.arguments.At(1);
  // The copy is updated before anything is told, because Advertise reads from it. The third
  // argument names properties that no longer hold a value: once a device's RSSI is removed that
  // way, Advertise keeps quiet about it.
  for (auto& [name, value] : changed.Members()) place->second[interface].Set(name, value);
  for (auto& name : signal.arguments.At(2).Items()) place->second[interface].Remove(name.ToText());
  if (interface == Device) Advertise(signal.path);
  if (interface != Characteristic || !m_subscribed.contains(signal.path) || changed["Value"].IsNull()) return;
  auto& [id, service, uuid] = m_subscribed[signal.path];
  Tell("OnBluetoothData", {id, service, uuid, ValueText(changed["Value"])});
}

// Anything unknown on the way, even an empty path, yields the same null value, so lookups can be
// chained unchecked. The reference points into m_objects and mustn't be kept beyond a change
// there.
const Value& BluezPlugin::Get(const std::string& path, const char* interface, const char* property) const {
  static const Value none;
  auto object = m_objects.find(path);
  if (object == m_objects.end()) return none;
  auto place = object->second.find(interface);
  return place == object->second.end() ? none : place->second[property];
}

std::string BluezPlugin::NameOf(const std::string& path) const { return Get(path, Device, "Name").ToText("Unknown"); }

// Ids are compared in capitals, since the app may use another case than the service. An empty path
// means that the device isn't known at present.
std::string BluezPlugin::FindDevice(Text id) const {
  for (auto& [path, object] : m_objects)
    if (object.contains(Device) && ToUpper(Get(path, Device, "Address").ToText()) == ToUpper(id)) return path;
  return "";
}

// Without a bus the call is dropped and its reply never runs.
void BluezPlugin::Call(const std::string& path, const char* interface, const char* method, SystemBus::Reply reply) {
  if (m_bus) m_bus->Call({Service, path, interface}, method, "", {}, std::move(reply));
}

void BluezPlugin::Poll(double now) {
  m_now = now;
  // A lost bus also loses the reply that would have ended the learning, so the flag is cleared by
  // hand.
  if (m_bus && !m_bus->Poll()) {
    m_bus.reset();
    m_isLearning = false;
    LoseService();
  }
  if (!m_bus && m_receiver && now - m_openedAt > ReopenTime) Open();
  if (!m_receiver || m_isLearning) return;

  std::string state = m_adapter.empty()                             ? "No Adapter"
                      : Get(m_adapter, Adapter, "Powered").ToBool() ? "Powered On"
                                                                    : "Powered Off";
  if (std::exchange(m_state, state) != state) TellText("OnBleStateUpdate", state);
  if (!std::exchange(m_isStartTold, true)) TellText("OnStartup", "");
  // The list is emptied before its answers run. One that asks for something new thus adds to the
  // next poll's list, not to the one being walked.
  for (auto& answer : std::exchange(m_later, {})) answer();
  UpdateDiscovery();
  // Telling the app may add or remove links, and UpdateLink erases some itself. So the ids are
  // copied and each link is looked up afresh.
  std::vector<std::string> ids;
  for (auto& [id, link] : m_links) ids.push_back(id);
  for (auto& id : ids)
    if (auto place = m_links.find(id); place != m_links.end()) UpdateLink(id, place->second);
}

// Drops the links without telling of their disconnection. OnShutdown follows with a later poll, as
// nothing is answered inside a call.
void BluezPlugin::Shutdown() {
  StopScanning();
  for (auto& [id, link] : m_links)
    if (link.isUp) Call(link.path, Device, "Disconnect", [](auto&, auto&) {});
  m_links.clear();
  m_later.push_back([this] { TellText("OnShutdown", ""); });
}

// ---- Finding

void BluezPlugin::ScanForPeripheralsWithServiceUUIDs(const UuidList&) { m_isScanWanted = m_isScanNew = true; }
void BluezPlugin::StopScanning() {
  // Discovery goes on if a link still searches for its device.
  m_isScanWanted = false;
  UpdateDiscovery();
}

// Compares what is wanted with what runs and calls the service only on a difference. A scan wants
// discovery, and so does a link without a path.
void BluezPlugin::UpdateDiscovery() {
  bool isLookedFor = std::ranges::any_of(m_links, [](auto& entry) { return entry.second.path.empty(); });
  bool isWanted = (m_isScanWanted || isLookedFor) && m_state == "Powered On";
  // Devices known before this scan may not change soon and so cause no signal. They're told once
  // at its start.
  if (m_isScanWanted && std::exchange(m_isScanNew, false))
    for (auto& [path, object] : m_objects) Advertise(path);
  if (isWanted == m_isDiscovering || !m_bus || (isWanted && m_now < m_discoverAt)) return;
  m_isDiscovering = isWanted;
  if (!isWanted) return Call(m_adapter, Adapter, "StopDiscovery", [](auto&, auto&) {});
  Value filter = Value::Object({{"Transport", "le"}, {"DuplicateData", false}});
  m_bus->Call({Service, m_adapter, Adapter}, "SetDiscoveryFilter", "a{sv}", Value::Array({filter}),
              [](auto&, auto&) {});
  // The number ties the reply to its start, so a late refusal doesn't reset a newer discovery. If
  // the service refuses at 12.0, the next attempt comes after 12.5.
  Call(m_adapter, Adapter, "StartDiscovery", [this, number = ++m_lastDiscovery](auto&, auto& error) {
    if (error.empty()) return;
    TellText("OnError", error);
    if (number != m_lastDiscovery) return;
    m_isDiscovering = false;  // the service refuses while the last one is still ending
    m_discoverAt = m_now + RetryTime;
  });
}

/// Only what is in reach has a signal strength; the service remembers others too. What the computer already holds is
/// silent, and yet it's there.
void BluezPlugin::Advertise(const std::string& path) {
  const Value& strength = Get(path, Device, "RSSI");
  std::string id = Get(path, Device, "Address").ToText();
  // Held means connected by something other than a link of this app.
  bool isHeld = Get(path, Device, "Connected").ToBool() && !m_links.contains(id);
  if (!m_isScanWanted || (strength.IsNull() && !isHeld)) return;
  // Services and their data go out before the peripheral itself, so a listener already has them
  // when it hears of the discovery.
  for (auto& uuid : Get(path, Device, "UUIDs").Items()) Tell("OnAdvertisementDataServiceUUID", {id, uuid.ToText()});
  for (auto& [uuid, data] : Get(path, Device, "ServiceData").Members())
    Tell("OnAdvertisementDataServiceData", {id, uuid, ValueText(data)});
  Tell("OnDiscoveredPeripheral", {id, NameOf(path)});
  if (!strength.IsNull()) Tell("OnRssiUpdate", {id, strength.ToText()});
}

// Answers from the last known strength with the next poll, and not at all when there's none.
void BluezPlugin::ReadRssiWithIdentifier(Text id) {
  m_later.push_back([this, id] {
    const Value& strength = Get(FindDevice(id), Device, "RSSI");
    if (!strength.IsNull()) Tell("OnRssiUpdate", {id, strength.ToText()});
  });
}

// ---- Connecting

void BluezPlugin::ConnectToPeripheralWithIdentifier(Text id) {
  auto& link = m_links[id];
  // A fresh number makes replies to an earlier attempt recognizable as stale. A link that is
  // already up is left alone, and no second connection is told.
  if (!link.isUp) link = {.number = ++m_lastLink};
}

// One step of a link's life, judged by the copied properties and not by the replies to calls. Loss
// is checked first, then arrival, then whether to call Connect, and last the exploration.
void BluezPlugin::UpdateLink(Text id, Link& link) {
  if (!m_objects.contains(link.path)) link.path = FindDevice(id);
  bool isConnected = Get(link.path, Device, "Connected").ToBool();
  if (link.isUp && !isConnected) {
    // Erasing the link ends the reference to it, so the name is saved first.
    std::string name = link.name;
    m_links.erase(id);
    std::erase_if(m_subscribed, [&](auto& entry) { return entry.second.id == id; });
    return Tell("OnDisconnectedPeripheral", {id, name});
  }
  // Gone since the scan: the discovery goes on until it's seen again.
  if (link.path.empty()) return;
  if (isConnected && !link.isUp) {
    link.isUp = true;
    link.name = NameOf(link.path);
    Tell("OnConnectedPeripheral", {id, link.name});
  }
  if (!isConnected && m_now >= link.callAt) {
    // Infinity blocks further calls while one is under way. Only an error sets a time again: one
    // at 10.0 allows the next call from 10.5.
    link.callAt = std::numeric_limits<double>::infinity();
    Call(link.path, Device, "Connect", [this, id = id, number = link.number](auto&, auto& error) {
      auto place = m_links.find(id);
      if (error.empty() || place == m_links.end() || place->second.number != number) return;
      TellText("OnError", error);
      place->second.callAt = m_now + RetryTime;  // until the app gives up
    });
  }
  if (link.isUp && !link.isExplored && Get(link.path, Device, "ServicesResolved").ToBool()) Explore(id, link);
}

/// "Resolved" may be said before the first of them is there.
void BluezPlugin::Explore(Text id, Link& link) {
  if (link.resolvedAt == 0) link.resolvedAt = m_now;
  std::vector<std::string> attributes;
  // The map is sorted, so everything below the device lies in one run. The slash keeps out a
  // device whose path merely begins the same.
  for (auto place = m_objects.lower_bound(link.path + "/"); place != m_objects.end(); ++place) {
    if (!place->first.starts_with(link.path + "/")) break;
    attributes.push_back(place->first);
  }
  // With nothing there yet it waits: resolved at 30.0, the link counts as explored from 32.0 at
  // the latest poll after that. Whatever appears later is told by Learn.
  if (attributes.empty() && m_now - link.resolvedAt < ServicesTime) return;
  link.isExplored = true;
  for (auto& path : attributes) TellAttribute(id, path);
}

void BluezPlugin::TellAttribute(Text id, const std::string& path) {
  std::string service = Get(path, GattService, "UUID").ToText();
  if (!service.empty()) Tell("OnDiscoveredService", {id, service});
  std::string characteristic = Get(path, Characteristic, "UUID").ToText();
  // A characteristic names its service by path, so the UUID is looked up there. A service's path
  // sorts before those below it, hence Explore tells it first.
  std::string owner = Get(Get(path, Characteristic, "Service").ToText(), GattService, "UUID").ToText();
  if (!characteristic.empty()) Tell("OnDiscoveredCharacteristic", {id, owner, characteristic});
}

void BluezPlugin::DisconnectFromPeripheralWithIdentifier(Text id) {
  auto place = m_links.find(id);
  if (place == m_links.end()) return;
  std::string path = place->second.path;
  if (place->second.isUp)  // behind what was written before
    return Enqueue(id, {{Service, path, Device}, "Disconnect", "", {}, [](auto&) {}});
  // An attempt still under way is forgotten, so its reply finds no link, and the service is told
  // to stop. For a link that is up, UpdateLink reports the end when the property changes.
  m_links.erase(place);
  if (!path.empty()) Call(path, Device, "Disconnect", [](auto&, auto&) {});
}

void BluezPlugin::RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services) {
  m_later.push_back([=, this] {
    for (auto& [path, object] : m_objects)
      for (auto& uuid : Get(path, Device, "UUIDs").Items())
        if (Get(path, Device, "Connected").ToBool() &&
            (!services || services->find(uuid.ToText()) != std::string::npos)) {
          Tell("OnRetrievedPeripheralWithServiceUUIDs", {Get(path, Device, "Address").ToText(), NameOf(path)});
          break;
        }
  });
}
void BluezPlugin::RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids) {
  m_later.push_back([=, this] {
    for (auto& [path, object] : m_objects) {
      std::string id = Get(path, Device, "Address").ToText();
      // The id is compared in lower case, so the list must hold it that way. Devices needn't be
      // connected here.
      if (!id.empty() && (!ids || ids->find(ToLower(id)) != std::string::npos))
        Tell("OnRetrievedPeripheralWithUUID", {id, NameOf(path)});
    }
  });
}

// ---- Talking

SystemBus::Address BluezPlugin::FindAttribute(Text id, Text service, Text characteristic, Text descriptor) {
  // Finds an attribute below a parent by its UUID, spelled exactly as the service gives it. An
  // empty parent gives an empty path, so a miss carries through the steps below.
  auto below = [&](const std::string& parent, const char* interface, Text uuid) -> std::string {
    if (parent.empty()) return "";
    for (auto place = m_objects.lower_bound(parent + "/"); place != m_objects.end(); ++place) {
      if (!place->first.starts_with(parent + "/")) break;
      if (Get(place->first, interface, "UUID").ToText() == uuid) return place->first;
    }
    return "";
  };
  auto link = m_links.find(id);
  std::string device = link != m_links.end() && link->second.isUp ? link->second.path : "";
  std::string path = below(below(device, GattService, service), Characteristic, characteristic);
  if (!descriptor.empty()) path = below(path, Descriptor, descriptor);
  // The caller gets an address with an empty path, which Enqueue ignores, while the error reaches
  // the app with a later poll.
  if (path.empty())
    m_later.push_back([=, this] { TellText("OnError", fmt::format("{} has no {} at hand", id, characteristic)); });
  return {Service, path, descriptor.empty() ? Characteristic : Descriptor};
}

void BluezPlugin::Enqueue(Text id, Operation operation) {
  if (operation.to.path.empty()) return;
  m_links[id].operations.push_back(std::move(operation));
  RunNext(id);
}

// Sends the link's first operation unless another is still unanswered.
void BluezPlugin::RunNext(Text id) {
  auto& link = m_links[id];
  if (link.isBusy || link.operations.empty() || !m_bus) return;
  link.isBusy = true;
  auto& next = link.operations.front();
  m_bus->Call(next.to, next.method, next.signature, next.arguments,
              [this, id = id, number = link.number](const Value& results, const std::string& error) {
                auto place = m_links.find(id);
                if (place == m_links.end() || place->second.number != number) return;
                // The callback is taken out before the pop destroys it. It runs last, because the
                // app may then queue more or end the link, and nothing here touches the link
                // afterwards.
                auto done = std::move(place->second.operations.front().done);
                place->second.operations.pop_front();
                place->second.isBusy = false;
                RunNext(id);
                error.empty() ? done(results) : TellText("OnError", error);
              });
}

void BluezPlugin::SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, bool) {
  auto to = FindAttribute(id, service, characteristic);
  if (to.path.empty()) return;
  // Noted before the call, so values that arrive ahead of its reply are already passed on.
  m_subscribed[to.path] = {id, service, characteristic};
  Enqueue(id, {to, "StartNotify", "", {}, [=, this](auto&) {
                 Tell("OnDidUpdateNotificationStateForCharacteristicAction", {id, service, characteristic});
               }});
}
void BluezPlugin::UnSubscribeFromCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) {
  auto to = FindAttribute(id, service, characteristic);
  // Values stop being told at once, even while StopNotify waits in the queue.
  m_subscribed.erase(to.path);
  Enqueue(id, {to, "StopNotify", "", {}, [](auto&) {}});
}

void BluezPlugin::ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) {
  Enqueue(id, {FindAttribute(id, service, characteristic), "ReadValue", "a{sv}", {}, [=, this](auto& results) {
                 // A value that was read is told under the same operation as a notified one, so
                 // the app can't tell them apart.
                 Tell("OnBluetoothData", {id, service, characteristic, ValueText(results.At(0))});
               }});
}

void BluezPlugin::WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                                     bool withResponse) {
  // A request is confirmed by the device, a command isn't. Both end in OnDidWriteCharacteristic
  // once the service replies without an error.
  Value options = Value::Object({{"type", withResponse ? "request" : "command"}});
  Enqueue(id, {FindAttribute(id, service, characteristic), "WriteValue", "aya{sv}",
               Value::Array({AsText(data), options}), [=, this](auto&) {
                 Tell("OnDidWriteCharacteristic", {id, service, characteristic});
               }});
}

void BluezPlugin::ReadDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor) {
  Enqueue(id,
          {FindAttribute(id, service, characteristic, descriptor), "ReadValue", "a{sv}", {}, [=, this](auto& results) {
             // Goes through the same queue as the characteristics, so it keeps its place among the
             // link's other reads and writes.
             Tell("OnDescriptorRead", {id, service, characteristic, descriptor, ValueText(results.At(0))});
           }});
}
void BluezPlugin::WriteDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor,
                                                 ByteView data) {
  Enqueue(id, {FindAttribute(id, service, characteristic, descriptor), "WriteValue", "aya{sv}",
               Value::Array({AsText(data), Value::Object()}), [=, this](auto&) {
                 Tell("OnDidWriteDescriptor", {id, service, characteristic, descriptor});
               }});
}

}  // namespace vorlix
