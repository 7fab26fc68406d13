// One bot: a rider with a connection of its own, who pedals along a road that its driver knows, and records the ride.
#pragma once
#include <random>

#include "sport/records/RecordFileIO.h"
#include "sport/roads/ErSmoothRoad.h"
#include "sport/rooms/RoomConnection.h"
#include "sport/service/Friends.h"
#include "sport/speed/RidePowerSpeed.h"

namespace vorlix::VorlixSimulatorSpace {

class RideSystemSimulator : private RoomListener {
 public:
  static constexpr float BIKE_WEIGHT = 9;  // kg

  RideSystemSimulator(const QueryMember& member, int powerLow, int powerHigh);

  // ---- The room
  /// `address` is like 127.0.0.1:4534.
  void JoinRoom(const std::string& address, const std::string& roomId, ControllerType kind, int sport, int section);
  /// Once a frame.
  void ServerUpdate() { m_peer.Service(); }
  void SendRoomTimeRequest();
  void SendServerTimeRequest();
  void SendStartOrderRequest();
  /// Its place at the start, once after each time that the room has told it.
  std::optional<int> TakeStartOrder() { return std::exchange(m_startOrder, std::nullopt); }
  /// `total` is the way from start to finish in metres, `finishPoint` the road point at its end.
  void SendRiderUpdata(float total, int finishPoint, float duration, int sport);
  void LeaveRoom();
  bool IsConnect() const { return m_isConnect; }
  /// It has gone into a room and not left it again by itself.
  bool IsInRoom() const { return m_isInRoom; }
  /// It was in a room and hasn't left it by itself.
  bool IsLost() const { return m_isInRoom && m_isOffline; }
  Action<const Value&> OnGetRoomInfo;

  // The bots share a clock: the service's, as far as the first of them has found out.
  static int GetRoomTime();
  static int GetOffsetMilliSecond() { return s_offsetMillisecond; }

  // ---- On the road
  void RandomPower();
  /// Where the app's riders wait too, three points before the start line and further back.
  void PlaceAtStart(const ErSmoothRoad& road, int startPoint, int segment, int order = 0);
  void UpdateSpeed(float seconds);
  /// True when the next road point is passed.
  bool MoveRider(float seconds);
  int SetNextPoint() { return ++m_nowPoint; }
  bool IsOverSegm() const { return m_nowPoint >= m_targetSegm; }
  int SetNextSegm() { return ++m_nowSegn; }
  void SetTargetSegm(int point) { m_targetSegm = point; }
  void SetMoveTarget(float from, float target, float slope, float rolling);
  void SetOverEnd() { m_isOverEnd = true; }
  bool IsOverEnd() const { return m_isOverEnd; }
  float GetDistance() const { return m_nowDistance; }
  /// Seconds since it rolled over the start line.
  float GetRidden() const { return m_ridden; }
  /// Turns or steps a minute, as they go with the speed.
  float GetCadence(int sport) const;
  int GetStep() const;
  /// Riders ahead keep off the wind. Distances are those of the others.
  void CheckWindDiscount(const std::vector<float>& others);
  void CheckWindDiscount() { SetAirDiscount(1); }
  float GetAirDiscount() const { return m_airDiscount; }

  // ---- The recording
  void StartRecord(ActivityType type, SportMode sport, const std::string& title);
  void SaveRcord(float duration);
  void SaveSegmRcord(uint8_t segment, int passes, float duration);
  std::optional<LocalRecordData> StopRecord();
  void RemoveRecord();

 private:
  void SetAirDiscount(float discount) { m_speedCalculator.SetAirDiscount(m_airDiscount = discount); }
  void PutSample(int fields);

  void DebugReturn(Log::Level level, const std::string& text) override;
  void OnOperationResponse(const RoomMessage& reply) override;
  void OnStatusChanged(RoomStatus status) override;
  void OnEvent(const RoomMessage& event) override;

  QueryMember m_info;
  int m_memberID, m_powerNow = 0, m_powerLow, m_powerHigh, m_sport = 0;
  float m_speed = 0;  // km/h
  int m_nowPoint = 0;
  float m_nowDistance = 0, m_slop = 0, m_fromDis = 0, m_targetDis = 0, m_airDiscount = 1;  // m from the start line
  float m_ridden = 0;
  std::optional<int> m_startOrder;
  int m_nowSegn = 0, m_targetSegm = 0;
  RoomConnection m_peer{*this};
  bool m_isConnect = false, m_isOverEnd = false, m_isInRoom = false, m_isOffline = false;
  RidePowerSpeed m_speedCalculator;  // the app's riders have the same: equal watts stay together
  std::unique_ptr<RecordFileIO> m_RecordFile;
  std::minstd_rand m_random;

  static inline int64_t s_RoomTime = 0;
  static inline int s_offsetMillisecond = 0, s_lastPing = 99999;
};

}  // namespace vorlix::VorlixSimulatorSpace
