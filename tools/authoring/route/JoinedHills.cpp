#include "tools/authoring/route/JoinedHills.h"

#include <map>

namespace vorlix {
namespace {

constexpr float Square = TileSize / 2;  // hills are drawn with these

using Corners = std::map<std::pair<int, int>, MeshVertex>;

std::pair<int, int> NumberOf(Vec2 place) { return {int(std::lround(place.x)), int(std::lround(place.y))}; }
Vec2 InSquares(Vec3 place) { return Vec2(place.x, place.z) / Square; }
bool IsHill(const SceneMesh::Part& part) { return part.material.starts_with("hills"); }

Corners FindCorners(const SceneMesh& mesh) {
  Corners corners;
  for (auto& part : mesh.parts)
    for (uint32_t i = part.firstIndex; IsHill(part) && i < part.firstIndex + part.indexCount; ++i) {
      const MeshVertex& vertex = mesh.vertices[mesh.indexes[i]];
      const Vec2 place = InSquares(vertex.position);
      if (place == glm::round(place)) corners.try_emplace(NumberOf(place), vertex);
    }
  return corners;
}

/// Metres to the nearest tile.
float Away(const FarView& land, Vec2 place) {
  float least = 1e9f;
  for (Vec2 corner : land.tiles) {
    const Vec2 away = glm::abs(place - corner - TileSize / 2) - TileSize / 2;
    least = std::min(least, glm::length(glm::max(away, Vec2(0))));
  }
  return least;
}

MeshVertex Mix(MeshVertex a, const MeshVertex& b, float share) {
  a.position.y = Lerp(a.position.y, b.position.y, share);
  a.SetNormal(glm::normalize(glm::mix(a.GetNormal(), b.GetNormal(), share)));
  for (int i = 0; i < 4; ++i) a.colour[i] = uint8_t(std::lround(Lerp(a.colour[i], b.colour[i], share)));
  return a;
}

/// The hills of one land, as far as they're its own.
class OwnHills {
 public:
  OwnHills(const FarView& own, const FarView& other, bool isFirst)
      : m_own(own), m_other(other), m_isFirst(isFirst), m_corners(FindCorners(other.mesh)) {}

  void AddTo(SceneMesh& joined, const SceneMesh::Part& part) {
    const SceneMesh& mesh = m_own.mesh;
    std::map<uint32_t, uint32_t> known;
    const auto add = [&](uint32_t number) {
      const auto [place, isNew] = known.try_emplace(number);
      if (isNew) place->second = joined.Add(IsHill(part) ? Blend(mesh.vertices[number]) : mesh.vertices[number]);
      return place->second;
    };
    for (uint32_t i = part.firstIndex; i < part.firstIndex + part.indexCount; i += 3) {
      Vec3 middle{0};
      for (uint32_t k = 0; k < 3; ++k) middle += mesh.vertices[mesh.indexes[i + k]].position / 3.f;
      if (IsHill(part) && !IsOwn(glm::floor(InSquares(middle)))) continue;
      const uint32_t a = add(mesh.indexes[i]), b = add(mesh.indexes[i + 1]), c = add(mesh.indexes[i + 2]);
      joined.AddTriangle(a, b, c);
    }
  }

 private:
  /// The squares beside its tiles follow their edges, and stay as they are.
  MeshVertex Blend(const MeshVertex& vertex) const {
    const Vec2 place = InSquares(vertex.position);
    const float own = std::max(Away(m_own, place * Square) - Square, 0.f),
                other = std::max(Away(m_other, place * Square) - Square, 0.f);
    const float reach = TileSize + 0.2f * std::min(own, other);  // of the change, to both sides
    const float share = 0.5f + (own - other) / (2 * reach);
    const auto there = m_corners.find(NumberOf(place));
    if (own == 0 || share <= 0 || there == m_corners.end()) return vertex;
    return Mix(vertex, there->second, std::min(share, 1.f));
  }

  bool IsOwn(Vec2 square) {
    const auto [known, isNew] = m_isOwn.try_emplace(NumberOf(square));
    if (!isNew) return known->second;
    const Vec2 centre = (square + 0.5f) * Square;
    const float own = Away(m_own, centre), other = Away(m_other, centre);
    return known->second = own < other || (own == other && m_isFirst);
  }

  const FarView &m_own, &m_other;
  bool m_isFirst;
  Corners m_corners;  // of the other land
  std::map<std::pair<int, int>, bool> m_isOwn;
};

}  // namespace

SceneMesh JoinHills(const std::array<FarView, 2>& lands) {
  SceneMesh joined;
  for (size_t i = 0; i < 2; ++i) {
    OwnHills hills(lands[i], lands[1 - i], i == 0);
    for (auto& part : lands[i].mesh.parts) {
      if (part.material == "cloud") continue;
      joined.Begin(IsHill(part) ? fmt::format("{} of {}", part.material, i) : part.material);
      hills.AddTo(joined, part);
    }
  }
  return joined;
}

}  // namespace vorlix
