// The app's place in a shared ride: joins a room of the service, tells where the own rider is, and hears of the others.
//
//   auto& gaming = *VorlixGaming::Instance();
//   gaming.OnGetAllSyncs.Add({this, &RideSystem::OnGetSyncData});
//   gaming.Join(setting.ConnectGamingID, "Competition", rider);
#pragma once
#include <map>

#include "engine/scene/Component.h"
#include "sport/rooms/RoomConnection.h"
#include "sport/service/Accounts.h"
#include "sport/service/Riders.h"

namespace vorlix {

class VorlixGaming : public Component, private RoomListener {
 public:
  static VorlixGaming* Instance() { return s_instance.Get(); }

  /// False when a room is still joined, or the server's address is none. Of a race that comes again, `section` tells
  /// which one it is.
  bool Join(const std::string& rideID, const std::string& mode, const RideData& rider, int section = 0);
  /// Sees the riders without being one.
  bool Watch(const std::string& rideID, const std::string& mode, int section = 0);
  void Leave();

  /// The connection is up: the rider is in the room. It comes back by itself when it's lost.
  bool IsConnect = false;
  const std::string& GetCurrentRideID() const { return m_CurrentRideID; }

  // Each tells whether it was sent. The first two are, together, at most five times a second.
  /// Writes the room's time into the record.
  bool UpdateRider(RideSyncData& rider);
  bool GetPlayerID();
  bool SendRoomTimeRequest();
  bool SendServerTimeRequest();
  bool SendUserDataRequest(int memberId);
  /// Only who planned a group ride may.
  bool KickRider(int memberId);

  /// Everybody as far as it's known now.
  const std::vector<RideSyncData>& GetRiders() const { return m_riders; }

  /// Milliseconds since the room was made, on the server's clock.
  int GetRoomTime() const;
  /// Milliseconds that the server's clock is ahead.
  int GetOffsetTime() const { return m_offsetMillisecond; }
  /// The time by which riders meet, whatever this computer's clock says.
  static DateTime ServerUTCNow();
  /// An answer of the service tells its time to the second, also to whoever isn't in a room. `asked` is when this
  /// computer sent the question, by its own clock.
  void TakeDate(DateTime asked, DateTime date);
  void SetLocation(const ServerInfo& server) { m_currentServer = server; }

  Event<int> OnGetPlayerID;  // the start order, from 0
  Event<> OnKnockedOut;
  Event<const Announce&> OnGetAnnounce;
  // These end when the room is left.
  /// Everybody in the room, the own rider too: once a second, and when somebody has moved, at most five times a second.
  Event<const std::vector<RideSyncData>&> OnGetAllSyncs;
  Event<const RideUserData&> OnRiderUser;
  /// "PlayerCount", and for a race "Competition", a JSON text.
  Event<const Value&> OnGetRoomInfo;
  Event<bool> OnGetRoomTime;
  Event<int> OnGetServerTime;  // a better value for `GetOffsetTime`

  void OnCreated() override { s_instance = this; }
  void OnStarted() override;
  void OnFrame() override;
  static void Describe(Description<VorlixGaming>& type);

 private:
  bool Begin(const std::string& rideID, const std::string& address, Value data);
  void Connect();
  Step PollRiders();
  void StopPolling();
  bool SendThrottled(VorlixOperationCode code, Value parameters);
  bool Send(VorlixOperationCode code, Value parameters = Value::Object());
  void TakePage(const RoomMessage& reply);
  void TakeMoves(const std::string& json, const Value& order);
  void TakeRanks();
  void TakeServerTime(const RoomMessage& reply);
  void FollowClock();

  void DebugReturn(Log::Level level, const std::string& text) override;
  void OnOperationResponse(const RoomMessage& reply) override;
  void OnStatusChanged(RoomStatus status) override;
  void OnEvent(const RoomMessage& event) override;

  std::unique_ptr<RoomConnection> m_connection;
  std::vector<std::unique_ptr<RoomConnection>> m_left;
  ServerInfo m_currentServer;
  std::string m_CurrentRideID, m_address, m_data;
  bool m_isReconnect = false, m_isConnectDue = false;
  bool m_isAway = false;                   // the server, since the last word about it in the log
  double m_lastSend = 0, m_lastMoves = 0;  // real time
  int64_t m_RoomTime = 0;
  int m_offsetMillisecond = 0, m_lastPing = 0;
  int64_t m_started = 0;  // when this computer was, by its clock, in milliseconds

  Step m_polling;
  std::vector<RideSyncData> m_page, m_riders;  // what is being read, and the last whole list with what came since
  std::map<int64_t, int> m_ranks;              // by member, as they were told last
  bool m_isPageDue = false, m_hasMoved = false;

  static inline Ref<VorlixGaming> s_instance;
};

}  // namespace vorlix
