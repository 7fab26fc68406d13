// Road points as they come from a map, and the names of their streets.
#pragma once
#include <functional>
#include <string>

#include "app/core/GameData.h"
#include "engine/base/Step.h"
#include "engine/scene/Object.h"

namespace vorlix {

struct GOMAPRoadPointClass {
  Vec3 INITWorldPosition{0}, WorldPosition{0}, WorldRotation{0};
  EnumClass::RoadPointType Type{};
  Ref<Object> GO;
  std::string ID, ADDID;  // "12_34_5"; the second counts where the first is empty
  std::string ConnectOtherRoadName, Pos, Distance, ELE, Tile;
  float TotalDistance = 0, Grade = 0, PathY = 0, RoadY = 0, Pointdensity = 0, Pathoffset = 0, Angle = 0, LerpValue = 0;
  float LatFloat = 0, LngFloat = 0;
  int StreetRoadIndex = 0, Enable = 0;
  bool OnlyForRoad = false, IsOnMainRoad = false, IsSegment = false, DonotUsedForErroad = false, CanLerp = true;
  std::string StreetNameEN, StreetNameID, TouchMainRoadID;

  /// "OR_12_34". Raises std::invalid_argument for an id without "_".
  std::string GetOtherRoadName() const;
};

/// Their order along a street.
struct GOMAPRoadPointClassStreetRoadIndexComparator {
  static int Compare(const GOMAPRoadPointClass& a, const GOMAPRoadPointClass& b) {
    return a.StreetRoadIndex < b.StreetRoadIndex ? -1 : a.StreetRoadIndex > b.StreetRoadIndex;
  }
  bool operator()(const GOMAPRoadPointClass& a, const GOMAPRoadPointClass& b) const { return Compare(a, b) < 0; }
};

/// Asks a map service for the streets that points lie at. Public ones want to know who asks, and no more than one
/// question a second: so they go out one after the other.
class M_GetOSMData : public StepOwner {
 public:
  explicit M_GetOSMData(std::string service) : m_service(std::move(service)) {}

  std::function<void(const std::string& id, const std::string& road)> GetOsmRoadNameEven;  // "" for a place without one
  std::function<void()> FinishedEven;                                                      // when none is left
  int WorkCount = 0;
  double Pause = 1;  // seconds from question to question

  void CheckRoadName(std::string id, double latitude, double longitude);
  /// Empty where the answer names none.
  static std::string ReadOsmRoadName(std::string_view reply);

 private:
  Step GetOSMData(std::string id, double latitude, double longitude, int turn);

  std::string m_service;  // "https://maps.example.test"
  int m_asked = 0, m_next = 0;
};

}  // namespace vorlix
