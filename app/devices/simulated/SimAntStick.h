// An ANT stick without a radio: a pseudo-terminal that answers as a real one, with simulated devices around it.
#pragma once
#include <algorithm>
#include <map>

#include "app/devices/ant/AntStick.h"
#include "app/devices/simulated/SimPeripherals.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// Everybody's rider may sit on these devices as well: it's the one of the other simulated ones.
class SimAntStick : public Component {
 public:
  struct Device {
    uint16_t number;
    uint8_t type, transmission;
    bool isThere = true;
    Bytes answer;             // the page that it was asked for, to be told next
    std::vector<Bytes> told;  // pages that it got
    int page = 0;
    TrainerTarget load;
    SimTurns crank{100}, wheel{100};
  };
  std::vector<Device> devices{{12345, 17, 5}, {12346, 17, 5}, {25170, 120, 0x71}, {9963, 11, 5}};

  /// Into this computer, at the line that it tells.
  std::string PlugIn(SimRider& rider);
  void PullOut();
  Device* Find(int number);
  /// Whether somebody looks for devices with it.
  bool IsSearching() const {
    return std::ranges::any_of(m_channels, [](auto& one) { return one.second.isOpen && one.second.isSearch; });
  }
  /// So many of the next messages to devices get lost.
  int lost = 0;
  /// So many of them vanish, and the stick never says how it went.
  int unanswered = 0;
  /// So many of them the stick doesn't take, as it's busy.
  int refused = 0;

  void OnFrame() override;
  void OnDestroyed() override { PullOut(); }
  static void Describe(Description<SimAntStick>&) {}

 private:
  struct Channel {
    bool isAssigned = false, isSearch = false, isOpen = false;
    uint16_t number = 0;
    uint8_t type = 0;
  };
  void Tell(uint8_t id, ByteView content);
  void Answer(const ANT_Response& command);
  void Take(Device& device, ByteView page);
  Bytes NextPage(Device& device);

  SimRider* m_rider = nullptr;
  int m_line = -1;
  Bytes m_buffer;
  std::map<int, Channel> m_channels;
  double m_nextAt = 0;
};

}  // namespace vorlix
