#include "engine/audio/Speech.h"

#include <gtest/gtest.h>

#include <cmath>

namespace vorlix {
namespace {

constexpr double Tone = 500, Loudness = 8000;  // Hz

double ToneIn(const std::vector<int>& samples) {
  double sine = 0, cosine = 0;
  for (size_t i = 0; i < samples.size(); ++i) {
    const double angle = 2 * M_PI * Tone * double(i) / Speech::Rate;
    sine += samples[i] * std::sin(angle), cosine += samples[i] * std::cos(angle);
  }
  return 2 * std::hypot(sine, cosine) / double(samples.size());
}

struct SpeechTest : testing::Test {
  void Say(int frames) {
    for (int i = 0; i < frames; ++i) {
      std::vector<int16_t> samples(Speech::Frame);
      for (int16_t& sample : samples)
        sample = int16_t(Loudness * std::sin(2 * M_PI * Tone * double(m_said++) / Speech::Rate));
      const std::string frame = encoder.Encode(samples);
      bytes += frame.size();
      player.Take(frame);
    }
  }
  std::vector<int> Hear(int milliseconds) {
    std::vector<int> heard(size_t(Speech::Rate / 1000 * milliseconds));
    for (size_t at = 0; at < heard.size(); at += 160) player.MixInto(std::span(heard).subspan(at, 160));
    return heard;
  }
  SpeechEncoder encoder;
  SpeechPlayer player;
  size_t bytes = 0;

 private:
  int m_said = 0;
};

TEST_F(SpeechTest, WaitsALittleAndThenGoesOnWithoutGaps) {
  Say(3);
  EXPECT_EQ(ToneIn(Hear(20)), 0) << "the next ones may be late";
  Say(3);
  Hear(40);
  std::vector<int> all;
  for (int i = 0; i < 20; ++i) {
    Say(3);
    const auto heard = Hear(60);
    all.insert(all.end(), heard.begin(), heard.end());
  }
  EXPECT_NEAR(ToneIn(all), Loudness, Loudness * 0.1);
  EXPECT_LT(double(bytes), 1.38 * 3000) << "in 1.38 seconds";
  Hear(200);
  EXPECT_EQ(ToneIn(Hear(60)), 0) << "nobody speaks any more";
}

TEST_F(SpeechTest, PlaysOneWordAndCatchesUp) {
  Say(2);
  EXPECT_GT(ToneIn(Hear(140)), 0) << "nothing came after it, and it's heard all the same";
  Say(100);
  Hear(100);
  EXPECT_EQ(ToneIn(Hear(100)), 0) << "two seconds too late are left out";
  player.Take("no frame at all, but longer than one byte");
  player.Take("");
  player.Take(std::string(5000, 'x'));
  Hear(10);
}

}  // namespace
}  // namespace vorlix
