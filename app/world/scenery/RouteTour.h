// Goes along a route without a ride: how the landscape is looked at while it's being made, and by journeys.
#pragma once
#include "app/world/ground/OriginShifterManager.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

class RouteTour : public ShiftedRider {
 public:
  /// Makes a scene with the route around its start. The route's files must be here.
  static void Begin(const std::string& routeId);
  static void End();
  /// Whether the ground is there and all that's near stands on it.
  static bool IsReady();
  /// Kilometres from the start; a loop may go on for several laps.
  static void GoTo(float kilometre);
  static void GoToPoint(int point);  // of the road
  static void SetSpeed(float kmh);
  static void SetHour(float hour);  // 0 to 24
  /// Turns the eye away from the road, in degrees, and lifts it.
  static void Look(float turn, float height);
  static void ShowGradeLine();
  static float GetKilometre();
  static int GetPoint();
  static const ErSmoothRoad& GetRoad();
  /// Whether a tile lies where the rider is.
  static bool IsOnGround();

  Vec3 GetNowPos() const override { return m_place; }
  void Reposition(Vec3 worldOffset) override;

  void OnFixedStep() override;
  static void Describe(Description<RouteTour>& type);

 private:
  void Move(float metres);
  int GetPathIndex() const { return m_point; }
  float GetSlope(int point) const { return m_road.GetSlop(point) * 100; }

  ErSmoothRoad m_road;
  Vec3 m_place{0};
  int m_point = 0;
  float m_step = 0, m_speed = 0;  // towards the next point; m/s
};

}  // namespace vorlix
