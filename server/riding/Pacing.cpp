// A coach for those who ride against a time: how hard each stretch of the road wants to be ridden.
#include "server/riding/Pacing.h"

#include "engine/reflect/Json.h"
#include "server/base/Call.h"
#include "sport/service/Pacing.h"
#include "sport/speed/RidePowerSpeed.h"

namespace vorlix {

std::vector<Stretch> StretchesOf(const Value& route) {
  const Value& types = route["route_road_types"];
  const double length = route["route_distance"].ToNumber() * 1000;
  std::vector<Stretch> stretches;
  for (size_t i = 0; i < types.Size(); ++i) {
    const Value& next = types.At(i + 1 < types.Size() ? i + 1 : 0);
    const double start = types.At(i).At(0).ToNumber(), end = i + 1 < types.Size() ? next.At(0).ToNumber() : length;
    const double height = types.At(i).At(1).ToNumber(), metres = std::max(1.0, end - start);
    const double climb = i + 1 < types.Size() || route["route_loop"].ToBool() ? next.At(1).ToNumber() - height : 0;
    stretches.push_back({metres, climb / metres * 100, height, types.At(i).At(4).ToNumber()});
  }
  return stretches;
}

namespace {

struct Plan {
  std::vector<float> times, speeds, powers;
  double seconds = 0;
};

/// Uphill a watt saves more time than downhill.
Plan PlanWith(double power, const std::vector<Stretch>& stretches, size_t from, RidePowerSpeed& model) {
  Plan plan;
  for (size_t i = from; i < stretches.size(); ++i) {
    const Stretch& stretch = stretches[i];
    const double watts = power * (1 + std::clamp(stretch.grade * 0.03, -0.25, 0.15));
    model.SetGrade(float(stretch.grade)), model.SetCrr(float(stretch.rolling));
    const float speed = std::max(1.f, model.GetSteadySpeed(float(watts)));
    plan.times.push_back(float(stretch.metres / speed * 3.6));
    plan.speeds.push_back(speed);
    plan.powers.push_back(float(watts));
    plan.seconds += plan.times.back();
  }
  return plan;
}

/// What's left of a record that's as good as lost can't be ridden by anybody: the plan asks for no more than `most`
/// watts on average.
Plan PlanFor(double seconds, const std::vector<Stretch>& stretches, size_t from, const AiTrainerRequest& rider,
             double most) {
  RidePowerSpeed model;
  model.SetRiderWeight(rider.RiderWeight);
  model.SetBikeWeight(rider.BikeWeight);
  model.SetWind(rider.Wind);
  constexpr double Share = 0.98;  // he begins from a standstill, and no stretch is as even as here
  double low = 20, high = most;
  for (int i = 0; i < 20; ++i) {
    const double middle = (low + high) / 2;
    (PlanWith(middle, stretches, from, model).seconds > seconds * Share ? low : high) = middle;
  }
  return PlanWith(high, stretches, from, model);
}

/// For a few minutes people hold about a third more than for an hour.
double MostPower(Call& call) {
  constexpr double Share = 1.35;
  return std::max(
      100.0, Share * call.data.Cell("SELECT member_FTP FROM members WHERE member_id = ?", {call.member}).ToNumber());
}

bool IsRider(const AiTrainerRequest& rider) {
  return rider.TargetTime > 0 && rider.RiderWeight > 0 && rider.RiderWeight < 500 && rider.BikeWeight >= 0;
}

Answer Suggest(Call& call) {
  const auto wish = FromValue<AiTrainerRequest>(call.Body());
  const auto stretches = StretchesOf(call.content.Route(std::string(wish.RouteName)));
  if (stretches.empty() || !IsRider(wish)) return {404, ""};
  const Plan plan = PlanFor(wish.TargetTime, stretches, 0, wish, MostPower(call));
  AiTrainerSuggest answer{.Times = plan.times, .Speeds = plan.speeds, .Powers = plan.powers};
  for (const Stretch& stretch : stretches)
    answer.Grades.push_back(float(stretch.grade)), answer.Eles.push_back(float(stretch.elevation));
  return {200, FromJson(ToJson(answer))};
}

/// What's left of the time goes to what's left of the road.
Answer Adjust(Call& call) {
  const Value body = call.Body();
  const auto wish = FromValue<AdjustTrainerRequest>(body);
  const auto rider = FromValue<AiTrainerRequest>(body);
  const auto stretches = StretchesOf(call.content.Route(std::string(wish.RouteName)));
  if (wish.Segm < 0 || size_t(wish.Segm) >= stretches.size() || !IsRider(rider)) return {404, ""};
  const Plan plan = PlanFor(wish.TargetTime - wish.GameTime, stretches, size_t(wish.Segm), rider, MostPower(call));
  auto join = [&](std::vector<float> all, const std::vector<float>& rest) {
    all.resize(size_t(wish.Segm));
    all.insert(all.end(), rest.begin(), rest.end());
    return all;
  };
  return {200, FromJson(ToJson(AiTrainerAdjust{.Times = join(wish.Times, plan.times),
                                               .Speeds = join(wish.Speeds, plan.speeds),
                                               .Powers = join(wish.Powers, plan.powers)}))};
}

/// The road's stretches with their kinds, as far as the app asks.
Answer Divide(Call& call) {
  const auto wish = FromValue<RouteTypeRequest>(call.Body());
  const Value& route = call.content.Route(std::string(wish.ID));
  const auto stretches = StretchesOf(route);
  Value list = Value::Array();
  for (size_t i = 0; i < stretches.size(); ++i) {
    const Value& type = route["route_road_types"].At(i);
    const int64_t point = type.At(2).ToInteger();
    if (point < wish.Start || (wish.End > 0 && point > wish.End)) continue;
    list.Add(FromJson(ToJson(RoadTypeSegment{.Point = int(point),
                                             .Distance = float(type.At(0).ToNumber()),
                                             .Spacing = float(stretches[i].metres),
                                             .Ele = float(stretches[i].elevation),
                                             .Type = type.At(3).ToText()})));
  }
  return stretches.empty() ? Answer{404, ""} : Answer{200, list};
}

/// As that service itself would answer, without a member.
Answer DivideForAnyone(Call& call) {
  const Answer found = Divide(call);
  const Value answer = Value::Object(
      {{"response_code", found.code}, {"roadTypeSegments", found.code == 200 ? found.data : Value::Array()}});
  return Answer::Raw("application/json", ToJson(answer));
}

constexpr Endpoint endpoints[] = {
    {"POST", "/pacing/request_route_partition", Endpoint::Anyone, DivideForAnyone, Endpoint::File},
    {"POST", "/qaxo/request_route_partition", Endpoint::Member, Divide, Endpoint::File},
    {"POST", "/qaxo/request_trainer", Endpoint::Member, Suggest},
    {"POST", "/qaxo/request_suggestion_adjustment", Endpoint::Member, Adjust},
};

}  // namespace

Endpoints PacingAnswers() { return endpoints; }

}  // namespace vorlix
