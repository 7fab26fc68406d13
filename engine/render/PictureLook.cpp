#include "engine/render/PictureLook.h"

namespace vorlix {

PictureLook& TheLook() {
  static PictureLook look;
  return look;
}

std::array<Vec4, 3> PictureLook::GetColours() const {
  using Mat3 = glm::mat3;
  const float warm = Temperature / 100, purple = Tint / 100;
  const Vec3 white = Filter * Exposure * Vec3(1 + 0.22f * warm + 0.08f * purple, 1 - 0.12f * purple, 1 - 0.3f * warm);
  const Mat3 mixer = glm::transpose(Mat3(Mixer[0], Mixer[1], Mixer[2]));

  const Vec3 seen(0.3f, 0.59f, 0.11f);  // how much of the brightness each makes
  const float colourful = 1 + Saturation / 100;
  const Mat3 saturation = glm::transpose(Mat3(seen, seen, seen)) * (1 - colourful) + Mat3(colourful);

  const float steep = 1 + Contrast / 100;
  const Vec3 times = (Gain - Lift) * steep, added = Lift + (Gain - Lift) * (0.5f * (1 - steep));
  const Mat3 all = Mat3(times.x, 0, 0, 0, times.y, 0, 0, 0, times.z) * saturation * mixer *
                   Mat3(white.x, 0, 0, 0, white.y, 0, 0, 0, white.z);
  const Mat3 rows = glm::transpose(all);
  return {Vec4(rows[0], added.x), Vec4(rows[1], added.y), Vec4(rows[2], added.z)};
}

}  // namespace vorlix
