// What somebody says, until it's taken: a second at the most, and nothing of it is kept.
#pragma once
#include <cstdint>
#include <mutex>
#include <span>
#include <vector>

namespace vorlix {

class Microphone {
 public:
  Microphone() = default;
  ~Microphone() { Close(); }
  Microphone(const Microphone&) = delete;

  /// False when there's none: it's silent then.
  bool Open();
  void Close();
  bool IsOpen() const { return m_device != 0; }
  /// Since it was last asked, in samples as `Speech` has them.
  std::vector<int16_t> Take();
  /// From 0, a quiet room, to 1.
  static float LevelOf(std::span<const int16_t> samples);

 private:
  uint32_t m_device = 0;
  std::mutex m_mutex;
  std::vector<int16_t> m_samples;  // written by the sound device's thread
};

}  // namespace vorlix
