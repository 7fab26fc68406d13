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
enum Code : uint8_t { Begin = 1, Initialize, Receive, Validate, Activate, Reset, Size, Receipts, Answer = 16, Receipt };
constexpr uint8_t Application = 4, Success = 1;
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
  m_update = StartDFU();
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
  m_update = StartDFU();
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
  co_await SwitchOnBootLoader().Outcome();
  constexpr int Tries = 5;
  m_outcome = Outcome::Silent;
  for (int i = 0; i < Tries && m_outcome != Outcome::Done && m_outcome != Outcome::Refused; ++i) {
    if (!m_isConnected) co_await FindBootLoader().Outcome();
    if (!m_isReady) continue;
    co_await SendFirmware().Outcome();
    Log::Info("Firmware for {}, try {}: {}", DFUDeviceID, i + 1, int(m_outcome));
  }
  if (m_outcome != Outcome::Done && m_isConnected) {
    Command({Reset});  // with what it has: most keep the old firmware until the new one is sound
    co_await RealSeconds(1);
  }
  End(m_outcome == Outcome::Done ? "" : "The trainer didn't take its new firmware");
}

Step DFUManager::DownloadFW() {
  m_problem = "The new firmware can't be fetched";
  const bool isHere = Http::IsWebAddress(m_address) && Http::IsOnThisMachine(m_address);
  if (!m_address.starts_with("https://") && !isHere) co_return;
  const fs::path folder = KeptPackage(m_address);
  if (fs::exists(folder) && Guard("kept firmware", [&] { m_package = FirmwarePackage::ReadKept(folder); }))
    co_return m_problem.clear();
  auto request = Http::Get(m_address);
  request->TimeOut = 60;
  co_await request->Send();
  if (!request->IsSuccess()) co_return;
  DfuProgressAction(Downloaded);
  try {
    m_package = FirmwarePackage::Read(AsBytes(request->Reply));
    m_package.Keep(folder);
    m_problem.clear();
  } catch (const std::exception& error) {
    m_problem = error.what();
  }
}

// ---- The way into the bootloader

/// One that an earlier update left there needs no telling.
Step DFUManager::SwitchOnBootLoader() {
  m_bootloader = DFUDeviceID;
  m_isConnected = m_isReady = false;
  if (std::ranges::count(Transport().ConnectDeviceID, DFUDeviceID) == 0) co_return;
  m_isConnected = true;
  const double end = Clock::RealTime() + LongestAnswer;
  auto isGone = [this, end] { return !m_isConnected || Clock::RealTime() > end; };
  if (m_isLeftOver) {  // it's there already, and is found like any other
    Transport().Disconnect(DFUDeviceID);
    co_await Until(isGone);
    m_isConnected = false;
    co_return;
  }
  co_await Transport().DisNotify(DFUDeviceID).Outcome();
  Transport().NotifyUUID(Text(U::_DFUControlPoint), Text(U::_DFUserviceUUID), DFUDeviceID);
  co_await RealSeconds(0.3);
  Command({Begin, Application});
  co_await Until(isGone);
}

Step DFUManager::FindBootLoader() {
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
  if (!m_isFound) co_return;
  transport.Connect(m_bootloader);
  const double end = Clock::RealTime() + LongestAnswer;
  auto isThere = [this, end] { return m_isReady || Clock::RealTime() > end; };
  co_await Until(isThere);
  if (!m_isReady) co_return;
  transport.NotifyUUID(Text(U::_DFUControlPoint), Text(U::_DFUserviceUUID), m_bootloader);
  co_await RealSeconds(0.3);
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

void DFUManager::Command(Bytes bytes) {
  m_answers.clear();
  Transport().Write(Text(U::_DFUControlPoint), Text(U::_DFUserviceUUID), m_bootloader, true, bytes);
}
void DFUManager::Packet(ByteView bytes) {
  Transport().Write(Text(U::_DFUPacket), Text(U::_DFUserviceUUID), m_bootloader, false, bytes);
}
void DFUManager::controlPoint_ValueChanged(Text id, Text characteristic, Bytes value) {
  if (id == m_bootloader && ShortUUID(characteristic) == ShortUUID(U::_DFUControlPoint))
    m_answers.push_back(std::move(value));
}

Step DFUManager::Hear(double seconds) {
  m_answer.clear();
  const double end = Clock::RealTime() + seconds;
  auto isOver = [this, end] { return !m_answers.empty() || !m_isConnected || Clock::RealTime() > end; };
  co_await Until(isOver);
  if (m_answers.empty()) {
    m_outcome = m_isConnected ? Outcome::Silent : Outcome::LinkLost;
    co_return;
  }
  m_answer = std::move(m_answers.front());
  m_answers.pop_front();
}

bool DFUManager::HasAnswered(uint8_t command) const {
  return m_answer.size() >= 3 && m_answer[0] == Answer && m_answer[1] == command;
}

void DFUManager::ShowProgress(float from, float to, float share) { DfuProgressAction(from + (to - from) * share); }

Step DFUManager::SendFirmware() {
  auto went = [this](uint8_t command) {
    if (m_answer.empty()) return false;  // silent, or lost
    m_outcome = !HasAnswered(command) ? Outcome::Broken : m_answer[2] == Success ? Outcome::Done : Outcome::Refused;
    return m_outcome == Outcome::Done;
  };

  Command({Begin, Application});
  Packet(FirmwarePackage::Sizes(m_package.image.size()));
  co_await Hear(LongestAnswer);
  if (!went(Begin)) co_return;
  DfuProgressAction(Announced);

  Command({Initialize, 0});
  for (size_t at = 0; at < m_package.initPacket.size(); at += PacketSize)
    Packet(ByteView(m_package.initPacket).subspan(at, std::min(PacketSize, m_package.initPacket.size() - at)));
  Command({Initialize, 1});
  co_await Hear(LongestAnswer);
  if (!went(Initialize)) co_return;

  Command({Receipts, PacketsAtATime, 0});
  Command({Receive});
  co_await SendImage().Outcome();
  if (!went(Receive)) co_return;

  Command({Validate});
  co_await Hear(LongestAnswer);
  if (!went(Validate)) {
    if (HasAnswered(Validate)) m_outcome = Outcome::Broken;  // something got lost on the way: once more
    co_return;
  }
  Command({Activate});
  const double end = Clock::RealTime() + LongestAnswer;
  auto isGone = [this, end] { return !m_isConnected || Clock::RealTime() > end; };
  co_await Until(isGone);
}

/// A group of packets at a time. When the receipt isn't what was sent, the device says where to go on.
Step DFUManager::SendImage() {
  const ByteView image = m_package.image;
  constexpr int MostSilences = 3;
  int silences = 0;
  size_t sent = 0;
  while (silences < MostSilences) {
    for (size_t i = 0; i < PacketsAtATime && sent < image.size(); ++i) {
      co_await NextFrame();
      const size_t size = std::min(PacketSize, image.size() - sent);
      Packet(image.subspan(sent, size));
      sent += size;
    }
    ShowProgress(Announced, 1, float(sent) / float(image.size()));
    co_await Hear(LongestAnswer);
    while (sent == image.size() && m_answer.size() == 5 && m_answer[0] == Receipt) co_await Hear(LongestAnswer);
    if (!m_isConnected || HasAnswered(Receive)) co_return;
    const bool isReceipt = m_answer.size() == 5 && m_answer[0] == Receipt;
    if (isReceipt && ByteReader{m_answer, 1}.Get<uint32_t>() == sent) continue;
    ++silences;
    Command({Size});
    co_await Hear(LongestAnswer);
    if (HasAnswered(Size) && m_answer[2] == Success && m_answer.size() >= 7)
      sent = std::min<size_t>(ByteReader{m_answer, 3}.Get<uint32_t>(), image.size());
  }
}

// ---- The end

/// However it went, the rest of the app hears from the trainer again, and the trainer gets its roles back.
void DFUManager::End(const Text& problem) {
  auto& registry = *BleManager::Instance;
  registry.SetModelDFU(false);
  if (m_bootloader != DFUDeviceID) registry.BleInfoData.RemoveData(m_bootloader);
  if (std::exchange(registry.isDFUmode, false))
    for (auto& id : std::vector(registry.deviceId))  // others may have dropped out meanwhile
      if (id == DFUDeviceID || std::ranges::count(Transport().ConnectDeviceID, id) == 0)
        registry.Connections->BringBack(id);
  if (!problem.empty()) {
    Log::Info("{}", problem);
    if (VorlixSystem::System) VorlixSystem::System->ShowToast("ALERT_MSG_FW_UFAILED");
    return DfuErrorAction(problem);
  }
  m_continued = 0;
  Settings::Delete(Unfinished), Settings::Delete(UnfinishedAddress);
  if (auto device = registry.BleInfoData.GetData(DFUDeviceID)) device->NewFirmware_revision.clear();
  constexpr const char* Done = "ALERT_MSG_FW_UCOMPLETED";
  if (auto* system = VorlixSystem::System.Get())  // whoever rides meanwhile shouldn't have to press anything
    registry.IsInSport() ? system->ShowToast(Done) : system->ShowMessage(Done, "BTN_LABEL_OK");
  DfuFinishedAction();
}

void DFUManager::Describe(Description<DFUManager>& type) {
  type.Needs<BleAction>().Offers<&DFUManager::DFU_Click, &DFUManager::IsUpdating>();
}
static const Registered<DFUManager> registered;

}  // namespace vorlix
