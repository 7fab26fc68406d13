#include "app/shell/JourneyTools.h"

#include "app/devices/BleAction.h"
#include "app/devices/SimPlugin.h"
#include "app/records/C_PlayerRecord.h"
#include "app/service/VorlixDomain.h"
#include "engine/journey/Hands.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

Value Device(Arguments given) {
  auto* devices = World::FindFirst<BleAction>(true);
  auto* simulation = devices ? devices->GetSimulation() : nullptr;
  if (!simulation) throw std::runtime_error("the app has no simulated devices yet");
  const Value wish = given.empty() ? Value() : given[0];
  for (auto& [name, value] : wish.Members()) {
    auto set = [&](std::optional<float>& to) {
      to = value.GetKind() == Value::Kind::Bool ? std::nullopt : std::optional(float(value.ToNumber()));
    };
    if (name == "power")
      set(simulation->rider.power);
    else if (name == "cadence")
      set(simulation->rider.cadence);
    else if (name == "heart_rate")
      set(simulation->rider.heartRate);
    else if (name == "lost" && simulation->Find(value.ToText()))
      simulation->DropOut(value.ToText(), wish["seconds"].ToNumber(5));
    else if (name != "seconds")
      throw std::runtime_error("no simulated device knows " + name + " " + value.ToText());
  }
  return {};
}

Value RecordSecond(Arguments given) {
  if (!C_PlayerRecord::IsExistNewData()) throw std::runtime_error("no ride is being recorded");
  C_PlayerRecord::SetRawDataWithGeo(FromValue<RecordField>(given.empty() ? Value() : given[0]));
  return {};
}

Value SavedRide(Arguments given) {
  const int64_t id = given.empty() ? C_PlayerRecord::GetCatchActID() : given[0].ToInteger();
  std::shared_ptr<PersonalActivityWithInfo> ride;
  auto keep = [&ride](const PersonalActivityWithInfo& saved) {
    ride = std::make_shared<PersonalActivityWithInfo>(saved);
  };
  auto request = VorlixDomain::GetActivity(id, keep);
  Journeys::RunUntil(10, [&] { return ride != nullptr; });
  request->StopRequest();
  if (!ride) throw std::runtime_error("the service doesn't have the ride");
  C_PlayerRecord::CatchActivityData(ride);
  C_PlayerRecord::SaveCatchToFitfile();
  return FromJson(ToJson(ride->Activity));
}

}  // namespace

void AddJourneyTools() {
  Journeys::AddOperation("device", &Device);
  Journeys::AddOperation("record", &RecordSecond);
  Journeys::AddOperation("saved_ride", &SavedRide);
}

}  // namespace vorlix
