#include "tools/authoring/route/RouteMap.h"

#include "engine/base/values/Numbers.h"
#include "engine/ui/Style.h"
#include "tools/authoring/route/Copies.h"
#include "tools/routes/Drawings.h"

namespace vorlix {
namespace {

constexpr float Tiny = 16, Small = 28, Large = 44;  // markers, in units

}  // namespace

// ---- The map

void RouteMap::OnCreated() { m_message->SetActive(false); }

MapView RouteMap::GetView() const {
  MapView view = m_view;
  view.size = GetRectangle().GetSize();
  return view;
}

void RouteMap::Show(const MarkedRoute& route, size_t chosen) {
  m_chosen = chosen;
  m_places.clear(), m_stretches.clear();
  for (auto& marker : route.markers) m_places.push_back(marker.place);
  const auto centre = route.IsBuilt() ? std::vector<DVec3>() : route.GetCentre();
  if (centre.size() > 1) m_stretches.push_back({Style::GetColour("text"), centre});
  if (route.IsBuilt()) {
    auto& road = route.road;
    for (int i = road.GetSegmentPoint(0); i < road.GetFinishPoint(); ++i) {
      const Colour colour = GradeColour(road.GetSlop(i) * 100);
      if (m_stretches.empty() || m_stretches.back().colour != colour)
        m_stretches.push_back({colour, {DVec3(road.GetPoint(i))}});
      m_stretches.back().way.push_back(DVec3(road.GetPoint(i + 1)));
    }
  }
  Arrange();
}

void RouteMap::Arrange() {
  const MapView view = GetView();
  const Vec2 half = view.size / 2.f;
  const auto draw = [&](Object& copy, const std::vector<DVec3>& way, Colour colour, float width) {
    std::vector<Vec2> points;
    for (auto& place : way)
      if (const Vec2 point = view.ToMap(place) + half; points.empty() || glm::distance(points.back(), point) > 2)
        points.push_back(point);
    if (!way.empty()) points.push_back(view.ToMap(way.back()) + half);
    auto& line = *copy.Get<Polyline>();
    line.SetPoints(std::move(points)), line.SetColour(colour), line.SetWidth(width);
  };
  // First a dark edge below all of it.
  std::vector<DVec3> all;
  for (auto& stretch : m_stretches) all.insert(all.end(), stretch.way.begin(), stretch.way.end());
  ShowCopies(*m_way, m_stretch->GetObject(), m_stretches.size() + 1, [&](Object& copy, size_t i) {
    if (i == 0) return draw(copy, all, Colour{0.02f, 0.04f, 0.07f, 0.75f}, 13);
    draw(copy, m_stretches[i - 1].way, m_stretches[i - 1].colour, 7);
  });

  // Those that would lie on each other wait until the map is closer.
  std::vector<size_t> shown;
  for (size_t i = 0; i < m_places.size(); ++i) {
    const auto isNear = [&](size_t other) {
      return glm::distance(view.ToMap(m_places[i]), view.ToMap(m_places[other])) < Small * 0.9f;
    };
    if (i == m_chosen || ((shown.empty() || !isNear(shown.back())) && !isNear(std::min(m_chosen, m_places.size() - 1))))
      shown.push_back(i);
  }
  const bool isCrowded = shown.size() > 40;
  // Each has its own copy, also while it's hidden: others hide when one is dragged past them.
  ShowCopies(*m_markers, m_marker->GetObject(), m_places.size(), [&](Object& copy, size_t i) {
    const bool isShown = std::ranges::binary_search(shown, i), isChosen = i == m_chosen;
    copy.SetActive(isShown);
    if (!isShown) return;
    auto* place = Rectangle::On(copy);
    place->SetPosition(view.ToMap(m_places[i]));
    place->SetSize(Vec2(isChosen ? Large : isCrowded ? Tiny : Small));
    auto* look = copy.Get<Image>();
    look->SetColour(Style::GetColour(isChosen ? "accent" : "text"));
    look->SetEdge(isChosen ? 5 : isCrowded ? 3 : 4, Style::GetColour(isChosen ? "text" : "background"));
    copy.Get<Button>()->Clicked.Set({this, [this, i] { Chosen.Raise(i); }});
    copy.Get<RouteMarker>()->Dragged.Set(
        {this, [this, i](const PointerEvent& event, bool isDone) { Moved.Raise(i, PlaceOf(event), isDone); }});
  });

  double length = 100;  // metres
  for (double longer : {200.0, 500.0, 1000.0, 2000.0, 5000.0, 10000.0})
    if (longer / view.metresPerUnit < 260) length = longer;
  m_scale->GetRectangle().SetWidth(float(length / view.metresPerUnit));
  m_scaleText->SetText(length < 1000 ? Format(length, "0") + " m" : Format(length / 1000, "0") + " km");
  PlaceLand();
}

void RouteMap::Fit(const MarkedRoute& route) {
  glm::dvec2 low(1e9), high(-1e9);
  for (auto& place : route.GetCentre()) {
    low = glm::min(low, glm::dvec2(place.x, place.z));
    high = glm::max(high, glm::dvec2(place.x, place.z));
  }
  if (route.markers.empty()) low = high = glm::dvec2(0);
  const MapView view = GetView();
  const glm::dvec2 room = (high - low) / glm::dvec2(view.size - 2.f * 60.f);
  m_view.middle = (low + high) / 2.0;
  m_view.metresPerUnit = std::clamp(std::max(room.x, room.y), 1.0, 200.0);
  if (route.markers.size() < 2) m_view.metresPerUnit = MapView().metresPerUnit;
  Arrange();
  ViewChanged.Raise();
}

// ---- The land

void RouteMap::ShowLand(TexturePtr picture, const MapView& view) {
  m_land->SetTexture(std::move(picture));
  m_landView = view;
  PlaceLand();
}

/// Until there's a new one the old picture moves along.
void RouteMap::PlaceLand() {
  const MapView view = GetView();
  const auto size = glm::dvec2(m_landView.size) * m_landView.metresPerUnit / view.metresPerUnit;
  auto& place = m_land->GetRectangle();
  place.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  place.SetSize(Vec2(size));
  place.SetPosition(Vec2((m_landView.middle - view.middle) / view.metresPerUnit));
}

void RouteMap::SetMessage(const std::string& text) {
  m_message->SetActive(!text.empty());
  m_text->SetText(text);
}

// ---- The pointer

glm::dvec2 RouteMap::PlaceOf(const PointerEvent& event) const {
  auto& place = GetRectangle();
  const Rect area = place.GetArea();
  const Vec2 middle(area.X + area.Width / 2, area.Y + area.Height / 2);
  return GetView().ToWorld(place.FromCanvas(event.Position) - middle);
}

void RouteMap::OnPointerClick(PointerEvent& event) { Clicked.Raise(PlaceOf(event)); }

void RouteMap::OnDrag(PointerEvent& event) {
  m_view.middle -= glm::dvec2(event.Movement) * m_view.metresPerUnit;
  Arrange();
  ViewChanged.Raise();
}

/// What's under the pointer stays there.
void RouteMap::OnScroll(PointerEvent& event) {
  const glm::dvec2 under = PlaceOf(event);
  const double old = m_view.metresPerUnit;
  m_view.metresPerUnit = std::clamp(old * std::pow(0.8, double(event.Scroll.y)), 0.5, 200.0);
  m_view.middle = under + (m_view.middle - under) * (m_view.metresPerUnit / old);
  Arrange();
  ViewChanged.Raise();
}

/// A window of another size shows more or less of it.
void RouteMap::OnFrame() {
  if (m_view.size == GetRectangle().GetSize()) return;
  m_view.size = GetRectangle().GetSize();
  Arrange();
  ViewChanged.Raise();
}

// ---- The profile

void RouteProfile::OnCreated() { m_stretch->SetActive(false), m_marker->SetActive(false); }

void RouteProfile::Show(const MarkedRoute& route, size_t chosen) {
  const bool isBuilt = route.IsBuilt();
  m_line->SetActive(isBuilt);
  const auto marks = route.GetKilometres();
  const size_t count = isBuilt ? marks.size() : 0;
  const double whole = isBuilt ? route.info->MainProperties.SubProperties.Distance / 1000 : 0;
  if (isBuilt) {
    Bitmap picture;
    picture.Width = 1216, picture.Height = 192;
    picture.Rgba = DrawDarkProfile(route.road, picture.Width, picture.Height).GetBytes();
    m_line->SetTexture(std::make_shared<Texture>(std::move(picture)));
  }
  const bool hasRoom = count <= 60;
  ShowCopies(*m_markers, m_marker->GetObject(), count, [&](Object& copy, size_t i) {
    const bool isChosen = i == chosen;
    copy.SetActive(isChosen || hasRoom);
    const float share = float(std::min(marks[i] / std::max(whole, 0.01), 1.0));
    auto* place = Rectangle::On(copy);
    place->SetAnchors({share, HeightInProfile(route.road, share)}, {share, HeightInProfile(route.road, share)});
    place->SetSize(Vec2(isChosen ? 32 : 22));
    copy.Get<Image>()->SetColour(Style::GetColour(isChosen ? "accent" : "text"));
  });
  const auto metres = [](double height) { return Format(height, "0") + " m"; };
  m_from->SetText(count > 0 ? metres(route.road.GetELE(route.road.GetSegmentPoint(0))) : "");
  m_to->SetText(isBuilt ? Format(whole, "0.0") + " km" : "");
  m_place->SetText("");
  if (chosen < count) m_place->SetText(Format(marks[chosen], "0.00") + " km, " + metres(route.GetHeights()[chosen]));
}

void RouteProfile::ShowFound(const MarkedRoute& route, const std::vector<int>& points) {
  std::vector<Vec2> stretches;  // shares of the way
  if (route.IsBuilt()) {
    auto& road = route.road;
    const int start = road.GetSegmentPoint(0), end = road.GetFinishPoint();
    for (int point : points) {
      const int later = point < start ? point + road.AllPointCount() : point;  // a loop's first points come last
      const auto at = [&](int i) { return std::clamp(float(i - start) / float(std::max(end - start, 1)), 0.f, 1.f); };
      if (!stretches.empty() && std::abs(stretches.back().y - at(later)) < 1e-4f)
        stretches.back().y = at(later + 1);
      else
        stretches.emplace_back(at(later), at(later + 1));
    }
  }
  ShowCopies(*m_found, m_stretch->GetObject(), stretches.size(), [&](Object& copy, size_t i) {
    auto* place = Rectangle::On(copy);
    place->SetAnchors({stretches[i].x, 0}, {stretches[i].y, 1});
    place->SetOffsets({-3, 0}, {3, 0});
  });
}

static const Registered<RouteMap, RouteMarker, RouteProfile> registered;

}  // namespace vorlix
