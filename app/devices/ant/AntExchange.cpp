// The pages that go to and fro between the app and its ANT+ devices.
#include "app/devices/TrainerFrames.h"
#include "app/devices/ant/AntDevices.h"
#include "app/devices/ant/AntSensor.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

constexpr double LongestTransfer = 2;
constexpr size_t MostPages = 8;
enum Page : uint8_t {
  SmallIdentity = 2,
  HeartRate = 4,
  GeneralData = 16,
  TrainerData = 25,
  BasicResistance = 48,
  TargetPower,
  WindResistance,
  TrackResistance,
  Request = 70,
  Identity = 80
};

}  // namespace

// ---- What devices say

void D_AntManager::SetAntNotify(Id id, Notify action) {
  if (auto* link = Find(id)) link->notify = std::move(action);
}

void D_AntManager::ReceivedAntData(int iChannel, Page iData) {
  auto* link = At(iChannel);
  if (!link || iData.size() != 8) return;
  const Text id = link->device.deviceID;  // whoever listens may close it
  link->heardAt = Clock::RealTime();
  Timer2[size_t(iChannel - 1)] = 0;
  if (!std::exchange(link->isUp, true)) link->onConnected(id, link->device.name);
  if (Find(id)) HandlePage(iChannel, iData);
  if (Find(id)) SendMessageToDeviceLoop(iChannel, iData[0]);
}

void D_AntManager::HandlePage(int iChannel, Page iData) {
  constexpr uint8_t Toggle = 0x80;
  const auto* link = At(iChannel);
  if (!link || iData.size() != 8) return;
  const uint8_t number = iData[0] & ~Toggle;
  if (link->IsTrainer() && number == CommandStatus::Page) Handle_GetCommandStatus(iChannel, iData);
  if (link->kind->identity > 0 && number == link->kind->identity) Handle_GetManufacturer(iChannel, iData);
  TakeValues(iChannel, iData);
}

void D_AntManager::TakeValues(int iChannel, Page iData) {
  auto* link = At(iChannel);
  if (!link || iData.size() != 8) return;
  AntPages::Read(link->kind->page, iData, link->said, Clock::RealTime());
  link->notify(Text(link->device.deviceID), "", Text(link->kind->page), iData);
}

void D_AntManager::TellReading(int iChannel, Page iData) {
  TakeValues(iChannel, iData);
  const auto* link = At(iChannel);
  if (!link) return;
  const auto& said = link->said;
  const bool isStrap = link->kind->role == UIDeviceType::HeartRate;
  ConnectFitnessData.Raise(link->device.deviceID, {isStrap, said.Watt, said.RPM, said.Speed, said.BPM});
}

void D_AntManager::Handle_GetManufacturer(int iChannel, Page iData) {
  auto* link = At(iChannel);
  if (!link || iData.size() != 8) return;
  const Text id = link->device.deviceID;
  link->device.TakeIdentity(iData);
  AntDeviceResult[id] = link->device;
  if (std::ranges::count(AntDeviceResults, id) == 0) AntDeviceResults.push_back(id);
  link->notify(id, "", Text(ManufacturerPage), iData);
}
void D_AntManager::Handle_Page80(int iChannel, Page iData) {
  Handle_GetManufacturer(iChannel, iData);
  auto* link = At(iChannel);
  if (!link || link->device.name.starts_with(link->device.manufacturer)) return;
  link->device.name.insert(0, link->device.manufacturer + " ");
  AntDeviceResult[link->device.deviceID].name = link->device.name;
}

void D_AntManager::Handle_GetCommandStatus(int iChannel, Page iData) {
  if (iData.size() == 8) ReadCommandStatus(iChannel, CommandStatus::From(iData));
}

void D_AntManager::ReadCommandStatus(int iChannel, const CommandStatus& status) {
  Status = status;
  const auto grade = status.GetGrade();
  if (!grade) return;
  Slope = int(*grade);
  if (auto* link = At(iChannel); link && Slope != WantSlope) link->wanted = TrackResistance;
}

// ---- What they're told

void D_AntManager::SendPage(Id id, Bytes page, Action<> onArrived) {
  auto* link = Find(id);
  if (!link || page.size() != 8) return;
  const size_t waiting = link->isSent ? 1 : 0;  // the first one is in the air
  auto isSameKind = [&](const Bytes& other) {
    return other[0] == page[0] && (page[0] != Request || other[6] == page[6]);  // it says there what it asks for
  };
  for (size_t i = waiting; i < link->pages.size(); ++i)
    if (isSameKind(link->pages[i].data)) return void(link->pages[i] = {std::move(page), std::move(onArrived)});
  if (link->pages.size() < MostPages) link->pages.push_back({std::move(page), std::move(onArrived)});
}

bool D_AntManager::HasWaitingPages() const {
  return std::ranges::any_of(ConnectedAntDevice, [](auto& one) {
    return std::ranges::any_of(one.second.pages, [](auto& page) { return page.data[0] != Request; });
  });
}

/// A device listens for a moment after each of its messages.
void D_AntManager::SendMessageToDeviceLoop(int iChannel, uint8_t) {
  const auto* link = At(iChannel);  // the stick has forgotten what's in the air for long
  const bool isInTheAir = link && link->isSent && Clock::RealTime() - link->sentAt < LongestTransfer;
  if (link && !link->pages.empty() && !isInTheAir) RequestSetTrainerData(iChannel);
}
void D_AntManager::RequestSetTrainerData(int iIndex) {
  auto* link = At(iIndex);
  if (!link || link->pages.empty()) return;
  link->isSent = true, link->sentAt = Clock::RealTime();
  link->channel->sendAcknowledgedData(link->pages.front().data);
}

/// What didn't arrive goes again with the device's next message.
void D_AntManager::OnChannelResponse(const ANT_Response& response) {
  auto* link = At(response.antChannel());
  if (!link) return;
  auto& content = response.messageContents;
  const bool isRefused = content.size() >= 3 && content[1] == ANT_Response::AcknowledgedData && content[2] != 0;
  if (isRefused || response.GetEvent() == ANT_Response::TransferFailed) link->isSent = false;
  if (response.GetEvent() == ANT_Response::ChannelClosed) return CloseSingleDeviceChannel(link->device.deviceID);
  if (response.GetEvent() != ANT_Response::TransferCompleted || !std::exchange(link->isSent, false)) return;
  const auto page = std::move(link->pages.front());
  link->pages.erase(link->pages.begin());
  const uint8_t number = page.data[0];
  if (number >= BasicResistance && number <= TrackResistance)
    link->wanted = number == TrackResistance ? uint8_t(CommandStatus::Page) : uint8_t(TrainerData);
  page.onArrived();
}

// ---- Questions

void D_AntManager::RequestPage(Id id, uint8_t page) {
  constexpr uint8_t None = 0xff, Once = 1, DataPage = 1;
  SendPage(id, {Request, None, None, None, None, Once, page, DataPage}, {});
}

void D_AntManager::Want(int channel, uint8_t page) {
  auto* link = At(channel);
  if (!link) return;
  link->wanted = page;
  RequestPage(link->device.deviceID, page);
}
void D_AntManager::RequestHeartRateDev(int iIndex) { Want(iIndex, HeartRate); }
void D_AntManager::RequestHeartRateDevManufacturerID(int iIndex) { Want(iIndex, SmallIdentity); }
void D_AntManager::RequestCommandStatus(int iIndex) { Want(iIndex, Identity); }
void D_AntManager::RequestFEStatus(int iIndex) {
  if (auto* link = At(iIndex)) RequestPage(link->device.deviceID, GeneralData);
}
void D_AntManager::RequestSpecificTrainerData(int iIndex) {
  if (auto* link = At(iIndex)) RequestPage(link->device.deviceID, TrainerData);
}
void D_AntManager::GetPage71() {
  for (auto& id : GetTrainers()) Want(Find(id)->channel->setup.userChannel, CommandStatus::Page);
}

/// A trainer is asked in turn what it measures and whether it does as it's told.
void D_AntManager::NextTargetByte(int iChannel) {
  auto* link = At(iChannel);
  if (!link) return;
  const uint8_t now = link->wanted;
  if (now == TrainerData)
    link->wanted = CommandStatus::Page;
  else if (now != HeartRate && now != BasicResistance && now != WindResistance && now != TrackResistance)
    link->wanted = TrainerData;
}

/// Commands needn't be repeated here: each goes until it has arrived.
void D_AntManager::ChoiseTargetData(int iChannel, uint8_t iTarget) {
  auto* link = At(iChannel);
  if (!link) return;
  if (iTarget == link->wanted) return NextTargetByte(iChannel);
  Timer1[size_t(iChannel - 1)] = 0;
  if (link->wanted == TrackResistance) return Set51TargetBytes(link->device.deviceID);
  if (link->wanted < BasicResistance || link->wanted > TrackResistance)
    RequestPage(link->device.deviceID, link->wanted);
}
void D_AntManager::Set51TargetBytes(Id Peripheral_ID) {
  if (auto* link = Find(Peripheral_ID); link && link->IsTrainer()) link->wanted = TrainerData;
}

void D_AntManager::Update(float iDeltaTime) {
  for (auto* timers : {&Timer1, &Timer2})
    for (float& seconds : *timers) seconds += iDeltaTime;
}

// ---- Commands

void D_AntManager::SetTrainerTargetPower(Id Peripheral_ID, int targetpower) {
  if (auto* link = Find(Peripheral_ID); link && link->IsTrainer())
    SendPage(Peripheral_ID, TrainerFrames::EquipmentPower(targetpower), {});
}
void D_AntManager::SetTrainerSlope(Id Peripheral_ID, float slope, float iCoefficient) {
  constexpr float Steepest = 200;
  const auto* link = Find(Peripheral_ID);
  if (!link || !link->IsTrainer()) return;
  if (std::isnan(slope) || std::isnan(iCoefficient)) return;
  WantSlope = int(slope);
  if (slope <= Steepest)
    SendPage(Peripheral_ID, TrainerFrames::EquipmentGrade(slope, RoundToInt(iCoefficient * 10000)), {});
}
void D_AntManager::SetTrainerResistance(int Resistance) {
  for (auto& id : GetTrainers()) SendPage(id, TrainerFrames::EquipmentResistance(float(Resistance)), {});
}
void D_AntManager::SetWindSpeed(int iWindSpeed) {
  for (auto& id : GetTrainers()) SendPage(id, TrainerFrames::EquipmentWind(iWindSpeed), {});
}

}  // namespace vorlix
