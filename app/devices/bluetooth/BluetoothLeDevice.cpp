/*
 * Takes the messages of a platform's Bluetooth apart and passes their tokens to the bound actions.
 * OnFrame polls the plugin, the plugin tells an operation's name with a message, and the method of
 * that name reads the tokens, fits the identifiers' case and calls its action. A message with too
 * few tokens is dropped without a word. Binary values travel as Base64 and are decoded here.
 */
#include "app/devices/bluetooth/BluetoothLeDevice.h"

#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// The service is told before its data, both in the 128-bit form. The data are one flag byte and a
// two-byte machine type, low byte first, where bit 5 marks the bike.
void AdvertisementActions::AdvertiseBike(const std::string& id) const {
  constexpr uint8_t HasMachine = 1, Bike = 1 << 5;
  const std::string service = WidenedUUID(BleUUID::Service_FitnessMachine);
  DidAdvertiseServiceAction(id, service);
  DidAdvertiseServiceDataAction(id, service, {HasMachine, Bike, 0});
}

void BluetoothLeDevice::OnFrame() {
  // The copy keeps the plugin alive until its poll is over, even when an action that it sets off
  // replaces or clears the member.
  if (auto polled = plugin) polled->Poll(Clock::RealTime());
}

// Applies to peripheral ids as well as to UUIDs, so whoever compares either must expect capitals
// while the flag is set.
std::string BluetoothLeDevice::Cased(const std::string& identifier) const {
  return isLowerCaseUUID ? ToUpper(identifier) : identifier;
}

// The second token is an identifier for some events and free text for others, such as a name,
// which must keep its case. The caller says which.
void BluetoothLeDevice::HandPair(Message text, const Texts& to, Second second) const {
  auto part = BleMessage::ReadPair(text);
  if (!part.empty()) to(Cased(part[0]), second == Second::Cased ? Cased(part[1]) : part[1]);
}
// For messages whose three tokens are all identifiers.
void BluetoothLeDevice::HandThree(Message text, const Action<Text, Text, Text>& to) const {
  auto part = BleMessage::Read(text, 3);
  if (!part.empty()) to(Cased(part[0]), Cased(part[1]), Cased(part[2]));
}

void BluetoothLeDevice::OnDiscoveredPeripheral(Message text) {
  HandPair(text, DiscoveredPeripheralAction, Second::AsItIs);
}
void BluetoothLeDevice::OnRetrievedPeripheralWithServiceUUIDs(Message text) {
  HandPair(text, RetrievedPeripheralWithServiceAction, Second::AsItIs);
}
void BluetoothLeDevice::OnRetrievedPeripheralWithUUID(Message text) {
  HandPair(text, RetrievedPeripheralWithUUIDAction, Second::AsItIs);
}
void BluetoothLeDevice::OnConnectedPeripheral(Message text) {
  HandPair(text, ConnectedPeripheralAction, Second::AsItIs);
}
void BluetoothLeDevice::OnDisconnectedPeripheral(Message text) {
  HandPair(text, DisconnectedPeripheralAction, Second::AsItIs);
}
void BluetoothLeDevice::OnDiscoveredService(Message text) { HandPair(text, DiscoveredServiceAction, Second::Cased); }
void BluetoothLeDevice::OnDiscoveredCharacteristic(Message text) { HandThree(text, DiscoveredCharacteristicAction); }
void BluetoothLeDevice::OnDiscoveredDescriptor(Message text) {
  auto part = BleMessage::Read(text, 3);
  // The message brings three tokens but the action takes four, so the second one is left empty.
  if (!part.empty()) DiscoveredDescriptorAction(Cased(part[0]), "", Cased(part[1]), Cased(part[2]));
}
void BluetoothLeDevice::OnDidWriteCharacteristic(Message text) { HandThree(text, DidWriteCharacteristicAction); }
void BluetoothLeDevice::OnDidUpdateNotificationStateForCharacteristicAction(Message text) {
  HandThree(text, DidUpdateNotificationStateForCharacteristicAction);
}

void BluetoothLeDevice::OnBluetoothData(Message text) {
  auto part = BleMessage::Read(text, 4);
  Bytes value;
  // An empty value isn't passed on, so receivers of this action have at least one byte to look at.
  if (!part.empty() && FromBase64(part[3], value) && !value.empty())
    DidUpdateCharacteristicValueAction(Cased(part[0]), Cased(part[1]), Cased(part[2]), value);
}

void BluetoothLeDevice::OnDidWriteDescriptor(Message text) {
  auto part = BleMessage::Read(text, 4);
  if (part.empty()) return;
  // The comparison below looks at digits only, so changing the case first doesn't disturb it.
  for (auto& identifier : part) identifier = Cased(identifier);
  // A phone reports a subscription as the write that it is.
  bool isSubscription = isLowerCaseUUID && Split(part[3], "-")[0].find("2902") != std::string::npos;
  // Just the part before the first hyphen counts: "00002902-0000-…" is the descriptor that
  // switches notifications, while the same digits further back mean nothing. Such a write ends in
  // the same action as a reported notification state, and the write action stays silent.
  if (isSubscription)
    DidUpdateNotificationStateForCharacteristicAction(part[0], part[1], part[2]);
  else
    DidWriteDescriptorAction(part[0], part[1], part[2], part[3]);
}

// Five tokens: the peripheral, service, characteristic and descriptor, then the value. As with
// characteristics, an empty or undecodable value isn't told.
void BluetoothLeDevice::OnDescriptorRead(Message text) {
  auto part = BleMessage::Read(text, 5);
  Bytes value;
  if (!part.empty() && FromBase64(part[4], value) && !value.empty())
    DidReadDescriptorValueAction(Cased(part[0]), Cased(part[1]), Cased(part[2]), Cased(part[3]), value);
}

// The strength is a number as text, such as "-60", which capitals leave as it is.
void BluetoothLeDevice::OnRssiUpdate(Message text) { HandPair(text, DidUpdateRssiAction, Second::Cased); }

void BluetoothLeDevice::OnAdvertisementDataLocalName(Message text) {
  HandPair(text, DidAdvertiseLocalNameAction, Second::AsItIs);
}
void BluetoothLeDevice::OnAdvertisementDataManufactureData(Message text) {
  auto part = BleMessage::ReadPair(text);
  Bytes data;
  // Base64 depends on its case, so the data are decoded as they came and only the id is cased.
  // Unlike a characteristic's value, empty data are passed on.
  if (!part.empty() && FromBase64(part[1], data)) DidAdvertiseManufactureDataAction(Cased(part[0]), data);
}
void BluetoothLeDevice::OnAdvertisementDataServiceData(Message text) {
  auto part = BleMessage::Read(text, 3);
  Bytes data;
  if (!part.empty() && FromBase64(part[2], data)) DidAdvertiseServiceDataAction(Cased(part[0]), Cased(part[1]), data);
}
void BluetoothLeDevice::OnAdvertisementDataServiceUUID(Message text) {
  HandPair(text, DidAdvertiseServiceAction, Second::Cased);
}
void BluetoothLeDevice::OnAdvertisementDataOverflowServiceUUID(Message text) {
  HandPair(text, DidAdvertiseOverflowServiceAction, Second::Cased);
}
void BluetoothLeDevice::OnAdvertisementDataTxPowerLevel(Message text) {
  HandPair(text, DidAdvertiseTxPowerLevelAction, Second::AsItIs);
}
void BluetoothLeDevice::OnAdvertisementDataIsConnectable(Message text) {
  HandPair(text, DidAdvertiseIsConnectable, Second::AsItIs);
}
void BluetoothLeDevice::OnAdvertisementDataSolicitedServiceUUID(Message text) {
  HandPair(text, DidAdvertiseSolicitedServiceAction, Second::Cased);
}

void BluetoothLeDevice::Describe(Description<BluetoothLeDevice>& type) {
  using T = BluetoothLeDevice;
  // The plugin names its operations by text, so these names have to match what it tells, letter
  // for letter.
  type.Offers<&T::OnBleStateUpdate, &T::OnError, &T::OnStartup, &T::OnShutdown, &T::OnDiscoveredPeripheral,
              &T::OnRetrievedPeripheralWithServiceUUIDs, &T::OnRetrievedPeripheralWithUUID, &T::OnConnectedPeripheral,
              &T::OnDisconnectedPeripheral, &T::OnDiscoveredService, &T::OnDiscoveredCharacteristic,
              &T::OnDiscoveredDescriptor, &T::OnDidWriteCharacteristic>()
      .Operation("OnDidUpdateNotificationStateForCharacteristicAction",
                 &T::OnDidUpdateNotificationStateForCharacteristicAction)
      .Offers<&T::OnBluetoothData, &T::OnDidWriteDescriptor, &T::OnDescriptorRead, &T::OnRssiUpdate,
              &T::OnAdvertisementDataLocalName, &T::OnAdvertisementDataManufactureData,
              &T::OnAdvertisementDataServiceData, &T::OnAdvertisementDataServiceUUID,
              &T::OnAdvertisementDataOverflowServiceUUID, &T::OnAdvertisementDataTxPowerLevel,
              &T::OnAdvertisementDataIsConnectable, &T::OnAdvertisementDataSolicitedServiceUUID>();
}
static const Registered<BluetoothLeDevice> registered;

}  // namespace vorlix
