#include "engine/audio/Microphone.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/audio/Speech.h"
#include "engine/base/Log.h"

namespace vorlix {

bool Microphone::Open() {
  if (IsOpen()) return true;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
  SDL_AudioSpec wanted{};
  wanted.freq = Speech::Rate, wanted.format = AUDIO_S16SYS, wanted.channels = 1, wanted.samples = 512;
  wanted.userdata = this;
  wanted.callback = [](void* self, Uint8* bytes, int size) {
    auto& microphone = *static_cast<Microphone*>(self);
    const auto* samples = reinterpret_cast<const int16_t*>(bytes);
    std::lock_guard lock(microphone.m_mutex);
    if (microphone.m_samples.size() >= Speech::Rate) microphone.m_samples.clear();  // nobody has listened
    microphone.m_samples.insert(microphone.m_samples.end(), samples, samples + size_t(size) / sizeof(int16_t));
  };
  m_device = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (!IsOpen()) {
    Log::Info("There's no microphone: {}", SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  SDL_PauseAudioDevice(m_device, 0);
  return true;
}

void Microphone::Close() {
  if (!IsOpen()) return;
  SDL_CloseAudioDevice(m_device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  m_device = 0;
  m_samples.clear();
}

std::vector<int16_t> Microphone::Take() {
  std::lock_guard lock(m_mutex);
  return std::exchange(m_samples, {});
}

float Microphone::LevelOf(std::span<const int16_t> samples) {
  constexpr double Quiet = -45, FullScale = 32768;  // dB; speech lies around -25
  if (samples.empty()) return 0;
  double energy = 0;
  for (const int16_t sample : samples) energy += double(sample) * sample;
  const double decibels = 10 * std::log10(std::max(energy / double(samples.size()), 1.0) / (FullScale * FullScale));
  return float(std::clamp(1 - decibels / Quiet, 0.0, 1.0));
}

}  // namespace vorlix
