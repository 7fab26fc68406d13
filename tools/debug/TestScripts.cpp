#include "tools/debug/TestScripts.h"

#include <random>

#include "app/core/resources/Folders.h"
#include "app/world/crowd/Audience.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

double M_Grade::GetDistance_MSDN(double lat1, double lng1, double lat2, double lng2) {
  const double a = glm::radians(lat1), b = glm::radians(lat2);
  const double north = std::sin((a - b) / 2), east = std::sin(glm::radians(lng1 - lng2) / 2);
  const double way = 2 * std::asin(std::sqrt(north * north + std::cos(a) * std::cos(b) * east * east)) * EARTH_RADIUS;
  return std::nearbyint(way * 10000) / 10000;
}

double M_Grade::Distance(int a, int b) const {
  const auto find = [&](int i) { return i >= 0 && i < int(WayPoints.size()) ? WayPoints[size_t(i)] : std::nullopt; };
  const auto from = find(a), to = find(b);
  return from && to ? GetDistance_MSDN((*from)[1], (*from)[0], (*to)[1], (*to)[0]) : 0;
}

double M_Grade::Distance(std::string_view a, std::string_view b) {
  return M_Grade{{StringTOWayPoint(a), StringTOWayPoint(b)}}.Distance(0, 1);
}

double M_Grade::Grade(int a, int b) const {
  const double metres = Distance(a, b) * 1000;
  if (metres <= 0) return 0;
  constexpr double Divisor = 3.12;
  const double grade = ((*WayPoints[size_t(b)])[2] - (*WayPoints[size_t(a)])[2]) / Divisor / metres * 100;
  Log::Info("{},{}Distance={} m,Grade ={}%", a, b, metres, grade);
  return grade;
}

std::optional<M_Grade::WayPoint> M_Grade::StringTOWayPoint(std::string_view text) {
  Log::Info("iPoints={}", text);
  const auto parts = Split(Replace(std::string(text), "\"", ""), "_");
  const auto place = parts.size() == 2 ? Split(parts[0], ",") : decltype(parts)();
  if (place.size() < 2) return std::nullopt;
  const auto longitude = ParseNumber(place[0]), latitude = ParseNumber(place[1]);
  if (!longitude || !latitude) return std::nullopt;
  return WayPoint{*longitude, *latitude, ParseNumber(parts[1]).value_or(0)};
}

double M_Grade::GetGarde(std::string_view a, std::string_view b) {
  WayPoints = {StringTOWayPoint(a), StringTOWayPoint(b)};
  return Grade(0, 1);
}

bool TestTrans::IsInside() const {
  if (!Target) return false;
  const Vec3 way = Target->GetWorldPosition() - GetObject().GetWorldPosition();
  const float alike = glm::dot(GetObject().GetForward(), Normalized(way));
  return glm::length(way) < SkillDistance &&
         glm::degrees(std::acos(std::clamp(alike, -1.f, 1.f))) <= SkillJiaodu * 0.5f;
}

void TestTrans::OnLateFrame() {
  if (IsInside()) Log::Info("在扇形范围内");
}

void VideoTest::OnStarted() {
  if (!m_videpPlayer) return;
  m_videpPlayer->SetVideoFrame(StartFrame, false);
  m_videpPlayer->VideoPlay();
  Play();
}

void VideoTest::OnFrame() {
  if (m_videpPlayer) NowVideoFrame = int(m_videpPlayer->GetVideoFrame());
}

Step VideoTest::Play() {
  double last = Clock::GameTime();
  while (true) {
    if (FrameTime <= 0) {
      co_await NextFrame();
      continue;
    }
    co_await Seconds(1.0 / FrameTime);
    if (!StartPlayFrame || !m_videpPlayer) continue;
    Log::Info("{}", Clock::GameTime() - last);
    m_videpPlayer->SetVideoFrame(++StartFrame, false);
    last = Clock::GameTime();
  }
}

void C_AnilnstancingTest::OnStarted() { Talk(); }

Step C_AnilnstancingTest::Talk() {
  co_await Seconds(3);
  if (auto* person = Get<C_Audience_PeopleController>()) person->SetAnimClip("girl_talk1");
}

void M_CsvReadWrite::OnStarted() {
  std::minstd_rand dice{std::random_device()()};
  rowData = {{"Name", "ID", "Income"}};
  for (int i = 0; i < 10; ++i)
    rowData.push_back({"Rider" + std::to_string(i), std::to_string(i),
                       "$" + std::to_string(std::uniform_int_distribution(5000, 9999)(dice))});
  std::string text;
  for (auto& row : rowData) text += Join(row, ",") + "\n";
  WriteFile(DataFolder() / "Saved_data.csv", text + "\n");
}

void TestTrans::Describe(Description<TestTrans>& type) {
  type.Offers<&TestTrans::Target, &TestTrans::SkillDistance, &TestTrans::SkillJiaodu, &TestTrans::IsInside>();
}
void VideoTest::Describe(Description<VideoTest>& type) {
  using T = VideoTest;
  type.Offers<&T::m_videpPlayer, &T::StartPlayFrame, &T::FrameTime, &T::StartFrame, &T::NowVideoFrame>();
}
static const Registered<TestTrans, VideoTest, C_AnilnstancingTest, M_CsvReadWrite> registered;

}  // namespace vorlix
