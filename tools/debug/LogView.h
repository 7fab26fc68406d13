// A log on a panel: what was added last is in view.
#pragma once
#include "engine/ui/ScrollView.h"

namespace vorlix {

class LogView : public Component {
 public:
  void OnLateFrame() override;
  static void Describe(Description<LogView>&) {}

 private:
  float m_height = 0;  // of all of it
};

}  // namespace vorlix
