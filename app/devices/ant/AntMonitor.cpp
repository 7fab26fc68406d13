#include "app/devices/ant/AntMonitor.h"

#include "app/devices/BleAction.h"
#include "app/devices/ant/AntSensor.h"
#include "app/devices/simulated/SimAntStick.h"
#include "app/devices/simulated/SimPlugin.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"

namespace vorlix {

constexpr uint8_t Frequency = 57;  // of ANT+

std::string AntMonitor::InWords(std::string_view kind, ByteView page, ChannelDataBase& readings, double now) {
  const auto kinds = AntPages::Read(kind, page, readings, now).value_or(BleDataType());
  std::vector<std::string> said;
  if (kinds.PowerData) said.push_back(fmt::format("{} W", readings.Watt));
  if (kinds.CadenceData) said.push_back(fmt::format("{} rpm", readings.RPM));
  if (kinds.SpeedData) said.push_back(fmt::format("{:.0f} km/h", readings.Speed));
  if (kinds.HeartRateData) said.push_back(fmt::format("{} bpm", readings.BPM));
  return Join(said, " ");
}

void AntMonitor::OnStarted() { Watch(); }
void AntMonitor::OnDestroyed() {
  if (m_scan) m_scan->Close();
}

/// Where devices are simulated, so is the stick.
Step AntMonitor::Watch() {
  auto* sticks = World::FindFirst<AntManager>(true);
  auto* radio = World::FindFirst<BleAction>(true);
  if (!sticks || !radio) co_return;  // only the whole app has them
  auto* simulation = radio->GetSimulation();
  if (simulation && !sticks->IsOpen(0)) {
    Config::Set("ant.key", SimAntStick::NetworkKey);
    Config::Set("ant.port", GetObject().Add<SimAntStick>().PlugIn(simulation->rider));
  }
  while (true) {
    if (!m_scan && sticks->IsOpen(0)) {
      auto& scan = sticks->OpenContinuousScanChannel(Frequency, 0);
      scan.onReceiveData.Add({this, &AntMonitor::Hear});
      m_scan = scan;
    }
    m_title->SetText(!sticks->IsOpen(0)      ? "No stick is plugged in"
                     : !AntManager::HasKey() ? "The stick lacks its network's key"
                                             : "What the ANT stick hears");
    Show();
    co_await RealSeconds(1);
  }
}

void AntMonitor::Hear(const Bytes& message) {
  const auto device = AntDevice::From(message);
  if (!device) return;
  constexpr uint8_t Toggle = 0x80;
  const auto kind = std::ranges::find(GetAntKinds(), device->deviceType, &AntKind::deviceType)->page;
  const int number = kind == "AntSpeedCadence" ? 0 : message[1] & ~Toggle;  // that one has no numbers
  const Bytes page(message.begin() + 1, message.begin() + 9);
  auto& heard = m_heard[device->deviceID];
  heard.device = *device;
  heard.pages[number] = {page, InWords(kind, page, heard.readings, Clock::RealTime())};
  ++heard.messages;
}

void AntMonitor::Show() {
  std::string devices, rates, pages, words;
  for (auto& [id, heard] : m_heard) {
    devices += heard.device.name;
    rates += fmt::format("{} a second", std::exchange(heard.messages, 0));
    for (auto& [number, page] : heard.pages) {
      pages += fmt::format("{:02X}\n", fmt::join(page.first, " "));
      words += page.second + '\n';
      devices += '\n', rates += '\n';
    }
  }
  m_devices->SetText(devices), m_rates->SetText(rates);
  m_pages->SetText(pages), m_words->SetText(words);
}

static const Registered<AntMonitor> registered;

}  // namespace vorlix
