// Whoever is pressed in the list of riders is shown beside it, until something else is pressed.
#pragma once
#include "app/hud/RideMainUI.h"
#include "app/hud/panel/RidePanel.h"
#include "app/ride/RideModeBase.h"

namespace vorlix {

class WatchedRider : public Component {
 public:
  /// The ride asks the mode for the riders.
  static void Begin(const RideMainUI& panels, RideModeBase& mode);
  void OnFrame() override;
  static void Describe(Description<WatchedRider>& type);

 private:
  void Watch(const RidePanel& list, bool isLeft, int member);
  void Show();
  std::optional<RideData> Find() const;  // none once he has left
  void Remove();

  Child<Button> m_remove{this, "btn_Remove"};
  Ref<RideModeBase> m_mode;
  int m_member = 0;
  Ref<Object> m_start;  // what's told before the start, in the middle above
  Ref<Object> m_row;    // it stays chosen while nothing else is pressed
};

}  // namespace vorlix
