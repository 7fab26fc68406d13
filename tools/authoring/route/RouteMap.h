// The map of the route maker: the land from above, the road in the colours of its grades, and its markers. A click puts
// a marker there, a drag moves one; the wheel and a drag beside them move the map itself.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Widgets.h"
#include "tools/authoring/route/MarkedRoute.h"

namespace vorlix {

/// Which piece of land a picture shows, in metres around the origin.
struct MapView {
  glm::dvec2 middle{0};  // east, north
  double metresPerUnit = 5;
  Vec2 size{1216, 624};  // in units

  Vec2 ToMap(DVec3 place) const { return Vec2((glm::dvec2(place.x, place.z) - middle) / metresPerUnit); }
  glm::dvec2 ToWorld(Vec2 fromMiddle) const { return middle + glm::dvec2(fromMiddle) * metresPerUnit; }
  bool operator==(const MapView&) const = default;
};

/// On the button of a marker.
class RouteMarker : public Component, public DragHandler {
 public:
  Event<const PointerEvent&, bool> Dragged;  // and whether it has come to its end

  void OnDrag(PointerEvent& event) override { Dragged.Raise(event, false); }
  void OnEndDrag(PointerEvent& event) override { Dragged.Raise(event, true); }
  static void Describe(Description<RouteMarker>&) {}
};

class RouteMap : public Widget, public ClickHandler, public DragHandler, public WheelHandler {
 public:
  Event<glm::dvec2> Clicked;  // a place without a marker
  Event<size_t> Chosen;
  Event<size_t, glm::dvec2, bool> Moved;  // a marker, and whether it's let go
  Event<> ViewChanged;

  void Show(const MarkedRoute& route, size_t chosen);
  /// All of the road, with some room around it.
  void Fit(const MarkedRoute& route);
  void ShowLand(TexturePtr picture, const MapView& view);
  void SetMessage(const std::string& text);
  /// The land is still being made.
  void ShowWork(bool isShown) { m_work->SetActive(isShown); }
  MapView GetView() const;

  void OnPointerClick(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnScroll(PointerEvent& event) override;
  Touch TouchAt(Vec2 point, const Rect& area) const override {
    return area.Contains(point) ? Touch::Caught : Touch::Through;
  }
  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<RouteMap>& type) { type.Needs<Rectangle>(); }

 private:
  struct Stretch {
    Colour colour;
    std::vector<DVec3> way;
  };
  void Arrange();
  void PlaceLand();
  glm::dvec2 PlaceOf(const PointerEvent& event) const;

  Child<RawImage> m_land{this, "Land"};
  Child<Object> m_way{this, "Way"}, m_markers{this, "Markers"}, m_message{this, "Message"}, m_work{this, "Work"};
  Child<Polyline> m_stretch{this, "Way/Stretch"};
  Child<RouteMarker> m_marker{this, "Markers/Marker"};
  Child<Image> m_scale{this, "Scale"};
  Child<Text> m_scaleText{this, "ScaleText"}, m_text{this, "Message/Text"};
  MapView m_view, m_landView;
  std::vector<Stretch> m_stretches;
  std::vector<DVec3> m_places;
  size_t m_chosen = 0;
};

/// Below the map: how the road goes up and down, and where its markers are.
class RouteProfile : public Component {
 public:
  void Show(const MarkedRoute& route, size_t chosen);
  /// Points of the ridden road that somebody should look at.
  void ShowFound(const MarkedRoute& route, const std::vector<int>& points);
  void OnCreated() override;
  static void Describe(Description<RouteProfile>&) {}

 private:
  Child<RawImage> m_line{this, "Hill/Line"};
  Child<Object> m_markers{this, "Hill/Markers"}, m_found{this, "Hill/Found"};
  Child<Image> m_marker{this, "Hill/Markers/Marker"}, m_stretch{this, "Hill/Found/Stretch"};
  Child<Text> m_from{this, "From"}, m_place{this, "Place"}, m_to{this, "To"};
};

}  // namespace vorlix
