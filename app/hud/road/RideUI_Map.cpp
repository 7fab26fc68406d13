#include "app/hud/road/RideUI_Map.h"

#include "engine/base/Clock.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

constexpr float BlockSize = 300, SampleScaler = 0.15f;

void RideUI_Map::SetMapInfo(const ErSmoothRoad& road, bool isLoop) {
  const int samples = int(std::ceil(SampleScaler * float(road.AllPointCount())));
  m_mapInfo = MapInfo(road, samples, isLoop, BlockSize, BlockSize);
  CreateUIRenderers();
}

void RideUI_Map::CreateUIRenderers() {
  for (auto& old : m_blocks)
    if (old) old->Destroy();
  m_blocks.clear();
  const Vec2 size{m_mapInfo.Width, m_mapInfo.Height}, corner{m_mapInfo.MinX, m_mapInfo.MinY};
  m_line->SetSize(size);
  for (size_t i = 0; i < m_mapInfo.Blocks.size(); ++i) {
    m_blocks.emplace_back();
    if (!m_mapInfo.Blocks[i]) continue;
    auto& block = Object::Make("block" + std::to_string(i), &m_line->GetObject());
    block.SetSiblingIndex(0);  // riders stay above the road
    Rectangle::AddTo(block).Fill();
    for (auto& section : m_mapInfo.Blocks[i]->blockSections) {
      auto& line = m_roadPattern->Copy(&block);
      line.SetName("section" + std::to_string(block.GetChildren().size() - 1));
      line.SetActive(true);
      Rectangle::AddTo(line).Fill();
      auto points = section;
      for (auto& point : points) point -= corner;
      line.Get<Polyline>()->SetPoints(std::move(points));
    }
    m_blocks.back() = block;
  }
  m_switchedAt = -1000;
}

void RideUI_Map::UpdateMine(Vec3 position, float angle) {
  m_playerPos = {position.x, position.z};
  m_playerPivot = {Ratio(std::abs(m_playerPos.x - m_mapInfo.MinX), m_mapInfo.Width),
                   Ratio(std::abs(m_playerPos.y - m_mapInfo.MinY), m_mapInfo.Height)};
  m_line->SetPivot(m_playerPivot);
  m_line->SetPosition({0, 0});
  m_line->GetObject().SetAngles({0, 0, angle});
  SwitchMapBlocks(m_playerPos);
}

/// Shows the block where the rider is, and those around it.
void RideUI_Map::SwitchMapBlocks(Vec2 position) {
  if (Clock::GameTime() - m_switchedAt < 3 || glm::length(position - m_lastPos) < 10) return;
  m_lastPos = position, m_switchedAt = Clock::GameTime();
  // A straight that's longer than a block has no point in it, so the rider's own may be empty.
  const Vec2 place = (position - Vec2(m_mapInfo.MinX, m_mapInfo.MinY)) / BlockSize;
  const int column = std::clamp(int(place.x), 0, std::max(m_mapInfo.Column - 1, 0)),
            row = std::clamp(int(place.y), 0, std::max(m_mapInfo.Row - 1, 0));
  for (int c = 0; c < m_mapInfo.Column; ++c)
    for (int r = 0; r < m_mapInfo.Row; ++r)
      if (auto& block = m_blocks[size_t(c * m_mapInfo.Row + r)])
        block->SetActive(std::abs(c - column) <= 1 && std::abs(r - row) <= 1);
}

void RideUI_Map::UpdateOther(int id, Vec3 position) {
  auto& dot = map_Others[id];
  if (!dot) {
    auto& made = obj_Other->Copy(&m_line->GetObject());
    made.SetName("Other_" + std::to_string(id));
    made.SetActive(true);
    dot = Rectangle::AddTo(made);
  }
  dot->SetAnchors(m_playerPivot, m_playerPivot);
  dot->SetPosition(Vec2(position.x, position.z) - m_playerPos);
}

void RideUI_Map::RemoveOther(int id) {
  auto dot = map_Others.extract(id);
  if (dot && dot.mapped()) dot.mapped()->GetObject().Destroy();
}

void RideUI_Map::SetFPSAndPathIndex(int value, int pathIndex) {
  m_fps->SetText(fmt::format("{},Index={}", value, pathIndex));
}

void RideUI_Map::Describe(Description<RideUI_Map>& type) {
  using T = RideUI_Map;
  type.Base<RidePanel>()
      .Offers<&T::Init, &T::UpdateMine, &T::SetForwardTargetAngle, &T::UpdateOther, &T::RemoveOther, &T::SetPosition,
              &T::ShowFPS, &T::SetFPS, &T::SetFPSAndPathIndex>();
}
static const Registered<RideUI_Map> registered;

}  // namespace vorlix
