#include "app/service/VorlixGaming.h"

#include "app/core/ThisComputer.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

constexpr double SendGap = 0.2, MovesGap = 0.2, ListGap = 1;  // seconds
constexpr int PageSize = 10, NoPing = 99999;
constexpr std::string_view WatchPort = "4534";

int64_t UnixNow() { return Clock::UtcNow().UnixMilliseconds(); }

}  // namespace

/// Whose sign-in has ended is in no room either.
void VorlixGaming::OnStarted() {
  if (auto* domain = VorlixDomain::Instance()) domain->OnGetInvalidResponse.Add({this, &VorlixGaming::Leave});
}

bool VorlixGaming::Join(const std::string& rideID, const std::string& mode, const RideData& rider, int section) {
  if (!m_connection) m_lastPing = NoPing, m_RoomTime = UnixNow();
  Value data = FromJson(ToJson(rider, JsonStyle::Plain));
  data.Set("Mode", mode).Set("Section", section);
  return Begin(rideID, fmt::format("{}:{}", std::string(m_currentServer.GameIP), m_currentServer.GamePort),
               std::move(data));
}

bool VorlixGaming::Watch(const std::string& rideID, const std::string& mode, int section) {
  // The services of journeys run side by side, and only one can have the usual port.
  const std::string port =
      Config::Get("journey.time").empty() ? std::string(WatchPort) : fmt::format("{}", m_currentServer.GamePort);
  return Begin(rideID, fmt::format("{}:{}", std::string(m_currentServer.GameIP), port),
               Value::Object({{"Mode", mode}, {"Section", section}}));
}

bool VorlixGaming::Begin(const std::string& rideID, const std::string& address, Value data) {
  if (m_connection) {
    Log::Error("已經加入 {}，請先退出後再進入其他地方", m_CurrentRideID);
    return false;
  }
  // The service takes the member from the sign-in, whatever the rider's record says.
  data.Set("RideID", rideID).Set("Token", VorlixDomain::GetToken()).Set("Moves", true);
  m_CurrentRideID = rideID, m_address = address, m_data = ToJson(data);
  m_lastSend = m_lastMoves = 0;
  RoomListener& listener = *this;
  m_connection = std::make_unique<RoomConnection>(listener);
  m_isReconnect = true;
  m_isAway = false;
  Connect();
  return m_isReconnect;
}

void VorlixGaming::Connect() {
  m_isConnectDue = false;
  StopPolling();
  m_polling = PollRiders();
  Log::Trace("正在連線至 {}", m_address);
  if (m_connection->Connect(m_address, "Vorlix", m_data)) return;
  Log::Error("{} is no address of a server", m_address);
  Leave();
}

void VorlixGaming::Leave() {
  OnGetAllSyncs.Clear(), OnRiderUser.Clear(), OnGetRoomInfo.Clear(), OnGetRoomTime.Clear(), OnGetServerTime.Clear();
  IsConnect = m_isReconnect = m_isConnectDue = false;
  m_CurrentRideID.clear();
  m_data.clear();
  StopPolling();
  m_riders.clear();
  if (!m_connection) return;
  m_connection->Disconnect();
  m_left.push_back(std::move(m_connection));  // this may be one of its own callbacks
}

// The connection is served here and nowhere else, so its callbacks never come inside one another.
void VorlixGaming::OnFrame() {
  m_left.clear();
  FollowClock();
  if (m_isConnectDue && m_connection->MayTryAgain()) Connect();
  if (!m_connection) return;
  m_connection->Service();
  if (!m_hasMoved || Clock::RealTime() - m_lastMoves < MovesGap) return;
  m_hasMoved = false;
  m_lastMoves = Clock::RealTime();
  OnGetAllSyncs.Raise(std::vector(m_riders));
}

// ---- Sending

bool VorlixGaming::Send(VorlixOperationCode code, Value parameters) {
  return m_connection && m_connection->SendOperation(code, std::move(parameters), false);
}

bool VorlixGaming::SendThrottled(VorlixOperationCode code, Value parameters) {
  if (!m_connection || Clock::RealTime() - m_lastSend <= SendGap) return false;
  m_lastSend = Clock::RealTime();
  return Send(code, std::move(parameters));
}

bool VorlixGaming::UpdateRider(RideSyncData& rider) {
  rider.DataTime = GetRoomTime();
  return SendThrottled(VorlixOperationCode::UpdateRide, Value::Object({{"0", ToJson(rider, JsonStyle::Plain)}}));
}
bool VorlixGaming::GetPlayerID() { return SendThrottled(VorlixOperationCode::GetPlayerID, Value::Object()); }
bool VorlixGaming::SendRoomTimeRequest() { return Send(VorlixOperationCode::GetRoomTime); }
bool VorlixGaming::SendServerTimeRequest() {
  return Send(VorlixOperationCode::GetServerTime, Value::Object({{"0", UnixNow()}}));
}
bool VorlixGaming::SendUserDataRequest(int memberId) {
  return Send(VorlixOperationCode::GetRoomUser, Value::Object({{"0", memberId}}));
}
bool VorlixGaming::KickRider(int memberId) {
  return Send(VorlixOperationCode::KickPlayer, Value::Object({{"0", Value::Object({{"MemberID", memberId}})}}));
}

int VorlixGaming::GetRoomTime() const { return int(UnixNow() + m_offsetMillisecond - m_RoomTime); }

// ---- The other riders

/// Reads the room ten riders at a time, and anew a second later.
Step VorlixGaming::PollRiders() {
  for (bool isFirst = true;; isFirst = false) {
    while (!IsConnect || m_isPageDue) {
      if (!IsConnect) m_isPageDue = false;
      co_await NextFrame();
    }
    if (m_page.empty() && !isFirst) co_await RealSeconds(ListGap);
    if (!IsConnect) continue;
    m_isPageDue = true;
    const Value page = Value::Object({{"Start", m_page.size()}, {"Count", PageSize}});
    m_connection->SendOperation(VorlixOperationCode::NewGetAllRiders, Value::Object({{"0", page}}), true);
  }
}

void VorlixGaming::StopPolling() {
  m_polling.Stop();
  m_page.clear();
  m_ranks.clear();
  m_isPageDue = m_hasMoved = false;
}

/// What others say of themselves is reckoned with everywhere, so it's held to what somebody can do.
static std::vector<RideSyncData> ReadRiders(const std::string& json) {
  constexpr float Farthest = 1e7f, Longest = 1e6f;  // m, s
  auto riders = FromJson<std::vector<RideSyncData>>(json);
  for (RideSyncData& rider : riders) {
    for (float* metres : {&rider.Distance, &rider.Remaining, &rider.InterDistance})
      *metres = std::clamp(*metres, -Farthest, Farthest);
    rider.Duration = std::clamp(rider.Duration, 0.f, Longest);
    rider.Power = std::clamp(rider.Power, 0, 5000);
    rider.Cadence = std::clamp(rider.Cadence, 0.f, 300.f);
    rider.HeartRate = std::clamp(rider.HeartRate, 0.f, 300.f);
    rider.Rank = std::clamp(rider.Rank, 0, 100'000);
  }
  return riders;
}

static RideUserData ReadUser(const std::string& json) {
  auto user = FromJson<RideUserData>(json);
  user.Weight = std::clamp(user.Weight, 0.f, 1000.f);
  user.FTP = std::clamp(user.FTP, 0, 5000);
  return user;
}

void VorlixGaming::TakePage(const RoomMessage& reply) {
  m_isPageDue = false;
  const auto riders = ReadRiders(reply["1"].ToText());
  m_page.insert(m_page.end(), riders.begin(), riders.end());
  if (!reply["0"].ToBool() && !riders.empty()) return;
  m_riders = std::exchange(m_page, {});
  TakeRanks();
  m_hasMoved = false;
  m_lastMoves = Clock::RealTime();
  OnGetAllSyncs.Raise(std::vector(m_riders));
}

void VorlixGaming::TakeMoves(const std::string& json, const Value& order) {
  if (m_riders.empty()) return;  // the first whole list is still to come
  for (const RideSyncData& moved : ReadRiders(json)) {
    auto isSame = [&](const RideSyncData& rider) { return rider.MemberID == moved.MemberID; };
    auto known = std::find_if(m_riders.begin(), m_riders.end(), isSame);
    known == m_riders.end() ? m_riders.push_back(moved) : void(*known = moved);
    m_hasMoved = true;
  }
  if (order.Size() > 0) m_ranks.clear();
  for (size_t i = 0; i < order.Size(); ++i) m_ranks[order.At(i).ToInteger()] = int(i) + 1;
  TakeRanks();
}

/// While a list came page by page, somebody may have passed somebody.
void VorlixGaming::TakeRanks() {
  for (RideSyncData& rider : m_riders)
    if (const auto rank = m_ranks.find(rider.MemberID); rank != m_ranks.end()) rider.Rank = rank->second;
}

// ---- What the connection tells

void VorlixGaming::DebugReturn(Log::Level level, const std::string& text) { Log::Write(level, "Gaming " + text); }

void VorlixGaming::OnStatusChanged(RoomStatus status) {
  if (m_CurrentRideID.empty()) return;
  // A server that's away is tried again and again; once is enough for the log.
  if (status == RoomStatus::EncryptionEstablished) m_isAway = false;
  if (!m_isAway) Log::Info("Gaming Change Status: {}", int(status));
  if (status == RoomStatus::Disconnect) m_isAway = true;
  switch (status) {
    case RoomStatus::Connect:
      return m_connection->EstablishEncryption();
    case RoomStatus::EncryptionEstablished:
      IsConnect = true;
      return Log::Info("成功建立連線");
    case RoomStatus::Disconnect:
      if (std::exchange(IsConnect, false)) Log::Info("連線斷掉");
      StopPolling();
      m_isConnectDue = m_isReconnect;
  }
}

void VorlixGaming::OnOperationResponse(const RoomMessage& reply) {
  switch (VorlixOperationCode(reply.Code)) {
    case VorlixOperationCode::GetPlayerID:
      return OnGetPlayerID.Raise(int(reply["0"].ToInteger()));
    case VorlixOperationCode::PlayerKnockedOut:
      m_isReconnect = false;  // who was sent away doesn't come back by himself
      return OnKnockedOut.Raise();
    case VorlixOperationCode::NewGetAllRiders:
      return TakePage(reply);
    case VorlixOperationCode::GetServerTime:
      return TakeServerTime(reply);
    case VorlixOperationCode::GetRoomTime:
      m_RoomTime = reply["0"].ToInteger();
      Log::Info("房間創立時間{}", Format(DateTime::FromUnixMilliseconds(m_RoomTime), "yyyy/MM/dd HH:mm"));
      return OnGetRoomTime.Raise(true);
    case VorlixOperationCode::GetRoomUser:
      return OnRiderUser.Raise(ReadUser(reply["0"].ToText()));
    default:
      return;
  }
}

void VorlixGaming::TakeServerTime(const RoomMessage& reply) {
  const int64_t now = UnixNow(), sent = reply["0"].ToInteger(), server = reply["1"].ToInteger();
  const int ping = int(now - sent), offset = int(server - now) + ping / 2;
  Log::Trace("和server相差 {} ms , ping = {}", offset, ping);
  if (ping >= m_lastPing) return;
  m_lastPing = ping, m_offsetMillisecond = offset;
  Log::Info("更新Server校正時間{} , ping = {}", offset, ping);
  OnGetServerTime.Raise(offset);
}

DateTime VorlixGaming::ServerUTCNow() {
  return Clock::UtcNow().AddSeconds(s_instance ? s_instance->m_offsetMillisecond / 1000.0 : 0);
}

/// What's known already stays, as long as it fits.
void VorlixGaming::TakeDate(DateTime asked, DateTime date) {
  constexpr double Farthest = 2e6;  // seconds
  const double least = date.SecondsSince(Clock::UtcNow()), most = date.SecondsSince(asked) + 1;
  if (least > most || std::abs(most) > Farthest) return;  // this computer's clock was set meanwhile
  const int offset = int(std::clamp(m_offsetMillisecond / 1000.0, least, most) * 1000);
  if (std::exchange(m_offsetMillisecond, offset) != offset) OnGetServerTime.Raise(offset);
}

/// When this computer's clock is set, the service's time goes on as before.
void VorlixGaming::FollowClock() {
  constexpr int64_t Least = 100;  // milliseconds
  const int64_t started = GetBootTime();
  if (m_started == 0) m_started = started;
  const int64_t jump = started - m_started;
  if (std::abs(jump) < Least) return;
  m_started = started;
  m_offsetMillisecond -= int(jump);
  OnGetServerTime.Raise(m_offsetMillisecond);
}

void VorlixGaming::OnEvent(const RoomMessage& event) {
  switch (VorlixEventCode(event.Code)) {
    case VorlixEventCode::RoomInfo:
      return OnGetRoomInfo.Raise(event["1"]);
    case VorlixEventCode::Broadcast:
      return OnGetAnnounce.Raise(FromJson<Announce>(event["1"].ToText()));
    case VorlixEventCode::RidersMoved:
      return TakeMoves(event["1"].ToText(), event["2"]);
    default:
      return;
  }
}

void VorlixGaming::Describe(Description<VorlixGaming>& type) {
  type.Offers<&VorlixGaming::Join, &VorlixGaming::Watch, &VorlixGaming::Leave, &VorlixGaming::IsConnect,
              &VorlixGaming::GetCurrentRideID, &VorlixGaming::KickRider, &VorlixGaming::GetRoomTime,
              &VorlixGaming::GetOffsetTime>();
}
static const Registered<VorlixGaming> registered;

}  // namespace vorlix
