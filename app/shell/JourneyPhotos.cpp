// Photographs routes for cards and pages, with riders on the road.
#include "app/avatar/EquipmentManager.h"
#include "app/core/GraphicsQuality.h"
#include "app/core/resources/Folders.h"
#include "app/shell/JourneyTools.h"
#include "app/world/scenery/RouteTour.h"
#include "engine/journey/Hands.h"
#include "engine/scene/World.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Camera.h"
#include "engine/stage/GroundShadow.h"

namespace vorlix {
namespace {

/// The place so many metres from the start, and the way that the road takes there.
Vec3 OnRoad(float metres, float aside, Quat& way) {
  const ErSmoothRoad& road = RouteTour::GetRoad();
  int point = road.GetSegmentPoint(0);
  metres += road.GetDistance(point);
  while (road.GetDistance(point + 1) < metres) ++point;
  const float from = road.GetDistance(point), length = road.GetDistance(point + 1) - from;
  const Vec3 here = road.GetPoint(point), next = road.GetPoint(point + 1);
  way = LookRotation(next - here);
  return glm::mix(here, next, (metres - from) / std::max(length, 0.01f)) + way * Vec3(aside, 0, 0) -
         OriginShifterManager::WorldOffset();
}

/// In a loose group, the first one at that place.
void AddRiders(Object& all, float metres, int count) {
  for (int i = 0; i < count; ++i) {
    Object& rider = Object::Make("Rider", &all);
    Quat way;
    rider.SetWorldPosition(OnRoad(metres - 2.3f * float(i), i % 2 ? -1.15f : 0.1f * float(i), way));
    rider.SetWorldRotation(way);
    rider.Add<GroundShadow>();
    const MemberAppearance wear{.JerseyId = 1201 + i * 3 % 8, .BikeId = 10001 + i % 3};
    auto* model = EquipmentManager::CreateRiderModel(1 + i % 3, 1 + i % 2, 1, wear, true, &rider, true);
    auto* animator = model->Get<Animator>();
    animator->SetFloat("speed", 32), animator->SetFloat("freq", 80 + 7 * float(i)), animator->SetFloat("power", 90);
  }
}

/// Backgrounds are out of focus, so that what lies on them can be read.
void Soften(Bitmap& picture, int radius) {
  std::vector<uint8_t> line;
  const auto run = [&](size_t first, size_t step, int count) {
    line.resize(size_t(count));
    for (int i = 0; i < count; ++i) line[size_t(i)] = picture.Rgba[first + size_t(i) * step];
    const auto at = [&](int i) { return int(line[size_t(std::clamp(i, 0, count - 1))]); };
    int sum = 0;
    for (int i = -radius; i <= radius; ++i) sum += at(i);
    for (int i = 0; i < count; ++i) {
      picture.Rgba[first + size_t(i) * step] = uint8_t(sum / (2 * radius + 1));
      sum += at(i + radius + 1) - at(i - radius);
    }
  };
  const size_t row = size_t(picture.Width) * 4;
  for (int pass = 0; pass < 3; ++pass)
    for (size_t channel = 0; channel < 3; ++channel) {
      for (int y = 0; y < picture.Height; ++y) run(size_t(y) * row + channel, 4, picture.Width);
      for (int x = 0; x < picture.Width; ++x) run(size_t(x) * 4 + channel, row, picture.Height);
    }
}

/// The camera stands `away` metres from the first rider: behind him, or elsewhere after a turn.
Value Photograph(Arguments given) {
  const Value wish = given.empty() ? Value() : given[0];
  const auto number = [&](const char* name, double usual) { return float(wish[name].ToNumber(usual)); };
  const float metres = number("kilometre", 0) * 1000, turn = number("turn", 0), away = number("away", 6);
  GraphicsQuality::Choose(QualityLevel::High);
  RouteTour::Begin(wish["route"].ToText());
  const float seenFrom = std::abs(turn) > 90 ? 90 : away;  // grass grows ahead of whoever rides there
  RouteTour::GoTo(std::max(metres - seenFrom, 0.f) / 1000);
  RouteTour::SetHour(number("hour", 10));
  if (!Journeys::RunUntil(60, &RouteTour::IsReady)) throw std::runtime_error("the land around the road doesn't come");
  AddRiders(Object::Make("Riders"), metres, int(wish["riders"].ToInteger(0)));
  Journeys::RunUntil(4, [] { return false; });  // trees grow, and their shadows are drawn

  Quat way;
  const Vec3 middle = OnRoad(metres, number("aside", 0), way) + Vec3(0, 1.1f, 0),
             eye = middle + way * AngleAxis(turn, Up) * Vec3(0, 0, -away) + Vec3(0, number("height", 1.8) - 1.1f, 0);
  Camera& camera = *Camera::GetMain();
  camera.GetObject().SetWorldPosition(eye);
  camera.GetObject().SetWorldRotation(LookRotation(middle + Vec3(0, number("up", 0), 0) - eye));
  camera.FieldOfView = number("lens", 50);
  const int width = int(wish["width"].ToInteger(960));
  const RenderTarget picture(width, width * 9 / 16, 8);
  {
    const SeenWorld shared;
    SeenWorld::Get().Fineness = 3;
    camera.Draw(picture);
  }
  Bitmap photo = picture.Read();
  if (const int radius = int(wish["soft"].ToInteger(0)); radius > 0) Soften(photo, radius);
  WriteFile(DataFolder() / "Photos" / (wish["picture"].ToText() + ".jpg"), photo.ToJpeg());
  RouteTour::End();
  return {};
}

}  // namespace

void AddJourneyPhotos() { Journeys::AddOperation("photograph", &Photograph); }

}  // namespace vorlix
