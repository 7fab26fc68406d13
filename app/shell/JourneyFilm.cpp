// Films routes: a camera goes along the road by itself, and every picture of it is kept.
#include "app/core/Folders.h"
#include "app/shell/JourneyTools.h"
#include "app/world/scenery/RouteTour.h"
#include "engine/base/Clock.h"
#include "engine/journey/Hands.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/video/FilmWriter.h"

namespace vorlix {
namespace {

// As fast as most people ride. A much faster rider would run away from the film, a slow one would see each picture.
constexpr float Speed = 6;  // m/s
constexpr int PicturesPerSecond = 24;
constexpr float JourneyFrames = 30;                          // a second; each gives a picture
constexpr float Back = 3.6f, Height = 1.8f, LookAt = 1.45f;  // metres from the point on the road that it follows
constexpr int FieldOfView = 62;

/// Goes along the middle of the road, where riders on both sides of it can be drawn in later.
Camera& PlaceCamera() {
  Camera& camera = *Camera::GetMain();
  const float middle = RouteTour::GetRoad().ToCameraDis;
  const Vec3 eye{middle, Height, -Back}, ahead{middle, LookAt, 0};
  camera.GetObject().SetPosition(eye);
  camera.GetObject().SetRotation(LookRotation(ahead - eye));
  camera.FieldOfView = FieldOfView;
  return camera;
}

/// film{route = "route_lagoon", part = 2, parts = 4, width = 640, height = 360}: a piece of the way round. The film
/// lies in the app's folder "Film" then, beside the points of the road that it shows.
Value Film(Arguments given) {
  const Value wish = given.empty() ? Value() : given[0];
  const int part = int(wish["part"].ToInteger(1)), parts = int(wish["parts"].ToInteger(1));
  RouteTour::Begin(wish["route"].ToText());
  const ErSmoothRoad& road = RouteTour::GetRoad();
  const int first = road.AllPointCount() * (part - 1) / parts, end = road.AllPointCount() * part / parts;
  RouteTour::GoToPoint(first);
  RouteTour::SetHour(9);
  if (!Journeys::RunUntil(60, &RouteTour::IsReady)) throw std::runtime_error("the land around the road doesn't come");
  Journeys::RunUntil(2, [] { return false; });

  const Camera& camera = PlaceCamera();
  const int width = int(wish["width"].ToInteger(640)), height = int(wish["height"].ToInteger(360));
  const RenderTarget world(width, height), picture(width, height);
  FilmWriter film({.folder = DataFolder() / "Film",
                   .name = fmt::format("part{}_", part),
                   .width = width,
                   .height = height,
                   .picturesPerSecond = PicturesPerSecond});
  Value points = Value::Array();
  RouteTour::SetSpeed(Speed * 3.6f * JourneyFrames / PicturesPerSecond);
  for (double last = -1; RouteTour::GetPoint() < end; Journeys::RunUntil(0, [] { return true; })) {
    if (std::exchange(last, Clock::GameTime()) == Clock::GameTime()) continue;  // something is still being loaded
    const int point = RouteTour::GetPoint();
    while (first + int(points.Size()) <= point)
      points.Add(Value::Array(
          {road.GetAccDistance(first + int(points.Size())), first + int64_t(points.Size()), film.CountPictures(), 1}));
    const SeenWorld shared;
    camera.Draw(world);
    world.ShowOn(picture, true);
    film.Add(picture.Read());
  }
  film.Finish();
  RouteTour::End();
  const Value view = Value::Array({Back, Height, LookAt, 0, FieldOfView});
  WriteFile(
      DataFolder() / "Film" / fmt::format("part{}.json", part),
      ToJson(Value::Object(
          {{"Pictures", film.CountPictures()}, {"FrameRate", PicturesPerSecond}, {"Camera", view}, {"Data", points}})));
  return film.CountPictures();
}

}  // namespace

void AddJourneyFilm() { Journeys::AddOperation("film", &Film); }

}  // namespace vorlix
