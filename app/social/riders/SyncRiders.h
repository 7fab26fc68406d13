// The others of a shared ride: who is in its room, and the nearest of them as riders on the road. Each tells five times
// a second where he is; in between his figure goes on as fast as he said, and makes up for what it got wrong.
#pragma once
#include <map>
#include <optional>

#include "app/hud/riders/RideUI_PlayerInfo.h"
#include "app/ride/RideSystem.h"
#include "app/service/VorlixGaming.h"

namespace vorlix {

/// Somebody in the room, the rider himself too.
struct SyncRide {
  std::optional<RideUserData> UserData;  // once the room has told it
  RideSyncData SyncData;
  Ref<RiderMove> Rider;  // none while he isn't among the nearest, and never one's own
  Ref<RideUI_PlayerInfo> RiderUI;
  int LocalPoint = 0;    // of the road, that his figure has reached
  float TagOpacity = 1;  // less when others are nearer
};

class SyncRiders : public RideCompany {
 public:
  ~SyncRiders() override { SyncRiders::Leave(); }

  Step Join(RideSystem& ride) override;
  bool IsConnected() const override { return m_hasJoined; }
  void Leave() override;
  bool RequestPlayerID() override { return m_room && m_room->GetPlayerID(); }

  void OnRideFrame(const RideFrame& now, float turns) override;
  std::optional<Ahead> GetNearestAhead() const override;
  std::vector<RideData> SortRiderList(RideFilter filter) const override;
  std::vector<RideData> RankRiderList() const override;

  /// The next speed (m/s) of a figure that's so many metres behind the rider who it stands for.
  static float Follow(float speed, float reported, float behind, float seconds);

 private:
  // ---- What the room tells
  Step Enter();
  RideData GetOwnData() const;
  void OnGetSyncData(const std::vector<RideSyncData>& riders);
  void OnGetUserData(const RideUserData& user);
  void TakePlace(const RideSyncData& place);
  void ShowMarks(const RideSyncData& place);
  void RemoveMarks(int member);

  // ---- Figures on the road
  std::vector<int> GetNearRiders_Sync(int point, int count) const;
  void CheckPlayerCreateOrDel(const std::vector<int>& near);
  void CreateOtherRider(int member, SyncRide& rider);
  static void RemoveFigure(SyncRide& rider);
  void OnOverTarget(int member);
  void SetOtherPlayer(SyncRide& rider);
  void SyncPlayerSpeed(const RideFrame& now);
  void Lead(SyncRide& rider, const RideFrame& now);
  void PlaceAnew(SyncRide& rider, float distance);
  void ShowTags();
  void ShowTag(SyncRide& rider);

  const ErSmoothRoad& RoadOf(const SyncRide& rider) const;
  int GetFinishPoint() const;
  std::vector<RideData> SyncRiderToRideData() const;

  Ref<RideSystem> m_ride;
  Ref<VorlixGaming> m_room;
  Ref<RideModeBase> m_mode;
  std::map<int, SyncRide> m_SyncRiders;  // by member
  bool m_hasJoined = false;              // or it's under way
};

}  // namespace vorlix
