// The scene "Ant": every message that an ANT stick hears, for whoever has a new sensor or a stick that stays silent.
#pragma once
#include <map>

#include "app/devices/ant/AntDevices.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// On the scene's page. It takes the whole stick, so nothing should be connected with it.
class AntMonitor : public Component {
 public:
  /// What a page says, like "200 W 90 rpm". Turns are counted from one page to the next.
  static std::string InWords(std::string_view kind, ByteView page, ChannelDataBase& readings, double now);

  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<AntMonitor>&) {}

 private:
  struct Heard {
    AntDevice device;
    ChannelDataBase readings;
    std::map<int, std::pair<Bytes, std::string>> pages;  // the last one of each number, and what it says
    int messages = 0;
  };
  Step Watch();
  void Hear(const Bytes& message);
  void Show();

  Child<Text> m_title{this, "Title"}, m_devices{this, "Devices"}, m_rates{this, "Rates"};
  Child<Text> m_pages{this, "Pages"}, m_words{this, "Words"};
  Ref<AntChannel> m_scan;
  std::map<std::string, Heard> m_heard;
};

}  // namespace vorlix
