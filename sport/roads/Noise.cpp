/*
 * Blends random values at whole-number corners into a smooth surface and adds finer layers of it.
 */
#include "sport/roads/Noise.h"

#include <cmath>

namespace vorlix {

static float SmoothNoise(float x, float y, int seed) {
  float left = std::floor(x), low = std::floor(y), u = x - left, v = y - low;
  // The slope is 0 at both ends, so neighbouring cells join without a crease.
  u = u * u * u * (u * (u * 6 - 15) + 10);
  v = v * v * v * (v * (v * 6 - 15) + 10);
  int i = int(left), j = int(low);
  float below = Random(i, j, seed) * (1 - u) + Random(i + 1, j, seed) * u;
  float above = Random(i, j + 1, seed) * (1 - u) + Random(i + 1, j + 1, seed) * u;
  return 2 * (below * (1 - v) + above * v) - 1;
}

float Noise(float x, float y, int octaves) {
  float sum = 0, size = 1;
  // The octave is also the seed, so the layers differ.
  for (int i = 0; i < octaves; ++i, size /= 2) sum += size * SmoothNoise(x / size, y / size, i);
  return sum;
}

}  // namespace vorlix
