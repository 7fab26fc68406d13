// Speech on its way from one app to others: small frames that a poor line can carry, and what plays them.
#pragma once
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct OpusEncoder;
struct OpusDecoder;

namespace vorlix {

namespace Speech {
constexpr int Rate = 16'000;          // samples a second, one channel
constexpr size_t Frame = 320;         // samples: 20 ms
constexpr size_t LongestFrame = 400;  // bytes
}  // namespace Speech

class SpeechEncoder {
 public:
  SpeechEncoder();
  /// Exactly one frame. Each builds on those before.
  std::string Encode(std::span<const int16_t> samples);

 private:
  std::unique_ptr<OpusEncoder, void (*)(OpusEncoder*)> m_encoder;
};

/// Somebody's voice as it comes in. It waits a little before it begins, so that what's late on its way is still in
/// time, and catches up when too much has gathered.
class SpeechPlayer {
 public:
  SpeechPlayer();
  ~SpeechPlayer();
  SpeechPlayer(const SpeechPlayer&) = delete;

  /// What is no frame is left out.
  void Take(std::string_view frame);
  /// Adds the next samples to the mix. The sound device's thread asks for them.
  void MixInto(std::span<int> mix);
  /// 0 to 1, for all voices.
  static void SetVolume(float volume);

 private:
  std::unique_ptr<OpusDecoder, void (*)(OpusDecoder*)> m_decoder;
  std::mutex m_mutex;  // for all below
  std::vector<int16_t> m_samples;
  size_t m_waited = 0;  // samples
  bool m_isSpeaking = false;
};

}  // namespace vorlix
