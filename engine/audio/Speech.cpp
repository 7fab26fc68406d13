#include "engine/audio/Speech.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <opus.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <stdexcept>
#include <utility>

#include "engine/audio/Audio.h"

namespace vorlix {
namespace {

constexpr size_t Millisecond = Speech::Rate / 1000;
constexpr size_t Reserve = 80 * Millisecond, Most = 300 * Millisecond;
constexpr int BitRate = 20'000;

/// All voices, mixed under the app's sounds on the device that plays those.
struct VoiceMixer {
  std::mutex mutex;
  std::vector<SpeechPlayer*> players;
  std::atomic<float> volume = 1;
  SDL_AudioStream* stream = nullptr;  // from speech to what the device takes

  static VoiceMixer& Get() {
    static auto& mixer = *new VoiceMixer;  // the sound device's thread may outlive everything else
    return mixer;
  }
  void Add(SpeechPlayer* player) {
    std::lock_guard lock(mutex);
    players.push_back(player);
  }
  void Remove(SpeechPlayer* player) {
    std::lock_guard lock(mutex);
    std::erase(players, player);
  }

  void Fill(Uint8* bytes, int size) {
    std::lock_guard lock(mutex);
    while (SDL_AudioStreamAvailable(stream) < size) {
      std::array<int, Speech::Frame / 2> mix{};
      std::array<int16_t, mix.size()> samples;
      for (SpeechPlayer* player : players) player->MixInto(mix);
      for (size_t i = 0; i < mix.size(); ++i)
        samples[i] = int16_t(std::clamp(float(mix[i]) * volume, -32768.f, 32767.f));
      if (SDL_AudioStreamPut(stream, samples.data(), int(sizeof samples)) != 0) return;
    }
    SDL_AudioStreamGet(stream, bytes, size);
  }
};

}  // namespace

void Audio::OpenVoices() {
  int rate = 0, channels = 0;
  Uint16 format = 0;
  Mix_QuerySpec(&rate, &format, &channels);
  auto& mixer = VoiceMixer::Get();
  mixer.stream = SDL_NewAudioStream(AUDIO_S16SYS, 1, Speech::Rate, format, Uint8(channels), rate);
  if (mixer.stream)
    Mix_HookMusic([](void* self, Uint8* bytes, int size) { static_cast<VoiceMixer*>(self)->Fill(bytes, size); },
                  &mixer);
}

void Audio::CloseVoices() {
  Mix_HookMusic(nullptr, nullptr);
  SDL_FreeAudioStream(std::exchange(VoiceMixer::Get().stream, nullptr));
}

SpeechEncoder::SpeechEncoder()
    : m_encoder(opus_encoder_create(Speech::Rate, 1, OPUS_APPLICATION_VOIP, nullptr), &opus_encoder_destroy) {
  if (!m_encoder) throw std::runtime_error("speech can't be encoded");
  opus_encoder_ctl(m_encoder.get(), OPUS_SET_BITRATE(BitRate));
}

std::string SpeechEncoder::Encode(std::span<const int16_t> samples) {
  std::string frame(Speech::LongestFrame, 0);
  const int size = opus_encode(m_encoder.get(), samples.data(), int(Speech::Frame),
                               reinterpret_cast<unsigned char*>(frame.data()), int(frame.size()));
  frame.resize(size_t(std::max(size, 0)));
  return frame;
}

SpeechPlayer::SpeechPlayer() : m_decoder(opus_decoder_create(Speech::Rate, 1, nullptr), &opus_decoder_destroy) {
  if (!m_decoder) throw std::runtime_error("speech can't be decoded");
  VoiceMixer::Get().Add(this);
}

SpeechPlayer::~SpeechPlayer() { VoiceMixer::Get().Remove(this); }

void SpeechPlayer::SetVolume(float volume) { VoiceMixer::Get().volume = volume; }

void SpeechPlayer::Take(std::string_view frame) {
  std::array<int16_t, Speech::Frame> samples;  // longer ones aren't even decoded: no app makes them, and they'd cost
  if (frame.empty() || frame.size() > Speech::LongestFrame) return;
  const int count = opus_decode(m_decoder.get(), reinterpret_cast<const unsigned char*>(frame.data()),
                                int(frame.size()), samples.data(), int(samples.size()), 0);
  if (count <= 0) return;
  std::lock_guard lock(m_mutex);
  m_samples.insert(m_samples.end(), samples.begin(), samples.begin() + count);
  if (m_samples.size() > Most) m_samples.erase(m_samples.begin(), m_samples.end() - Reserve);
}

void SpeechPlayer::MixInto(std::span<int> mix) {
  std::lock_guard lock(m_mutex);
  if (m_samples.empty()) return void(m_isSpeaking = false);
  if (!m_isSpeaking) {
    // Whoever said but one short word is heard too.
    m_waited += mix.size();
    if (m_samples.size() < Reserve && m_waited < Reserve) return;
    m_isSpeaking = true;
  }
  m_waited = 0;
  const size_t count = std::min(mix.size(), m_samples.size());
  for (size_t i = 0; i < count; ++i) mix[i] += m_samples[i];
  m_samples.erase(m_samples.begin(), m_samples.begin() + std::ptrdiff_t(count));
}

}  // namespace vorlix
