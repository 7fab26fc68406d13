#include "app/devices/firmware/DFUManager.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/Folders.h"
#include "app/devices/BleManager.h"
#include "app/devices/DeviceConnections.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"
#include "engine/net/Settings.h"
#include "engine/scene/Object.h"

namespace vorlix {
namespace {

using U = BleUUID;
enum Code : uint8_t { Begin = 1, Initialize, Receive, Validate, Size = 7, Answer = 16, Receipt };
constexpr uint8_t Success = 1;
constexpr size_t PacketSize = 20, PacketsAtATime = 10;
constexpr double LongestAnswer = 7;
constexpr const char *Unfinished = "Firmware_Device", *UnfinishedAddress = "Firmware_Address";
constexpr float Downloaded = 0.15f, Announced = 0.25f;

/// The same device, as its bootloader may call itself.
std::string NextAddress(const std::string& id) {
  const size_t last = id.rfind(':');
  if (last == id.npos) return id;
  Bytes byte = FromHex(id.substr(last + 1));
  ++byte.at(0);
  return id.substr(0, last + 1) + ToUpper(ToHex(byte));
}

/// Unpacked under its name, for the next trainer of its kind, and for one that's left without firmware while there's no
/// network. Makers may give theirs the same name.
fs::path KeptPackage(const std::string& address) {
  const std::string name = fs::path(address.substr(0, address.find_first_of("?#"))).stem().string();
  return DataFolder() / "DFU" / (name + "-" + Md5(AsBytes(address)).substr(0, 8));
}

}  // namespace

void DFUManager::OnCreated() {
  dfu = this;
  auto& transport = Transport();
  transport.ScanAction.Add({this, &DFUManager::OnFound});
  transport.ConnectAction.Add({this, &DFUManager::OnConnected});
  transport.DisConnectAction.Add({this, &DFUManager::OnDisconnected});
  transport.GetBleCharacteristicAction.Add({this, &DFUManager::OnCharacteristic});
  transport.ValueChanged.Add({this, &DFUManager::controlPoint_ValueChanged});
}

void DFUManager::DFU_Click(Id id, Action<> dfuStartAction, Action<> dfuFinish, Action<Text> dfuError,
                           Action<float> dfuProgress) {
  if (IsUpdating()) return;
  DFUDeviceID = id;
  m_isLeftOver = false;
  auto device = BleManager::Instance->BleInfoData.GetData(id);
  // Its maker may keep one address for all versions.
  m_address = device ? device->NewFirmware_url + "#" + device->NewFirmware_revision : "";
  DfuStartAction = std::move(dfuStartAction), DfuFinishedAction = std::move(dfuFinish);
  DfuErrorAction = std::move(dfuError), DfuProgressAction = std::move(dfuProgress);
  StartDFU_click();
}

void DFUManager::StartDFU_click() {
  if (!IsUpdating() && !DFUDeviceID.empty()) m_update = StartDFU();
}

/// The app ended while this trainer was in its bootloader.
Step DFUManager::FinishEarlier(Text id) {
  constexpr double LongestIntroduction = 10;
  auto& registry = *BleManager::Instance;
  bool isInLoader = registry.IsInBootLoader(id);
  if (std::ranges::count(Transport().ConnectDeviceID, id) > 0) {
    const double end = Clock::RealTime() + LongestIntroduction;
    auto isKnown = [&registry, id, end] { return registry.Connections->HasTold(id) || Clock::RealTime() > end; };
    co_await Until(isKnown);
    isInLoader = m_hasLoader && !registry.Connections->HasTold(id);
  }
  if (!isInLoader || IsUpdating() || registry.IsInSport()) co_return;
  Log::Info("The update of {} goes on", id);
  if (VorlixSystem::System) VorlixSystem::System->ShowToast("ALERT_MSG_FW_UGOESON");
  DFUDeviceID = Settings::GetText(Unfinished), m_address = Settings::GetText(UnfinishedAddress);
  m_isLeftOver = true;
  ++m_continued;
  DfuStartAction = DfuFinishedAction = {}, DfuErrorAction = {}, DfuProgressAction = {};
  StartDFU_click();
}

/// Nothing is written before the whole package is here and sound.
Step DFUManager::StartDFU() {
  m_problem.clear();
  DfuStartAction();
  co_await DownloadFW().Outcome();
  if (!m_problem.empty()) co_return End(m_problem);
  Settings::SetText(Unfinished, DFUDeviceID), Settings::SetText(UnfinishedAddress, m_address);
  BleManager::Instance->isDFUmode = true;
  BleManager::Instance->SetModelDFU(true);
  co_await OpenBle().Outcome();
  constexpr int Tries = 5;
  m_outcome = Outcome::Silent;
  for (int i = 0; i < Tries && m_outcome != Outcome::Done && m_outcome != Outcome::Refused; ++i) {
    if (!m_isConnected) co_await ConnectToLinkFirmware().Outcome();
    if (!m_isReady) continue;
    co_await SendFirmware().Outcome();
    Log::Info("Firmware for {}, try {}: {}", DFUDeviceID, i + 1, int(m_outcome));
  }
  if (m_outcome != Outcome::Done && m_isConnected) {
    Command(resetCommand());  // with what it has: most keep the old firmware until the new one is sound
    co_await RealSeconds(1);
  }
  End(m_outcome == Outcome::Done ? "" : "The trainer didn't take its new firmware");
}

// ---- The package

Step DFUManager::DownloadFW() {
  m_problem = "The new firmware can't be fetched";
  const bool isHere = Http::IsWebAddress(m_address) && Http::IsOnThisMachine(m_address);
  if (!m_address.starts_with("https://") && !isHere) co_return;
  const fs::path folder = KeptPackage(m_address);
  if (fs::exists(folder) && Guard("kept firmware", [&] { UnzipFinish(folder); })) co_return;
  co_await DownloadAsset(folder, m_address).Outcome();
}

Step DFUManager::DownloadAsset(fs::path iAssetName, Text url) {
  auto request = Http::Get(url);
  request->TimeOut = 60;
  co_await request->Send();
  if (!request->IsSuccess()) co_return;
  DfuProgressAction(Downloaded);
  FinishDownload(AsBytes(request->Reply), iAssetName);
}

void DFUManager::FinishDownload(ByteView archive, const fs::path& folder) {
  try {
    Save(archive, folder);
    UnzipFinish(folder);
  } catch (const std::exception& error) {
    m_problem = error.what();
  }
}
/// Unpacked, and only when it's sound.
void DFUManager::Save(ByteView data, const fs::path& path) { FirmwarePackage::Read(data).Keep(path); }
void DFUManager::UnzipFinish(const fs::path& folder) {
  FirmwarePackage package = FirmwarePackage::ReadKept(folder);
  if (StartDFU(FirmwareTypeEnum::Application, std::move(package.initPacket), std::move(package.image), 0, 0))
    m_problem.clear();
}

bool DFUManager::StartDFU(FirmwareTypeEnum type, Bytes dataFile, Bytes imageFile, uint32_t softDeviceSize,
                          uint32_t bootLoaderSize) {
  if (dataFile.empty() || imageFile.empty()) return false;
  firmwareType = type;
  m_package = {std::move(dataFile), std::move(imageFile)};
  initialSizes = GetSizeOfImage(softDeviceSize, bootLoaderSize);
  return true;
}
std::array<uint32_t, 3> DFUManager::GetSizeOfImage(uint32_t softDevice, uint32_t bootLoader) const {
  const auto all = uint32_t(m_package.image.size());
  if (firmwareType == FirmwareTypeEnum::SoftDevice) return {all, 0, 0};
  if (firmwareType == FirmwareTypeEnum::BootLoader) return {0, all, 0};
  if (firmwareType == FirmwareTypeEnum::Application) return {0, 0, all};
  if (softDevice == 0 || bootLoader == 0) throw std::invalid_argument("an image of two parts without their sizes");
  return {softDevice, bootLoader, 0};
}

// ---- The way into the bootloader

/// One that an earlier update left there needs no telling.
Step DFUManager::OpenBle() {
  m_bootloader = DFUDeviceID;
  m_isConnected = m_isReady = false;
  if (std::ranges::count(Transport().ConnectDeviceID, DFUDeviceID) == 0) co_return;
  m_isConnected = true;
  if (m_isLeftOver) {  // it's there already, and is found like any other
    Transport().Disconnect(DFUDeviceID);
    co_await WaitUntilGone().Outcome();
    m_isConnected = false;
    co_return;
  }
  co_await Transport().DisNotify(DFUDeviceID).Outcome();
  co_await OpenDFUService().Outcome();
  co_await SwitchOnBootLoader().Outcome();
}

Step DFUManager::OpenDFUService() {
  Transport().DFUNotifyUUID(Text(U::_DFUControlPoint), Text(U::_DFUserviceUUID), m_bootloader);
  co_await RealSeconds(0.3);
}

/// It starts anew, and its link is lost.
Step DFUManager::SwitchOnBootLoader() {
  Command(startBootLoaderCommand(firmwareType));
  co_await WaitUntilGone().Outcome();
}

Step DFUManager::WaitUntilGone() {
  const double end = Clock::RealTime() + LongestAnswer;
  auto isGone = [this, end] { return !m_isConnected || Clock::RealTime() > end; };
  co_await Until(isGone);
}

Step DFUManager::ConnectToLinkFirmware() {
  constexpr int Searches = 5;
  m_isFound = m_isReady = false;
  auto& transport = Transport();
  for (int i = 0; i < Searches && !m_isFound; ++i) {
    transport.isConnect = false;
    if (transport.isScan) transport.StopScanning();
    transport.Scan(std::nullopt, 0);
    auto isOver = [this] { return m_isFound || !Transport().isScan; };
    co_await Until(isOver);
  }
  if (transport.isScan) transport.StopScanning();
  if (m_isFound) co_await StartNotify(m_bootloader).Outcome();
}

Step DFUManager::StartNotify(Text peripheralId) {
  Transport().Connect(peripheralId);
  const double end = Clock::RealTime() + LongestAnswer;
  auto isThere = [this, end] { return m_isReady || Clock::RealTime() > end; };
  co_await Until(isThere);
  if (m_isReady) co_await OpenDFUService().Outcome();
}

void DFUManager::OnFound(Text id, Text, DeviceSource) {
  if (!IsUpdating()) return Meet(id);
  if (id != DFUDeviceID && id != NextAddress(DFUDeviceID)) return;
  if (id != DFUDeviceID && std::ranges::count(BleManager::Instance->GetPairingDataType(id), 1) > 0)
    return;  // a neighbour that measures something
  m_bootloader = id;
  m_isFound = true;
}
void DFUManager::OnConnected(Text id, Text) {
  if (!IsUpdating()) return Meet(id);
  if (id == m_bootloader) m_isConnected = true, Transport().isConnect = false;
}
/// One that never takes it isn't tried for ever: that would hold up all other devices.
void DFUManager::Meet(Id id) {
  constexpr int Most = 3;
  if (m_continued >= Most) return;
  const Text left = Settings::GetText(Unfinished);
  if (left.empty() || m_meeting.IsRunning() || (id != left && id != NextAddress(left))) return;
  m_hasLoader = false;
  m_meeting = FinishEarlier(id);
}
void DFUManager::OnDisconnected(Text id, Text) {
  if (id == m_bootloader) m_isConnected = m_isReady = false;
}
void DFUManager::OnCharacteristic(Text id, std::vector<Text>, Text characteristic) {
  if (ShortUUID(characteristic) != ShortUUID(U::_DFUPacket)) return;
  m_hasLoader = true;
  if (id == m_bootloader) m_isReady = true;
}

// ---- Talking

Bytes DFUManager::imageSizeCommand(std::array<uint32_t, 3> sizeOfImage) {
  ByteWriter sizes;
  for (uint32_t size : sizeOfImage) sizes.Put(size);
  return std::move(sizes.data);
}

void DFUManager::Command(Bytes bytes) {
  m_answers.clear();
  Transport().DFUControlPointWriteUUID(Text(U::_DFUControlPoint), Text(U::_DFUserviceUUID), m_bootloader, bytes);
}
void DFUManager::Packet(ByteView bytes) {
  Transport().DFUPacketWriteUUID(Text(U::_DFUPacket), Text(U::_DFUserviceUUID), m_bootloader, bytes);
}
void DFUManager::controlPoint_ValueChanged(Text id, Text characteristic, Bytes value) {
  if (id == m_bootloader && ShortUUID(characteristic) == ShortUUID(U::_DFUControlPoint))
    m_answers.push_back(std::move(value));
}

Step DFUManager::Hear(double seconds) {
  m_answer.reset();
  const double end = Clock::RealTime() + seconds;
  auto isOver = [this, end] { return !m_answers.empty() || !m_isConnected || Clock::RealTime() > end; };
  co_await Until(isOver);
  if (m_answers.empty()) {
    m_outcome = m_isConnected ? Outcome::Silent : Outcome::LinkLost;
    co_return;
  }
  m_answer = ProcessData(m_answers.front());
  m_answers.pop_front();
}

DFUManager::Reply DFUManager::ProcessData(ByteView data) {
  auto count = [data](size_t at) { return ByteReader{data, at}.Get<uint32_t>(); };
  if (data.size() == 5 && data[0] == Receipt) return {Receipt, Success, count(1)};
  if (data.size() < 3 || data[0] != Answer) return {};
  return {data[1], data[2], data.size() >= 7 ? std::optional(count(3)) : std::nullopt};
}

/// Which image comes, and how large it is.
void DFUManager::StarDfu() {
  Command(startBootLoaderCommand(firmwareType));
  StartPacket();
}
void DFUManager::StartPacket() { Packet(imageSizeCommand(initialSizes)); }

Step DFUManager::SendFirmware() {
  auto went = [this](uint8_t command) {
    if (!m_answer) return false;  // silent, or lost
    m_outcome = m_answer->command != command  ? Outcome::Broken
                : m_answer->result == Success ? Outcome::Done
                                              : Outcome::Refused;
    return m_outcome == Outcome::Done;
  };

  StarDfu();
  co_await Hear(LongestAnswer);
  if (!went(Begin)) co_return;
  DfuProgressAction(Announced);

  Command(initialPacketStartCommand());
  WriteImage(m_package.initPacket);
  Command(initialPacketCompleteCommand());
  co_await Hear(LongestAnswer);
  if (!went(Initialize)) co_return;

  Command(requestPacketReceiptNotificationCommand(PacketsAtATime));
  Command(receiveFirmwareImageCommand());
  co_await SendingImage().Outcome();
  if (!went(Receive)) co_return;

  Command(validateFirmwareCommand());
  co_await Hear(LongestAnswer);
  if (!went(Validate)) {
    if (m_outcome == Outcome::Refused) m_outcome = Outcome::Broken;  // something got lost on the way: once more
    co_return;
  }
  Command(activeAndResetCommand());
  co_await WaitUntilGone().Outcome();
}

std::vector<ByteView> DFUManager::Slice(ByteView Tolist, size_t maxSizePerGroup) {
  std::vector<ByteView> pieces;
  for (; !Tolist.empty(); Tolist = Tolist.subspan(pieces.back().size()))
    pieces.push_back(Tolist.first(std::min(maxSizePerGroup, Tolist.size())));
  return pieces;
}
void DFUManager::WriteImage(ByteView trunks) {
  for (const ByteView packet : Slice(trunks, PacketSize)) Packet(packet);
}

/// The next group: so many packets, or what's left.
size_t DFUManager::NumberOfTimes() const {
  const size_t left = m_package.image.size() - sendedBytes;
  return std::min(PacketsAtATime, (left + PacketSize - 1) / PacketSize);
}
Step DFUManager::WriteImageWait(size_t limitation) {
  for (size_t i = 0; i < limitation; ++i) {
    co_await NextFrame();
    const ByteView packet = partialOfFirmwareImage(sendedBytes);
    Packet(packet);
    sendedBytes += packet.size();
  }
}
/// The packet that begins there.
ByteView DFUManager::partialOfFirmwareImage(size_t offSet) const {
  const ByteView rest = ByteView(m_package.image).subspan(offSet);
  return rest.first(std::min(PacketSize, rest.size()));
}

/// A group of packets at a time. When the receipt isn't what was sent, the device says where to go on.
Step DFUManager::SendingImage() {
  constexpr int MostSilences = 3;
  const size_t all = m_package.image.size();
  sendedBytes = 0;
  for (int silences = 0; silences < MostSilences;) {
    co_await WriteImageWait(NumberOfTimes());
    DfuProgressAction(std::lerp(Announced, 1.f, float(sendedBytes) / float(all)));
    co_await Hear(LongestAnswer);
    while (sendedBytes == all && m_answer && m_answer->command == Receipt) co_await Hear(LongestAnswer);
    if (!m_isConnected || (m_answer && m_answer->command == Receive)) co_return;
    if (m_answer && m_answer->command == Receipt && m_answer->received == sendedBytes) continue;
    ++silences;
    Command(reportReceivedImageSizeCommand());
    co_await Hear(LongestAnswer);
    if (m_answer && m_answer->command == Size && m_answer->result == Success && m_answer->received)
      sendedBytes = std::min<size_t>(*m_answer->received, all);
  }
}

// ---- The end

/// However it went, the rest of the app hears from the trainer again, and the trainer gets its roles back.
void DFUManager::Stop() {
  auto& registry = *BleManager::Instance;
  registry.SetModelDFU(false);
  if (m_bootloader != DFUDeviceID) registry.BleInfoData.RemoveData(m_bootloader);
  if (std::exchange(registry.isDFUmode, false))
    for (auto& id : std::vector(registry.deviceId))  // others may have dropped out meanwhile
      if (id == DFUDeviceID || std::ranges::count(Transport().ConnectDeviceID, id) == 0)
        registry.Connections->BringBack(id);
}

void DFUManager::End(const Text& problem) {
  Stop();
  if (problem.empty()) return FirmareSuccededAction();
  Log::Info("{}", problem);
  if (VorlixSystem::System) VorlixSystem::System->ShowToast("ALERT_MSG_FW_UFAILED");
  DfuErrorAction(problem);
}

void DFUManager::FirmareSuccededAction() {
  auto& registry = *BleManager::Instance;
  m_continued = 0, m_isLeftOver = false;
  Settings::Delete(Unfinished), Settings::Delete(UnfinishedAddress);
  if (auto device = registry.BleInfoData.GetData(DFUDeviceID)) device->NewFirmware_revision.clear();
  constexpr const char* Done = "ALERT_MSG_FW_UCOMPLETED";
  if (auto* system = VorlixSystem::System.Get())  // whoever rides meanwhile shouldn't have to press anything
    registry.IsInSport() ? system->ShowToast(Done) : system->ShowMessage(Done, "BTN_LABEL_OK");
  DfuFinishedAction();
}

void DFUManager::Describe(Description<DFUManager>& type) {
  type.Needs<BleAction>().Offers<&DFUManager::DFU_Click, &DFUManager::StartDFU_click, &DFUManager::IsUpdating>();
}
static const Registered<DFUManager> registered;

}  // namespace vorlix
