#include "app/ui/DevelopmentScene.h"
#include "engine/base/values/Numbers.h"
#include "engine/scene/World.h"
#include "tools/authoring/AuthorTool.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/film/VideoEditorViews.h"
#include "tools/authoring/route/MoveRoderProcess.h"

namespace vorlix {

/// Sets how fast somebody rides and from where, and keeps when he passed each point.
class RouteRider : public Component {
 public:
  void Begin(MoveRoderProcess& rider) {
    m_rider = rider;
    m_speed->SetText(Shortest(rider.Speed));
    m_speed->EndEdit.Add({this, [this](const std::string& text) {
                            m_rider->Speed = float(std::clamp(ParseNumber(text).value_or(0), 0.0, 200.0));
                            m_speed->SetText(Shortest(m_rider->Speed));
                          }});
    m_point->EndEdit.Add({this, [this](const std::string& text) { m_rider->SetPlayerPos(ReadWhole(text)); }});
    m_save->Clicked.Add({this, [this] {
                           m_rider->SaveDuzToVideo(m_rider->GetRouteID());
                           m_note->SetText(fmt::format("{} times lie in the route's folder, in VideoEditorAssets.",
                                                       m_rider->OverTimeDatas.size()));
                         }});
  }

  void OnFrame() override {
    if (!m_rider) return;
    const int points = m_rider->_ErSmoothRoad.AllPointCount();
    m_place->SetText(fmt::format("{} of {}, {} km", m_rider->GetNowCurrentIndex() % points, points,
                                 Format(m_rider->NowDistance / 1000, "0.00")));
  }
  static void Describe(Description<RouteRider>&) {}

 private:
  Ref<MoveRoderProcess> m_rider;
  Child<InputField> m_speed{this, "Values/Fields/Speed/Field"}, m_point{this, "Values/Fields/Point/Field"};
  Child<Text> m_place{this, "Values/Place"}, m_note{this, "Values/Note"};
  Child<Button> m_save{this, "Values/btn_Save"};
};
static const Registered<RouteRider> registered;

static void Open(const std::string& wish) {
  const std::string route = wish.empty() ? "route_lagoon" : wish;
  PackedContent::WorkOn(route);
  auto& rider =
      MoveRoderProcess::Begin(route, [](MoveRoderProcess& process) { process.Speed = 30, process.IsShowMale = true; });
  DevelopmentScene::Open("RouteRider");
  World::FindFirst<RouteRider>()->Begin(rider);
}
static const AuthorTool tool("rider", "rides along a route at an even speed; keys 1 to 9 are cameras", &Open);

}  // namespace vorlix
