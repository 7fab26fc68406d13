#include "app/social/voice/VoiceChatManager.h"

#include <gtest/gtest.h>

#include "app/core/MemberInfo.h"
#include "app/service/VorlixDomain.h"
#include "engine/audio/Microphone.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "sport/rooms/OneRoom_test.h"

namespace vorlix {
namespace {

struct VoiceTest : testing::Test {
  VoiceTest() {
    NewApp();
    Clock::Drive(DateTime::Of(2025, 6, 11, 8));
    World::OpenScene("test");
    auto& domain = Object::Make("VorlixDomain").Add<VorlixDomain>();
    ServerInfo server;
    server.GameIP = "127.0.0.1", server.GamePort = room.port;
    domain.CurrentServerInfo = server;
    PersonalMemberInfo member;
    member.Account.MemberID = 42;
    MemberInfo::SetMemberInfo(member);
  }
  ~VoiceTest() override { NewApp(); }
  void Run(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;)
      World::RunFrame(0.02), room.Serve();
  }
  void Say(const char* voices) {
    room.Say(RoomMessageKind::Event, uint8_t(VorlixEventCode::Voices), Value::Object({{"1", FromJson(voices)}}));
    Run(0.1);
  }
  bool IsMutedThere() const {
    for (auto said = room.operations.rbegin(); said != room.operations.rend(); ++said)
      if (said->Code == uint8_t(VorlixOperationCode::Speak)) return (*said)["1"].ToBool();
    return false;
  }
  OneRoom room;
};

TEST_F(VoiceTest, TellsWhoIsThereAndKeepsTheMemberMuted) {
  auto& voice = VoiceChatManager::Instance();
  EXPECT_EQ(&voice, &VoiceChatManager::Instance());
  std::string heard;
  voice.OnAudioEnergyChangedEvent.Add(
      [&](const std::string& who, double energy) { heard += fmt::format("{}:{} ", who, energy); });
  voice.Login("42");
  voice.Login("42");  // whoever signs in twice hears things once
  voice.JoinChannel("gr1");
  Run(0.2);
  EXPECT_FALSE(IsMutedThere());
  Say(R"({"Voices":[{"MemberID":42,"Energy":0,"IsMuted":false},{"MemberID":7,"Energy":0.5,"IsMuted":false}]})");
  EXPECT_EQ(heard, "42:0 7:0.5 ");
  EXPECT_EQ(voice.GetRoster().size(), 2u);
  Say(R"({"Voices":[{"MemberID":42,"Energy":0,"IsMuted":false}]})");
  EXPECT_EQ(voice.GetRoster().size(), 1u);
  voice.JoinChannel("gr2");
  EXPECT_TRUE(voice.GetRoster().empty());
  Run(0.2);
  Say(R"({"Voices":[{"MemberID":42,"Energy":0,"IsMuted":false},{"MemberID":8,"Energy":0.25,"IsMuted":false}]})");
  EXPECT_EQ(heard, "42:0 7:0.5 42:0 8:0.25 ");
  EXPECT_EQ(voice.GetRoster().size(), 2u);

  voice.SetMyMuteState(true);
  Run(0.1);
  room.line.reset();
  Run(0.3);
  EXPECT_EQ(room.joins, 3);
  EXPECT_TRUE(IsMutedThere());
  voice.DisconnectAllChannels();
  EXPECT_TRUE(voice.GetRoster().empty());
}

TEST_F(VoiceTest, SignsInAgainForThreeMinutes) {
  auto& voice = VoiceChatManager::Instance();
  voice.JoinChannel("gr1");
  Run(0.2);
  EXPECT_EQ(room.joins, 1);
  auto& client = *voice.GetClient();
  int signIns = 0;
  client.LoggedIn.Add([&] { ++signIns; });
  auto lose = [&] {
    client.Logout();
    client.ConnectionFailedToRecover.Raise(), client.ConnectionFailedToRecover.Raise();
    Run(0.4);
  };
  lose();
  EXPECT_EQ(signIns, 1) << "one attempt, however often the loss is told";
  EXPECT_EQ(room.joins, 2) << "and back into the channel";
  Run(200);
  lose();
  EXPECT_EQ(signIns, 1);
  voice.JoinChannel("gr2");  // the next ride
  EXPECT_EQ(signIns, 2);
}

TEST(MicrophoneTest, HearsSpeechButNotAQuietRoom) {
  auto levelOf = [](double amplitude) {
    std::vector<int16_t> samples(1024);
    for (size_t i = 0; i < samples.size(); ++i) samples[i] = int16_t(amplitude * std::sin(double(i) * 0.2));
    return Microphone::LevelOf(samples);
  };
  EXPECT_EQ(Microphone::LevelOf({}), 0);
  EXPECT_EQ(levelOf(0), 0);
  EXPECT_EQ(levelOf(150), 0);
  EXPECT_NEAR(levelOf(2600), 0.44, 0.05);
  EXPECT_GT(levelOf(32767), 0.9);
}

}  // namespace
}  // namespace vorlix
