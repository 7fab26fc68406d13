#include "engine/audio/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

/// The device and the players that want to be heard but aren't yet.
struct AudioDevice {
  static constexpr int Channels = 64;
  bool isOpen = false;
  std::set<AudioPlayer*> waiting;
  std::set<int> taken;  // channels

  static AudioDevice& Get() {
    static AudioDevice device;
    return device;
  }
  int TakeChannel() {
    for (int channel = 0; channel < Channels; ++channel)
      if (taken.insert(channel).second) return channel;
    return -1;
  }
  void StartWaiting() {
    for (auto* player : std::exchange(waiting, {})) player->TryToStart();
  }
};

/// The first page of an OGG file tells the rate, the last one where the sound ends.
static double LengthOf(const Asset& asset) {
  std::string_view text = asset.Text();
  size_t last = text.rfind("OggS");
  if (text.starts_with("OggS") && text.size() >= 44 && last + 14 <= text.size()) {
    ByteReader first{asset.bytes, 40}, end{asset.bytes, last + 6};
    auto rate = first.Get<uint32_t>();
    auto samples = end.Get<int64_t>();
    if (rate > 0 && samples >= 0) return double(samples) / rate;
  }
  throw std::runtime_error(fmt::format("the sound {} is no OGG file", asset.name));
}

AudioClip::AudioClip(AssetPtr file) : m_name(file->name), m_file(std::move(file)), m_length(LengthOf(*m_file)) {}

AudioClip::~AudioClip() {
  if (m_decoding.valid()) m_samples = m_decoding.get();
  if (m_samples) Mix_FreeChunk(m_samples);
}

bool AudioClip::IsDecoded() {
  if (m_isDecoded) return true;
  if (!m_decoding.valid())
    m_decoding = std::async(std::launch::async, [file = m_file] {
      return Mix_LoadWAV_RW(SDL_RWFromConstMem(file->bytes.data(), int(file->bytes.size())), 1);
    });
  if (m_decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
  m_samples = m_decoding.get();
  if (!m_samples) Log::Error("the sound {} can't be decoded", m_name);
  return m_isDecoded = true;
}

AudioPlayer::AudioPlayer(bool loops) : m_loops(loops), m_channel(AudioDevice::Get().TakeChannel()) {}

AudioPlayer::~AudioPlayer() {
  Stop();
  AudioDevice::Get().taken.erase(m_channel);
}

void AudioPlayer::Play(AudioClipPtr clip) {
  Stop();
  m_clip = std::move(clip);
  m_startedAt = Clock::RealTime();
  if (m_clip) TryToStart();
}

void AudioPlayer::TryToStart() {
  auto& device = AudioDevice::Get();
  if (!device.isOpen || m_channel < 0 || !IsPlaying()) return;
  if (!m_clip->IsDecoded()) return void(device.waiting.insert(this));
  if (!m_clip->m_samples) return;
  Mix_PlayChannel(m_channel, m_clip->m_samples, m_loops ? -1 : 0);
  SetVolume(m_volume);
}

void AudioPlayer::Stop() {
  auto& device = AudioDevice::Get();
  device.waiting.erase(this);
  if (device.isOpen && m_channel >= 0) Mix_HaltChannel(m_channel);
  m_clip = nullptr;
}

void AudioPlayer::SetVolume(float volume) {
  m_volume = std::clamp(volume, 0.f, 1.f);
  if (AudioDevice::Get().isOpen && m_channel >= 0) Mix_Volume(m_channel, int(m_volume * MIX_MAX_VOLUME));
}

bool AudioPlayer::IsPlaying() const {
  return m_clip && (m_loops || Clock::RealTime() - m_startedAt < m_clip->GetLength());
}

bool Audio::Open() {
  auto& device = AudioDevice::Get();
  if (device.isOpen) return true;
  const bool isThere = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (!isThere || Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) != 0) {
    Log::Info("There's no sound: {}", SDL_GetError());
    if (isThere) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }
  Mix_AllocateChannels(AudioDevice::Channels);
  device.isOpen = true;
  OpenVoices();
  static const bool isJoined = [] {
    World::Join(World::Phase::Input, [] { AudioDevice::Get().StartWaiting(); });
    return true;
  }();
  return isJoined;
}

void Audio::Close() {
  auto& device = AudioDevice::Get();
  if (!device.isOpen) return;
  device.isOpen = false;
  CloseVoices();
  device.waiting.clear();
  Mix_HaltChannel(-1);
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

}  // namespace vorlix
