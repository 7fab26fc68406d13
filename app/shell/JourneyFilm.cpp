// Films routes: a camera goes along the road by itself, and every picture of it is kept.
#include <malloc.h>

#include "app/core/resources/Folders.h"
#include "app/shell/JourneyTools.h"
#include "app/world/cameras/ChaseCameras.h"
#include "app/world/scenery/RouteTour.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "engine/base/Clock.h"
#include "engine/journey/Hands.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/video/FilmWriter.h"

namespace vorlix {
namespace {

// As fast as most people ride, and like them not everywhere alike: each speed is for an equal part of the road. To a
// much faster rider the film would jump, a slow one would see each picture.
constexpr std::array<float, 8> Speeds{7.5f, 8, 7.5f, 7, 6.5f, 6, 6, 6.5f};  // m/s
constexpr int MarkedPoints = 50;  // from one point that an author finds in the film's table to the next
constexpr int PicturesPerSecond = 24;
constexpr float JourneyFrames = 30;                         // a second; each gives a picture
constexpr float Back = 3.6f, Height = 1.8f, LookAt = 1.2f;  // metres from the point on the road that it follows
constexpr int FieldOfView = 62;

/// One part of a film while it's being made.
class Filming {
 public:
  explicit Filming(const Value& wish);
  /// False once the end is reached and all is written.
  bool GoOn(int pictures);

 private:
  void PlaceCamera();
  void SetSpeed(int point);
  void TakePicture();
  void Finish();

  int m_part, m_first = 0, m_end = 0, m_width, m_height;
  RenderTarget m_world, m_smooth;
  std::unique_ptr<FilmWriter> m_film;
  Value m_points = Value::Array();
};

Filming::Filming(const Value& wish)
    : m_part(int(wish["part"].ToInteger(1))),
      m_width(int(wish["width"].ToInteger(800))),
      m_height(int(wish["height"].ToInteger(450))),
      m_world(m_width, m_height),
      m_smooth(m_width, m_height) {
  RouteTour::Begin(wish["route"].ToText());
  if (auto* things = World::FindFirst<TerrainPrefabListManager>()) things->HasPrints = false;
  const int parts = int(wish["parts"].ToInteger(1)), points = RouteTour::GetRoad().AllPointCount();
  m_first = points * (m_part - 1) / parts, m_end = points * m_part / parts;
  RouteTour::GoToPoint(m_first);
  RouteTour::SetHour(9);
  if (!Journeys::RunUntil(60, &RouteTour::IsReady)) throw std::runtime_error("the land around the road doesn't come");
  PlaceCamera();
  Journeys::RunUntil(2, [] { return false; });  // what grows on the land comes a little later, and the camera settles
  m_film = std::make_unique<FilmWriter>(FilmWriter::Setup{.folder = DataFolder() / "Film",
                                                          .name = fmt::format("part{}_", m_part),
                                                          .width = m_width,
                                                          .height = m_height,
                                                          .picturesPerSecond = PicturesPerSecond});
}

/// From a motorbike that goes along the middle of the road, so that riders on both sides can be drawn in later.
void Filming::PlaceCamera() {
  Object& eye = Camera::GetMain()->GetObject();
  Object& place = Object::Make("Filmed", eye.GetParent());
  place.SetPosition({RouteTour::GetRoad().ToCameraDis, 0, 0});
  const Vec3 heading = eye.GetParent()->GetAngles();
  eye.SetParent(nullptr);
  eye.SetAngles(heading);
  auto& motorbike = eye.Add<MotorCamera>();
  motorbike.haight = LookAt, motorbike.distance = std::hypot(Back, Height - LookAt);
  motorbike.Angle = glm::degrees(std::atan2(Height - LookAt, Back));
  motorbike.Speed = float(FieldOfView - 40) / 35 * 100;  // by which it sees that wide
  motorbike.SetTarget(place);
}

void Filming::SetSpeed(int point) {
  const size_t part = size_t(point) * Speeds.size() / size_t(RouteTour::GetRoad().AllPointCount());
  RouteTour::SetSpeed(Speeds[std::min(part, Speeds.size() - 1)] * 3.6f * JourneyFrames / PicturesPerSecond);
}

void Filming::TakePicture() {
  const SeenWorld shared;
  Camera::GetMain()->Draw(m_world);
  m_world.ShowOn(m_smooth, true);
  m_film->Add(m_smooth.Read());
}

bool Filming::GoOn(int pictures) {
  const ErSmoothRoad& road = RouteTour::GetRoad();
  for (const int last = m_film->CountPictures() + pictures; m_film->CountPictures() < last;) {
    const int point = RouteTour::GetPoint();
    // From the last point only a loop goes on, to its first.
    const bool isAtTheEnd = !road.IsLoop() && m_first + int(m_points.Size()) == road.AllPointCount();
    if (point >= m_end || isAtTheEnd) return Finish(), false;
    for (int next = m_first + int(m_points.Size()); next <= point; ++next) {
      const bool isMarked = next % MarkedPoints == 0 || next == road.AllPointCount() - 1;
      m_points.Add(Value::Array({road.GetAccDistance(next), next, m_film->CountPictures(), int(isMarked)}));
    }
    SetSpeed(point);
    TakePicture();
    // While something is still being loaded no time passes.
    for (const double before = Clock::GameTime(); Clock::GameTime() == before;)
      Journeys::RunUntil(0, [] { return true; });
  }
  return true;
}

void Filming::Finish() {
  m_film->Finish();
  RouteTour::End();
  WriteFile(DataFolder() / "Film" / fmt::format("part{}.json", m_part),
            ToJson(Value::Object({{"Pictures", m_film->CountPictures()},
                                  {"FrameRate", PicturesPerSecond},
                                  {"Camera", Value::Array({Back, Height, LookAt, 0, FieldOfView})},
                                  {"Data", m_points}})));
}

/// In several calls, since it takes a while: `while film{route = "route_lagoon", part = 2, parts = 4} do end`.
Value Film(Arguments given) {
  constexpr int Pictures = 100;
  static std::unique_ptr<Filming> filming;
  if (!filming) {
    // Drawing takes and returns large blocks for each picture; here speed counts more than a level memory.
    mallopt(M_MMAP_THRESHOLD, 64 << 20);
    mallopt(M_TRIM_THRESHOLD, 512 << 20);
    filming = std::make_unique<Filming>(given.empty() ? Value() : given[0]);
  }
  const bool goesOn = filming->GoOn(Pictures);
  if (!goesOn) filming.reset();
  return goesOn;
}

}  // namespace

void AddJourneyFilm() { Journeys::AddOperation("film", &Film); }

}  // namespace vorlix
