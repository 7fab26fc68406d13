#include "app/service/QaxoApi.h"

#include "app/service/VorlixDomain.h"
#include "engine/base/Config.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/reflect/Json.h"

namespace vorlix {

Step QaxoApi::GetRoadPartition(StepOwner& owner, std::string route, Bytes points, int start, int end,
                               OnSegments onFinished) {
  RouteTypeRequest wish;
  wish.ID = route, wish.Rawdata = std::move(points), wish.Start = start, wish.End = end;
  return StartOn(owner, RunGetRoadPartition(std::move(wish), std::move(onFinished)));
}

Step QaxoApi::RunGetRoadPartition(RouteTypeRequest wish, OnSegments onFinished) {
  const std::string own = Config::Get("pacing.service"),
                    service = own.empty() ? VorlixDomain::Instance()->Address(Server::Bootstrap) + "/pacing" : own;
  auto request = Http::Post(service + "/request_route_partition", ToJson(wish), "application/json");
  request->SetHeader("Accept", "application/json");
  co_await request->Send();
  Log::Info("{}", request->Reply);
  RoadPartitionRsp answer;
  Guard("kinds of road", [&] { answer = FromJson<RoadPartitionRsp>(request->Reply); });
  onFinished(answer.Segments);
}

}  // namespace vorlix
