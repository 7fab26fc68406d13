#include "tools/routes/land/CloudBank.h"

#include "engine/base/ForEachOf.h"
#include "sport/roads/Noise.h"

namespace vorlix {

void AddCloudBank(SceneMesh& mesh, const Ground& ground) {
  constexpr float Spacing = 64, Around = 1900, Share = 0.56f;  // of the climb, where they lie
  constexpr float Deep = 25;                                   // metres that they reach into a slope
  constexpr float Thin = 110;  // and metres above the ground up to which one sees through them
  Vec3 low(1e9f), high(-1e9f);
  for (Vec3 point : ground.GetRoad()) low = glm::min(low, point), high = glm::max(high, point);
  const float level = glm::mix(low.y, high.y, Share);
  const int columns = int((high.x - low.x + 2 * Around) / Spacing), rows = int((high.z - low.z + 2 * Around) / Spacing);

  struct Corner {
    Vec3 place;
    float land;
  };
  std::vector<Corner> corners(size_t(columns * rows));
  ForEachOf(size_t(rows), [&](size_t row) {
    for (int column = 0; column < columns; ++column) {
      Vec2 place = Vec2(low.x, low.z) - Around + Vec2(column, row) * Spacing;
      place += Vec2(Random(column, int(row), 71), Random(column, int(row), 72)) * (Spacing * 0.5f);
      const auto spot = ground.At(place, ground.Near(place, 0));
      const float swell = std::max(Noise(place.x / 850, place.y / 850) + 0.15f, 0.f),
                  heads = swell * swell / (swell + 0.3f);
      const float away = std::clamp((spot.toRoad - 180) / 220, 0.f, 1.f);
      const float height = level + 12 * Noise(place.x / 190, place.y / 190, 2) + 330 * heads * away;
      corners[row * size_t(columns) + size_t(column)] = {{place.x, height, place.y}, spot.height};
    }
  });
  const auto at = [&](int column, int row) -> const Corner& {
    return corners[size_t(std::clamp(row, 0, rows - 1) * columns + std::clamp(column, 0, columns - 1))];
  };

  mesh.Begin("cloud");
  std::vector<uint32_t> numbers(corners.size(), UINT32_MAX);
  const auto corner = [&](int column, int row) {
    uint32_t& number = numbers[size_t(row * columns + column)];
    if (number != UINT32_MAX) return number;
    MeshVertex vertex;
    vertex.position = at(column, row).place;
    vertex.SetNormal(glm::normalize(Vec3(at(column - 1, row).place.y - at(column + 1, row).place.y, 2 * Spacing,
                                         at(column, row - 1).place.y - at(column, row + 1).place.y)));
    // Thin where it ends in the open, and where it meets a slope.
    const float edge = float(std::min({column, row, columns - 1 - column, rows - 1 - row}));
    const float above = at(column, row).place.y - at(column, row).land;
    vertex.SetColour({1, 1, 1, std::clamp(std::min(edge / 5, (above + Deep) / Thin), 0.f, 1.f)});
    return number = mesh.Add(vertex);
  };
  for (int row = 0; row + 1 < rows; ++row)
    for (int column = 0; column + 1 < columns; ++column) {
      float above = -1e9f;
      for (int k = 0; k < 4; ++k) {
        const Corner& one = at(column + k % 2, row + k / 2);
        above = std::max(above, one.place.y - one.land);
      }
      if (above < -Deep) continue;  // within the mountain
      const uint32_t a = corner(column, row), b = corner(column + 1, row), c = corner(column, row + 1),
                     d = corner(column + 1, row + 1);
      mesh.AddTriangle(a, c, b);
      mesh.AddTriangle(b, c, d);
    }
}

}  // namespace vorlix
