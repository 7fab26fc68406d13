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
    double time = 60, distance = 250;  // as a trainer counts them
    TrainerTarget load;
    Bytes user;  // whom it carries
    SimTurns crank{100}, wheel{100}, heart{100};
    int count = -1;  // of turns or beats, when it had something new to tell
    Bytes news;
  };
  std::vector<Device> devices{{12345, 17, 5}, {12346, 17, 5}, {25170, 120, 0x71}, {9963, 11, 5},
                              {3001, 121, 5}, {3002, 122, 5}, {3003, 123, 5}};

  /// Of its devices' network. Without it the stick hears nobody.
  static constexpr std::string_view NetworkKey = "00112233445566ff";
  /// Into this computer, at the line that it tells.
  std::string PlugIn(SimRider& rider);
  void PullOut();
  Device* Find(int number);
  /// Whether somebody looks for devices with it.
  bool IsSearching() const {
    return std::ranges::any_of(m_channels, [](auto& one) { return one.second.isOpen && one.second.isSearch; });
  }
  /// What happens to so many of the next messages to devices: they get lost on the way, vanish without a word from the
  /// stick, or aren't taken, as it's busy.
  enum class Fault { Lost, Unanswered, Refused } fault = Fault::Lost;
  int faults = 0;
  void Fail(Fault how, int times) { fault = how, faults = times; }
  std::vector<Bytes> broadcasts;  // what its channels sent by themselves

  void OnFrame() override;
  void OnDestroyed() override { PullOut(); }
  static void Describe(Description<SimAntStick>&) {}

 private:
  struct Channel {
    bool isAssigned = false, isSearch = false, isOpen = false, isContinuous = false;
    bool isMaster = false;  // speaks in its own time
    uint16_t number = 0;
    uint8_t type = 0;
  };
  void Forget();
  void Tell(uint8_t id, ByteView content);
  void Answer(const ANT_Response& command);
  void Take(Device& device, ByteView page);
  Bytes NextPage(Device& device);

  SimRider* m_rider = nullptr;
  int m_line = -1;
  Bytes m_buffer;
  std::map<int, Channel> m_channels;
  double m_nextAt = 0;
  bool m_hasKey = false;
};

}  // namespace vorlix
