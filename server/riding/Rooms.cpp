#include "server/riding/Rooms.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <list>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"
#include "server/base/Call.h"
#include "server/base/Faults.h"
#include "server/base/Secrets.h"
#include "server/riding/Races.h"
#include "server/riding/Room.h"
#include "sport/rooms/RoomLine.h"

namespace vorlix {
namespace {

constexpr size_t LongestMessage = 64 << 10, MostUnsent = 4 << 20;
constexpr size_t MostSpeech = 4 << 10;  // bytes of one message; and who has more unsent misses a word
constexpr double MostFrames = 100;      // of speech in a second. An app makes 50, and after a hitch all come at once
constexpr double JoinSeconds = 10, SilentSeconds = 20;
constexpr double NewsGap = 0.010;  // what happens within it travels together
constexpr int MostConnections = 2000;

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

/// Who speaks in a voice channel, and how loud. What is said is passed on and kept nowhere.
struct Speaker {
  std::string name;
  double energy = 0;
  bool isMuted = true;
  DateTime heard = {};
  double frames = MostFrames;  // lately; nobody gains by coming anew

  bool MaySay(size_t more, DateTime now) {
    frames = std::clamp(frames - MostFrames * now.SecondsSince(std::exchange(heard, now)), 0.0, MostFrames);
    const bool isTooMuch = frames + double(more) > MostFrames;
    if (!isTooMuch) frames += double(more);
    return !isTooMuch;
  }
};

struct Caller {
  RoomLine line;
  double heard = Now();
  Room* room = nullptr;
  std::string channel;  // of voices
  int64_t member = 0;
  bool isRider = false, wantsMoves = false, isLeaving = false;

  explicit Caller(int socket) : line(socket, RoomLine::End::Server, LongestMessage) {}
  void Send(RoomMessageKind kind, uint8_t code, Value parameters) {
    line.Send(RoomMessage{kind, code, std::move(parameters)}.Pack());
  }
  void Reply(VorlixOperationCode code, Value parameters) {
    Send(RoomMessageKind::Reply, uint8_t(code), std::move(parameters));
  }
  void SendAway() {
    Reply(VorlixOperationCode::PlayerKnockedOut, Value::Object());
    isLeaving = true;
  }
};

/// -1 when the port is taken.
int Listen(int port) {
  const int socket = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const int yes = 1;
  setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(uint16_t(port));
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  if (bind(socket, reinterpret_cast<sockaddr*>(&place), sizeof place) == 0 && listen(socket, 128) == 0) return socket;
  close(socket);
  return -1;
}

int PortOf(int socket) {
  sockaddr_in place{};
  socklen_t size = sizeof place;
  getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size);
  return ntohs(place.sin_port);
}

}  // namespace

struct Rooms::Inner {
  Inner(const Settings& wanted, Faults& control)
      : settings(wanted), faults(control), store(wanted.data / "service.db", Database::Reading{}) {
    int listener = settings.port ? Listen(settings.port) : -1;
    if (listener < 0) listener = Listen(0);
    if (listener < 0) throw std::runtime_error("there's no port for the rooms");
    port = PortOf(listener);
    Watch(listener);
    listeners.push_back(listener);
    if (settings.port && port != WatchPort)
      if (const int other = Listen(WatchPort); other >= 0) Watch(other), listeners.push_back(other);
    if (const auto text = ReadFile(settings.data / "rooms.json"))
      Guard("rooms of the last time", [&] {
        if (const Value last = FromJson(*text); last.GetKind() == Value::Kind::Map) known = last;
      });
    ForgetOldRides();
    thread = std::thread([this] { Run(); });
  }
  ~Inner() {
    isEnding = true;
    thread.join();
    callers.clear();
    for (int listener : listeners) close(listener);
    close(poll);
  }

  void Watch(int socket) {
    epoll_event event{};
    event.events = EPOLLIN;
    event.data.fd = socket;
    epoll_ctl(poll, EPOLL_CTL_ADD, socket, &event);
  }

  void Run() {
    while (!isEnding) {
      epoll_event events[64];
      const int count = epoll_wait(poll, events, 64, HowLongToWait());
      for (int i = 0; i < count; ++i) {
        const int socket = events[i].data.fd;
        if (std::find(listeners.begin(), listeners.end(), socket) != listeners.end())
          Accept(socket);
        else if (auto caller = Find(socket); caller != callers.end())
          Serve(*caller);
      }
      if (settings.isTest && faults.IsAbsent("/rooms")) Vanish();
      if (Now() >= nextNews) TellNews();
      Tidy();
    }
  }

  int HowLongToWait() const {
    const int longest = hasUnsent ? 5 : 100;
    return hasNews ? std::clamp(int(std::ceil((nextNews - Now()) * 1000)), 0, longest) : longest;
  }

  std::list<Caller>::iterator Find(int socket) {
    return std::find_if(callers.begin(), callers.end(),
                        [socket](const Caller& caller) { return caller.line.GetSocket() == socket; });
  }

  void Accept(int listener) {
    const int socket = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0) return;
    if (callers.size() >= MostConnections || (settings.isTest && faults.IsAbsent("/rooms"))) return void(close(socket));
    const int yes = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    callers.emplace_back(socket).line.SendKey();
    callers.back().line.Flush();
    Watch(socket);
  }

  /// As if the service had been killed: nobody is told, and nothing is forgotten in an orderly way.
  void Vanish() {
    callers.clear();
    rooms.clear();
    channels.clear();
  }

  void Serve(Caller& caller) {
    if (!caller.line.Service()) return void(caller.isLeaving = true);
    caller.heard = Now();
    while (!caller.isLeaving) {
      const auto bytes = caller.line.Next();
      if (!bytes) break;
      // A message that makes no sense ends its sender's connection and nothing else.
      try {
        Handle(caller, RoomMessage::Unpack(*bytes));
      } catch (const std::exception& fault) {
        Log::Info("rooms: {}", fault.what());
        caller.isLeaving = true;
      }
    }
    caller.line.Flush();
  }

  void Tidy() {
    const double now = Now();
    hasUnsent = false;
    for (auto caller = callers.begin(); caller != callers.end();) {
      const double silent = now - caller->heard;
      if (caller->line.CountUnsent()) caller->line.Flush(), hasUnsent |= caller->line.CountUnsent() > 0;
      if (caller->isLeaving || caller->line.IsBroken() || caller->line.CountUnsent() > MostUnsent ||
          silent > (caller->room || !caller->channel.empty() ? SilentSeconds : JoinSeconds)) {
        Leave(*caller);
        caller = callers.erase(caller);
      } else {
        ++caller;
      }
    }
  }

  // ---- Coming and going

  void Handle(Caller& caller, const RoomMessage& message) {
    const bool isIn = caller.room || !caller.channel.empty();
    if (message.Kind == RoomMessageKind::Join && !isIn) return Join(caller, message["0"], message["1"]);
    if (message.Kind != RoomMessageKind::Operation || !isIn) throw std::runtime_error("that isn't for the service");
    if (const int64_t time = message["255"].ToInteger(); settings.isTest && time) faults.AdvanceClock(time);
    Operate(caller, VorlixOperationCode(message.Code), message.Parameters);
  }

  /// The member comes from the sign-in. An administrator, who has a code in its place, may bring anybody.
  int64_t MemberOf(const Value& data, bool& isAdministrator) {
    const std::string token = data["Token"].ToText();
    isAdministrator = IsAdministrator(token);
    return isAdministrator ? data["MemberID"].ToInteger() : MemberOfToken(store, token);
  }

  void Join(Caller& caller, const Value& application, const Value& json) {
    const Value data = FromJson(json.ToText());
    const std::string rideID = data["RideID"].ToText(), mode = data["Mode"].ToText();
    if (application.ToText() != "Vorlix" || rideID.empty() || rideID.size() > 200)
      throw std::runtime_error("that isn't for a room");
    bool isAdministrator = false;
    caller.member = MemberOf(data, isAdministrator);
    const Value member =
        store.Row("SELECT member_display_name, member_country FROM members WHERE member_id = ?", {caller.member});
    if (member.IsNull()) return caller.SendAway();
    caller.isRider = data["MemberID"].ToInteger() != 0 && mode != "Voice";
    caller.wantsMoves = data["Moves"].ToBool();
    if (!isAdministrator && !MayEnter(rideID, caller.member)) return caller.SendAway();
    if (mode == "Voice") {
      caller.channel = rideID;
      channels[rideID][caller.member] = {.name = member["member_display_name"].ToText(), .heard = faults.Now()};
      newVoices.insert(rideID);
    } else {
      caller.room = &RoomFor(rideID, data["Section"].ToInteger());
      if (caller.isRider) Enter(caller, data, member);
    }
    caller.Send(RoomMessageKind::Joined, 0, Value::Object());
    if (caller.room && !caller.isRider) caller.line.Send(Packed(VorlixEventCode::RoomInfo, caller.room->GetInfo()));
    ExpectNews();
  }

  void Enter(Caller& caller, const Value& data, const Value& member) {
    // A rider whose network has changed may be back before the old connection is known to be dead.
    for (Caller& other : callers)
      if (&other != &caller && other.isRider && other.room == caller.room && other.member == caller.member)
        other.isLeaving = true, other.isRider = false;
    auto rider = FromJson<RideData>(ToJson(data));
    rider.MemberID = int(caller.member);
    rider.DisplayName = member["member_display_name"].ToText();
    rider.Country = member["member_country"].ToText();
    caller.room->Enter(rider, faults.Now());
  }

  /// Only those who take part come into a private group ride, and nobody who was sent away. Voices ask the same.
  bool MayEnter(const std::string& rideID, int64_t member) {
    for (const Value& one : known[SentAway][rideID].Items())
      if (one == Value(member)) return false;
    return store
        .Cell(
            "SELECT 1 FROM group_rides g WHERE gr_uid = ?1 AND gr_access = 'Private' AND gr_founder <> ?2 AND NOT "
            "EXISTS (SELECT 1 FROM group_riders r WHERE r.gr_id = g.gr_id AND r.member_id = ?2)",
            {rideID, member})
        .IsNull();
  }

  void Leave(Caller& caller) {
    if (!caller.channel.empty()) {
      const auto isSame = [&](const Caller& other) {
        return &other != &caller && other.channel == caller.channel && other.member == caller.member;
      };
      if (std::none_of(callers.begin(), callers.end(), isSame)) channels[caller.channel].erase(caller.member);
      newVoices.insert(caller.channel);
    }
    if (caller.room && caller.isRider) caller.room->Leave(caller.member);
    ExpectNews();
  }

  // ---- Rooms

  /// A race that comes again has a room each time, and riders say which one they've entered: the next may have opened.
  Room& RoomFor(const std::string& rideID, int64_t section) {
    Value competition =
        store.Row("SELECT * FROM competitions WHERE competition_id = ? AND competition_section = ?", {rideID, section});
    if (competition.IsNull()) competition = RaceAt(store, rideID, faults.Now());
    const std::string key = rideID + "#" + competition["competition_section"].ToText("0");
    if (auto room = rooms.find(key); room != rooms.end()) return room->second;
    const Value founder = store.Cell("SELECT gr_founder FROM group_rides WHERE gr_uid = ?", {rideID});
    // Riders count their time from the room's making, so a service that was killed takes it up again.
    const int64_t now = faults.Now().UnixMilliseconds(), last = known[key].ToInteger();
    const int64_t made = last > 0 && last <= now && now - last < 86'400'000 ? last : now;
    if (made != last) Remember(key, made);
    return rooms
        .try_emplace(key, rideID, DateTime::FromUnixMilliseconds(made), competition, founder.ToInteger(),
                     CourseOfRoom(store, rideID, competition))
        .first->second;
  }

  void Remember(const std::string& key, const Value& value) {
    known.Remove(key);
    if (!value.IsNull()) known.Set(key, value);
    Guard("rooms.json", [&] { WriteFile(settings.data / "rooms.json", ToJson(known)); });
  }

  /// Nobody comes back into a ride that's over.
  void ForgetOldRides() {
    Value left = Value::Object();
    for (auto& [rideID, members] : known[SentAway].Members())
      if (!store
               .Cell("SELECT 1 FROM group_rides WHERE gr_uid = ? AND gr_end_time > ?", {rideID, WireDate(faults.Now())})
               .IsNull())
        left.Set(rideID, members);
    known.Set(SentAway, left);
  }

  void ForgetEmptyRooms() {
    for (auto next = rooms.begin(); next != rooms.end();) {
      const auto one = next++;
      const auto isInIt = [&](const Caller& caller) { return caller.room == &one->second; };
      if (!one->second.IsOver(faults.Now()) || std::any_of(callers.begin(), callers.end(), isInIt)) continue;
      Remember(one->first, {});
      rooms.erase(one);
    }
  }

  // ---- What riders ask

  void Operate(Caller& caller, VorlixOperationCode code, const Value& given) {
    if (!caller.channel.empty()) {
      if (code == VorlixOperationCode::Speak) Speak(caller, given);
      if (code == VorlixOperationCode::Say) Say(caller, given["0"]);
      return;
    }
    Room& room = *caller.room;
    switch (code) {
      case VorlixOperationCode::UpdateRide:
        if (caller.isRider) room.Move(caller.member, FromJson<RideSyncData>(given["0"].ToText()), faults.Now());
        return ExpectNews();
      case VorlixOperationCode::GetPlayerID:
        return caller.Reply(code, Value::Object({{"0", room.GetPlayerID(caller.member)}}));
      case VorlixOperationCode::KickPlayer:
        return SendAway(caller, given["0"]["MemberID"].ToInteger());
      case VorlixOperationCode::NewGetAllRiders: {
        bool isLast = false;
        std::string page = room.GetPage(given["0"]["Start"].ToInteger(), given["0"]["Count"].ToInteger(10), isLast);
        return caller.Reply(code, Value::Object({{"0", isLast}, {"1", std::move(page)}}));
      }
      case VorlixOperationCode::GetServerTime:
        return caller.Reply(code, Value::Object({{"0", given["0"]}, {"1", faults.Now().UnixMilliseconds()}}));
      case VorlixOperationCode::GetRoomTime:
        return caller.Reply(code, Value::Object({{"0", room.GetMade().UnixMilliseconds()}}));
      case VorlixOperationCode::GetRoomUser:
        if (std::string user = room.GetUser(given["0"].ToInteger()); !user.empty())
          caller.Reply(code, Value::Object({{"0", std::move(user)}}));
        return;
      default:
        return;
    }
  }

  void SendAway(Caller& caller, int64_t member) {
    const std::string& rideID = caller.room->RideID;
    if (caller.room->Founder != caller.member || member == caller.member || !MayEnter(rideID, member)) return;
    Value all = known[SentAway], away = all[rideID];
    Remember(SentAway, all.Set(rideID, away.Add(member)));
    for (Caller& other : callers)
      if ((other.room == caller.room || other.channel == rideID) && other.member == member) other.SendAway();
  }

  void Speak(Caller& caller, const Value& given) {
    Speaker& speaker = channels[caller.channel][caller.member];
    speaker.isMuted = given["1"].ToBool();
    speaker.energy = speaker.isMuted ? 0 : std::clamp(given["0"].ToNumber(), 0.0, 1.0);
    newVoices.insert(caller.channel);
    ExpectNews();
  }

  void Say(const Caller& caller, const Value& frames) {
    size_t size = 0;
    for (const Value& frame : frames.Items()) size += frame.ToText().size();
    Speaker& speaker = channels[caller.channel][caller.member];
    if (size == 0 || size > MostSpeech || speaker.isMuted || !speaker.MaySay(frames.Size(), faults.Now())) return;
    const Bytes message = Packed(VorlixEventCode::Said, frames, caller.member);
    for (Caller& other : callers)
      if (other.channel == caller.channel && other.member != caller.member && other.line.CountUnsent() < MostSpeech)
        other.line.Send(message), other.line.Flush();
  }

  // ---- What riders are told

  void ExpectNews() {
    if (!std::exchange(hasNews, true)) nextNews = Now() + (settings.isTest ? 0 : NewsGap);
  }

  void TellNews() {
    hasNews = false;
    nextNews = Now() + 1;  // races close without anybody's doing
    ForgetEmptyRooms();
    for (auto& [key, room] : rooms) {
      const Room::News news = room.TakeNews(faults.Now());
      if (news.IsInfoNew) Tell(room, VorlixEventCode::RoomInfo, room.GetInfo());
      for (const Announce& announce : news.Announces)
        Tell(room, VorlixEventCode::Broadcast, ToJson(announce, JsonStyle::Plain));
      if (!news.Moves.empty()) Tell(room, VorlixEventCode::RidersMoved, news.Moves, news.Order);
    }
    for (const std::string& name : std::exchange(newVoices, {})) {
      Value list = Value::Array();
      for (auto& [member, speaker] : channels[name])
        list.Add(Value::Object({{"MemberID", member},
                                {"DisplayName", speaker.name},
                                {"Energy", speaker.energy},
                                {"IsMuted", speaker.isMuted}}));
      if (list.Size() == 0) channels.erase(name);
      const Bytes message = Packed(VorlixEventCode::Voices, Value::Object({{"Voices", list}}));
      for (Caller& caller : callers)
        if (caller.channel == name) caller.line.Send(message), caller.line.Flush();
    }
  }

  static Bytes Packed(VorlixEventCode code, Value value, Value more = {}) {
    Value parameters = Value::Object({{"1", std::move(value)}});
    if (!more.IsNull()) parameters.Set("2", std::move(more));
    return RoomMessage{RoomMessageKind::Event, uint8_t(code), std::move(parameters)}.Pack();
  }

  void Tell(const Room& room, VorlixEventCode code, Value value, Value more = {}) {
    const Bytes message = Packed(code, std::move(value), std::move(more));
    for (Caller& caller : callers)
      if (caller.room == &room && !caller.isLeaving && (code != VorlixEventCode::RidersMoved || caller.wantsMoves))
        caller.line.Send(message), caller.line.Flush();
  }

  const Settings settings;
  Faults& faults;
  Database store;
  int port = 0;
  const int poll = epoll_create1(EPOLL_CLOEXEC);
  std::vector<int> listeners;
  std::list<Caller> callers;
  std::map<std::string, Room> rooms;
  std::map<std::string, std::map<int64_t, Speaker>> channels;
  std::set<std::string> newVoices;
  static constexpr const char* SentAway = "sentAway";
  Value known = Value::Object();  // when each room was made, and who was sent away from which ride
  bool hasNews = false, hasUnsent = false;
  double nextNews = 0;
  std::atomic<bool> isEnding = false;
  std::thread thread;
};

Rooms::Rooms(const Settings& settings, Faults& faults) : m_inner(std::make_unique<Inner>(settings, faults)) {}
Rooms::~Rooms() = default;
int Rooms::GetPort() const { return m_inner->port; }

}  // namespace vorlix
