// Groups of riders who go round the route, whoever else is on the road.
#pragma once
#include "app/ride/RiderMove.h"
#include "sport/roads/ErSmoothRoad.h"
#include "sport/roads/Population.h"

namespace vorlix {

/// On "Main" of a ride. They steer past each other and past the ride's own rider, and he past them.
class MultiRiderManager : public Component {
 public:
  std::vector<MovieGroup> m_Groups;

  /// Where the route has groups: they belong to loops.
  static void Begin(Object& main, const std::string& routeName, std::shared_ptr<const ErRoadInfo> road);
  /// Puts them on the road, one a frame.
  void StartGroups(std::shared_ptr<const ErRoadInfo> road);
  size_t CountRiders() const { return m_shadows.size(); }
  /// Metres from the ride's own rider to the nearest of them.
  float GetNearest() const;

  void OnFrame() override;
  static void Describe(Description<MultiRiderManager>& type);

 private:
  struct ShadowRider {
    Ref<RiderMove> m_riders;
    int NowIndex = 0;  // the point that he passed last
  };
  Step CreateRiders();
  RiderMove& CreateRider(const MovieGroup& group, int jersey, int helmet, int number);
  void OnOverTarget(int number);
  Step RunSetSpeed(Ref<RiderMove> rider, float speed, float seconds);

  ErSmoothRoad _ErSmoothRoad;
  std::vector<ShadowRider> m_shadows;
};

}  // namespace vorlix
