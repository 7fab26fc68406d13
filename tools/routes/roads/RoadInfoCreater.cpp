#include "tools/routes/roads/RoadInfoCreater.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "sport/roads/PathFollower.h"
#include "tools/routes/roads/IndentedJson.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

Value ToList(DVec3 place) { return Value::Array({place.x, place.y, place.z}); }

}  // namespace

void RoadInfoCreater::GetAllPoint() const {
  if (!IsPlainName(m_sceneName)) throw std::invalid_argument("\"" + m_sceneName + "\" is no plain name");
  Value roads = Value::Array();
  for (int i = 0; i < m_roadCount; ++i) {
    const std::string name = RoadNetwork::MainName(size_t(i));
    auto* road = M_RouteBase::Network.FindRoad(name);
    if (!road) {
      Log::Info("讀完沒有路了 = {}", name);
      break;
    }
    Log::Info("開始讀路 = {}", name);
    const auto centre = road->GetCentre(), right = road->GetRight(), left = road->GetLeft();
    Value points = Value::Array();
    for (size_t j = 0; j < centre.size(); ++j)
      points.Add(Value::Array({ToList(centre[j]), ToList(right[j]), ToList(left[j])}));
    roads.Add(points);
  }
  const fs::path file = M_RouteBase::Folder / (m_sceneName + ".json");
  fs::create_directories(M_RouteBase::Folder);
  WriteFile(file, ToIndentedJson(roads));
  Log::Info("{}\n存檔完畢", file.string());
}

Value RoadInfoCreater::GetFourPointNode(Vec3 center, Vec3 right, Vec3 left, Vec3 gradRight) {
  return Value::Array({ToList(center), ToList(right), ToList(left), ToList(gradRight)});
}

std::array<std::vector<Vec3>, 2> RoadInfoCreater::GetInsertPoint(Vec3 m2, Vec3 m1, Vec3 a0, Vec3 a1, float w1, float w2,
                                                                 int n) {
  const float way = glm::distance(m1, a0);
  const Vec3 before = m1 + Normalized(m2 - m1) * (way * w1), behind = a0 + Normalized(a1 - a0) * (way * w2);
  return {std::vector{before, m1, a0, behind}, GetInsertPoint2(before, m1, a0, behind, n)};
}

std::vector<Vec3> RoadInfoCreater::GetInsertPoint2(Vec3 last, Vec3 m1, Vec3 a0, Vec3 far, int n) {
  std::vector<Vec3> points;
  for (int k = 1; k <= n; ++k)
    points.push_back(WayCurve::GetCatmullRomPosition(1.f / float(n + 1) * float(k), last, m1, a0, far));
  return points;
}

std::vector<Vec3> RoadInfoCreater::GetInsertPoint(Vec3 start, Vec3 end) const {
  std::vector<Vec3> points;
  for (int k = 1; k <= Insert_count; ++k)
    points.push_back(start + (end - start) * std::min(1.f / float(Insert_count + 1) * float(k), 1.f));
  return points;
}

}  // namespace vorlix
