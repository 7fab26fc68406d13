// A small synthesiser. Sound that goes past the end comes in again at the start, so that every track is a loop.
#pragma once
#include <string>
#include <vector>

#include "engine/base/values/Bytes.h"

namespace vorlix {

class Track {
 public:
  static constexpr int Rate = 44100;
  explicit Track(double seconds) : m_left(size_t(seconds * Rate)), m_right(m_left.size()) {}

  struct Voice {
    double attack = 0.01, release = 0.3;        // seconds; a note goes on for its release
    std::vector<double> partials{1, 0.3, 0.1};  // loudness of the tone and what rings above it
    double fade = 0;                            // how fast it dies away, as a plucked string does
    double spread = 0;                          // two voices, slightly out of tune, left and right
  };
  /// Pitch as on a keyboard: 69 is 440 Hz. Side: -1 left, 1 right.
  void Note(const Voice& voice, double start, double length, double pitch, double loudness, double side = 0);
  void Kick(double start, double loudness);
  void Hat(double start, double loudness);
  /// Repeats, each softer, from side to side.
  void Echo(double delay, double share);

  /// As OGG, as loud as all other sounds.
  Bytes Encode() const;

 private:
  void Add(size_t at, double left, double right);
  std::vector<float> m_left, m_right;
};

}  // namespace vorlix
