// How loud somebody speaks. What's heard is measured at once and kept nowhere.
#pragma once
#include <atomic>
#include <cstdint>
#include <span>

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
  /// From 0, a quiet room, to 1, since it was last asked.
  float TakeLevel() { return m_loudest.exchange(0); }
  static float LevelOf(std::span<const int16_t> samples);

 private:
  uint32_t m_device = 0;
  std::atomic<float> m_loudest = 0;  // written by the sound device's thread
};

}  // namespace vorlix
