#include "tools/routes/Drawings.h"

#include "engine/base/values/Numbers.h"
#include "sport/roads/Noise.h"
#include "tools/routes/shapes/ModelBuilder.h"

namespace vorlix {
namespace {

constexpr Colour Paper{0.965f, 0.965f, 0.95f}, Ink{0.16f, 0.19f, 0.23f}, Faint{0.16f, 0.19f, 0.23f, 0.15f};

/// The stretch that counts: from the start once round, or to the finish.
struct Ride {
  const ErSmoothRoad& road;
  int start, finish;
  float length, low, high;

  explicit Ride(const ErSmoothRoad& r) : road(r), start(r.GetSegmentPoint(0)), finish(r.GetFinishPoint()) {
    length = r.GetDistance(finish) - r.GetDistance(start);
    low = r.GetMinELE(), high = r.GetMaxELE();
  }
  /// The point, with its fraction, at a share of the way. The points lie at equal distances.
  float PointAt(float share) const { return float(start) + std::clamp(share, 0.f, 1.f) * float(finish - start); }
  float HeightAt(float share) const {
    float point = PointAt(share), whole = std::floor(point);
    return road.GetEle(int(whole), (point - whole) * 1000);
  }
};

/// A step of 1, 2 or 5 times a power of ten that gives a handful of marks.
float NiceStep(float range, int marks) {
  float rough = range / float(marks), power = std::pow(10.f, std::floor(std::log10(rough)));
  for (float factor : {1.f, 2.f, 5.f})
    if (rough <= factor * power) return factor * power;
  return 10 * power;
}

/// The road from above, as large as fits.
struct Plan {
  Plan(const ErSmoothRoad& r, Vec2 size) : road(r), ride(r), margin(std::min(size.x, size.y) * 0.09f) {
    Vec2 low(1e9f), high(-1e9f);
    for (int i = 0; i < road.AllPointCount(); ++i) {
      Vec2 point(road.GetPoint(i).x, road.GetPoint(i).z);
      low = glm::min(low, point), high = glm::max(high, point);
    }
    const Vec2 room = size - 2 * margin, span = glm::max(high - low, Vec2(1));
    scale = std::min(room.x / span.x, room.y / span.y);
    centre = (low + high) / 2.f, middle = size / 2.f;
  }
  Vec2 Place(int i) const {
    Vec2 point = (Vec2(road.GetPoint(i).x, road.GetPoint(i).z) - centre) * scale;
    return middle + Vec2(point.x, -point.y);
  }
  /// In the colours of its grades, with an edge around it when that has a colour.
  void Draw(Sketch& canvas, float thickness, Colour edge) const {
    std::vector<Vec2> way;
    for (int i = ride.start; i <= ride.finish; ++i) way.push_back(Place(i));
    if (edge.a > 0) canvas.Lines(way, thickness * 1.8f, edge);
    for (int from = ride.start; from < ride.finish;) {  // one line a grade, so that joints stay whole
      int to = from + 1;
      Colour colour = GradeColour(road.GetSlop(from) * 100);
      while (to < ride.finish && GradeColour(road.GetSlop(to) * 100) == colour) ++to;
      canvas.Lines(std::span(way).subspan(size_t(from - ride.start), size_t(to - from) + 1), thickness, colour);
      from = to;
    }
  }

  const ErSmoothRoad& road;
  Ride ride;
  float margin, scale = 1;
  Vec2 centre{0}, middle{0};
};

}  // namespace

Colour GradeColour(float percent) {
  if (percent < 0) return {0.223f, 0.58f, 0.96f};
  if (percent < 5) return {0.039f, 0.756f, 0.34f};
  if (percent < 10) return {0.956f, 0.83f, 0.0117f};
  if (percent < 15) return {0.886f, 0.529f, 0.117f};
  return {0.662f, 0.043f, 0.007f};
}

Sketch DrawCardPlan(const ErSmoothRoad& road, int size) {
  constexpr Colour Surface{20 / 255.f, 27 / 255.f, 36 / 255.f};
  Sketch canvas(size, size, Surface);
  const Plan plan(road, Vec2(float(size)));
  const float thickness = float(size) / 50;
  plan.Draw(canvas, thickness, Colour{0, 0, 0, 0});
  canvas.Disc(plan.Place(plan.ride.start), thickness * 1.2f, Surface);
  canvas.Disc(plan.Place(plan.ride.start), thickness * 0.9f, Colour());
  return canvas;
}

Sketch DrawPlan(const ErSmoothRoad& road, int width, int height) {
  Sketch canvas(width, height, Paper);
  const Plan plan(road, Vec2(width, height));
  const float thickness = float(std::min(width, height)) / 110;
  plan.Draw(canvas, thickness, Ink);
  for (int segment = 0; segment < road.SegmentCount(); ++segment) {
    Vec2 at = plan.Place(road.GetSegmentPoint(segment));
    canvas.Disc(at, thickness * 1.9f, Ink);
    canvas.Disc(at, thickness * 1.4f, segment == 0 ? GradeColour(0) : Colour());
    canvas.Label(at + Vec2(0, thickness), std::to_string(segment + 1), thickness * 2.6f, Ink, Sketch::Align::Middle);
  }
  const float kilometre = 1000 * plan.scale, margin = plan.margin;
  Vec2 corner(margin / 2, float(height) - margin / 2);
  canvas.Line(corner, corner + Vec2(kilometre, 0), 2, Ink);
  canvas.Label(corner - Vec2(0, 6), "1 km", margin * 0.28f, Ink);
  return canvas;
}

Sketch DrawProfile(const ErSmoothRoad& road, int width, int height) {
  Sketch canvas(width, height, Paper);
  Ride ride(road);
  const float text = std::max(float(height) * 0.045f, 11.f), left = text * 4.5f, right = text * 2;
  const float top = text * 1.5f, bottom = float(height) - text * 2.2f;
  const float low = std::max(ride.low - 5, 0.f), range = std::max(ride.high * 1.02f, ride.low + 30) - low;
  auto xOf = [&](float metres) { return left + metres / ride.length * (float(width) - left - right); };
  auto yOf = [&](float metres) { return bottom - (metres - low) / range * (bottom - top); };

  float step = NiceStep(range, 5);
  for (float level = std::ceil(low / step) * step; level <= low + range; level += step) {
    canvas.Line({left, yOf(level)}, {float(width) - right, yOf(level)}, 1, Faint);
    canvas.Label({left - text / 2, yOf(level) + text / 3}, Format(level, "0") + " m", text, Ink, Sketch::Align::Right);
  }
  auto share = [&](float x) { return (x - left) / (float(width) - left - right); };
  canvas.FillBelow([&](float x) { return share(x) < 0 || share(x) > 1 ? 1e6f : yOf(ride.HeightAt(share(x))); },
                   [&](float x, float) { return GradeColour(road.GetSlop(int(ride.PointAt(share(x)))) * 100); },
                   bottom);
  std::vector<Vec2> ridge;
  for (float x = left; x <= float(width) - right; x += 2) ridge.emplace_back(x, yOf(ride.HeightAt(share(x))));
  canvas.Lines(ridge, 2.5f, Ink);
  step = NiceStep(ride.length / 1000, 8);
  for (float kilometre = 0; kilometre <= ride.length / 1000 + 0.01f; kilometre += step)
    canvas.Label({xOf(kilometre * 1000), bottom + text * 1.4f}, Format(kilometre, "0.#") + " km", text, Ink,
                 Sketch::Align::Middle);
  for (int segment = 1; segment < road.SegmentCount(); ++segment) {
    float at = road.GetDistance(road.GetSegmentPoint(segment)) - road.GetDistance(ride.start);
    float y = yOf(ride.HeightAt(at / ride.length));
    canvas.Line({xOf(at), y}, {xOf(at), top}, 1, {Ink.r, Ink.g, Ink.b, 0.5f});
    canvas.Label({xOf(at) + (at > ride.length * 0.97f ? -text / 3 : text / 3), top + text * 0.4f},
                 std::to_string(segment + 1), text, Ink,
                 at > ride.length * 0.97f ? Sketch::Align::Right : Sketch::Align::Left);
  }
  return canvas;
}

float HeightInProfile(const ErSmoothRoad& road, float share) {
  const Ride ride(road);
  return 0.05f + 0.85f * (ride.HeightAt(share) - ride.low) / std::max(ride.high - ride.low, 25.f);
}

Sketch DrawDarkProfile(const ErSmoothRoad& road, int width, int height) {
  Sketch canvas(width, height);
  const Ride ride(road);
  const float range = std::max(ride.high - ride.low, 25.f);
  std::vector<Vec2> line;
  for (float x = 0; x <= float(width); x += 2)
    line.emplace_back(x, float(height) * (0.95f - 0.85f * (ride.HeightAt(x / float(width)) - ride.low) / range));
  canvas.FillBelow([&](float x) { return line[std::min(size_t(x / 2), line.size() - 1)].y; },
                   [&](float x, float) {
                     Colour colour = GradeColour(road.GetSlop(int(ride.PointAt(x / float(width)))) * 100);
                     return colour.a = 0.55f, colour;
                   });
  canvas.Lines(line, 3, Colour());
  return canvas;
}

Sketch DrawWhiteProfile(const ErSmoothRoad& road, int width, int height) {
  Sketch canvas(width, height);
  Ride ride(road);
  float range = std::max(ride.high - ride.low, 25.f);
  auto top = [&](float x) {
    return float(height) * (0.95f - 0.85f * (ride.HeightAt(x / float(width)) - ride.low) / range);
  };
  canvas.FillBelow(top, [&](float, float y) { return Colour{1, 1, 1, 0.55f - 0.4f * y / float(height)}; });
  std::vector<Vec2> line;
  for (float x = 0; x <= float(width); x += 2) line.emplace_back(x, top(x));
  canvas.Lines(line, 3, Colour());
  return canvas;
}

Sketch DrawBackground(const ErSmoothRoad& road, const RoutePlan& plan, int width, int height) {
  struct Look {
    Colour sky, horizon, far, near, sun;
  };
  static const Look looks[] = {
      {{0.16f, 0.45f, 0.70f}, {0.98f, 0.86f, 0.70f}, {0.45f, 0.62f, 0.70f}, {0.09f, 0.32f, 0.36f}, {1, 0.96f, 0.85f}},
      {{0.36f, 0.58f, 0.78f}, {0.99f, 0.93f, 0.76f}, {0.62f, 0.72f, 0.60f}, {0.22f, 0.38f, 0.16f}, {1, 0.95f, 0.75f}},
      {{0.13f, 0.19f, 0.38f}, {0.96f, 0.68f, 0.52f}, {0.50f, 0.45f, 0.60f}, {0.11f, 0.13f, 0.22f}, {1, 0.88f, 0.72f}},
      {{0.10f, 0.14f, 0.34f}, {0.93f, 0.55f, 0.47f}, {0.40f, 0.38f, 0.58f}, {0.09f, 0.11f, 0.24f}, {1, 0.86f, 0.70f}},
      {{0.20f, 0.52f, 0.74f}, {0.86f, 0.93f, 0.90f}, {0.42f, 0.64f, 0.68f}, {0.12f, 0.34f, 0.30f}, {1, 0.98f, 0.90f}},
      {{0.42f, 0.48f, 0.62f}, {0.95f, 0.82f, 0.72f}, {0.60f, 0.54f, 0.62f}, {0.30f, 0.22f, 0.28f}, {1, 0.93f, 0.80f}},
      {{0.35f, 0.56f, 0.76f}, {1.00f, 0.86f, 0.58f}, {0.66f, 0.62f, 0.46f}, {0.30f, 0.32f, 0.14f}, {1, 0.93f, 0.66f}}};
  const Look& look = looks[int(plan.land)];
  const Vec2 size(width, height);
  Sketch canvas(width, height);
  canvas.FillBelow([](float) { return 0.f; },
                   [&](float, float y) { return Mix(look.sky, look.horizon, std::min(y / size.y / 0.62f, 1.f)); });
  canvas.Disc(size * Vec2(0.74f, 0.36f), size.y * 0.075f, look.sun);

  Ride ride(road);
  const float range = std::max(ride.high - ride.low, 60.f);
  const int ridges = 5;
  for (int i = 0; i < ridges; ++i) {
    float depth = float(i) / (ridges - 1), rough = plan.land == RoutePlan::Land::mountains ? 0.16f : 0.07f;
    std::vector<float> tops;
    for (float x = 0.5f; x < size.x; ++x) {
      float at = x / size.y;
      float noise = Noise(at * (2.2f - depth) + 7 * float(i), 3.7f * float(i) + 50 * float(plan.land), 5);
      float own = i == 3 ? -0.2f * (ride.HeightAt(x / size.x) - ride.low) / range : 0;  // the route itself
      const bool isTown = plan.land == RoutePlan::Land::city && (i == 1 || i == 2);
      float roofs = isTown ? 0.03f + 0.16f * Random(int(at * 30), i) * Random(int(at * 7), i + 9) : 0;
      tops.push_back(size.y * (0.52f + 0.11f * float(i) + own - rough * (1.3f - depth) * (1 + noise) - roofs));
    }
    auto top = [&](float x) { return tops[std::min(size_t(x), tops.size() - 1)]; };
    Colour ridge = Mix(look.far, look.near, depth);
    canvas.FillBelow(top, [&](float x, float y) {
      return Mix(ridge, look.horizon, std::clamp((y - top(x)) / size.y * 1.1f, 0.f, 0.35f) * (1 - depth));
    });
    if (i != 3) continue;
    std::vector<Vec2> way;
    for (float x = 0; x <= size.x; x += 2) way.emplace_back(x, top(x));
    canvas.Lines(way, size.y / 160, {1, 1, 1, 0.85f});
  }
  return canvas;
}

}  // namespace vorlix
