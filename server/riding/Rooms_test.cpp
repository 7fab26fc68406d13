#include <gmock/gmock.h>
#include <httplib.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <thread>

#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/reflect/Json.h"
#include "server/Service.h"
#include "server/base/Database.h"
#include "sport/rooms/RoomConnection.h"
#include "sport/service/Riders.h"

namespace vorlix {
namespace {

using Code = VorlixOperationCode;

// A rider with a connection, as the app and the bots have one.
struct Guest : RoomListener {
  RoomConnection connection{*this};
  std::vector<RoomMessage> replies, events;
  std::vector<RoomStatus> statuses;

  void DebugReturn(Log::Level, const std::string&) override {}
  void OnOperationResponse(const RoomMessage& reply) override { replies.push_back(reply); }
  void OnStatusChanged(RoomStatus status) override {
    statuses.push_back(status);
    if (status == RoomStatus::Connect) connection.EstablishEncryption();
  }
  void OnEvent(const RoomMessage& event) override { events.push_back(event); }

  bool WaitFor(auto condition) {
    for (int i = 0; i < 2000; ++i) {
      connection.Service();
      if (condition()) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
  }
  bool IsIn() const { return !statuses.empty() && statuses.back() == RoomStatus::EncryptionEstablished; }
  /// The reply, or one without a kind of its own.
  RoomMessage Ask(Code code, Value parameters = Value::Object()) {
    replies.clear();
    connection.SendOperation(code, std::move(parameters), true);
    WaitFor([&] { return !replies.empty(); });
    return replies.empty() ? RoomMessage() : replies.front();
  }
  std::vector<RideSyncData> Riders() {
    const Value page = Value::Object({{"Start", 0}, {"Count", 100}});
    return FromJson<std::vector<RideSyncData>>(Ask(Code::NewGetAllRiders, Value::Object({{"0", page}}))["1"].ToText());
  }
  void Move(const RideSyncData& to) {
    connection.SendOperation(Code::UpdateRide, Value::Object({{"0", ToJson(to, JsonStyle::Plain)}}), true);
  }
};

struct RoomsTest : testing::Test {
  RoomsTest() {
    httplib::Client http(service.Address());
    const Value version = FromJson(http.Get("/version/Linux/latest")->body)["response_data"];
    port = int(version["version_server_list"].At(0)["server_game_port"].ToInteger());
  }
  ~RoomsTest() override { Delete(folder); }

  std::string SignIn(const char* name) {
    httplib::Client http(service.Address());
    const Value wish = Value::Object({{"login_account", name}, {"login_origin_password", "ride1234"}});
    const auto reply = http.Post("/login/", {{"Login-Method", "General"}}, ToJson(wish), "application/json");
    return FromJson(reply->body)["response_data"]["response_token"].ToText();
  }
  void Join(Guest& guest, const std::string& token, int namedMember = 77, const char* room = "hill01") {
    RideData rider{.MemberID = namedMember, .DisplayName = "somebody else"};
    Value data = FromJson(ToJson(rider, JsonStyle::Plain));
    data.Set("RideID", room).Set("Mode", "FreeRide").Set("Token", token).Set("Moves", true);
    ASSERT_TRUE(guest.connection.Connect(fmt::format("127.0.0.1:{}", port), "Vorlix", ToJson(data)));
  }
  /// Hears who speaks there, if he may.
  bool MayListen(const std::string& token, const std::string& room) {
    Guest guest;
    const Value data = Value::Object({{"RideID", room}, {"Mode", "Voice"}, {"Token", token}});
    guest.connection.Connect(fmt::format("127.0.0.1:{}", port), "Vorlix", ToJson(data));
    guest.WaitFor([&] { return guest.IsIn() || !guest.replies.empty(); });
    return guest.IsIn();
  }
  void Control(const char* path, const char* body) {
    httplib::Client(service.Address()).Post(path, body, "application/json");
  }

  const fs::path folder = fs::temp_directory_path() / ("vorlix-rooms-" + ToHex(RandomBytes(6)));
  Service service{{0, folder, {}, true}};
  int port = 0;
};

TEST_F(RoomsTest, ShowsRidersToEachOtherAndBelievesNobodyForSomebodyElse) {
  Guest rider, mei, stranger;
  Join(rider, SignIn("rider"));
  Join(mei, SignIn("mei"));
  Join(stranger, "guessed");
  ASSERT_TRUE(rider.WaitFor([&] { return rider.IsIn(); }) && mei.WaitFor([&] { return mei.IsIn(); }));
  EXPECT_TRUE(stranger.WaitFor([&] { return !stranger.replies.empty(); }));
  EXPECT_EQ(stranger.replies.at(0).Code, uint8_t(Code::PlayerKnockedOut));

  // Who comes anew at once doesn't hear that the line before has ended, and take the new one for lost.
  mei.statuses.clear();
  Join(mei, SignIn("mei"));
  ASSERT_TRUE(mei.WaitFor([&] { return mei.IsIn(); }));
  EXPECT_THAT(mei.statuses, testing::ElementsAre(RoomStatus::Connect, RoomStatus::EncryptionEstablished));

  rider.events.clear();
  mei.Move({.MemberID = 1, .Rank = 9, .Distance = 120, .Speed = 33.5f, .Point = 7, .Step = 250});
  auto hasMoved = [&] {
    return !rider.events.empty() && rider.events.back()["1"].ToText().find("33.5") != std::string::npos;
  };
  ASSERT_TRUE(rider.WaitFor(hasMoved));
  const auto moved = FromJson<std::vector<RideSyncData>>(rider.events.back()["1"].ToText());
  ASSERT_EQ(moved.size(), 1u);
  EXPECT_EQ(moved[0].MemberID, 2);
  EXPECT_EQ(moved[0].Rank, 1);
  EXPECT_EQ(moved[0].Speed, 33.5f);

  EXPECT_EQ(rider.events.back()["2"], Value::Array({2, 1})) << "who was passed has another place";
  EXPECT_EQ(rider.Riders().size(), 2u);
  const auto user = FromJson<RideUserData>(rider.Ask(Code::GetRoomUser, Value::Object({{"0", 2}}))["0"].ToText());
  EXPECT_EQ(std::string(user.DisplayName), "Mei Lin");
  EXPECT_EQ(user.PlayerID, 1);
  EXPECT_EQ(mei.Ask(Code::GetPlayerID)["0"], Value(1));
  rider.connection.SendOperation(Code::KickPlayer, Value::Object({{"0", Value::Object({{"MemberID", 2}})}}), true);
  EXPECT_EQ(rider.Riders().size(), 2u) << "only who plans a ride sends others away";

  const int64_t made = rider.Ask(Code::GetRoomTime)["0"].ToInteger();
  mei.connection.Disconnect();
  EXPECT_TRUE(rider.WaitFor([&] { return rider.Riders().size() == 1; }));
  // The service goes away as if it had been killed, and the room's time goes on where it was.
  Control("/test/fault", R"({"path":"/rooms","absent":true})");
  EXPECT_TRUE(rider.WaitFor([&] { return rider.statuses.back() == RoomStatus::Disconnect; }));
  Control("/test/reset", "");
  Join(rider, SignIn("rider"));
  ASSERT_TRUE(rider.WaitFor([&] { return rider.IsIn(); }));
  EXPECT_EQ(rider.Ask(Code::GetRoomTime)["0"], Value(made));
}

TEST_F(RoomsTest, WhoIsSentAwayStaysAway) {
  Database store(folder / "service.db");
  auto plan = [&](const char* id, const char* access) {
    store.Run(
        "INSERT INTO group_rides (gr_uid, gr_access, gr_start_time, gr_end_time, gr_founder) VALUES (?, ?, '2020', "
        "'9', 1)",
        {id, access});
  };
  plan("gr1", "Private"), plan("gr2", "Public");
  const std::string robin = SignIn("rider"), mei = SignIn("mei");
  EXPECT_TRUE(MayListen(robin, "gr1"));
  EXPECT_FALSE(MayListen(mei, "gr1")) << "a private ride's voices are private too";
  EXPECT_TRUE(MayListen(mei, "gr2"));
  {
    Guest founder, guest;
    Join(founder, robin, 1, "gr2"), Join(guest, mei, 2, "gr2");
    ASSERT_TRUE(founder.WaitFor([&] { return founder.IsIn(); }) && guest.WaitFor([&] { return guest.IsIn(); }));
    founder.connection.SendOperation(Code::KickPlayer, Value::Object({{"0", Value::Object({{"MemberID", 2}})}}), true);
    EXPECT_TRUE(guest.WaitFor([&] { return !guest.replies.empty(); }));
  }
  std::this_thread::sleep_for(std::chrono::milliseconds(300));  // the room is empty, and gone
  Guest again;
  Join(again, mei, 2, "gr2");
  EXPECT_TRUE(again.WaitFor([&] { return !again.replies.empty(); }));
  EXPECT_EQ(again.replies.at(0).Code, uint8_t(Code::PlayerKnockedOut));
  EXPECT_FALSE(MayListen(mei, "gr2"));
}

// The next one opens its doors while the last are still under way.
TEST_F(RoomsTest, RidersAreInTheRaceThatTheyHaveEntered) {
  Control("/test/clock", R"({"time":"2031-05-06 07:12:00"})");
  Database store(folder / "service.db");
  auto plan = [&](int section, const char* joins, const char* starts, const char* closes) {
    store.Run(
        "INSERT INTO competitions (competition_id, competition_section, competition_type, competition_join_time, "
        "competition_start_time, competition_close_time) VALUES ('sprint', ?, 'RR', ?, ?, ?)",
        {section, joins, starts, closes});
  };
  plan(1, "2031-05-06 07:00:00.0000", "2031-05-06 07:05:00.0000", "2031-05-06 07:25:00.0000");
  plan(2, "2031-05-06 07:10:00.0000", "2031-05-06 07:15:00.0000", "2031-05-06 07:35:00.0000");
  auto sectionOf = [&](const char* name, int entered) {
    Guest guest;
    const Value data =
        Value::Object({{"RideID", "sprint"}, {"MemberID", 1}, {"Token", SignIn(name)}, {"Section", entered}});
    guest.connection.Connect(fmt::format("127.0.0.1:{}", port), "Vorlix", ToJson(data));
    auto isTold = [&] { return !guest.events.empty() && guest.events[0].Code == uint8_t(VorlixEventCode::RoomInfo); };
    EXPECT_TRUE(guest.WaitFor(isTold));
    return isTold() ? FromJson(guest.events[0]["1"]["Competition"].ToText())["competition_section"].ToInteger() : 0;
  };
  EXPECT_EQ(sectionOf("rider", 1), 1);
  EXPECT_EQ(sectionOf("rider", 2), 2) << "he has given up the other one";
  EXPECT_EQ(sectionOf("mei", 0), 2);
}

// Speaks like a client, but says what it likes.
struct Rogue {
  explicit Rogue(int port) {
    const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET, place.sin_port = htons(uint16_t(port)), place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    EXPECT_EQ(connect(socket, reinterpret_cast<sockaddr*>(&place), sizeof place), 0);
    line = std::make_unique<RoomLine>(socket, RoomLine::End::Client, 1 << 20);
    line->SendKey();
    while (!line->IsSealed() && line->Service()) continue;
  }
  void Say(ByteView bytes) {
    line->Send(bytes);
    line->Flush();
  }
  std::unique_ptr<RoomLine> line;
};

TEST_F(RoomsTest, GoesOnWhateverSomebodySends) {
  Guest rider;
  Join(rider, SignIn("rider"));
  ASSERT_TRUE(rider.WaitFor([&] { return rider.IsIn(); }));
  const Value join =
      Value::Object({{"0", "Vorlix"},
                     {"1", ToJson(Value::Object({{"RideID", "hill01"}, {"Token", SignIn("mei")}, {"MemberID", 2}}))}});
  const Bytes first = RoomMessage{RoomMessageKind::Join, 0, join}.Pack();
  std::vector<Bytes> messages = {first};
  for (uint8_t code : {1, 4, 5, 7, 8, 9, 10, 20, 200})
    messages.push_back(
        RoomMessage{RoomMessageKind::Operation, code, Value::Object({{"0", "{\"Distance\":1e999}"}})}.Pack());
  for (const Bytes& message : messages)
    for (size_t length = 0; length<message.size(); length += message.size()> 60 ? 17 : 1) {
      Rogue rogue(port);
      if (&message != &messages[0]) rogue.Say(first);
      rogue.Say(ByteView(message).first(length));
    }
  for (const Bytes& message : messages) Rogue(port).Say(message);  // not signed in, all but the first
  Rogue(port).Say(Bytes(100'000));
  EXPECT_TRUE(rider.WaitFor([&] { return rider.Riders().size() == 1; }));
  EXPECT_EQ(rider.Riders().at(0).MemberID, 1);
  EXPECT_EQ(rider.statuses.back(), RoomStatus::EncryptionEstablished);
}

TEST_F(RoomsTest, PassesOnWhatIsSaidToTheOthersInTheChannel) {
  Guest rider, mei, elsewhere;
  auto join = [&](Guest& guest, const char* name, const char* channel) {
    const Value data = Value::Object({{"RideID", channel}, {"Mode", "Voice"}, {"Token", SignIn(name)}});
    guest.connection.Connect(fmt::format("127.0.0.1:{}", port), "Vorlix", ToJson(data));
    ASSERT_TRUE(guest.WaitFor([&] { return guest.IsIn(); }));
  };
  join(rider, "rider", "gr1"), join(mei, "mei", "gr1"), join(elsewhere, "jonas", "gr2");
  const std::string frame("\xff\0\x80 sound", 9);
  auto say = [&](bool isMuted, Value frames) {
    rider.connection.SendOperation(Code::Speak, Value::Object({{"0", 0.5}, {"1", isMuted}}), true);
    rider.connection.SendOperation(Code::Say, Value::Object({{"0", std::move(frames)}}), false);
  };
  auto countSaid = [](const Guest& guest) {
    return std::count_if(guest.events.begin(), guest.events.end(),
                         [](const RoomMessage& event) { return event.Code == uint8_t(VorlixEventCode::Said); });
  };
  say(true, Value::Array({"while muted"}));
  say(false, Value::Array({std::string(10'000, 'x')}));
  say(false, Value::Array({frame, frame}));
  ASSERT_TRUE(mei.WaitFor([&] { return countSaid(mei) > 0; }));
  const auto said = std::find_if(mei.events.begin(), mei.events.end(),
                                 [](const RoomMessage& event) { return event.Code == uint8_t(VorlixEventCode::Said); });
  EXPECT_EQ((*said)["1"], Value::Array({frame, frame}));
  EXPECT_EQ((*said)["2"], Value(1));
  rider.connection.Service(), elsewhere.connection.Service();
  EXPECT_EQ(countSaid(rider) + countSaid(elsewhere), 0);

  // Whoever says more in a moment than an app can isn't heard.
  Control("/test/clock", R"({"time":"2031-05-06 07:00:00"})");
  Value many = Value::Array();
  for (int i = 0; i < 40; ++i) many.Add(frame);
  for (int i = 0; i < 9; ++i) say(false, many);
  rider.connection.SendOperation(Code::Speak, Value::Object({{"0", 0.25}, {"1", false}}), true);
  ASSERT_TRUE(mei.WaitFor([&] { return ToJson(mei.events.back()["1"]).find("0.25") != std::string::npos; }));
  EXPECT_EQ(countSaid(mei), 3);
}

}  // namespace
}  // namespace vorlix
