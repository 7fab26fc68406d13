#include "app/world/scenery/RoadsideGrass.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/Terrain.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/sky/VorlixSnow.h"
#include "engine/scene/Watched.h"
#include "engine/stage/Camera.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

constexpr int Unseen = 2;                // road points on the side that the camera turns its back to
constexpr float Spacing = 5, Fade = 15;  // metres between them; over how many metres tufts grow
constexpr int Kinds = std::tuple_size_v<decltype(Terrain::Details)>;

bool IsFine() { return VorlixQualitySetProcess::Quality >= int(QualityLevel::High); }
int Ahead() { return IsFine() ? 16 : 10; }
int TuftsAPoint() { return IsFine() ? 300 : 220; }

/// Bent blades. v is 0 at the foot and 1 at a tip; u above 0 numbers the colour of petals.
MeshPtr MakeTuft(int seed, int blades, float height, int flower = 0) {
  std::vector<Mesh::Vertex> vertices;
  std::vector<uint32_t> indices;
  auto add = [&](Vec3 place, Vec2 uv) {
    vertices.push_back({.Position = place, .Normal = Up, .Uv = uv});
    return uint32_t(vertices.size() - 1);
  };
  for (int i = 0; i < blades; ++i) {
    const float angle = 6.2831853f * Random(i, seed), away = 0.28f * Random(i, seed + 1),
                high = height * (0.6f + 0.7f * Random(i, seed + 2));
    const Vec3 out(std::sin(angle), 0, std::cos(angle)), side = Vec3(out.z, 0, -out.x) * 0.05f;
    const Vec3 foot = out * away - Up * 0.05f, tip = foot + out * (0.4f * high) + Up * high;
    for (uint32_t corner : {add(foot - side, {0, 0}), add(tip, {0, high / 0.42f}), add(foot + side, {0, 0})})
      indices.push_back(corner);
    if (!flower || i % 3) continue;
    constexpr float Wide = 0.032f;
    const Vec2 petal(flower, 1);
    const uint32_t petals[] = {add(tip + Vec3(-Wide, 0, 0), petal), add(tip + Vec3(0, 0.02f, Wide), petal),
                               add(tip + Vec3(Wide, 0, 0), petal), add(tip + Vec3(0, 0.02f, -Wide), petal)};
    for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(petals[corner]);
  }
  return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
}

const std::array<MeshPtr, Kinds>& Tufts() {
  static const std::array<MeshPtr, Kinds> tufts{MakeTuft(1, 7, 0.24f), MakeTuft(2, 6, 0.32f), MakeTuft(3, 7, 0.30f, 1),
                                                MakeTuft(4, 7, 0.32f, 2)};
  return tufts;
}

}  // namespace

void RoadsideGrass::Start(std::shared_ptr<const ErRoadInfo> road) {
  m_road = std::move(road);
  m_patches.clear();
  m_point = -1;
}

void RoadsideGrass::AddTo(World3D& world) const {
  const Vec3 offset = -OriginShifterManager::WorldOffset();
  for (auto& patch : m_patches)
    for (auto& field : patch.fields) world.Add(field, offset);
}

Vec3 RoadsideGrass::At(int point) const {
  const int count = int(m_road->Datas.size());
  return m_road->Datas[size_t((point % count + count) % count)].Center;
}

/// Usually a point further; after a jump anywhere.
void RoadsideGrass::FindRider(Vec3 place) {
  const int count = int(m_road->Datas.size());
  auto away = [&](int i) { return glm::distance(At(i), place); };
  if (m_point < 0 || away(m_point) > 40) {
    m_point = 0;
    for (int i = 1; i < count; ++i)
      if (away(i) < away(m_point)) m_point = i;
    m_patches.clear();
  }
  while (away(m_point + 1) < away(m_point)) ++m_point;
}

/// It grows where the picture is: some cameras look back at the rider.
void RoadsideGrass::FollowCamera() {
  const auto* camera = Camera::GetMain();
  const Vec3 along = At(m_point + 1) - At(m_point);
  const float ahead = camera ? glm::dot(camera->GetObject().GetForward(), Normalized(along)) : 1;
  const bool looksBack = m_looksBack ? ahead < 0.2f : ahead < -0.2f;
  if (std::exchange(m_looksBack, looksBack) != looksBack) m_patches.clear();
}

void RoadsideGrass::OnLateFrame() {
  if (!m_road || !isWatched) return;
  const Vec3 rider = OriginShifterManager::RiderPosition() + OriginShifterManager::WorldOffset();
  FindRider(rider);
  FollowCamera();
  const int first = m_point - (m_looksBack ? Ahead() : Unseen), last = m_point + (m_looksBack ? Unseen : Ahead());
  while (!m_patches.empty() && m_patches.front().point < first) m_patches.pop_front();
  const int next = m_patches.empty() ? first : m_patches.back().point + 1;
  const bool isNew = m_patches.empty();
  for (int point = next; point <= last; ++point) {  // one a frame, but all at once after a jump
    if (!Terrain::At(At(point).x, At(point).z)) break;
    m_patches.push_back(Sow(point));
    if (!isNew) break;
  }
  const float reach = Spacing * float(Ahead());
  for (auto& patch : m_patches)
    if (patch.edition != EditionAt(patch.point)) {
      patch = Sow(patch.point);
      break;  // one a frame
    }
  for (auto& patch : m_patches) {
    const float size = std::clamp((reach - glm::distance(At(patch.point), rider)) / Fade, 0.f, 1.f);
    if (std::abs(size - patch.size) > 0.01f) Show(patch, size);
  }
}

int RoadsideGrass::EditionAt(int point) const {
  const Terrain* ground = Terrain::At(At(point).x, At(point).z);
  return ground ? ground->Painted.Edition : 0;
}

RoadsideGrass::Patch RoadsideGrass::Sow(int point) const {
  Patch patch{point, std::vector<std::vector<MeshField::Copy>>(Kinds), {}, -1, EditionAt(point)};
  const Vec3 middle = At(point), along = At(point + 1) - middle;
  const Vec3 right = Normalized(glm::cross(Up, along));
  std::vector<Vec3> crossing;  // another stretch of the road
  for (int i = point + 10; i < point + int(m_road->Datas.size()) - 10; ++i)
    if (glm::distance(At(i), middle) < 25) crossing.push_back(At(i));
  for (int i = 0; i < TuftsAPoint(); ++i) {
    const float part = Random(point, i, 1), aside = 3.9f + 11 * part * part * part;  // most near the edge
    Vec3 place = middle + along * Random(point, i, 2) + right * (i % 2 ? aside : -aside);
    const Terrain* ground = Terrain::At(place.x, place.z);
    if (!ground || std::ranges::any_of(crossing, [&](Vec3 at) { return glm::distance(at, place) < 4.5f; })) continue;
    place.y = ground->Heights->HeightAt(place.x, place.z);
    const Colour soil = ground->SoilAt(place.x, place.z);
    const float grey = std::min({soil.r, soil.g, soil.b}) / std::max({soil.r, soil.g, soil.b, 0.01f});
    if (place.y < 0.4f || grey > 0.78f || soil.r > 0.72f) continue;  // under water, on stones or on sand
    const float chance = Random(point, i, 4) + 0.25f * Noise(place.x / 15, place.z / 15);
    const size_t kind = chance < 0.45f ? 0 : chance < 0.86f ? 1 : chance < 0.96f ? 2 : 3;
    // Where nobody has painted it, ever fewer on the last 40 metres below the snow.
    const bool isPainted = !ground->Details[kind].cells.empty();
    if (!isPainted && VorlixSnow::IsWhite(place.y + 40 * Random(point, i, 7))) continue;
    if (!ground->Grows(kind, place.x, place.z)) continue;
    patch.tufts[kind].push_back(
        {PlaceAt(place, AngleAxis(360 * Random(point, i, 5), Up), Vec3(0.7f + 0.8f * Random(point, i, 6))), soil});
  }
  for (int kind = 0; kind < Kinds; ++kind)
    patch.fields.push_back(std::make_shared<MeshField>(Tufts()[size_t(kind)], std::vector{SurfaceOf("grass")},
                                                       std::vector<MeshField::Copy>()));
  return patch;
}

void RoadsideGrass::Show(Patch& patch, float size) {
  patch.size = size;
  for (int kind = 0; kind < Kinds; ++kind) {
    auto copies = size > 0 ? patch.tufts[size_t(kind)] : std::vector<MeshField::Copy>();
    for (auto& copy : copies) copy.Place[1] *= size;
    patch.fields[size_t(kind)]->SetCopies(copies);
  }
}

static const Registered<RoadsideGrass> registered;

}  // namespace vorlix
