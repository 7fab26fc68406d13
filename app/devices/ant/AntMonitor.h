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
  /// What a page says, like "200 W 90 rpm".
  static std::string InWords(std::string_view kind, ByteView page);

  void OnStarted() override;
  void OnDestroyed() override;
  static void Describe(Description<AntMonitor>&) {}

 private:
  struct Heard {
    AntDevice device;
    std::map<int, Bytes> pages;  // the last one of each number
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
