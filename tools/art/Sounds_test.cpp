#include <SDL_mixer.h>
#include <gmock/gmock.h>

#include <thread>

#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "tools/art/Piece.h"

namespace vorlix {
namespace {

AudioClipPtr Clip(const ArtPiece& piece) {
  struct Kept {
    Bytes bytes;
    Asset asset;
  };
  auto kept = std::make_shared<Kept>();
  kept->bytes = piece.make();
  kept->asset = {piece.name, "sound", kept->bytes};
  return std::make_shared<AudioClip>(AssetPtr(kept, &kept->asset));
}

TEST(Sounds, AreHeardAndEndByTheClock) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Clock::Reset();
  Clock::Drive({});
  ASSERT_TRUE(Audio::Open());
  auto sounds = AllSounds();
  auto tone = std::find_if(sounds.begin(), sounds.end(), [](auto& s) { return s.name == "competition-countdown-03"; });
  ASSERT_NE(tone, sounds.end());
  auto clip = Clip(*tone);
  EXPECT_NEAR(clip->GetLength(), 0.6, 0.001);
  {
    AudioPlayer once, again(true), silent;
    silent.SetVolume(0);
    for (auto* player : {&once, &again, &silent}) player->Play(clip);
    for (int i = 0; i < 1000 && Mix_Playing(-1) < 3; ++i) {  // decoding takes a moment
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      World::RunFrame(0);
    }
    EXPECT_EQ(Mix_Playing(-1), 3);
    Clock::Advance(0.5);
    EXPECT_TRUE(once.IsPlaying());
    Clock::Advance(0.2);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_TRUE(again.IsPlaying());
    again.Stop();
    EXPECT_FALSE(again.IsPlaying());
    EXPECT_EQ(Mix_Playing(-1), 2) << "the device is slower than the driven clock";
  }
  EXPECT_EQ(Mix_Playing(-1), 0);
  Audio::Close();
  Clock::Reset();

  Asset text{"text", "text", AsBytes("no sound")};
  EXPECT_THROW(AudioClip(std::make_shared<Asset>(text)), std::runtime_error);
}

}  // namespace
}  // namespace vorlix
