#include "tools/routes/roads/MapPoints.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"
#include "engine/reflect/Value.h"

namespace vorlix {

std::string GOMAPRoadPointClass::GetOtherRoadName() const {
  const auto parts = Split(ID.empty() ? ADDID : ID, "_");
  if (parts.size() < 2) throw std::invalid_argument("\"" + parts[0] + "\" names no street");
  return "OR_" + parts[0] + "_" + parts[1];
}

void M_GetOSMData::CheckRoadName(std::string id, double latitude, double longitude) {
  ++WorkCount;
  GetOSMData(std::move(id), latitude, longitude, m_asked++);
}

Step M_GetOSMData::GetOSMData(std::string id, double latitude, double longitude, int turn) {
  co_await Until([this, turn] { return turn == m_next; });
  const std::string address = fmt::format("{}/reverse?format=json&lat={}&lon={}&zoom=18&addressdetails=1", m_service,
                                          Shortest(latitude), Shortest(longitude));
  auto request = Http::Get(address);
  request->SetHeader("User-Agent", "Vorlix route tools");
  request->TimeOut = 20;
  co_await request->Send();
  std::string name, error = request->Error;
  if (request->IsSuccess()) try {
      name = ReadOsmRoadName(request->Reply);
    } catch (const std::exception& broken) {
      error = broken.what();
    }
  if (!error.empty() || !request->IsSuccess())
    Log::Error("GetOSM ERROR: {},URL={}", error, Http::WithoutQuery(address));
  else if (GetOsmRoadNameEven)
    GetOsmRoadNameEven(id, name);
  if (--WorkCount == 0) {
    if (FinishedEven) FinishedEven();
    Log::Info("全查完了");
  }
  co_await RealSeconds(Pause);
  ++m_next;
}

std::string M_GetOSMData::ReadOsmRoadName(std::string_view reply) {
  return FromJson(reply)["address"]["road"].ToText();
}

}  // namespace vorlix
