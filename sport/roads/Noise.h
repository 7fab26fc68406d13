// Hills, patches and scatter that look random and are the same each time.
#pragma once
#include <cstdint>

namespace vorlix {

/// 0 up to 1, by whole numbers.
inline float Random(int x, int y, int seed = 0) {
  uint32_t bits = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ uint32_t(seed) * 0xcb1ab31fu;
  bits = (bits ^ (bits >> 15)) * 0x2c1b3c6du;
  bits = (bits ^ (bits >> 12)) * 0x297a2d39u;
  return float((bits ^ (bits >> 15)) >> 8) / 16777216.f;
}

/// About -1 to 1, smooth, with a grain of 1; each octave adds detail half as large.
float Noise(float x, float y, int octaves = 1);

}  // namespace vorlix
