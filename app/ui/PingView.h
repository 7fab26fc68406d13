// What shows how good the line to the service is: an icon and a colour a level, and all icons in turn while it's down.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

class PingView : public Component {
 public:
  static constexpr int c_offline_ping = 1000;  // ms; from there on nobody answers
  static constexpr float c_gap_time = 0.5f;    // seconds that an icon shows while the line is down

  /// 0 is the worst, 3 the best.
  static int GetLevel(int ping) { return ping > 300 ? 0 : ping > 200 ? 1 : ping > 100 ? 2 : 3; }
  static bool IsOffline(int ping) { return ping > c_offline_ping; }

  void OnFrame() override;
  static void Describe(Description<PingView>& type);

 protected:
  Sprite GetIcon(int ping) const { return m_netState.at(size_t(GetLevel(ping))); }
  Colour GetColour(int ping) const { return m_netColor.at(size_t(GetLevel(ping))); }
  /// Begins the turn anew each time it's told that the line is down.
  void SetOffline(bool isOffline);
  virtual void ShowIcon(const Sprite& icon) = 0;

 private:
  std::vector<Sprite> m_netState;
  std::vector<StyleColour> m_netColor;
  bool m_isNetOff = false;
  float m_nowTime = 0;
  size_t m_nowNetIconIdx = 0;
};

}  // namespace vorlix
